import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showSavedTeams } from '../../ui/teams/savedTeams.ts';
import { BossLand } from '../../map/engine/BossLand.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { GuildBossFightRewardPanel } from './GuildBossFightRewardPanel.ts';

const moduleId = MODULE.GuildBoss;
const SECRET_LIFE = 5;

const two = (value: number) => String(value).padStart(2, '0');

/** The land on which the guild's boss stands: whoever walks up to it fights it. */
export class GuildBossMainView extends skinned('GuildBossMainSkin', BaseFull) {
  #land!: BossLand;
  #isPlaced = false;

  protected override childrenCreated(): void {
    const { guildBossPy } = GameMVC;
    this.#land = new BossLand({
      moduleId,
      view: this.cu_mls,
      miniMap: this.gp_mini_map,
      dark: this.gp_dark,
      isOpen: () => guildBossPy.getOpenInfo().isOpen,
      onRefused: () => {
        const { openTime, endTime } = guildBossPy.getOpenInfo();
        const [from, to] = [openTime, endTime].map(time => time.map(two).join(':'));
        tell(`${from} ~ ${to}开启挑战`);
      },
      onMeet: () => this.#challenge(),
    });
    this.btn_back.onTap(() => this.leave());
    this.btn_rank.onTap(showRanking('GUILD_BOSS'));
    this.btn_mutiTeam.isPresent = Utils.UnlockMgr.isUnlocked(MODULE.BattleFormation);
    this.btn_mutiTeam.onTap(() => showSavedTeams(moduleId));
    this.btn_help.onTap(showHelp(moduleId));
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

  /** Others have moved. */
  updateCoordInfo(): void {
    this.#land.updatePeople();
  }

  override onDestroy(): void {
    this.#land.reset();
  }

  /** Where everybody stands comes first; without an answer the player begins at the start. */
  async #load(): Promise<void> {
    await GameMVC.mainPy.GetCoordinateInfo(moduleId);
    // What is known may be yesterday's: nobody asks while the boss can't be fought.
    await GameMVC.guildBossPy.GetBossInfo();
    this.#isPlaced = true;
    if (this.stage) this.updateView();
  }

  #showBoss(): void {
    const { bossInfo } = GameMVC.guildBossPy;
    const row = Config.guildBossConfig()[bossInfo?.day ?? 0];
    if (!bossInfo || !row) return;
    if (bossInfo.isDeadAndReBoth) {
      bossInfo.isDeadAndReBoth = false;
      return this.#land.bury(() => this.stage && this.updateView());
    }
    const { bossId: id, lives, totalLife } = bossInfo;
    this.#land.show(row, { id, lives, totalLife, secret: SECRET_LIFE });
  }

  #goToBoss(): void {
    if (GameMVC.guildBossPy.playerInfo?.challengeTimes) this.#land.goToBoss();
    else this.#buy();
  }

  /** The player stands before the boss. */
  #challenge(): void {
    const { guildBossPy } = GameMVC;
    if (!guildBossPy.bossInfo?.lives) tell('BOSS已被击败');
    else if (!guildBossPy.playerInfo?.challengeTimes) this.#buy();
    else guildBossPy.Challenge();
  }

  #buy(): void {
    const { guildBossPy } = GameMVC;
    this.#land.whileOpen(() =>
      facade().showSubView('CommonMediator', 'BUY_TIMES', {
        moduleId,
        hasBuyNum: guildBossPy.playerInfo?.hasBuyTimes ?? 0,
        maxBuyNum: Config.VIPConfig()?.guildBossBuyTimes,
        buyCB: (num: number) => this.#land.whileOpen(() => guildBossPy.BuyChallengeTimes(num)),
      }),
    );
  }
}
