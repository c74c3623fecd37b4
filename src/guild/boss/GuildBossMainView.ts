import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { FadeRiskEventType } from '../../data/display/map.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EventVO } from '../../data/vo/maps.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { BigBoss, type BigBossConfig } from '../../map/engine/BigBoss.ts';
import type { Tile } from '../../map/engine/terrain.ts';
import { TileMap } from '../../map/engine/TileMap.ts';
import { HelpDialog } from '../../ui/dialogs/HelpDialog.ts';
import { GuildBossFightRewardPanel } from './GuildBossFightRewardPanel.ts';

const moduleId = MODULE.GuildBoss;
const SECRET_LIFE = 5;
/** Channels that want less to move. */
const SWITCH_EFFECTS = 6;

const two = (value: number) => String(value).padStart(2, '0');
const tileOf = (cell: string | undefined): Tile => {
  const [x = 0, y = 0] = readCell<number[]>(cell);
  return { x, y };
};

/** The land on which the guild's boss stands: whoever walks up to it fights it. */
export class GuildBossMainView extends skinned('GuildBossMainSkin', BaseFull) {
  #map!: TileMap;
  #boss: EventVO | undefined;
  /** Whose land is shown. */
  #day: number | undefined;
  /** The old boss falls; the new one waits. */
  #isDying = false;
  #isPlaced = false;

  protected override childrenCreated(): void {
    super.childrenCreated();
    const { mainPy, heroMutiTeamPy } = GameMVC;
    Utils.DeviceUtils.setLiuHaiPingAdapter(this.gp_top);
    this.#map = new TileMap({
      source: moduleId,
      view: this.cu_mls,
      miniMap: Utils.SDKMgr.getPerformConfig(SWITCH_EFFECTS) ? undefined : this.gp_mini_map,
      onTouchTap: ({ x, y }) => void mainPy.SyncCoordinateInfo(x, y, 1, moduleId),
    });
    this.btn_back.onTap(() => MainJumpConfig.jumpTo());
    this.btn_rank.onTap(() => facade().showSubView('RankMediator', 'COMMON', { module: 'GUILD_BOSS' }));
    this.btn_mutiTeam.isPresent = Utils.UnlockMgr.checkPass(MODULE.BattleFormation, false).allow;
    this.btn_mutiTeam.onTap(
      () =>
        void heroMutiTeamPy.server_GetBattleFormationInfo(() =>
          facade().showSubView('HeroMutiTeamMediator', 'MAIN', { type: 2, moduleId }),
        ),
    );
    this.btn_help.onTap(() => PopUpManager.addPopUp({ obj: new HelpDialog({ moduleId }) }));
    this.btn_reward.onTap(() => PopUpManager.addPopUp({ obj: new GuildBossFightRewardPanel() }));
    this.btn_add.onTap(() => this.#buy());
    this.btn_challenge.onTap(() => this.#goToBoss());
    void this.#load();
  }

  override updateView(): void {
    super.updateView();
    const { guildBossPy, fightPy } = GameMVC;
    if (fightPy.isInFight || !this.#isPlaced || !guildBossPy.playerInfo) return;
    this.blb_count.text = guildBossPy.playerInfo.challengeTimes;
    this.#showBoss();
  }

  override onDestroy(): void {
    this.#map.reset();
  }

  /** Where everybody stands comes first; without an answer the player begins at the start. */
  async #load(): Promise<void> {
    await GameMVC.mainPy.GetCoordinateInfo(moduleId);
    this.#isPlaced = true;
    if (!GameMVC.guildBossPy.playerInfo) await GameMVC.guildBossPy.GetBossInfo();
    if (this.stage) this.updateView();
  }

  #showBoss(): void {
    const { bossInfo } = GameMVC.guildBossPy;
    const row = Config.guildBossConfig()[bossInfo?.day ?? 0];
    if (this.#isDying || !bossInfo || !row) return;
    if (bossInfo.isDeadAndReBoth) {
      bossInfo.isDeadAndReBoth = false;
      if (this.#boss) return this.#bury();
    }
    this.#showLand();
    const { bossId, lives: hp, totalLife: initHp } = bossInfo;
    const config: BigBossConfig = { heroC: Config.creepConfig(bossId), hp, initHp, secret: SECRET_LIFE };
    this.#boss ??= new EventVO();
    this.#boss.update({
      fadeType: FadeRiskEventType.BigBoss,
      position: tileOf(row.bossLocation) as never,
      config,
      customTrigger: this.#challenge,
    });
    this.#map.updateLayerEvent([this.#boss]);
  }

  /** The old boss falls, and after a pause the new one stands there. */
  #bury(): void {
    this.#isDying = true;
    const appear = () => {
      this.gp_dark.visible = this.#isDying = false;
      this.#boss = undefined;
      if (this.stage) this.updateView();
    };
    const point = this.#map.points.find(found => found instanceof BigBoss);
    if (!point) return appear();
    (point as BigBoss).die(() => {
      this.gp_dark.visible = true;
      void Utils.DragonBoneTools.playOnce({ effectName: 'common_shijiebossdjs', parent: this.gp_dark }).then(
        appear,
      );
    });
  }

  #showLand(): void {
    const { guildBossPy, mainPy } = GameMVC;
    const { day } = guildBossPy.bossInfo!;
    if (day === this.#day) return;
    const { tiled, theme, w, h, initLocation } = Config.guildBossConfig()[day]!;
    const start = tileOf(initLocation);
    this.#map.update({ tiled, theme, w, h, start, isFirst: this.#day === undefined });
    this.#day = day;
    if (!guildBossPy.getOpenInfo().isOpen) return;
    const me = mainPy.getMyCoordinateInfo(moduleId);
    this.#map.placeMe({ x: me?.x || start.x, y: me?.y || start.y });
    this.#map.updateOthers(mainPy.getOtherCoordinateInfo(moduleId) ?? []);
  }

  #goToBoss(): void {
    const { playerInfo, bossInfo } = GameMVC.guildBossPy;
    const row = Config.guildBossConfig()[bossInfo?.day ?? 0];
    if (!playerInfo?.challengeTimes) this.#buy();
    else if (row && !this.#isDying) this.#map.handleTouchTap(tileOf(row.bossLocation));
  }

  /** The player stands before the boss. */
  readonly #challenge = (): void => {
    const { guildBossPy } = GameMVC;
    const { isOpen, openTime, endTime } = guildBossPy.getOpenInfo();
    if (!isOpen) {
      const [from, to] = [openTime, endTime].map(time => time.map(two).join(':'));
      return tell(`${from} ~ ${to}开启挑战`);
    }
    if (!guildBossPy.bossInfo?.lives) tell('BOSS已被击败');
    else if (!guildBossPy.playerInfo?.challengeTimes) this.#buy();
    else guildBossPy.Challenge();
  };

  #buy(): void {
    const { guildBossPy } = GameMVC;
    facade().showSubView('CommonMediator', 'BUY_TIMES', {
      moduleId,
      hasBuyNum: guildBossPy.playerInfo?.hasBuyTimes ?? 0,
      maxBuyNum: Config.VIPConfig()?.guildBossBuyTimes,
      buyCB: (num: number) => void guildBossPy.BuyChallengeTimes(num, () => tell(`成功购买${num}次`)),
    });
  }
}
