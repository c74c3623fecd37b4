/*
 * Adds levelling to the hero's info page: the costs, the button and the request. whileHeld calls
 * #upgrade, which checks the section, the star limit and the resources in that order before it
 * sends anything. When it cannot go on it releases the hold, so that the same message or window
 * does not come up again and again. After a success the owner redraws, and the effects follow.
 */
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { whileHeld } from '../../app/whileHeld.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Triple } from '../../data/tables.ts';
import { starLimitOf } from '../growth.ts';
import { fillCosts } from '../../ui/money/costs.ts';
import type { Stage } from './HeroPage.ts';
import { InfoPage } from './InfoPage.ts';

/** Crystals come first in the costs of a level, gold second. */
const shortages: Record<string, string> = {
  crystals: '所需经验水晶不足',
  gold: '所需金币不足',
  both: '所需资源不足',
};

/** The button levels up for as long as it is held. */
export class UpgradePage extends InfoPage {
  /**
   * This runs once the parent constructor is done, which is when btn_upgrade exists. The result
   * ends the hold from within the code.
   */
  readonly #release = whileHeld(
    this.btn_upgrade,
    () => this.#upgrade(),
    () => Utils.UnlockMgr.isUnlocked(MODULE.HeroUpGradeAuto),
  );

  /**
   * The same owner as in InfoPage, but as a Stage, because levelling needs redraw, showHoldings
   * and the effects.
   */
  constructor(protected override readonly owner: Stage) {
    super(owner);
  }

  override update(): void {
    super.update();
    const { hero } = this.owner;
    const { sectionLimit } = this;
    const starLimit = starLimitOf(hero);
    const isCapped = hero.level >= Math.min(sectionLimit, starLimit);
    // At level 100 with a section limit of 100 and a star limit of 150 the button leads to the
    // section. Equal limits also count as a section, which matches the order of checks in
    // #upgrade.
    const needsSection = isCapped && sectionLimit <= starLimit;
    const costs = this.#costs;
    fillCosts(this.gp_costs, isCapped ? [] : costs);
    // Gets the costs even at the cap, when the price itself is left empty.
    this.owner.showHoldings(costs);
    this.btn_upgrade.label = needsSection ? '升阶' : '升级';
    // Hidden only if the stars cap the level and the hero has no row for a further star.
    this.btn_upgrade.visible =
      !isCapped || needsSection || Boolean(Config.heroAndPetUpstarConfig()[hero.code]);
  }

  get #costs(): Triple[] {
    // The row of the present level holds the price of the next one.
    return readTriples(Config.heroAndPetUpgradeConfig()[this.owner.hero.level]?.costs);
  }

  async #upgrade(): Promise<void> {
    const { heroPy } = GameMVC;
    const { hero } = this.owner;
    if (hero.level === this.sectionLimit) {
      this.#release();
      return facade().showSubView('HeroMediator', 'SECTION', { data: hero });
    }
    if (hero.level >= starLimitOf(hero)) return this.#refuse('已达到该星级最大等级');
    // Each cost is checked alone, so the message can name what is short. True means missing:
    // [true, false] gives the text for crystals.
    const [crystals, gold] = this.#costs.map(cost => !GameMVC.backpackPy.checkEnough([cost]));
    if (crystals || gold)
      return this.#refuse(shortages[crystals && gold ? 'both' : crystals ? 'crystals' : 'gold']!);
    const rise = await heroPy.HeroUpGrade({ uuid: hero.uuid, num: 1 });
    if (!rise) return;
    // Redrawn even if the page has left the stage meanwhile; sound and effects are then left out.
    this.owner.redraw();
    if (!this.stage) return;
    Utils.SoundManager.playSound('sound_shengji_mp3');
    void this.owner.playAtFeet('common_shengji');
    void Utils.DragonBoneTools.playUniqueEffect({ effectName: 'common_ty_dj', parent: layers.popMsgLayer });
    this.owner.showGains(rise.oldData.attr, rise.newData.attr);
  }

  #refuse(tips: string): void {
    this.#release();
    tell(tips);
  }
}
