/*
 * Draws a Rise: stars before and after, one line per attribute, and the skill that changed, if
 * there is one. It computes nothing itself, so the star panel and the result panel can show the
 * same object.
 */
import { Config } from '../../data/Config.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { RiseLine } from '../../ui/heroes/rises.ts';
import { fillStars } from '../../ui/heroes/stars.ts';

/** What a star changes; at the highest there is nothing after. */
export interface Rise {
  /** A new skill, or a better one. */
  skill?: number | undefined;
  stars: readonly [before: number, after?: number];
  attributes: readonly (readonly [name: string, before: string, after: string])[];
}

export class MountRise extends skinned('MountRiseSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  show({ skill, stars: [before, after], attributes }: Rise): void {
    // Stars [0, 1] show the no-star label, an arrow and one next star; [2] alone empties the next
    // stars and hides the arrow.
    this.lb_noStar.isPresent = !before;
    fillStars(this.gp_star, before);
    fillStars(this.gp_nextStar, after ?? 0);
    this.img_arrow.isPresent = Boolean(after);
    // Old lines go first, or each redraw would add to them.
    this.gp_attr.removeAll();
    for (const line of attributes) this.gp_attr.add(new RiseLine(...line));
    this.gp_skill.isPresent = Boolean(skill);
    this.skill_item.updateItem({ code: skill });
    this.lb_skillName.text = Config.skillBaseConfig()[skill ?? 0]?.name;
  }
}
registerClass('MountRise', MountRise);
