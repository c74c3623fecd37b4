import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { SKILL_CODE } from '../../data/display/heroes.ts';
import type { AttrPair } from '../../data/tables.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { attributesOf } from '../growth.ts';
import { fillCosts } from '../screens/HeroPage.ts';
import { describeWhilePressed } from '../../ui/models/pressedSkill.ts';
import { RiseLine } from '../../ui/heroes/rises.ts';

const whole = (encoded: number | undefined): number => Math.floor(parseFloat(getAttrValue(encoded)));

/** The next section of a hero: what it brings and what it costs. */
export class HeroUpsectionPanel extends skinned('HeroUpsectionSkin', BasePanel)<{ data: HeroVO }> {
  #hero: HeroVO | undefined;
  #skill: number | undefined;

  protected override childrenCreated(): void {
    super.childrenCreated();
    describeWhilePressed(this.skill_item, this.skill_panel, () => ({ code: this.#skill }));
    this.btn_up.onTap(() => void (this.#hero && GameMVC.heroPy.HeroUpSection({ uuid: this.#hero.uuid })));
  }

  override updateView({ data }: { data?: HeroVO } = {}): void {
    super.updateView();
    const hero = (this.#hero = data ?? this.#hero);
    const sections = Config.heroAndPetSectionConfig();
    const next = sections[(hero?.sectionLevel ?? 0) + 1];
    if (!hero || !next) return;
    const { maxLevel = 0 } = hero.config ?? {};
    const cap = Math.min(maxLevel, sections[hero.sectionLevel + 2]?.level ?? Infinity);
    this.gp_attr.removeAll();
    this.gp_attr.add(new RiseLine('等级上限：', next.level, cap));
    const values = attributesOf(hero);
    const present = new Map(readCell<AttrPair[]>(sections[hero.sectionLevel]?.attr));
    for (const [id, value] of readCell<AttrPair[]>(next.attr)) {
      const before = parseFloat(getAttrValue(values[id]));
      const gain = parseFloat(getAttrValue(value)) - parseFloat(getAttrValue(present.get(id)));
      this.gp_attr.add(new RiseLine(`${getAttrName(id)}：`, whole(values[id]), Math.floor(before + gain)));
    }
    const slot = readCell<number[]>(hero.config?.skillUnlock).indexOf(next.id);
    this.#skill = hero.config?.[SKILL_CODE[slot]!] || undefined;
    this.gp_unlock.isPresent = Boolean(this.#skill);
    this.skill_item.updateItem({ code: this.#skill });
    this.lb_skillName.text = Config.skillBaseConfig()[this.#skill ?? 0]?.name;
    const costs = readTriples(next.costs);
    fillCosts(this.gp_cost, costs);
    this.cu_resBar.updateBar({ costs: costs.map(([type, code]) => [type, code]), width: 156 });
  }
}
