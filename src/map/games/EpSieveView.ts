import type { Triple } from '../../data/tables.ts';
import { Group } from '../../engine/display/Group.ts';
import { random } from '../../engine/random.ts';
import { Tween } from '../../engine/tween.ts';
import { Image } from '../../engine/ui/Image.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { BaseEpView } from '../events/BaseEpView.ts';

/** Where the cups stand at first. */
const POS = [
  { x: 35, y: 200 },
  { x: 300, y: 200 },
  { x: 165, y: 40 },
];
/** One swap after the other, ever faster. */
const SWAP_SPEED = [500, 500, 500, 500, 500, 400, 400, 400, 400, 300, 300, 300, 300, 300].map(ms => ms / 1.5);
const POOLS = [
  [0, 1],
  [0, 2],
  [1, 0],
  [1, 2],
  [2, 0],
  [2, 1],
] as const;
const LIFT = { y: -100, ms: 500, shown: 1500, covered: 1000 };

/** Three cups change their places; under each lies something else. */
export class EpSieveView extends BaseEpView {
  readonly #cups: { group: Group; cup: Image }[] = [];
  #canChose = false;

  protected override makeContent(): void {
    this.gp_img.isPresent = false;
    this.gp_free.isPresent = true;
    Object.assign(this.gp_free, { width: 460, height: 370 });
    const contents: [Triple][] = this.detail[2] ?? [];
    contents.slice(0, POS.length).forEach(([reward], index) => {
      const group = Object.assign(new Group(), { width: 131, height: 165, ...POS[index] });
      group.add(Object.assign(new Image('maoxian_img_touzhongdi_png'), { y: 76 }));
      const item = BaseItemFactory.create({ reward });
      group.add(Object.assign(item, { x: 30, y: 62, scaleX: 0.7, scaleY: 0.7, touchEnabled: false }));
      const cup = group.add(Object.assign(new Image('maoxian_img_touzhong_png'), { x: 7, y: 0 }));
      cup.onTap(() => this.#click(index));
      this.#cups.push({ group: this.gp_free.add(group), cup });
    });
  }

  protected override makeBtns(): void {
    this.addBtn({ text: '开 始', cb: () => this.#begin() });
  }

  /** What moves ends with the dialog. */
  override onDestroy(): void {
    for (const { group, cup } of this.#cups) for (const part of [group, cup]) Tween.removeTweens(part);
  }

  #begin(): void {
    this.gp_btns.visible = false;
    for (const { cup } of this.#cups)
      Tween.get(cup)
        .to({ y: LIFT.y }, LIFT.ms, 'sineInOut')
        .wait(LIFT.shown - LIFT.ms)
        .to({ y: 0 }, LIFT.ms, 'sineInOut');
    this.delay(LIFT.shown + LIFT.covered, () => this.#swap(0));
  }

  #swap(turn: number): void {
    const ms = SWAP_SPEED[turn];
    if (ms === undefined) return;
    // The last one can be followed with the finger.
    this.#canChose = turn === SWAP_SPEED.length - 1;
    const [a, b] = random.pick(POOLS).map(index => this.#cups[index]!.group) as [Group, Group];
    const [from, to] = [
      { x: a.x, y: a.y },
      { x: b.x, y: b.y },
    ];
    Tween.get(a).to(to, ms, 'sineInOut');
    Tween.get(b)
      .to(from, ms, 'sineInOut')
      .call(() => this.#swap(turn + 1));
  }

  #click(index: number): void {
    if (!this.#canChose) return;
    this.#canChose = false;
    Tween.get(this.#cups[index]!.cup)
      .to({ y: LIFT.y }, LIFT.ms, 'sineInOut')
      .wait(LIFT.ms)
      .call(() => this.choose(index + 1));
  }
}
