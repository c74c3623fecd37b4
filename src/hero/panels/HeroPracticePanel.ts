import { BasePanel } from '../../app/BaseFull.ts';
import { celebrate } from '../../app/celebrate.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { NUM_TO_ROMAN_NUM } from '../../data/display/heroes.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { AttrPair, Row } from '../../data/tables.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import { awakeningOf, hasAllBonds } from '../notices.ts';

type Step = Row<'t_hero_practice'>;

/** What the hero can do next. */
type State =
  | { kind: 'practice'; step: Step }
  | { kind: 'awake'; row: Row<'t_hero_resonate_level'> }
  | { kind: 'max' };

const STEPS = 6;
const COLUMNS = 3;
const [COLUMN, ROW] = [216, 116];

class PracticeNode extends skinned('PracticeNodeSkin', Component) {
  constructor({ icon, attr }: Step, isDone: boolean, isNext: boolean) {
    super();
    this.createParts();
    const [[id = 0] = []] = readCell(attr);
    this.img_icon.source = `${icon}_png`;
    this.lb_name.text = `${getAttrName(id)}修炼`;
    UIActionManager.setAbsGrey(this.gp_icon, !isDone);
    this.alpha = isDone || isNext ? 1 : 0.7;
    this.state = isNext ? 'next' : '';
    if (isDone)
      void Utils.DragonBoneTools.playOnce({
        effectName: 'common_qzxljie',
        parent: this.gp_effect,
        loop: true,
      });
  }
}

class PracticeAttr extends skinned('PracticeAttrSkin', Component) {
  constructor(name: string, value: string) {
    super();
    this.createParts();
    this.lb_name.text = name;
    this.lb_value.text = `+${value}`;
  }
}

/** What a first cost is called, when there is not enough of it. */
const nameOfCost = ([[type, code] = [0, 0] as const]: readonly (readonly number[])[]): string =>
  GeneralConfig.getEntityConfigByCode(type, code)?.name ?? '';

/** Six steps of practice, then an awakening, then the next six. */
export class HeroPracticePanel extends skinned('HeroPracticePanelSkin', BasePanel)<{ vo: HeroVO }> {
  #vo: HeroVO | undefined;
  #state: State = { kind: 'max' };

  protected override childrenCreated(): void {
    this.slot.onChange = () => this.updateView();
    this.btn_operate.onTap(() => this.#operate());
  }

  override updateView({ vo }: { vo?: HeroVO } = {}): void {
    super.updateView();
    const isFirst = !this.#vo;
    this.#vo = vo ?? this.#vo;
    const hero = this.#vo;
    if (!hero) return;
    const { code, dermaCode, config } = hero;
    this.scenery.race = config?.race ?? 0;
    if (isFirst)
      this.hero_model.update({ code, derma: dermaCode ? Config.getHeroDermaConfig(dermaCode) : undefined });
    this.#state = this.#findState(hero);
    const level = awakeningOf(hero);
    this.#drawStage(hero, this.#state.kind === 'max' ? level : level + 1);
    this.#drawStep(hero);
  }

  #findState(hero: HeroVO): State {
    const subType = hero.config?.subType;
    const level = awakeningOf(hero);
    const steps = Config.heroPracticeConfig(subType, level);
    if (!steps.length) return { kind: 'max' };
    const step = steps.find(({ order }) => order === hero.practiceLevel + 1);
    if (step) return { kind: 'practice', step };
    const row = Config.heroResonateLevelConfig(subType, level + 1);
    return row ? { kind: 'awake', row } : { kind: 'max' };
  }

