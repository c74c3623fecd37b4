/*
 * Draws a hero's description, main attributes, skills and level cap, reading the hero anew from
 * its owner at each update. The constructor wires the taps once, with functions that look up the
 * hero when they run. The upgrade button is hidden here; UpgradePage extends this class and
 * decides in its own update when to show it. Two limits meet in the cap: the one of the next
 * section and the one of the stars.
 */
import { facade } from '../../app/AppFacade.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { HeroMainView_AttrItem } from '../../ui/heroes/cells.ts';
import { BaseItem } from '../../ui/items/BaseItem.ts';
import { attributesOf, MAIN_ATTRIBUTES, skillsOf, starLimitOf } from '../growth.ts';
import type { HeroPage, Viewer } from './HeroPage.ts';

/** Level, attributes and skills of a hero. */
export class InfoPage extends skinned('UpgradePageSkin', Component) implements HeroPage {
  readonly #item = new BaseItem();

  constructor(protected readonly owner: Viewer) {
    super();
    // The parts have to exist before the lines below can use them, and before a subclass sets up
    // its fields.
    this.createParts();
    Object.assign(this.#item, { scaleX: 0.7, scaleY: 0.7, touchEnabled: false });
    this.gp_item.add(this.#item);
    this.btn_upgrade.visible = false;
    this.btn_detail.onTap(() => facade().showSubView('HeroMediator', 'ATTR_DETAIL', { info: owner.hero }));
    this.#skillItems.forEach((item, index) => owner.describe(item, () => this.#skillAt(index)));
  }

  get #skillItems() {
    return [this.skill_1, this.skill_2, this.skill_3, this.skill_4, this.skill_5];
  }

  /** The level at which the next section waits. */
  protected get sectionLimit(): number {
    // A hero at section level 2 looks at row 3. Without a further row the limit is Infinity, so
    // that the star limit alone decides.
    return Config.heroAndPetSectionConfig()[this.owner.hero.sectionLevel + 1]?.level ?? Infinity;
  }

  update(): void {
    const { hero } = this.owner;
    const { uuid, level, config } = hero;
    this.#item.updateData({
      uuid,
      vo: hero,
      type: EEntityType.EEntityTypeHero,
      isNotShowStar: true,
      ignoreLevel: true,
    });
    this.#item.img_type.visible = false;
    this.lb_desc.text = config?.desc;
    const attributes = attributesOf(hero);
    // Emptied first, since update runs again for the same page and would otherwise add a second
    // set.
    this.gp_attr.removeAll();
    for (const type of MAIN_ATTRIBUTES)
      this.gp_attr.add(new HeroMainView_AttrItem({ type, num: attributes[type] ?? 0 }));
    this.#drawSkills();
    const starLimit = starLimitOf(hero);
    // With a section limit of 100 and a star limit of 150 the cap is 100, and at level 100 the
    // label asks for the next section. If both are 100, the label says that the level is full.
    const cap = Math.min(this.sectionLimit, starLimit);
    this.lb_level.text = `${level}级`;
    this.lb_cap.text = `/ ${cap}级`;
    this.lb_max.visible = level >= cap;
    this.lb_max.text = cap < starLimit ? '待升阶' : '已满级';
  }

  #drawSkills(): void {
    const { hero } = this.owner;
    const codes = skillsOf(hero);
    // Index of the first empty code, or -1 if there is none. With an end of 2 the items 0 to 2 are
    // updated, the last of them with its empty code, and items 3 and 4 are reset.
    const end = codes.findIndex(code => !code);
    this.#skillItems.forEach((item, index) => {
      const code = codes[index];
      if (end >= 0 && index > end) item.reset();
      else item.updateItem({ code, unlock: this.#isUnlocked(code) });
    });
  }

  #isUnlocked(code: number | undefined): boolean {
    return this.owner.hero.skillList.some(skill => skill.code === code);
  }

  #skillAt(index: number) {
    const { hero } = this.owner;
    const code = skillsOf(hero)[index];
    // The cell is read one place further than the skill: the third skill, index 2, takes entry 3.
    // The tip is given only while the skill is locked.
    const section = readCell(hero.config?.skillUnlock)[index + 1];
    return { code, tips: this.#isUnlocked(code) ? undefined : `${section}阶解锁` };
  }
}
