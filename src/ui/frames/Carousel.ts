/*
 * Lays out cells in a horizontal scroller, scales each by its distance from the centre and reports
 * which one is chosen. Each scroll runs through #scrolled, which places the cells, restacks them
 * and may choose one; the end of a drag runs #snap, which slides to a whole cell. While that slide
 * runs, #moving holds back choices, and its last step announces the target. The renderer class
 * must be set before jumpTo, because offsets are computed from its itemWidth; refresh and
 * #scrolled simply return without it.
 */
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';

const SNAP = 800;
/** Of half the width: a cell so near to the centre is the chosen one. */
const CHOSEN = 0.1;
/**
 * In halves of the width, like the distance: beyond 1.5 a cell is not drawn.
 */
const HIDDEN = 1.5;

/** A cell of a carousel: it shrinks with its distance from the centre. */
export class CarouselItem<T = any> extends Component {
  maxScale = 1;
  minScale = 0.8;
  /**
   * Index in the items. The children are restacked while scrolling, so their order in the group
   * does not tell it.
   */
  dataChildIndex = -1;
  data!: T;
  /**
   * If the skin has this part, it is scaled in place of the whole cell.
   */
  declare gp_scale?: Group;

  dataChanged(): void {}

  /** 0: in the centre, 1: half the width away. */
  place(distance: number): void {
    this.visible = distance <= HIDDEN;
    // With the default scales, distance 0 gives 1, 0.5 gives 0.9 and 1 gives 0.8. At 1.5 the
    // formula alone would give 0.7, so the lower bound keeps it at 0.8.
    const scale = Math.max(this.minScale, (this.maxScale - this.minScale) * (1 - distance) + this.minScale);
    const body = this.gp_scale ?? this;
    body.scaleX = body.scaleY = scale;
  }
}

/**
 * The width is static because positions are computed before a cell exists.
 */
type ItemClass<T> = (new () => CarouselItem<T>) & { itemWidth: number };

/** Cells in a row, one in the centre. A short drag moves on by one. */
export class Carousel<T = any> extends skinned('CarouselSkin', Component) {
  #items: readonly T[] = [];
  #Item: ItemClass<T> | undefined;
  #gap = 0;
  /**
   * In the order of the items, one cell for each after refresh.
   */
  #cells: CarouselItem<T>[] = [];
  #chosen = -1;
  /**
   * Index of the cell where the row last came to rest; #restedAt is the scroll offset at that
   * moment. #snap needs both to tell the direction of a short drag.
   */
  #snapped = 0;
  #restedAt = 0;
  #moving = false;
  /** A finger has stopped it between two cells. */
  #halted = false;
  #listener: ((event: { itemIndex: number }) => void) | undefined;

