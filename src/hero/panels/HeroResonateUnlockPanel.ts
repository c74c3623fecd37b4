import { BasePanel } from '../../app/BaseFull.ts';
import { tell } from '../../app/tell.ts';
import { getAttrName, getAttrValue } from '../../data/attributes.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { Label } from '../../engine/text/Label.ts';
import { awakeningOf, hasAllBonds } from '../notices.ts';

interface Params {
  vo: HeroVO;
}

interface Target {
  starLevel: number;
  selfNum: number;
  costs: Json<Triple[]>;
}

const targetOf = (hero: HeroVO): Target | undefined =>
  Config.heroResonateLevelConfig(hero.config?.subType, awakeningOf(hero) + 1);

const hasStars = (hero: HeroVO, target: Target) => (hero.config?.initStar ?? 0) >= target.starLevel;

/** The awakening of a hero without its practice. */
export class HeroResonateUnlockPanel extends skinned('HeroResonateUnlockSkin', BasePanel)<Params> {
  #vo: HeroVO | undefined;

  /** It is shown in every case; what is missing is told first. */
  override perShow({ vo }: Params): boolean {
    const target = vo && targetOf(vo);
    if (!target) return true;
    if (!hasAllBonds(vo)) tell('需要激活当前全部羁绊方可觉醒');
    else if (!hasStars(vo, target)) tell(`该英雄需要到达${target.starLevel}星方可觉醒`);
    return true;
  }

  protected override childrenCreated(): void {
    this.slot.onChange = () => this.updateView();
    this.btn_auto.onTap(() => this.slot.fill());
    this.btn_awake.onTap(() => this.#awake());
  }

  override updateView({ vo }: Partial<Params> = {}): void {
    super.updateView();
    const hero = (this.#vo = vo ?? this.#vo);
    const target = hero && targetOf(hero);
    if (!target) return;
    const level = awakeningOf(hero);
    this.#list(hero, level, [this.lb_now_1, this.lb_now_2, this.lb_now_3, this.lb_now_4]);
    this.#list(hero, level + 1, [this.lb_next_1, this.lb_next_2, this.lb_next_3, this.lb_next_4]);
    const isReady = hasAllBonds(hero) && hasStars(hero, target);
    this.cu_cost.visible = isReady;
    this.cu_cost.updateItem({
      cost: readTriples(target.costs)[0]!,
      style: CommonIconStyle.RIGHT,
      needBg: true,
      needShowHave: true,
    });
    this.lb_tips.text = isReady ? '' : this.#tips(target);
    this.slot.update(hero, target.selfNum);
  }

  #list(hero: HeroVO, level: number, labels: readonly Label[]): void {
    const rows = Config.heroResonateConfig(hero.config?.subType, level);
    labels.forEach((label, index) => {
      const [first] = readCell(rows[index]?.attrAdd1);
      label.text = first ? `${getAttrName(first[0])}加成：${getAttrValue(first[1])}` : '';
    });
  }

  #tips = ({ starLevel }: Target): string => `到达${starLevel}星且当前羁绊全部激活后可觉醒`;

  #awake(): Promise<void> | void {
    const hero = this.#vo;
    const target = hero && targetOf(hero);
    if (!target) return;
    const [stars, bonds] = [hasStars(hero, target), hasAllBonds(hero)];
    const refusal =
      !stars && !bonds
        ? this.#tips(target)
        : !stars
          ? '该英雄星级未满足条件'
          : !bonds
            ? '当前羁绊未全部激活'
            : this.slot.isFull
              ? ''
              : '觉醒条件不足';
    if (refusal) return tell(refusal);
    return this.slot.spend(() => this.hide());
  }
}
