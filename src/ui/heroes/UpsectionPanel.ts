import { BasePanel } from '../../app/BaseFull.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { AttrPair, Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { describeWhilePressed } from '../models/pressedSkill.ts';
import { fillCosts } from '../money/costs.ts';
import { attributeText } from './cells.ts';
import { RiseLine } from './rises.ts';

interface Section {
  attr: Json<AttrPair[]>;
  costs: Json<Triple[]>;
}

interface SectionRise {
  /** The level at which it stops, now and after the rise. */
  caps: readonly [before: number, after: number];
  /** Present values by attribute, encoded. */
  values: Record<number, number>;
  /** Each section's attributes include those of the ones before. */
  present: Section | undefined;
  next: Section;
  /** What the next section unlocks. */
  skill: number | undefined;
}

const amount = (encoded: number | undefined): number => parseFloat(getAttrValue(encoded));

function lineOf(id: number, has: number, gain: number, included: number | undefined): RiseLine {
  const sum = amount(has) + amount(gain) - amount(included);
  const isShare = getAttrValue(gain).includes('%');
  const after = isShare ? `${Number(sum.toFixed(1))}%` : Math.floor(sum);
  return new RiseLine(`${getAttrName(id)}：`, attributeText(has), after);
}

/** The next section of a hero, a pet or a weapon: what it brings and what it costs. */
export abstract class UpsectionPanel<Params> extends skinned('HeroUpsectionSkin', BasePanel)<Params> {
  #skill: number | undefined;

  protected override childrenCreated(): void {
    describeWhilePressed(this.skill_item, this.skill_panel, () => ({ code: this.#skill }));
    this.btn_up.onTap(() => this.rise());
  }

  protected abstract rise(): Promise<void> | void;

  protected draw({ caps, values, present, next, skill }: SectionRise): void {
    this.gp_attr.removeAll();
    this.gp_attr.add(new RiseLine('等级上限：', ...caps));
    const included = new Map(readCell(present?.attr));
    for (const [id, gain] of readCell(next.attr))
      this.gp_attr.add(lineOf(id, values[id] ?? 0, gain, included.get(id)));
    this.#skill = skill;
    this.gp_unlock.isPresent = Boolean(skill);
    this.skill_item.updateItem({ code: skill });
    this.lb_skillName.text = Config.skillBaseConfig()[skill ?? 0]?.name;
    const costs = readTriples(next.costs);
    fillCosts(this.gp_cost, costs);
    this.cu_resBar.updateBar({ costs: costs.map(([type, code]) => [type, code]), width: 156 });
  }
}
