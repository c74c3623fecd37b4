/*
 * Two ways to step through a row of things. CommonArrayList keeps an index, and arrows, taps and
 * the optional scroll-end handlers work on its list; selections go through changeSelectIndex,
 * which marks the cell, scrolls it towards the middle and sets the arrows. Its listener hears only
 * of choices made with notify, not of refreshed contents. PageScroller instead moves its viewport
 * by page number and holds the new page back until the slide has ended.
 */
import { registerClass } from '../../engine/classes.ts';
import type { Layout } from '../../engine/display/layout.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { Image } from '../../engine/ui/Image.ts';
import type { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { Scroller } from '../../engine/ui/Scroller.ts';

type Renderer<Row = any> = (new () => ItemRenderer<Row>) & { itemWidth: number };
type Listener = (event: { itemIndex: number }) => void;

const SLIDE = 250;
/** How often a list that runs around holds its items. */
const COPIES = 3;

/** A row of cells with one chosen, and arrows to its neighbours. */
export class CommonArrayList extends skinned('CommonArrayListSkin', Component) {
  /**
   * Index in the rows as given, so with needCycle it counts through all three copies.
   */
  curSelectIndex = 0;
  #Renderer: Renderer | undefined;
  #listener: Listener | undefined;
  #marker = '';
  #marked: Image | undefined;
  #cyclic = false;

  constructor() {
    super();
    this.createParts();
    // Otherwise a running slide would pull against the finger.
    this.sl_root.on(Ev.TOUCH_BEGIN, () => Tween.removeTweens(this.list_root));
    this.img_lastOne.onTap(() => this.changeSelectIndex(-1, true));
    this.img_nextOne.onTap(() => this.changeSelectIndex(1, true));
  }

  protected override childrenCreated(): void {
    this.updateView();
  }

  /** The same things in another state stay where the player has moved them. */
  show<Row>(Cell: Renderer<Row>, rows: readonly NoInfer<Row>[]): void {
    // Must be compared before the next two lines, which replace both the class and the length.
    const isSame = this.#Renderer === Cell && this.#length === rows.length;
    this.#Renderer = Cell;
    this.list_root.show(Cell, rows);
    if (!isSame) this.updateView();
  }

  set itemLayout(layout: Layout) {
    this.list_root.layout = layout;
    this.updateView();
  }

  /**
   * The same method and context go to on and off, so switching off removes exactly what was added.
   */
  set needAutoScroll(on: boolean) {
    this.#atScrollEnd(on, this.autoScroll);
  }

  /** The items are given three times in a row; the view stays in the middle copy. */
  set needCycle(on: boolean) {
    this.#cyclic = on;
    this.#atScrollEnd(on, this.cycleChange);
  }

  /**
   * Takes effect with the next selection; a mark already shown is not exchanged.
   */
  setChoseFrame(source: string): void {
    this.#marker = source;
  }

  /** Only the first listener counts. */
  addItemTapEvent(listener: Listener, context?: unknown): void {
    if (this.#listener) return;
    this.#listener = listener.bind(context);
    this.list_root.onItemTap((_item, index) => this.changeTo({ itemIndex: index }));
  }

  updateView(): void {
    if (!this.created || !this.#Renderer || !this.#length) return;
    // Lays the list out first, because the selection needs its cells and its scroll range.
    this.list_root.validateNow();
    // Delta 0 keeps the index, or pulls it back to the last row if the list has become shorter,
    // and does not notify.
    this.changeSelectIndex(0);
  }

  /**
   * Writes the clamped index back into the caller's event, then turns it into a step from the
   * current one.
   */
  changeTo(event: { itemIndex: number }): void {
    event.itemIndex = Math.max(0, Math.min(this.#length - 1, event.itemIndex));
    this.changeSelectIndex(event.itemIndex - this.curSelectIndex, true);
  }

  /**
   * A step past either end stops at the end. If the list has no cell for the index, selection and
   * scroll position stay as they are.
   */
  changeSelectIndex(delta: number, notify = false): void {
    if (!this.#Renderer || !this.#length) return;
    const index = Math.max(0, Math.min(this.#length - 1, this.curSelectIndex + delta));
    const cell = this.list_root.cellAt(index);
    const { scrollX } = this.#centre(index);
    if (cell) {
      this.curSelectIndex = index;
      this.#mark(cell);
      Tween.removeTweens(this.list_root);
      // A choice moves there; new contents are there at once.
      if (notify) Tween.get(this.list_root).to({ scrollX }, SLIDE, 'cubicOut');
      else this.list_root.scrollX = scrollX;
      // Listeners get the index within one copy: 5 things are given as 15 rows, and row 7 is
      // reported as 7 % 5 = 2.
      const copy = this.#cyclic ? this.#length / COPIES : this.#length;
      if (notify) this.#listener?.({ itemIndex: index % copy });
    }
    // When everything fits there is nothing to scroll, and both arrows stay hidden.
    const fits = this.sl_root.maxScrollX <= 0;
    this.img_lastOne.visible = !fits && index > 0;
    this.img_nextOne.visible = !fits && index < this.#length - 1;
  }

  /**
   * Chooses the cell under the middle of the view: offset 250, width 400 and pitch 110 give 450 /
   * 110, so index 4.
   */
  autoScroll(): void {
    const middle = this.list_root.scrollX + this.sl_root.width / 2;
    this.changeTo({ itemIndex: Math.floor(middle / this.#pitch) });
  }

  cycleChange(): void {
    // The width of one copy. With 15 rows of pitch 100 it is 500: beyond 1250 the offset drops by
    // 500, below 250 it grows by 500. As the copies are alike, the jump shows the same picture.
    const period = (this.#length * this.#pitch) / COPIES;
    const { scrollX } = this.list_root;
    if (scrollX > period * 2.5) this.list_root.scrollX -= period;
    else if (scrollX < period / 2) this.list_root.scrollX += period;
  }

  get #length(): number {
    return this.list_root.dataProvider.length;
  }

  /**
   * From one cell's left edge to the next; a layout without a gap counts as 0.
   */
  get #pitch(): number {
    const { gap = 0 } = this.list_root.layout as { gap?: number };
    return this.#Renderer!.itemWidth + gap;
  }

  #centre(index: number): { scrollX: number } {
    // Index 4 with pitch 110, cell width 100 and view width 400 wants 440 - 150 = 290. The clamp
    // keeps cells near the ends from asking for an offset outside the range.
    const wanted = this.#pitch * index - (this.sl_root.width - this.#Renderer!.itemWidth) / 2;
    return { scrollX: Math.max(0, Math.min(this.sl_root.maxScrollX, wanted)) };
  }

  #mark(cell: ItemRenderer): void {
    // The old mark goes even when no new one follows, so at most one cell carries it.
    this.#marked?.removeSelf();
    if (!this.#marker) return;
    this.#marked = new Image(this.#marker);
    // Stretched over the cell, but not touchable, so that taps still reach the cell.
    Object.assign(this.#marked, { left: 0, right: 0, top: 0, bottom: 0, touchEnabled: false });
    // Around the picture, below dots and badges.
    cell.add(this.#marked, 1);
  }

  #atScrollEnd(on: boolean, run: () => void): void {
    if (on) this.sl_root.on(Ev.SCROLL_END, run, this);
    else this.sl_root.off(Ev.SCROLL_END, run, this);
  }
}
registerClass('CommonArrayList', CommonArrayList);

/** Moves by whole pages; the finger does not move it. */
export class PageScroller extends Scroller {
  static readonly EVENT_SCROLL_COMPLETE = 'EVENT_SCROLL_COMPLETE';
  curPage = 0;
  scrollDuration = 250;
  isHScroller = true;
  bScrolling = false;
  /**
   * Distance between pages; unset, it is the scroller's own width or height.
   */
  pageSize: number | undefined;

  constructor() {
    super();
    Object.assign(this, { policyH: 'off', policyV: 'off', throwSpeed: 0, bounce: false });
  }

  /**
   * Rows of a list if the viewport has them, otherwise its children. An empty list counts as 0.
   */
  getItemNum(): number {
    const content = this.viewport as { dataProvider?: readonly unknown[]; numChildren: number } | undefined;
    return content?.dataProvider?.length ?? content?.numChildren ?? 0;
  }

  scrollerToPage(page: number, instant = false, callback?: () => void): void {
    const target = Math.max(0, Math.min(this.getItemNum() - 1, page));
    const { viewport } = this;
    // Already there, or nothing to move: the callback runs at once and no completion event
    // follows.
    if (target === this.curPage || !viewport) return callback?.();
    this.bScrolling = true;
    const [property, size] = this.isHScroller
      ? (['scrollX', this.width] as const)
      : (['scrollY', this.height] as const);
    // An instant move also goes through the tween, with duration 0, so curPage changes only in its
    // final step. Page 2 at width 600 means offset 1200.
    Tween.get(viewport)
      .to({ [property]: target * (this.pageSize ?? size) }, instant ? 0 : this.scrollDuration)
      .call(() => {
        this.bScrolling = false;
        this.curPage = target;
        callback?.();
        this.emit(PageScroller.EVENT_SCROLL_COMPLETE, target);
      });
  }

  scrollToNext(callback?: () => void): void {
    // Ignored during a slide, because curPage still names the page being left.
    if (!this.bScrolling) this.scrollerToPage(this.curPage + 1, false, callback);
  }

  scrollToLast(callback?: () => void): void {
    if (!this.bScrolling) this.scrollerToPage(this.curPage - 1, false, callback);
  }
}
registerClass('PageScroller', PageScroller);
