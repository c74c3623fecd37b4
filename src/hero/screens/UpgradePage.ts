import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Triple } from '../../data/tables.ts';
import { clock } from '../../engine/clock.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { HeroMainView_AttrItem } from '../../ui/heroes/cells.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { attributesOf, MAIN_ATTRIBUTES, skillsOf, starLimitOf } from '../growth.ts';
import { fillCosts, type HeroPage, type Stage } from './HeroPage.ts';

const REPEAT = 500;

/** Crystals come first in the costs of a level, gold second. */
const shortages: Record<string, string> = {
  crystals: '所需经验水晶不足',
  gold: '所需金币不足',
  both: '所需资源不足',
};

/** Level, attributes and skills; the button levels up for as long as it is held. */
export class UpgradePage extends skinned('UpgradePageSkin', Component) implements HeroPage {
  readonly #item = BaseItemFactory.create();
  #repeat: number | undefined;

  constructor(private readonly owner: Stage) {
    super();
    this.createParts();
    Object.assign(this.#item, { scaleX: 0.7, scaleY: 0.7, touchEnabled: false });
    this.gp_item.add(this.#item);
    this.btn_detail.onTap(() => facade().showSubView('HeroMediator', 'ATTR_DETAIL', { info: owner.hero }));
    this.btn_upgrade.on(Ev.TOUCH_BEGIN, () => this.#hold());
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_CANCEL, Ev.TOUCH_RELEASE_OUTSIDE, Ev.REMOVED])
      this.btn_upgrade.on(type, () => this.#release());
    this.#skillItems.forEach((item, index) => owner.describe(item, () => this.#skillAt(index)));
  }

  get #skillItems() {
    return [this.skill_1, this.skill_2, this.skill_3, this.skill_4, this.skill_5];
  }

  update(): void {
    const { hero } = this.owner;
    const { uuid, level, config } = hero;
    this.#item.updateData({
      uuid,
      type: EEntityType.EEntityTypeHero,
      isNotShowStar: true,
      ignoreLevel: true,
    });
    this.#item.img_type.visible = false;
    this.lb_desc.text = config?.desc;
    const attributes = attributesOf(hero);
    this.gp_attr.removeAll();
    for (const type of MAIN_ATTRIBUTES)
      this.gp_attr.add(new HeroMainView_AttrItem({ type, num: attributes[type] ?? 0 }));
    this.#drawSkills();

    const sectionLimit = Config.heroAndPetSectionConfig()[hero.sectionLevel + 1]?.level ?? Infinity;
    const starLimit = starLimitOf(hero);
    const cap = Math.min(sectionLimit, starLimit);
    const isCapped = level >= cap;
    const needsSection = isCapped && sectionLimit <= starLimit;
    this.lb_level.text = `${level}级`;
    this.lb_cap.text = `/ ${cap}级`;
    this.lb_max.visible = isCapped;
    const costs = this.#costs;
    fillCosts(this.gp_costs, isCapped ? [] : costs);
    this.owner.showHoldings(costs);
    this.btn_upgrade.label = needsSection ? '升阶' : '升级';
    this.btn_upgrade.visible =
      !isCapped || needsSection || Boolean(Config.heroAndPetUpstarConfig()[hero.code]);
  }

  get #costs(): Triple[] {
    return readTriples(Config.heroAndPetUpgradeConfig()[this.owner.hero.level]?.costs);
  }

  #drawSkills(): void {
    const { hero } = this.owner;
    const codes = skillsOf(hero);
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
    const section = readCell<number[]>(hero.config?.skillUnlock)[index + 1];
    return { code, tips: this.#isUnlocked(code) ? undefined : `${section}阶解锁` };
  }

  // ---- Levelling up

  #hold(): void {
    this.#release();
    if (Utils.UnlockMgr.checkPass(MODULE.HeroUpGradeAuto, false).allow)
      this.#repeat = clock.setInterval(() => this.#upgrade(), REPEAT);
    this.#upgrade();
  }

  #release(): void {
    clock.clearTimeout(this.#repeat);
    this.#repeat = undefined;
  }

  #upgrade(): void {
    const { heroPy } = GameMVC;
    const { hero } = this.owner;
    if (hero.level === Config.heroAndPetSectionConfig()[hero.sectionLevel + 1]?.level) {
      this.#release();
      return facade().showSubView('HeroMediator', 'SECTION', { data: hero, isPet: false });
    }
    if (hero.level >= starLimitOf(hero)) return this.#refuse('已达到该星级最大等级');
    if (heroPy.waitingServOper.upgrade) return;
    const [crystals, gold] = this.#costs.map(cost => !GameMVC.backpackPy.checkEnough([cost]));
    if (crystals || gold)
      return this.#refuse(shortages[crystals && gold ? 'both' : crystals ? 'crystals' : 'gold']!);
    heroPy.waitingServOper.upgrade = true;
    void heroPy.HeroUpGrade({
      uuid: hero.uuid,
      num: 1,
      cb: (before, after) => {
        if (!this.stage) return;
        Utils.SoundManager.playSound('sound_shengji_mp3');
        void this.owner.playAtFeet('common_shengji');
        void Utils.DragonBoneTools.playUniqueEffect({
          effectName: 'common_ty_dj',
          parent: layers.popMsgLayer,
        });
        this.owner.showGains(before, after);
      },
    });
  }

  #refuse(tips: string): void {
    this.#release();
    Utils.MsgUtils.addMidMsg(tips);
  }
}
