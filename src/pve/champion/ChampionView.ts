import { facade } from '../../app/AppFacade.ts';
import { BaseFull } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { clock } from '../../engine/clock.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { showSavedTeams } from '../../ui/teams/savedTeams.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import { ChampionFloorItem } from './ChampionFloorItem.ts';
import { floorsFrom, type Floor } from './floors.ts';

export const CHAMPION_PACK = 'group_champion';

const CLIMB = 1000;

/** The tower, from the player's floor up. */
export class ChampionView extends skinned('ChampionSkin', BaseFull) {
  override guideEffectWait = true;

  protected override childrenCreated(): void {
    const { championPy } = GameMVC;
    const moduleId = MODULE.Champion;
    this.btn_back.onTap(() => {
      championPy.isFist = true;
      this.leave();
    });
    this.btn_help.onTap(showHelp(moduleId));
    this.btn_rank.onTap(showRanking('CHAMPION'));
    this.btn_mutiTeam.isPresent = Utils.UnlockMgr.isUnlocked(MODULE.BattleFormation);
    this.btn_mutiTeam.onTap(() => showSavedTeams(moduleId));
    this.btn_add.onTap(() => this.buyCount());
    this.repeat(1000, () => this.#recover());
  }

  override updateView(): void {
    super.updateView();
    const { championPy, fightPy } = GameMVC;
    if (fightPy.isInFight || !championPy.championInfo.id) return;
    this.#writeCounts();
    // The climb ends with the newest state.
    if (!this.touchChildren) return;
    if (championPy.playWinActionBeforUpdate && !championPy.checkCurLayerCanGet()) return this.#climb();
    this.#show();
    if (championPy.isFist) this.#lookDown();
    else this.setGuideAvailable();
  }

  override onDestroy(): void {
    // A ranked match has come in between: the way up begins anew behind it.
    if (!this.touchChildren && GameMVC.fightPy.isInFight) GameMVC.championPy.playWinActionBeforUpdate = true;
    resources.destroyGroup(CHAMPION_PACK);
  }

  buyCount(): void {
    const { championPy } = GameMVC;
    if (championPy.championInfo.isAtTop) return tell('已通关最后一层，敬请期待');
    const { count = 0, buyCount = 0 } = championPy.championInfo.challengeInfo;
    const most = constant('ChampionMaxCount') ?? 0;
    if (count === most) return tell('当前次数已满');
    facade().showSubView('CommonMediator', 'BUY_TIMES', {
      moduleId: MODULE.Champion,
      curNum: count,
      maxNum: most,
      hasBuyNum: buyCount,
      numLimit: true,
      buyCB: (num: number) => championPy.BuyChallengeCount(num),
    });
  }

  /** An unopened chest keeps the player on its floor. */
  #show(): void {
    const { championPy } = GameMVC;
    const { passed } = championPy.championInfo;
    const isOpening = championPy.checkCurLayerCanGet();
    this.#fill(isOpening ? floorsFrom(passed, 'opening') : floorsFrom(passed + 1, 'fighting'));
  }

  #writeCounts(): void {
    const { challengeInfo } = GameMVC.championPy.championInfo;
    const helps = constant('ChampionHelpCount') ?? 0;
    this.lb_count.text = challengeInfo.count ?? 0;
    this.lb_help.text = `${Math.max(0, helps - (challengeInfo.helpCount ?? 0))}/${helps}`;
    this.#writeRecovery();
  }

  #fill(floors: readonly Floor[]): void {
    this.scl_floors.stop();
    this.list_floors.show(ChampionFloorItem, floors);
    this.list_floors.validateNow();
    this.list_floors.scrollY = this.scl_floors.maxScrollY;
  }

  /** From the clouds to the player's floor. */
  #lookDown(): void {
    GameMVC.championPy.isFist = false;
    const { list_floors: floors } = this;
    floors.scrollY = 0;
    clock.nextFrame(() =>
      Tween.get(floors)
        .to({ scrollY: this.scl_floors.maxScrollY }, CLIMB, 'backOut')
        .call(() => this.setGuideAvailable()),
    );
  }

  /** One floor up, through the clouds where a new block begins; then the next battle, if it was chosen. */
  #climb(): void {
    const { championPy } = GameMVC;
    const { passed } = championPy.championInfo;
    const { list_floors: list } = this;
    championPy.playWinActionBeforUpdate = false;
    this.#fill(floorsFrom(passed, 'leaving'));
    const clear = floorsFrom(passed + 1, 'fighting').filter(({ isClouded }) => !isClouded);
    const parting = (list.shownCells as ChampionFloorItem[]).filter(
      ({ data }) => data.isClouded && clear.some(({ id }) => id === data.id),
    );
    const arrive = () => {
      this.touchChildren = true;
      championPy.isFist = false;
      this.#show();
      this.setGuideAvailable();
      // What has come with the victory would close unanswered.
      if (championPy.isTwo) PopUpManager.whenFree(() => this.#goOn());
    };
    this.touchChildren = false;
    Tween.get(list)
      .to({ scrollY: list.scrollY - list.cellAt(0)!.height }, CLIMB)
      .call(() => {
        for (const floor of parting) floor.partClouds();
        if (parting.length) this.delay(CLIMB, arrive);
        else arrive();
      });
  }

  #goOn(): void {
    const { championPy } = GameMVC;
    const { challengeInfo, isAtTop } = championPy.championInfo;
    // Nobody is led back who has left the tower meanwhile.
    championPy.isTwo &&= this.stage !== undefined && this.isSeen && !isAtTop;
    if (!championPy.isTwo) return;
    if (!challengeInfo.count) return this.buyCount();
    championPy.isTwo = false;
    championPy.ChampionBattle();
  }

  /** When one more is due the server says how many there are. */
  #recover(): void {
    const { championPy } = GameMVC;
    if ((championPy.recoveryTime ?? 1) <= 0) void championPy.Champion();
    else this.#writeRecovery();
  }

  #writeRecovery(): void {
    const left = GameMVC.championPy.recoveryTime ?? 0;
    this.gp_time.isPresent = left > 0;
    this.lb_time.text = Utils.TimerManager.getFormatBySecond1(left);
  }
}
