import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Group } from '../../engine/display/Group.ts';
import { TileLayout } from '../../engine/display/layout.ts';
import { random } from '../../engine/random.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { BaseEpView } from '../events/BaseEpView.ts';

type Board = [rows: number, columns: number, faces: string[]];

const TURN = 150;
const LOOK = 500;
const PAIRS = 6;

class SameCardView extends skinned('EPSameCardView', Component) {
  isShow = false;

  constructor(readonly face: string) {
    super();
    this.createParts();
    this.touchChildren = false;
    this.img_Item.source = `${face}_png`;
    this.gp_result.scaleX = 0;
  }

  turn(isShow: boolean): void {
    if (isShow === this.isShow) return;
    this.isShow = isShow;
    const [from, to] = isShow ? [this.img_normal, this.gp_result] : [this.gp_result, this.img_normal];
    Tween.get<Component | Group | typeof from>(from).to({ scaleX: 0 }, TURN);
    Tween.get<Component | Group | typeof to>(to).wait(TURN).to({ scaleX: 1 }, TURN);
  }
}

function shuffled<T>(items: readonly T[]): T[] {
  const left = [...items];
  return items.map(() => left.splice(random.int(0, left.length - 1), 1)[0]!);
}

/** Pairs of cards: one mistake turns all of them again. */
export class EpSameCardView extends BaseEpView {
  readonly #cards: SameCardView[] = [];
  #waiting: SameCardView | undefined;
  #isBusy = false;
  #pairs = 0;

  protected override makeContent(): void {
    const [, boardId, [rewards] = []] = this.detail;
    this.previewRewards(rewards);
    const row = Config.riskEventUnicursal()[boardId];
    if (!row) return;
    const [, columns, faces] = readCell<Board>(row.detail);
    this.gp_img.isPresent = false;
    this.gp_free.isPresent = true;
    this.gp_free.layout = new TileLayout({ columns, horizontalGap: 14, verticalGap: 14 });
    for (const face of shuffled(faces)) {
      const card = this.gp_free.add(new SameCardView(face));
      this.#cards.push(card);
      card.onTap(() => this.#play(card));
    }
  }

  /** The cards are all there is to tap. */
  protected override makeBtns(): void {}

  #play(card: SameCardView): void {
    if (this.#isBusy || card.isShow) return;
    card.turn(true);
    const other = this.#waiting;
    if (!other) return void (this.#waiting = card);
    this.#waiting = undefined;
    this.#isBusy = true;
    const isPair = card.face === other.face;
    if (isPair) this.#pairs++;
    this.delay(LOOK, () => {
      if (this.#pairs >= PAIRS) return this.choose(1);
      this.#isBusy = false;
      if (isPair) return;
      this.#pairs = 0;
      for (const one of this.#cards) one.turn(false);
    });
  }
}