  #drawStage({ practiceLevel, config }: HeroVO, stage: number): void {
    const steps = Config.heroPracticeConfig(config?.subType, stage - 1);
    this.gp_nodes.removeAll();
    for (const step of steps) {
      const place = (step.order - 1) % STEPS;
      const isDone = practiceLevel >= step.order;
      const at = { x: 40 + (place % COLUMNS) * COLUMN, y: Math.floor(place / COLUMNS) * ROW };
      if (place % COLUMNS) {
        const link = new Image(`juexing_img_xiantiao${isDone ? 2 : 4}_png`);
        this.gp_nodes.add(Object.assign(link, { x: at.x - 68, y: at.y + 34 }));
      }
      this.gp_nodes.add(Object.assign(new PracticeNode(step, isDone, step.order === practiceLevel + 1), at));
    }
    this.gp_badge.visible = stage > 0;
    this.img_badge.source = stage > 0 ? `juexing_img_duanwei${stage}_png` : undefined;
    this.lb_badge.text = `修炼${NUM_TO_ROMAN_NUM[stage] ?? ''}阶`;
    this.gp_badgeEffect.removeAll();
    if (stage > 0)
      void Utils.DragonBoneTools.playOnce({
        effectName: `common_qzxlhuizhang_${stage}`,
        parent: this.gp_badgeEffect,
        loop: true,
      });
    this.lb_desc.text = this.#state.kind === 'awake' ? '下一羁绊属性' : '当前修炼属性加成';
    this.gp_attr.removeAll();
    const gains =
      this.#state.kind === 'awake'
        ? this.#nextBonds(config?.subType, stage)
        : this.#totals(steps, practiceLevel);
    for (const [id, value] of gains) this.gp_attr.add(new PracticeAttr(getAttrName(id), value));
  }

  #nextBonds(subType: number | undefined, level: number): [id: number, value: string][] {
    const rows = Config.heroResonateConfig(subType, level);
    return rows.flatMap(({ attrAdd1 }) => {
      const [first] = readCell(attrAdd1);
      return first ? [[first[0], getAttrValue(first[1])] as [number, string]] : [];
    });
  }

  /** Over all stages, for the attributes of the shown one. */
  #totals(steps: readonly Step[], practiceLevel: number): [id: number, value: string][] {
    const first = ({ attr }: Step): AttrPair => readCell(attr)[0] ?? [0, 0];
    const sums = new Map(steps.map(step => [first(step)[0], { sum: 0, unit: '' }]));
    const all = Config.heroPracticeConfig(this.#vo?.config?.subType);
    for (const step of all.filter(({ order }) => order <= practiceLevel)) {
      const [id, encoded] = first(step);
      const text = getAttrValue(encoded);
      const total = sums.get(id) ?? { sum: 0, unit: '' };
      sums.set(id, { sum: total.sum + parseFloat(text), unit: text.endsWith('%') ? '%' : total.unit });
    }
    return [...sums]
      .sort(([a], [b]) => a - b)
      .map(([id, { sum, unit }]) => [id, `${Number(sum.toPrecision(12))}${unit}`]);
  }

  #drawStep(hero: HeroVO): void {
    const state = this.#state;
    const isAwake = state.kind === 'awake';
    this.btn_operate.visible = this.cu_cost.visible = state.kind !== 'max';
    this.lb_max.visible = state.kind === 'max';
    this.slot.visible = isAwake;
    this.lb_next.visible = state.kind === 'practice';
    if (state.kind === 'max') return;
    const { costs } = state.kind === 'practice' ? state.step : state.row;
    this.cu_cost.updateItem({
      cost: readTriples(costs)[0]!,
      style: CommonIconStyle.RIGHT,
      needBg: true,
      needShowHave: true,
      showDetail: true,
    });
    this.btn_operate.label = isAwake ? '觉醒' : '修 炼';
    if (state.kind === 'practice') {
      const [[id = 0, value = 0] = []] = readCell(state.step.attr);
      this.lb_next.text = `${getAttrName(id)}+${getAttrValue(value)}`;
    } else this.slot.update(hero, state.row.selfNum);
  }

  // ---- The next step

  #operate(): Promise<void> | void {
    const hero = this.#vo!;
    const state = this.#state;
    const refuse = (tips: string) => tell(tips);
    if (state.kind === 'max') return;
    const isAwake = state.kind === 'awake';
    const { starLevel, costs } = isAwake ? state.row : state.step;
    const triples = readTriples(costs);
    if ((hero.config?.initStar ?? 0) < starLevel) return refuse('当前英雄星级不足');
    if (!isAwake && !hasAllBonds(hero)) return refuse('当前羁绊未全部激活');
    if (!GameMVC.backpackPy.checkEnough(triples)) return refuse(`当前${nameOfCost(triples)}不足`);
    const { uuid } = hero;
    if (!isAwake) return this.#practise(uuid);
    if (!this.slot.isFull) return refuse('未放入英雄');
    return this.slot.spend(() => void this.#finish());
  }

  async #practise(uuid: string): Promise<void> {
    if (!(await GameMVC.heroPy.HeroPractice({ uuid }))) return;
    celebrate('common_xlcg');
    if (this.stage) this.updateView();
  }

  async #finish(): Promise<void> {
    if (!this.stage) return;
    this.btn_operate.enabled = false;
    const parent = this.gp_model;
    const place = { x: parent.width / 2, y: parent.height - 14 };
    await Utils.DragonBoneTools.playOnce({ effectName: 'common_qzxlbaoqi', parent, ...place });
    this.hide();
  }
}