  constructor() {
    super();
    this.createParts();
    this.gp_list.on(Ev.SCROLL, () => this.#scrolled());
    // The guard keeps a scroll end that arrives during the slide from starting another one.
    this.sl_root.on(Ev.SCROLL_END, () => !this.#moving && this.#snap());
    this.on(Ev.TOUCH_BEGIN, () => {
      // Must be read before #stop, which clears #moving.
      this.#halted = this.#moving;
      this.#stop();
    });
    // A touch that only stops the slide need not scroll, so lifting the finger has to start the
    // snap itself.
    for (const type of [Ev.TOUCH_END, Ev.TOUCH_RELEASE_OUTSIDE])
      this.on(type, () => this.#halted && this.#snap());
    // Padding and distances depend on the width.
    this.on(Ev.RESIZE, () => this.refresh());
  }

  set itemRenderer(type: ItemClass<T>) {
    this.#Item = type;
    this.refresh();
  }

  set gap(gap: number) {
    this.#gap = gap;
    this.refresh();
  }

  /**
   * Despite the name it reports each new choice, not a tap. A second call replaces the listener.
   */
  setItemTapEvent(listener: (event: { itemIndex: number }) => void, context?: unknown): void {
    this.#listener = listener.bind(context);
  }

  setDataProvider(items: readonly T[], resetScroll = true): void {
    this.#items = items;
    this.refresh();
    // Runs before the #scrolled that refresh has put off to the next frame, so the cells are
    // placed for offset 0.
    if (resetScroll) this.gp_list.scrollX = this.#restedAt = this.#snapped = 0;
  }

  refresh(): void {
    const Item = this.#Item;
    if (!Item) return;
    this.#stop();
    // Cells are reused by index; only the surplus ones leave the group.
    while (this.#cells.length > this.#items.length) this.#cells.pop()!.removeSelf();
    this.#items.forEach((data, index) => {
      const cell = (this.#cells[index] ??= this.gp_list.add(new Item()));
      Object.assign(cell, { dataChildIndex: index, data, x: this.#leftOf(index), verticalCenter: 0 });
      cell.dataChanged();
    });
    // An empty spacer behind the last cell. Without its width of one padding the last cell could
    // not be scrolled to the centre.
    const end =
      this.gp_list.childByName('end') ?? this.gp_list.add(Object.assign(new Group(), { name: 'end' }));
    Object.assign(end, {
      x: this.#leftOf(this.#items.length - 1) + Item.itemWidth,
      width: this.#padding,
      height: 1,
    });
    clock.nextFrame(() => this.#scrolled());
  }

  /**
   * Moves without a slide. The index is clamped, and a new choice reaches the listener before the
   * callback runs.
   */
  jumpTo(index: number, callback?: () => void): void {
    this.#stop();
    this.#snapped = this.#limit(index);
    this.gp_list.scrollX = this.#restedAt = this.#offsetOf(this.#snapped);
    this.#scrolled();
    callback?.();
  }

  /**
   * Room on either side of a centred cell. It is also the left edge of cell 0, so offset 0 centres
   * that cell.
   */
  get #padding(): number {
    return (this.width - this.#Item!.itemWidth) / 2;
  }

  #limit = (index: number) => Math.max(0, Math.min(this.#items.length - 1, index));
  #leftOf = (index: number) => this.#padding + index * (this.#Item!.itemWidth + this.#gap);
  /** Where a cell stands in the centre. */
  #offsetOf = (index: number) => index * (this.#Item!.itemWidth + this.#gap);

  #scrolled(): void {
    if (!this.#Item) return;
    const middle = this.gp_list.scrollX + this.width / 2;
    // Measured from centre to centre, in halves of the width.
    const distances = this.#cells.map(
      cell => Math.abs(cell.x + this.#Item!.itemWidth / 2 - middle) / (this.width / 2),
    );
    this.#cells.forEach((cell, index) => cell.place(distances[index]!));
    // The nearest covers its neighbours.
    this.gp_list.sort(
      (a, b) =>
        (distances[(b as CarouselItem).dataChildIndex] ?? 99) -
        (distances[(a as CarouselItem).dataChildIndex] ?? 99),
    );
    // With a width of 600 a cell counts as chosen less than 30 from the middle. This can happen
    // during a drag, before the row rests.
    const chosen = distances.findIndex(distance => distance < CHOSEN);
    if (chosen >= 0 && chosen !== this.#chosen && !this.#moving) this.#choose(chosen);
  }

  #choose(index: number): void {
    this.#chosen = index;
    this.#listener?.({ itemIndex: index });
  }

  #snap(): void {
    this.#halted = false;
    if (!this.#Item || !this.#cells.length) return;
    const { scrollX } = this.gp_list;
    let target = this.#limit(Math.round(scrollX / (this.#Item.itemWidth + this.#gap)));
    // With a pitch of 220, a drag from 0 to 60 rounds back to cell 0; the sign of the movement
    // then makes it cell 1. Without movement the sign is 0 and the target stays.
    if (target === this.#snapped) target = this.#limit(target + Math.sign(scrollX - this.#restedAt));
    this.#moving = true;
    Tween.get(this.gp_list)
      .to({ scrollX: this.#offsetOf(target) }, SNAP, 'cubicOut')
      .call(() => {
        this.#moving = false;
        this.#restedAt = this.gp_list.scrollX;
        // Set before the listener is called, so that it finds the carousel at rest.
        this.#snapped = target;
        if (target !== this.#chosen) this.#choose(target);
      });
  }

  /**
   * Removing the tween also drops its final step, so #moving has to be cleared here.
   */
  #stop(): void {
    this.#moving = false;
    Tween.removeTweens(this.gp_list);
  }
}
registerClass('Carousel', Carousel);
