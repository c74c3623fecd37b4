/*
 * Shows a hero kind with its values at maximum level, next to the comments on it. updateView takes
 * everything from one atMaxLevel result: texts and pictures from the row, then attributes and
 * skills. The comment part is opened last and gets the stream as its second display.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { HeroRaceConfig, ProfessionConfig } from '../../data/display/heroes.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import '../../ui/comments/CommonComment.ts';
import { HeroMainView_AttrItem } from '../../ui/heroes/cells.ts';
import { fillStars } from '../../ui/heroes/stars.ts';
import { atMaxLevel, MAIN_ATTRIBUTES } from '../growth.ts';
import { describeWhilePressed } from '../../ui/models/pressedSkill.ts';

interface Params {
  info?: { code: number };
}

/** A kind of hero at its best, and what players of all servers say about it. */
export class HeroCommentView extends skinned('HeroCommentViewSkin', BasePanel)<Params> {
  /**
   * Read at the moment of pressing, so the handlers set up once in childrenCreated follow each
   * later hero.
   */
  #skills: readonly { code: number; unlock: boolean }[] = [];

  protected override childrenCreated(): void {
    this.#skillItems.forEach((item, index) =>
      describeWhilePressed(item, this.skill_panel, () => ({ code: this.#skills[index]?.code })),
    );
  }

  get #skillItems() {
    return [this.skill_1, this.skill_2, this.skill_3, this.skill_4, this.skill_5];
  }

  override updateView({ info }: Params = {}): void {
    super.updateView();
    // With false, a section that starts exactly at the maximum level doesn't count as reached. An
    // unknown code leaves the page as it was.
    const kind = info && atMaxLevel(info.code, false);
    if (!kind) return;
    const { row, skills, attributes } = kind;
    this.frame.title = row.name;
    this.scenery.race = row.race;
    this.hero_model.update({ code: row.code, model: row.model, isStatic: true });
    this.img_race.source = HeroRaceConfig[row.race]?.raceIconBig;
    this.img_profession.source = ProfessionConfig[row.profession]?.icon;
    this.lb_profession.text = ProfessionConfig[row.profession]?.name;
    this.lb_level.text = `${row.maxLevel}/${row.maxLevel}`;
    this.lb_desc.text = row.desc;
    fillStars(this.gp_star, row.initStar, 0.9);
    this.gp_attr.removeAll();
    // Values are matched by place, not by id, and a missing one shows 0.
    for (const index of MAIN_ATTRIBUTES.keys())
      this.gp_attr.add(
        new HeroMainView_AttrItem({ type: MAIN_ATTRIBUTES[index]!, num: attributes[index]?.[1] ?? 0 }),
      );
    // Leaves out the first skill, so item 1 shows the second entry.
    this.#skills = skills.slice(1);
    this.#skillItems.forEach((item, index) => item.updateItem(this.#skills[index]!));
    const { EEntityTypeHero: moduleType } = EEntityType;
    // Comments are filed under the family, so all star levels of a hero share them.
    this.comments.open({ code: row.subType, moduleType, likedText: '已赞过此英雄' }, this.stream);
  }
}
