/*
 * Turns an array of items into display cells and keeps the two in step. New items, renderers or
 * layouts end in a redraw, which refills the cells that still fit and retires the others; then the
 * index range to show is worked out, cells outside it are retired and absent ones are taken from
 * the spares or built. When only the rows in view have cells, their places come from one grid
 * calculation based on the measured first cell; otherwise the inherited layout places them. No
 * cells are shown before the group is on a stage. The selectable list adds an index, which a cell
 * learns before it gets its item.
 */
import { Group } from '../display/Group.ts';
import type { DisplayObject } from '../display/DisplayObject.ts';
import {
  HorizontalLayout,
  shareOf,
  TileLayout,
  VerticalLayout,
  type Axis,
  type Layout,
} from '../display/layout.ts';
import type { TouchInfo } from '../display/Stage.ts';
import { classByName } from '../classes.ts';
import { Ev, type GameEvent } from '../events.ts';
import { ItemRenderer } from './ItemRenderer.ts';

type Renderer<T> = new () => ItemRenderer<T>;

/**
 * Draws one cell for each item. Inside a scroller only the rows in view have cells, which are used again;
 * spare ones stay in the tree, hidden, so that what they hold keeps its listeners.
 */
export class DataGroup<T = any> extends Group {
  /** A renderer that differs by item. */
  rendererOf: ((item: T) => Renderer<T>) | undefined;
  #items: readonly T[] = [];
  #renderer: Renderer<T> = ItemRenderer;
  #itemSkin: string | undefined;
  #virtual = true;
  #arrangement: Layout = new VerticalLayout();
  /**
   * By item index. A cell is either here or among the spare ones, not in both.
   */
  readonly #cells = new Map<number, ItemRenderer<T>>();
  readonly #spare: ItemRenderer<T>[] = [];
  #cell: { width: number; height: number } | undefined;
  /**
   * Set while cells are arranged. Measuring the first cell lays out the stage, which may resize
   * this group and ask for the cells again; that inner call is dropped.
   */
  #busy = false;

