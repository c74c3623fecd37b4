import { readTriples } from '../../data/cells.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { HeroMainView_AttrItem } from '../../ui/heroes/cells.ts';
import type { ItemParams } from '../../ui/items/BaseItem.ts';
import { describeWhilePressed } from '../../ui/models/pressedSkill.ts';
import { fillCosts } from '../../ui/money/costs.ts';
import { chiefAttributes, type Step } from './ladder.ts';

interface Skill {
  /** Nothing: an empty place. */
  code: number | undefined;
  isOpen: boolean;
  tips: string;
}

/** A kind of pet or weapon, with what the player has of it. */
export interface Companion {
  icon: ItemParams;
  desc: string;
  level: number;
  cap: number;
  attributes: Record<number, number>;
  skills: readonly Skill[];
  isOwned: boolean;
  isCarried: boolean;
  /** Nothing at the top. */
  step: Step | undefined;
  /** Where to find what the activation still lacks. */
  way: string;
}

type Face = readonly [label: string, icon: string];

/** Level, attributes and skills of a pet or a weapon, and the buttons that make it stronger. */
export class CompanionSheet extends skinned('CompanionSheetSkin', Component) {
  /** What the button for carrying says, and what it says while it is carried. */
  carrying: readonly [carry: Face, rest: Face] = [
    ['', ''],
    ['', ''],
  ];
  #skills: readonly Skill[] = [];

  constructor() {
    super();
    this.createParts();
    this.#skillItems.forEach((item, slot) =>
      describeWhilePressed(item, this.skill_panel, () => this.#skills[slot] ?? {}),
    );
  }

  get #skillItems() {
    return [this.skillItem_1, this.skillItem_2, this.skillItem_3];
  }

  show(companion: Companion): void {
    const { icon, desc, level, cap, attributes, skills, isOwned, isCarried, step, way } = companion;
    this.#skills = skills;
    this.item.updateData(icon);
    this.lb_desc.text = `    ${desc || '暂无简介'}`;
    this.lb_level.text = `${level}/${cap}`;
    this.gp_attr.removeAll();
    for (const attribute of chiefAttributes(attributes))
      this.gp_attr.add(new HeroMainView_AttrItem(attribute));
    this.#skillItems.forEach((item, slot) => {
      const { code, isOpen = false } = skills[slot] ?? {};
      item.updateItem({ code, unlock: isOpen });
      this[`img_lock${slot + 1}` as 'img_lock1'].visible = !code;
    });

    const isRising = isOwned && step !== undefined;
    const [label, picture] = this.carrying[isCarried ? 1 : 0];
    Object.assign(this.btn_putOn, { visible: isOwned, label, icon: picture });
    this.btn_activate.visible = !isOwned;
    this.lb_way.text = isOwned ? '' : way;
    this.btn_maxLevel.visible = isOwned && (!step || step.isAdvance);
    this.btn_upgrade.visible = isRising;
    this.btn_upgrade.label = step?.isAdvance ? '进阶' : '升级';
    this.gp_costs.visible = isRising && !step.isAdvance;
    if (this.gp_costs.visible) fillCosts(this.gp_cost, readTriples(step!.costs));
  }
}
registerClass('CompanionSheet', CompanionSheet);
