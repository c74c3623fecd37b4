import { BasePanel } from '../../app/BaseFull.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { AttrAddAttr } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import '../../ui/comments/CommonComment.ts';
import { HeroMainView_AttrItem } from '../../ui/heroes/cells.ts';
import { describeWhilePressed } from '../../ui/models/pressedSkill.ts';
import { topOf } from '../companion/ladder.ts';
import { ladderOf, type WeaponKind } from './growth.ts';

const LAST_AMOUNT = 4;

/** A kind of weapon at its best. */
function atBest(kind: WeaponKind) {
  const { code, initAttr } = kind;
  const sections = Config.magicalSectionConfig(code);
  const highest = Math.max(...sections.map(({ level }) => level));
  const sum = [Config.magicalUpgradeConfig(code).at(-1), sections.at(-1)].reduce(
    (all, row) => AttrAddAttr(all, readCell(row?.attr)),
    readCell(initAttr),
  );
  return {
    level: topOf(ladderOf(kind)),
    skills: readCell(sections.find(({ level }) => level === highest)?.skills),
    attributes: sum.filter(([id]) => id <= LAST_AMOUNT),
  };
}

/** A kind of magical weapon at its best, and what players of all servers say about it. */
export class MagicCommentView extends skinned('MagicCommentViewSkin', BasePanel)<{
  info?: { code: number };
}> {
  #skills: readonly number[] = [];

  protected override childrenCreated(): void {
    this.#skillItems.forEach((item, index) =>
      describeWhilePressed(item, this.skill_panel, () => ({ code: this.#skills[index] })),
    );
    Tween.get(this.img_weapon, { loop: true })
      .to({ verticalCenter: 25 }, 600)
      .to({ verticalCenter: 10 }, 1000);
  }

  get #skillItems() {
    return [this.skill_0, this.skill_1, this.skill_2];
  }

  override updateView({ info }: { info?: { code: number } } = {}): void {
    super.updateView();
    const kind = Config.allMagicalConfig()[info?.code ?? 0];
    if (!kind) return;
    const { level, skills, attributes } = atBest(kind);
    this.frame.title = kind.name;
    this.img_weapon.source = ResourceUtils.png(kind.model);
    this.lb_desc.text = `    ${kind.desc}`;
    this.lb_level.text = `${level}/${level}`;
    this.#skills = skills;
    this.#skillItems.forEach((item, index) => item.updateItem({ code: skills[index] }));
    this.gp_attr.removeAll();
    for (const [type, num] of attributes) this.gp_attr.add(new HeroMainView_AttrItem({ type, num }));
    // The web API files weapons under relics.
    const { EEntityTypeHeroArtifact: moduleType } = EEntityType;
    this.comments.open({ code: kind.code, moduleType, likedText: '已赞过此神器' }, this.stream);
  }
}