  constructor() {
    super();
    // Another size changes how many rows fit and how wide stretched cells are.
    this.on(Ev.RESIZE, () => this.#showCells());
  }

  get dataProvider(): readonly T[] {
    return this.#items;
  }
  /** New contents keep the place that is scrolled to, as far as they reach. */
  set dataProvider(items: readonly T[] | undefined) {
    // A copy: later changes to the caller's array do not show until it is assigned again.
    this.#items = [...(items ?? [])];
    this.#redraw();
  }

  /** One more at the end, and at most so many: the first ones go. All others stay as they are drawn. */
  append(item: T, most = Infinity): void {
    // With 50 items and most = 50 this is 1: item 0 goes and the new one becomes item 49.
    const gone = Math.max(0, this.#items.length + 1 - most);
    this.#items = [...this.#items, item].slice(gone);
    // The ascending order matters: with one gone, cell 0 leaves its key before cell 1 moves there.
    // From the other end, a moved cell would overwrite its neighbour.
    for (const cell of gone ? this.shownCells : []) {
      if (cell.itemIndex < gone) {
        this.#release(cell.itemIndex, cell);
        this.setIndex(cell, -1);
      } else {
        this.#cells.delete(cell.itemIndex);
        // The item is the same, so the data is not assigned and nothing is drawn again.
        this.#cells.set((cell.itemIndex -= gone), cell);
      }
    }
    this.#showCells();
    this.invalidateLayout();
  }

  /** Cells of this class with these rows. */
  show<Row>(Cell: Renderer<Row>, rows: readonly NoInfer<Row>[] | undefined): void {
    // With the same class as before, the cells are kept and get the new rows.
    if (this.#renderer !== (Cell as unknown)) {
      // What other cells have shown means nothing to these.
      this.#items = [];
      this.itemRenderer = Cell as unknown as Renderer<T>;
    }
    this.dataProvider = rows as unknown as readonly T[];
  }

  get itemRenderer(): Renderer<T> {
    return this.#renderer;
  }
  set itemRenderer(renderer: Renderer<T> | string) {
    this.#renderer = typeof renderer === 'string' ? classByName(renderer) : renderer;
    this.#discardCells();
  }

  get itemSkin(): string | undefined {
    return this.#itemSkin;
  }
  set itemSkin(name: string | undefined) {
    if (name === this.#itemSkin) return;
    this.#itemSkin = name;
    // A cell gets its skin name when it is made, so neither used nor spare cells would take the
    // new one.
    this.#discardCells();
  }

  /** Off: every item has its cell, and rows may differ in size. */
  get virtual(): boolean {
    return this.#virtual;
  }
  set virtual(virtual: boolean) {
    this.#virtual = virtual;
    this.#discardCells();
  }

  override get layout(): Layout {
    return this.#arrangement;
  }
  override set layout(layout: Layout | undefined) {
    this.#arrangement = layout ?? new VerticalLayout();
    // A tile layout can dictate column width and row height, so the stored size may no longer
    // hold.
    this.#cell = undefined;
    this.invalidateLayout();
    this.#redraw();
  }

  /**
   * Undefined also for an item whose row is out of view.
   */
  cellAt(index: number): ItemRenderer<T> | undefined {
    return this.#cells.get(index);
  }

  /** Cells that show something, in the order of the items. */
  get shownCells(): ItemRenderer<T>[] {
    return [...this.#cells].sort(([a], [b]) => a - b).map(([, cell]) => cell);
  }

  override measure(axis: Axis): number {
    // Rows out of view have no cell to measure, so the size is calculated from the item count.
    return this.#isVirtual() ? this.#contentSize(axis) : super.measure(axis);
  }

  override placeChildren(axis: Axis): void {
    if (!this.#isVirtual()) return super.placeChildren(axis);
    this[axis.content] = this.#contentSize(axis);
    this.keepInReach(axis);
  }

  /** Redraws and places what is in view. */
  protected override scrolled(): void {
    this.#showCells();
  }

  protected override entered(): void {
    super.entered();
    // Items assigned off the stage get their cells now.
    this.#showCells();
  }

  /** For lists: a cell gets another item now, and draws it knowing whether it is chosen. */
  protected beforeDrawn(_cell: ItemRenderer<T>, _index: number): void {}

  #isVirtual(): boolean {
    // A scroller sets `clip` on its viewport. Without it every item gets a cell, whatever
    // `virtual` says.
    return this.#virtual && this.clip;
  }

  #redraw(): void {
    for (const [index, cell] of this.#cells) {
      // Cells stay with their index: cell 3 gets the new item 3 if its class still suits, else it
      // becomes spare. A Map allows deletion during iteration.
      if (index < this.#items.length && this.#fits(cell, index)) this.#fill(cell, index);
      else this.#release(index, cell);
    }
    this.#showCells();
    this.invalidateLayout();
  }

  #discardCells(): void {
    for (const cell of [...this.#cells.values(), ...this.#spare]) this.remove(cell);
    this.#cells.clear();
    this.#spare.length = 0;
    this.#cell = undefined;
    this.#redraw();
  }

  #showCells(): void {
    if (!this.stage || this.#busy) return;
    this.#busy = true;
    // The range comes first: measuring may take cell 0 though its row is out of view, and the next
    // loop then retires it.
    const [from, to] = this.#isVirtual() ? this.#range() : [0, this.#items.length];
    // Retired before others are taken, so that a cell leaving at one end can serve at the other.
    for (const [index, cell] of this.#cells) if (index < from || index >= to) this.#release(index, cell);
    for (let index = from; index < to; index++) {
      const cell = this.#cells.get(index) ?? this.#take(index);
      if (this.#isVirtual()) this.#placeCell(cell, index);
      else if (this.indexOf(cell) !== index) this.setIndex(cell, index);
    }
    this.#busy = false;
  }

  #take(index: number): ItemRenderer<T> {
    const spare = this.#spare.findIndex(cell => this.#fits(cell, index));
    const cell = spare < 0 ? this.#make(index) : this.#spare.splice(spare, 1)[0]!;
    cell.visible = true;
    cell.includeInLayout = !this.#isVirtual();
    this.#cells.set(index, cell);
    // A new cell has its item before it is added, and draws it on entering.
    this.#fill(cell, index);
    if (!cell.parent) this.add(cell);
    return cell;
  }

  #make(index: number): ItemRenderer<T> {
    const Type = this.#rendererFor(index);
    const cell = new Type();
    if (this.#itemSkin) cell.skinName = this.#itemSkin;
    // The list listens for its cells.
    if (this.has(Ev.TAP)) cell.touchEnabled ??= true;
    return cell;
  }

  #rendererFor(index: number): Renderer<T> {
    return this.rendererOf?.(this.#items[index]!) ?? this.#renderer;
  }

  #fits(cell: ItemRenderer<T>, index: number): boolean {
    // The exact class: a cell of a subclass does not count.
    return cell.constructor === this.#rendererFor(index);
  }

  #fill(cell: ItemRenderer<T>, index: number): void {
    cell.itemIndex = index;
    // Before the data, because assigning that draws at once: a TabItem picks its picture by
    // `selected`.
    this.beforeDrawn(cell, index);
    cell.data = this.#items[index]!;
  }

  /**
   * The cell remains a child and keeps its old item until it is filled again.
   */
  #release(index: number, cell: ItemRenderer<T>): void {
    this.#cells.delete(index);
    cell.visible = false;
    cell.includeInLayout = false;
    this.#spare.push(cell);
  }

  /** The first cell tells the size of all. */
  #cellSize(): { width: number; height: number } {
    if (this.#cell) return this.#cell;
    // This zero is not stored, so measuring is tried again once there are items and a stage.
    if (!this.#items.length || !this.stage) return { width: 0, height: 0 };
    const cell = this.#cells.get(0) ?? this.#take(0);
    // A cell just taken gets its size from this layout run.
    this.stage.layOutNow();
    // Scaled, as the grid needs it: a cell 200 wide at scale 0.5 counts as 100. Mirrored cells
    // have a negative scale, hence the absolute value.
    const scale = Math.abs(cell.scaleX);
    const { columnWidth, rowHeight } = this.#arrangement as Partial<TileLayout>;
    this.#cell = {
      width: columnWidth || cell.width * scale,
      height: rowHeight || cell.height * Math.abs(cell.scaleY),
    };
    return this.#cell;
  }

  /**
   * Range, placement and content size all use these numbers, so they agree with each other.
   */
  #grid() {
    const { width, height } = this.#cellSize();
    const layout = this.#arrangement as VerticalLayout | TileLayout;
    const count = this.#items.length;
    // At least 1, because the rows are found by dividing by it.
    let columns = layout instanceof HorizontalLayout ? Math.max(1, count) : 1;
    let [gapX, gapY] = [0, 0];
    if (layout instanceof TileLayout) {
      columns = layout.columnsIn(this.actualWidth, width);
      gapX = layout.gapIn(this.actualWidth, width, columns);
      gapY = layout.verticalGap;
    } else gapX = gapY = layout.gap;
    const { paddingLeft, paddingRight, paddingTop, paddingBottom } = layout;
    const contentWidth = paddingLeft + Math.min(count, columns) * (width + gapX) - gapX + paddingRight;
    // Each row is counted with its gap, then one gap is taken off: 7 tiles in 3 columns make 3
    // rows, and with height 50 and gap 10 that is 3 * 60 - 10 = 170 plus padding.
    const contentHeight = paddingTop + Math.ceil(count / columns) * (height + gapY) - gapY + paddingBottom;
    // Where the first cell stands.
    const left = paddingLeft + shareOf(layout.horizontalAlign, this.actualWidth - contentWidth);
    const top = paddingTop + shareOf(layout.verticalAlign, this.actualHeight - contentHeight);
    return { columns, width, height, gapX, gapY, contentWidth, contentHeight, left, top };
  }

  #contentSize(axis: Axis): number {
    // Without items the formula would give the padding less one gap, which can be negative.
    return this.#items.length ? this.#grid()[axis.content] : 0;
  }

  #range(): [from: number, to: number] {
    const count = this.#items.length;
    if (!count || !this.actualWidth || !this.actualHeight) return [0, 0];
    const { columns, width, height, gapX, gapY, left, top } = this.#grid();
    // With no gap either, the divisions below would be by zero. One cell at most is shown.
    if (!width || !height) return [0, Math.min(count, 1)];
    if (this.#arrangement instanceof HorizontalLayout) {
      const first = Math.floor((this.scrollX - left) / (width + gapX));
      const last = Math.ceil((this.scrollX - left + this.actualWidth) / (width + gapX));
      return [Math.max(0, first), Math.min(count, last)];
    }
    // With height 40, gap 10, top 0 and a view of 200 scrolled to 120, first is floor(120 / 50) =
    // 2 and last is ceil(320 / 50) = 7, so rows 2 to 6 show. In three columns these are items 6 to
    // 20, cut off at the count.
    const first = Math.floor((this.scrollY - top) / (height + gapY));
    const last = Math.ceil((this.scrollY - top + this.actualHeight) / (height + gapY));
    return [Math.min(count, Math.max(0, first) * columns), Math.min(count, Math.max(0, last) * columns)];
  }

