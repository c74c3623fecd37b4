import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { serverTime, wallClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { MathUtils } from '../../app/numbers.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { BTN_ICON_NOTICE_POS } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showSavedTeams } from '../../ui/teams/savedTeams.ts';
import { BossLand } from '../../map/engine/BossLand.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { showRanking, type RankRow } from '../../ui/ranks/definitions.ts';
import { rankIcon } from '../../ui/ranks/panels.ts';

const moduleId = MODULE.ServerBoss;
const BEST = 4;
const POLL = 5000;
/** Between two battles there is time to stop fighting. */
const BREATH = 3000;
const SECRET_LIFE = 50;
/** The land that is shown while there is no boss. */
const FIRST = 1;

class WorldBossMainView_RankItem extends skinned('WorldBossRankItem', ItemRenderer)<RankRow> {
  protected override dataChanged(): void {
    const { rank = 0, key = 0, playerBaseInfo } = this.data;
    const medal = rankIcon(rank);
    this.img_rank.source = medal;
    this.lb_rank.text = medal ? '' : rank;
    this.lb_name.text = playerBaseInfo?.name;
    this.lb_hurt.text = MathUtils.formatNumStyle1(key);
  }
}

/** The land on which the boss of all players stands. */
export class WorldBossMainView extends skinned('WorldBossMainSkin', BaseFull) {
  #land!: BossLand;
  #isPlaced = false;

  protected override childrenCreated(): void {
    const { loginPy, worldBossPy } = GameMVC;
    const isOpen = () => worldBossPy.getOpenInfo().isOpen;
    const scope = loginPy.loginGameVO.singleSign ? '_SINGLE' : '';
    const rankings = (kind: 'RANK' | 'REWARD' | 'ACHIEVE') => showRanking(`WORLD_BOSS_${kind}${scope}`);
    this.#land = new BossLand({
      moduleId,
      view: this.cu_mls,
      miniMap: this.gp_mini_map,
      dark: this.gp_dark,
      isOpen,
      onRefused: () => tell('世界boss未开启'),
      onMeet: () => this.#challenge(),
    });
    for (const [part, act] of [
      [this.btn_back, () => this.leave()],
      [this.btn_help, showHelp(moduleId)],
      [this.btn_rank, rankings('RANK')],
      [this.btn_reward, rankings('REWARD')],
      [this.btn_achieve, rankings('ACHIEVE')],
      [this.btn_jisha, () => this.#showKillReward()],
      [this.btn_mutiTeam, () => showSavedTeams(moduleId)],
      [this.btn_add, () => this.#buy()],
      [this.btn_challenge, () => this.#goToBoss()],
      [this.cb_autoFight, () => this.#goOn()],
    ] as const)
      part.onTap(act);
    this.cb_autoFight.selected = worldBossPy.fightsOn;
    this.btn_mutiTeam.isPresent = Utils.UnlockMgr.isUnlocked(MODULE.BattleFormation);
    const achievements = this.btn_achieve.childAt(0);
    NoticeManager.addNoticeListener(NT.WORLD_BOSS_REWARD, achievements, this, BTN_ICON_NOTICE_POS);
    this.repeat(POLL, () => this.#showBest());
    void this.#showBest();
    this.repeat(1000, () => this.#countDown());
    this.repeat(BREATH, () => this.#goOn());
    void this.#load();
  }

  override updateView(): void {
    super.updateView();
    const { bossInfo, playerInfo } = GameMVC.worldBossPy;
    const { isOpen } = GameMVC.worldBossPy.getOpenInfo();
    this.gp_challenge.visible = isOpen;
    this.#countDown();
    if (!isOpen) return this.#land.show(Config.serverBoss()[FIRST]!, undefined);
    if (GameMVC.fightPy.isInFight || !this.#isPlaced || !bossInfo || !playerInfo) return;
    this.blb_count.text = playerInfo.cTimes;
    this.#showBoss();
  }

  /** Others have moved. */
  updateCoordInfo(): void {
    this.#land.updatePeople();
  }

  override onDestroy(): void {
    this.#land.reset();
    GameMVC.worldBossPy.fightsOn = this.cb_autoFight.selected && GameMVC.fightPy.isInFight;
  }

  /** Where everybody stands comes first; without an answer the player begins at the start. */
  async #load(): Promise<void> {
    const { mainPy, worldBossPy } = GameMVC;
    await mainPy.GetCoordinateInfo(moduleId);
    // What is known may be yesterday's: nobody asks while the boss can't be fought.
    await worldBossPy.GetServerBossInfo();
    this.#isPlaced = true;
    if (this.stage) this.updateView();
  }

  get #row() {
    return Config.serverBoss()[GameMVC.worldBossPy.bossInfo?.configId ?? 0];
  }

  #showBoss(): void {
    const bossInfo = GameMVC.worldBossPy.bossInfo!;
    const row = this.#row;
    if (bossInfo.isDeadAndReBoth) {
      bossInfo.isDeadAndReBoth = false;
      return this.#land.bury(() => this.stage && this.updateView());
    }
    const { bossId: id, lives } = bossInfo;
    if (row) this.#land.show(row, { id, lives, totalLife: row.lives, secret: SECRET_LIFE });
    else this.#land.show(Config.serverBoss()[FIRST]!, undefined);
  }

  #countDown(): void {
    const { TimerManager } = Utils;
    const { isOpen, openTimeDt, endTimeDt } = GameMVC.worldBossPy.getOpenInfo();
    const { reTimesDt = 0 } = GameMVC.worldBossPy.playerInfo ?? {};
    const time = new Date(openTimeDt * 1000).toISOString().slice(11, 16);
    this.blb_dt_end.text = isOpen
      ? `剩余时间 ${TimerManager.getFormatBySecond1(endTimeDt - wallClock())}`
      : `每日${time}开启世界Boss`;
    const wait = reTimesDt - serverTime();
    GameMVC.worldBossPy.followRecovery();
    this.lb_recover.isPresent = wait > 0;
    this.lb_recover.text = `${TimerManager.getFormatBySecond1(wait)}后恢复`;
    if (this.gp_challenge.visible !== isOpen) this.updateView();
  }

  /** Who has hurt the boss most today. */
  async #showBest(): Promise<void> {
    const source = { rankType: RankingType.RankingTypePlayerServerBossHurt, refreshInterval: 0 };
    const list = await GameMVC.rankPy.GetRankList(source);
    if (!list || !this.stage) return;
    const { ranks, selfRank: { rank, key = 0 } = {} } = list;
    this.gp_rank.visible = ranks.length > 0;
    this.list_rank.show(WorldBossMainView_RankItem, ranks.slice(0, BEST));
    // Not everybody who has fought has a place.
    this.lb_self.text =
      rank || key ? `我的排名:${rank || '未上榜'}  伤害:${MathUtils.formatNumStyle1(key)}` : '尚未挑战';
  }

  #goToBoss(): void {
    if (GameMVC.worldBossPy.playerInfo?.cTimes) this.#land.goToBoss();
    else this.#buy();
  }

  /** As long as there are challenges, and a boss who stands. */
  #goOn(): void {
    const { bossInfo, playerInfo } = GameMVC.worldBossPy;
    if (!this.cb_autoFight.selected || !this.gp_challenge.visible || this.#land.isWalking) return;
    if (playerInfo?.cTimes && bossInfo?.lives) this.#land.goToBoss();
  }

  /** The player stands before the boss. */
  #challenge(): void {
    const { worldBossPy } = GameMVC;
    if (!worldBossPy.bossInfo?.lives) tell('BOSS已被击败');
    else if (!worldBossPy.playerInfo?.cTimes) this.#buy();
    else worldBossPy.Challenge(() => (this.cb_autoFight.selected = false));
  }

  #showKillReward(): void {
    const rewards = readTriples(this.#row?.killReward);
    if (rewards.length) previewRewards(rewards);
    else tell('当前没有BOSS');
  }

  #buy(): void {
    const { worldBossPy } = GameMVC;
    const { playerInfo } = worldBossPy;
    // Until it is known what the player has, there is nothing to buy.
    if (!playerInfo) return;
    facade().showSubView('CommonMediator', 'BUY_TIMES', {
      moduleId,
      hasBuyNum: playerInfo.hasBuyTimes,
      maxBuyNum: Config.VIPConfig()?.serverBossBuyTimes,
      buyCB: (num: number) => this.#land.whileOpen(() => worldBossPy.BuyChanllengeTimes(num)),
    });
  }
}
