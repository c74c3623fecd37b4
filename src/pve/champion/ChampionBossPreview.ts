import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showHeroes } from '../../ui/heroes/showHeroes.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { lineUpOf } from '../lineUps.ts';
import type { ChampionView } from './ChampionView.ts';

const END_OF_DAY = [23, 59, 59];
const GUIDE_DELAY = 500;
const CELL = 0.7;

/** Who guards the next floor, and what is to be won. */
export class ChampionBossPreview extends skinned('ChampionBossPreviewSkin', BasePanel)<{ id?: number }> {
  override guideEffectWait = true;
  #floor: number | undefined;
  protected override _popActionType = 5;
  protected override _removeActionType = 6;

  protected override childrenCreated(): void {
    this.delay(GUIDE_DELAY, () => this.setGuideAvailable());
    this.btn_fight.onTap(() => this.#fight());
    this.btn_formation.onTap(() => facade().showSubView('HeroMediator', 'FORMATION'));
    this.btn_help.onTap(() => void GameMVC.championPy.RequestHelp().then(() => this.#showHelp()));
    this.repeat(1000, () => this.#showHelp());
  }

  override updateView({
    id = this.#floor ?? GameMVC.championPy.championInfo.id,
  }: { id?: number } = {}): void {
    super.updateView();
    this.#floor = id;
    // Somebody has helped: its chest comes before the next floor, where it can't be opened any more.
    if (GameMVC.championPy.championInfo.passed >= id) return this.hide();
    const row = Config.champion()[id];
    if (!row) return;
    this.frame.title = row.name;
    this.item_fightCap.update(row.fightCapacity);
    showRewards(this.gp_rewards, row.passReward, CELL);
    showHeroes(this.gp_enemies, lineUpOf(row), CELL);
    this.#showHelp();
  }

  /** Once a day. */
  #showHelp(): void {
    const isAsked = Boolean(GameMVC.championPy.championInfo.challengeInfo.requestCount);
    const { TimerManager } = Utils;
    this.btn_help.enabled = !isAsked;
    this.btn_help.label = isAsked
      ? TimerManager.getFormatBySecond1(TimerManager.getLeftTime(END_OF_DAY))
      : '求助';
  }

  #fight(): void {
    const { championPy, championMed } = GameMVC;
    this.hide();
    if (championPy.championInfo.challengeInfo.count) championPy.ChampionBattle();
    else championMed.getSubView<ChampionView>(1)?.buyCount();
  }
}