  #placeCell(cell: DisplayObject, index: number): void {
    const { columns, width, height, gapX, gapY, left, top } = this.#grid();
    // These cells take no part in the layout, so a percentage is applied here: 50 percent in a
    // group 300 wide with 10 free on both sides gives 140.
    const stretched = this.#arrangement instanceof VerticalLayout && cell.percentWidth !== undefined;
    if (stretched)
      cell.width =
        ((this.actualWidth - left - (this.#arrangement as VerticalLayout).paddingRight) *
          cell.percentWidth!) /
        100;
    const layout = this.#arrangement;
    const indent =
      layout instanceof TileLayout ? layout.indentOf(index, columns, this.#items.length, width + gapX) : 0;
    // In 3 columns, index 7 stands in column 1 of row 2, both counted from 0. The anchor's
    // distance is added so that the cell's edge, not its anchor, meets the grid.
    cell.x = left + indent + (index % columns) * (width + gapX) + cell.anchorX * Math.abs(cell.scaleX);
    cell.y = top + Math.floor(index / columns) * (height + gapY) + cell.anchorY * Math.abs(cell.scaleY);
  }
}

/** A data group whose items can be tapped and chosen. */
export class List<T = any> extends DataGroup<T> {
  /** Its cells are touched, not the gaps between them. */
  override touchEnabled: boolean | undefined = false;
  #selectedIndex = -1;

  constructor() {
    super();
    this.on(Ev.TAP, this.#tapped, this);
  }

  /** -1: none. Setting it tells nobody. */
  get selectedIndex(): number {
    return this.#selectedIndex;
  }
  set selectedIndex(index: number) {
    this.#selectedIndex = index;
    // Cells out of view learn it when they are filled. The index is not checked; beyond the items,
    // `selectedItem` is undefined.
    for (const cell of this.shownCells) cell.selected = cell.itemIndex === index;
  }

  get selectedItem(): T | undefined {
    return this.dataProvider[this.#selectedIndex];
  }
  set selectedItem(item: T | undefined) {
    // Compared by identity: of duplicates the first is chosen, and an unknown item gives -1.
    this.selectedIndex = item === undefined ? -1 : this.dataProvider.indexOf(item);
  }

  /** Every tap on an item, also on the selected one. */
  onItemTap(listener: (item: T, index: number) => void, context?: unknown): this {
    return this.on(Ev.ITEM_TAP, ({ data }: GameEvent) => listener.call(context, data.item, data.itemIndex));
  }

  protected override beforeDrawn(cell: ItemRenderer<T>, index: number): void {
    cell.selected = index === this.#selectedIndex;
  }

  #tapped(event: TouchInfo): void {
    let object = event.target as DisplayObject | undefined;
    // Climbs from the innermost object touched to the direct child that holds it.
    while (object && object.parent !== this) object = object.parent;
    if (!(object instanceof ItemRenderer)) return;
    const { itemIndex } = object;
    // Before the event, so that a listener sees the new choice and can still replace it.
    this.selectedIndex = itemIndex;
    this.emit(Ev.ITEM_TAP, { itemIndex, item: this.dataProvider[itemIndex], itemRenderer: object });
  }
}
