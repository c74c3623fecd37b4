import { BasePanel } from '../../app/BaseFull.ts';
import { HeroRaceConfig, ProfessionConfig } from '../../data/display/heroes.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned, type Skins } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { HeroMainView_AttrItem } from '../../ui/heroes/cells.ts';
import { HeroDynamicModel } from '../../ui/models/HeroDynamicModel.ts';
import { atMaxLevel, MAIN_ATTRIBUTES } from '../growth.ts';
import { fillStars } from '../../ui/heroes/stars.ts';
import { describeWhilePressed } from '../../ui/models/pressedSkill.ts';

type Layout = Skins['HeroDetailViewSkin'] | Skins['HeroCardSkin'];

const skillItems = (view: Layout) => [view.skill_1, view.skill_2, view.skill_3, view.skill_4, view.skill_5];

/** Fills the layout with a kind of hero; gives what its skills are. */
function show(view: Layout, code: number | undefined, isCard = false): number[] | undefined {
  const kind = code ? atMaxLevel(code, !isCard) : undefined;
  if (!kind) return undefined;
  const { row, skills, attributes } = kind;
  view.lb_level.text = `${row.maxLevel}/${row.maxLevel}`;
  view.lb_desc.text = row.desc;
  view.lb_name.text = row.name;
  const race = HeroRaceConfig[row.race];
  view.img_race_icon.source = race?.raceIconBig;
  if ('scenery' in view) view.scenery.race = row.race;
  view.img_profession_icon.source = ProfessionConfig[row.profession]?.icon;
  view.img_profession_icon.isPresent = !isCard;
  view.img_tier_icon.source = GeneralConfig.getHeroJingyingTag(row.code);
  fillStars(view.gp_star, row.initStar);
  view.hero_model.update({ code: row.code });
  skillItems(view).forEach((item, index) => item.updateItem(skills[index + 1]!));
  view.gp_upgrade_attr.removeAll();
  MAIN_ATTRIBUTES.forEach((type, index) => {
    const cell = new HeroMainView_AttrItem({ type, num: attributes[index]?.[1] ?? 0 });
    view.gp_upgrade_attr.add(Object.assign(cell, { width: isCard ? 162 : 282 }));
  });
  return skills.slice(1).map(skill => skill.code);
}

/** What a kind of hero will be when it is fully grown. */
export class HeroDetailView extends skinned('HeroDetailViewSkin', BasePanel)<{ code?: number }> {
  #skills: number[] = [];

  protected override childrenCreated(): void {
    skillItems(this).forEach((item, index) =>
      describeWhilePressed(item, this.skill_panel, () => ({ code: this.#skills[index] })),
    );
    this.hero_model.onTap(() => this.hero_model.changeAction(HeroDynamicModel.TOUCH_ACTION_LIST));
  }

  override updateView({ code }: { code?: number } = {}): void {
    super.updateView();
    this.#skills = show(this, code) ?? this.#skills;
  }
}

/** The same for somebody who arrives. */
export class HeroCard extends skinned('HeroCardSkin', Component) {
  #skills: number[] = [];

  constructor() {
    super();
    this.createParts();
    skillItems(this).forEach((item, index) =>
      describeWhilePressed(item, this.skill_panel, () => ({ code: this.#skills[index] })),
    );
  }

  updateView({ code }: { code?: number }): void {
    this.#skills = show(this, code, true) ?? this.#skills;
  }
}
registerClass('HeroCard', HeroCard);
