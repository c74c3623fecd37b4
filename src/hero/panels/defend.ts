import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { AttrAddAttr, getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { AttrPair, Row } from '../../data/tables.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { HeroMainView_UpstarItem } from '../materialCells.ts';
import { askBeforeSpending } from '../../ui/heroes/spending.ts';
import { chosenHeroes, isComplete, openSlots, uuidsOf, type UpstarData } from '../materials.ts';
import { itemCosts } from '../notices.ts';
import { describeWhilePressed } from '../../ui/models/pressedSkill.ts';
import { fillCosts } from '../../ui/money/costs.ts';
import { RiseLine } from '../../ui/heroes/rises.ts';

/** Without a guardian the last star's own level cap holds. */
const FIRST_CAP = 300;
const SLOT_SCALE = 1.2;

/** A name and a value over the whole width. */
class DefendLine extends skinned('HeroDefendAllPanel_AttrItem', Component) {
  constructor(name: string, value: string | number) {
    super();
    this.createParts();
    this.lb_name.text = name;
    this.lb_value.text = String(value);
  }
}

class DefendGain extends skinned('HeroDefendPanel_AttrItem', Component) {
  constructor([id, value]: AttrPair) {
    super();
    this.createParts();
    this.lb_name.text = `${getAttrName(id)}：`;
    this.lb_value.text = `+${getAttrValue(value)}`;
  }
}

type Guardian = Row<'t_hero_defend'>;

const rowOf = (hero: HeroVO, level: number): Guardian | undefined =>
  Config.heroDefendConfig(hero.config?.subType ?? 0).find(row => row.level === level);

/** The skill that a guardian changes: the last one that differs from those before. */
function changedSkill(hero: HeroVO, before: Guardian | undefined, after: Guardian) {
  const { actSkill, posSkill1, posSkill2, posSkill3, posSkill4 } = hero.config ?? {};
  const old = before ? readCell(before.skills) : [actSkill, posSkill1, posSkill2, posSkill3, posSkill4];
  const skills = readCell(after.skills);
  // Who has no fifth skill has 0 in its place, or none.
  const index = skills.findLastIndex((code, place) => (code || 0) !== (old[place] || 0));
  return index < 0 ? undefined : { old: old[index], new: skills[index] };
}

function listGains(group: Group, maxLevel: number, gains: readonly AttrPair[]): void {
  group.removeAll();
  group.add(new DefendLine('等级提升至：', maxLevel));
  for (const [id, value] of gains)
    group.add(new DefendLine(`${getAttrName(id)}：`, `+${getAttrValue(value)}`));
}

interface DefendParams {
  info: HeroVO;
  /** The guardian has come. */
  cb: () => void;
}

/** The next guardian: what it gives, and the heroes that it takes. */
export class HeroStarDefendPanel extends skinned('HeroStarDefendSkin', BasePanel)<DefendParams> {
  readonly #upstarData: UpstarData = {};
  #params: DefendParams | undefined;
  #skill: number | undefined;

  protected override childrenCreated(): void {
    describeWhilePressed(this.skill_item, this.skill_panel, () => ({ code: this.#skill }));
    this.btn_up.onTap(() => this.#raise());
  }

  override updateView(params?: Partial<DefendParams>): void {
    super.updateView();
    if (params?.info) this.#params = params as DefendParams;
    const hero = this.#params?.info;
    const next = hero && rowOf(hero, hero.defendLevel + 1);
    if (!next) return;
    const present = rowOf(hero, hero.defendLevel);
    this.gp_cap.removeAll();
    this.gp_cap.add(new RiseLine('等级上限：', present?.maxLevel ?? FIRST_CAP, next.maxLevel));
    this.gp_attr.removeAll();
    for (const gain of readCell<AttrPair[]>(next.attr)) this.gp_attr.add(new DefendGain(gain));
    this.#skill = changedSkill(hero, present, next)?.new;
    this.gp_unlock.isPresent = Boolean(this.#skill);
    this.skill_item.updateItem({ code: this.#skill });
    this.lb_skillName.text = Config.skillBaseConfig()[this.#skill ?? 0]?.name;
    const costs = itemCosts(next);
    fillCosts(this.gp_cost, costs);
    this.cu_resBar.updateBar({ costs: costs.map(([type, code]) => [type, code]), width: 156 });
    this.gp_slots.removeAll();
    for (const slot of openSlots(next, this.#upstarData)) {
      const cell = new HeroMainView_UpstarItem({ data: this.#upstarData, slot, targetUuid: hero.uuid });
      this.gp_slots.add(Object.assign(cell, { scaleX: SLOT_SCALE, scaleY: SLOT_SCALE }));
    }
  }

  #raise(): Promise<void> | void {
    const { info, cb } = this.#params ?? {};
    if (!info) return;
    if (!isComplete(this.#upstarData)) return tell('道具不足');
    const uuidInfos = chosenHeroes(this.#upstarData);
    return askBeforeSpending(uuidsOf(uuidInfos), async () => {
      if (!(await GameMVC.heroPy.UpHeroDefend({ uuid: info.uuid, uuidInfos }))) return;
      this.hide();
      cb?.();
    });
  }
}

interface PreviewParams {
  info: HeroVO;
  chooseLevel?: number;
}

/** What a later guardian will give. */
export class HeroDefendAllPanel extends skinned('HeroDefendAllPanelSkin', BasePanel)<PreviewParams> {
  #skills: ReturnType<typeof changedSkill>;

  protected override childrenCreated(): void {
    describeWhilePressed(this.skill_old, this.skill_panel, () => ({ code: this.#skills?.old }));
    describeWhilePressed(this.skill_new, this.skill_panel, () => ({ code: this.#skills?.new }));
  }

  override updateView({ info, chooseLevel }: Partial<PreviewParams> = {}): void {
    super.updateView();
    const level = chooseLevel ?? info?.defendLevel ?? 0;
    const row = info && rowOf(info, level);
    if (!row) return;
    listGains(this.gp_attr, row.maxLevel, readCell<AttrPair[]>(row.attr));
    this.#skills = changedSkill(info, rowOf(info, level - 1), row);
    this.gp_skill.isPresent = Boolean(this.#skills);
    this.gp_old.isPresent = Boolean(this.#skills?.old);
    this.skill_old.updateItem({ code: this.#skills?.old });
    this.skill_new.updateItem({ code: this.#skills?.new });
  }
}

const isAmount = ([, value]: AttrPair) => value >= 100_000;
const total = (gains: readonly AttrPair[]): AttrPair[] =>
  gains.reduce<AttrPair[]>((sum, gain) => AttrAddAttr(sum, [gain]), []);

/** What all guardians give together. */
export class HeroDefendAllAttrPanel extends skinned('HeroDefendAllAttrPanelSkin', BasePanel)<PreviewParams> {
  override updateView({ info, chooseLevel }: Partial<PreviewParams> = {}): void {
    super.updateView();
    const level = chooseLevel ?? info?.defendLevel ?? 0;
    const row = info && rowOf(info, level);
    if (!row) return;
    const gains = Config.heroDefendConfig(info.config?.subType ?? 0)
      .filter(other => other.level <= level)
      .flatMap(({ attr }) => readCell(attr));
    const amounts = total(gains.filter(isAmount));
    listGains(this.gp_attr, row.maxLevel, [...amounts, ...total(gains.filter(gain => !isAmount(gain)))]);
  }
}
