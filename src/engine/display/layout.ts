import { Ev } from '../events.ts';

// All widths come first (natural sizes from the leaves up, places from the root down), then all heights,
// since the height of a text depends on its width. The same code serves both axes.

export const X = {
  before: 'left',
  after: 'right',
  center: 'horizontalCenter',
  percent: 'percentWidth',
  min: 'minWidth',
  max: 'maxWidth',
  explicit: 'explicitWidth',
  measured: 'measuredWidth',
  actual: 'actualWidth',
  told: 'toldWidth',
  position: 'x',
  scale: 'scaleX',
  anchor: 'anchorX',
  content: 'contentWidth',
  scroll: 'scrollX',
  paddingBefore: 'paddingLeft',
  paddingAfter: 'paddingRight',
  align: 'horizontalAlign',
  measure: 1,
  place: 4,
} as const;

export const Y = {
  before: 'top',
  after: 'bottom',
  center: 'verticalCenter',
  percent: 'percentHeight',
  min: 'minHeight',
  max: 'maxHeight',
  explicit: 'explicitHeight',
  measured: 'measuredHeight',
  actual: 'actualHeight',
  told: 'toldHeight',
  position: 'y',
  scale: 'scaleY',
  anchor: 'anchorY',
  content: 'contentHeight',
  scroll: 'scrollY',
  paddingBefore: 'paddingTop',
  paddingAfter: 'paddingBottom',
  align: 'verticalAlign',
  measure: 2,
  place: 8,
} as const;

export type Axis = typeof X | typeof Y;

/** Sizes and places that must be found again, for each axis. */
export const DIRTY = { place: X.place | Y.place, all: X.measure | Y.measure | X.place | Y.place } as const;

/** Where an object lies in its parent; what is undefined does not bind. */
export interface Constraints {
  left?: number;
  right?: number;
  top?: number;
  bottom?: number;
  horizontalCenter?: number;
  verticalCenter?: number;
  percentWidth?: number;
  percentHeight?: number;
  minWidth?: number;
  maxWidth?: number;
  minHeight?: number;
  maxHeight?: number;
}

/** What the layout needs of a display object. */
export interface Box {
  readonly constraints: Constraints;
  readonly includeInLayout: boolean;
  readonly bleeds: boolean;
  readonly isFrame?: boolean;
  readonly parent: Box | undefined;
  dirty: number;
  explicitWidth: number | undefined;
  explicitHeight: number | undefined;
  measuredWidth: number;
  measuredHeight: number;
  actualWidth: number;
  actualHeight: number;
  /** The size at the last resize event. */
  toldWidth: number;
  toldHeight: number;
  x: number;
  y: number;
  scaleX: number;
  scaleY: number;
  anchorX: number;
  anchorY: number;
  measure(axis: Axis): number;
  setActualSize(width: number, height: number): void;
  has(type: string): boolean;
  emit(type: string): void;
}

export interface BoxGroup extends Box {
  readonly children: readonly Box[];
  placeChildren(axis: Axis): void;
  readonly zoom: number;
  contentWidth: number;
  contentHeight: number;
}

/** Lays out an object and all it holds. Its own size is its parent's business, if it has one. */
export function layOut(root: Box): void {
  const resized: Box[] = [];
  for (const axis of [X, Y]) {
    resize(root, axis, root.parent ? root[axis.actual] : natural(root, axis));
    place(root, axis, resized);
  }
  // Once, though both its sides may have changed.
  for (const object of new Set(resized)) if (object.has(Ev.RESIZE)) object.emit(Ev.RESIZE);
}

/** Natural size before its own scale, within its limits. */
function natural(object: Box, axis: Axis): number {
  if (object.dirty & axis.measure) {
    object[axis.measured] = limit(object, axis, object[axis.explicit] ?? object.measure(axis));
    object.dirty &= ~axis.measure;
  }
  return object[axis.measured];
}

function limit(object: Box, axis: Axis, size: number): number {
  const { [axis.min]: min = 0, [axis.max]: max = Infinity } = object.constraints;
  return Math.max(min, Math.min(max, size));
}

/** Its size along the axis comes from its parent. */
export function isStretched(object: Box, axis: Axis): boolean {
  const { [axis.before]: before, [axis.after]: after, [axis.percent]: percent } = object.constraints;
  return (before !== undefined && after !== undefined) || percent !== undefined;
}

function resize(object: Box, axis: Axis, size: number): void {
  if (object[axis.actual] === size) return;
  if (axis === X) {
    object.setActualSize(size, object.actualHeight);
    // Texts wrap anew: the heights above them are open again.
    for (let above: Box | undefined = object; above && !(above.dirty & Y.measure); above = above.parent) {
      above.dirty |= Y.measure | Y.place;
    }
  } else object.setActualSize(object.actualWidth, size);
  object.dirty |= axis.place;
}

function place(object: Box, axis: Axis, resized: Box[]): void {
  if (!(object.dirty & axis.place)) return;
  object.dirty &= ~axis.place;
  // Whether the layout found the size or somebody set it.
  if (object[axis.told] !== object[axis.actual]) {
    object[axis.told] = object[axis.actual];
    resized.push(object);
  }
  const group = object as Partial<BoxGroup>;
  if (!group.children) return;
  for (const child of group.children) {
    // Who takes no part in the layout has its own size all the same.
    if (!child.includeInLayout && child.dirty & axis.place) resize(child, axis, natural(child, axis));
  }
  group.placeChildren!(axis);
  for (const child of group.children) place(child, axis, resized);
}

/** The length that an object takes in its parent. */
const boxOf = (object: Box, axis: Axis, size: number) => size * Math.abs(object[axis.scale]);

/** The length that a group has for what it holds. */
const roomIn = (group: BoxGroup, axis: Axis) => group[axis.actual] / group.zoom;

/** How far into the box of an object the point lies that `x` and `y` place. A mirrored one hangs to the other side. */
function originOf(object: Box, axis: Axis, size: number): number {
  const scale = object[axis.scale];
  const anchor = object[axis.anchor];
  return (scale < 0 ? size - anchor : anchor) * Math.abs(scale);
}

/** Puts the box of an object at a place; the anchor, wherever it is, does not shift the box. */
function putAt(object: Box, axis: Axis, at: number): void {
  object[axis.position] = at + originOf(object, axis, object[axis.actual]);
}

type Ends = [frameStart: number, frameEnd: number, stageStart: number, stageEnd: number];

/** Of the frame that a group lies in, and of the stage around it, in the group's own points. */
function endsFor(group: Box, axis: Axis): Ends {
  const { parent } = group;
  const size = group[axis.actual];
  if (!parent) return [0, size, 0, size];
  const frame = group.isFrame ? group : parent.isFrame ? parent : undefined;
  if (frame) {
    // A screen fills it, or will when it has grown to its size.
    const scale = frame[axis.actual] / size || 1;
    const [before, all] = [frame[axis.position], frame.parent![axis.actual]];
    return [0, size, -before / scale, (all - before) / scale];
  }
  const start = group[axis.position] - originOf(group, axis, size);
  return endsFor(parent, axis).map(end => (end - start) / (Math.abs(group[axis.scale]) || 1)) as Ends;
}

/** What bleeds and reaches an end of its frame is drawn out to the end of the stage. */
function bleed(child: Box, group: Box, axis: Axis): void {
  const { [axis.before]: before, [axis.after]: after, [axis.percent]: percent } = child.constraints;
  const room = group[axis.actual];
  const size = natural(child, axis);
  if (child.constraints.horizontalCenter !== undefined) {
    resize(child, axis, size);
    if (axis === Y) fill(child, group);
    return;
  }
  const box = boxOf(child, axis, size);
  const start = before ?? (after === undefined || percent !== undefined ? 0 : room - after - box);
  const end = after !== undefined ? room - after : percent !== undefined ? room : start + box;
  const [frameStart, frameEnd, stageStart, stageEnd] = endsFor(group, axis);
  const from = start > frameStart ? start : Math.min(start, stageStart);
  const to = end < frameEnd ? end : Math.max(end, stageEnd);
  resize(child, axis, (to - from) / (Math.abs(child[axis.scale]) || 1));
  putAt(child, axis, from);
}

/** What is centred keeps its proportions: it grows until it reaches the edges of the stage. */
function fill(child: Box, group: Box): void {
  const { horizontalCenter = 0, verticalCenter, top, bottom = 0 } = child.constraints;
  const { actualWidth, actualHeight } = child;
  // The picture is still on its way.
  if (!actualWidth || !actualHeight) return;
  const [, , left, right] = endsFor(group, X);
  const [, frameEnd, above, below] = endsFor(group, Y);
  // What stands on something else than the frame's end stays there.
  const foot = group.actualHeight - bottom;
  const end = verticalCenter === undefined && foot < frameEnd ? foot : Math.max(foot, below);
  const room = top === undefined ? end - above : 0;
  child.scaleX = child.scaleY = Math.max(1, (right - left) / actualWidth, room / actualHeight);
  const [width, height] = [boxOf(child, X, actualWidth), boxOf(child, Y, actualHeight)];
  putAt(child, X, (group.actualWidth - width) / 2 + horizontalCenter);
  if (verticalCenter === undefined) putAt(child, Y, top ?? end - height);
  else putAt(child, Y, (above + below - height) / 2 + verticalCenter);
}

/** Free places and constraints. */
export class Layout {
  measure(group: BoxGroup, axis: Axis): number {
    let size = 0;
    for (const child of group.children) {
      if (!child.includeInLayout) continue;
      const { [axis.before]: before, [axis.after]: after, [axis.center]: center } = child.constraints;
      const own = natural(child, axis);
      const box = boxOf(child, axis, own);
      let extent = box + (before ?? 0) + (after ?? 0);
      if (center !== undefined) extent = box + 2 * Math.abs(center);
      else if (before === undefined && after === undefined) {
        extent = box + child[axis.position] - originOf(child, axis, own);
      }
      if (extent > size) size = extent;
    }
    return size;
  }

  place(group: BoxGroup, axis: Axis): void {
    const room = roomIn(group, axis);
    let content = 0;
    for (const child of group.children) {
      if (!child.includeInLayout) continue;
      if (child.bleeds) {
        bleed(child, group, axis);
        continue;
      }
      const {
        [axis.before]: before,
        [axis.after]: after,
        [axis.center]: center,
        [axis.percent]: percent,
      } = child.constraints;
      const scale = Math.abs(child[axis.scale]) || 1;
      let size: number;
      if (before !== undefined && after !== undefined)
        size = limit(child, axis, Math.max(0, room - before - after) / scale);
      else if (percent !== undefined) size = limit(child, axis, (room * percent) / 100 / scale);
      else size = natural(child, axis);
      resize(child, axis, size);
      const box = boxOf(child, axis, size);
      if (center !== undefined) putAt(child, axis, (room - box) / 2 + center);
      else if (before !== undefined) putAt(child, axis, before);
      else if (after !== undefined) putAt(child, axis, room - after - box);
      const end = child[axis.position] - originOf(child, axis, size) + box;
      if (end > content) content = end;
    }
    group[axis.content] = content;
  }
}

type Align = 'left' | 'center' | 'right' | 'top' | 'middle' | 'bottom' | 'justify';

const shares: Record<Align, number> = {
  left: 0,
  top: 0,
  justify: 0,
  center: 0.5,
  middle: 0.5,
  right: 1,
  bottom: 1,
};

/** What of the room that is left lies before the content. */
export const shareOf = (align: Align, spare: number): number => Math.max(0, spare) * shares[align];

abstract class Padded extends Layout {
  paddingLeft = 0;
  paddingRight = 0;
  paddingTop = 0;
  paddingBottom = 0;
  horizontalAlign: Align = 'left';
  verticalAlign: Align = 'top';

  constructor(values: object = {}) {
    super();
    // The subclass's own fields are set after this constructor, so it assigns them itself.
    this.assign(values);
  }

  protected assign(values: object): void {
    Object.assign(this, values);
  }

  set padding(value: number) {
    this.paddingLeft = this.paddingRight = this.paddingTop = this.paddingBottom = value;
  }
}

/** Children in a row or column. */
class Linear extends Padded {
  gap = 6;

  constructor(
    readonly main: Axis,
    values: object = {},
  ) {
    super(values);
    this.assign(values);
  }

  override measure(group: BoxGroup, axis: Axis): number {
    const padding = this[axis.paddingBefore] + this[axis.paddingAfter];
    let size = 0;
    let count = 0;
    for (const child of group.children) {
      if (!child.includeInLayout) continue;
      const box = boxOf(child, axis, natural(child, axis));
      if (axis !== this.main) size = Math.max(size, box);
      else if (takesRoom(child, axis, box)) {
        size += box;
        count++;
      }
    }
    return padding + size + (axis === this.main ? this.gap * Math.max(0, count - 1) : 0);
  }

  override place(group: BoxGroup, axis: Axis): void {
    const padding = this[axis.paddingBefore];
    const room = roomIn(group, axis) - padding - this[axis.paddingAfter];
    if (axis !== this.main) this.#placeAcross(group, axis, padding, room);
    else this.#placeAlong(group, axis, padding, room);
  }

  #placeAcross(group: BoxGroup, axis: Axis, padding: number, room: number): void {
    const align = this[axis.align];
    let content = 0;
    for (const child of group.children) {
      if (!child.includeInLayout) continue;
      const scale = Math.abs(child[axis.scale]) || 1;
      const percent = align === 'justify' ? 100 : child.constraints[axis.percent];
      const size =
        percent === undefined ? natural(child, axis) : limit(child, axis, (room * percent) / 100 / scale);
      resize(child, axis, size);
      const box = boxOf(child, axis, size);
      putAt(child, axis, padding + (room - box) * shares[align]);
      content = Math.max(content, box);
    }
    group[axis.content] = content + padding + this[axis.paddingAfter];
  }

  #placeAlong(group: BoxGroup, axis: Axis, padding: number, room: number): void {
    const children = group.children.filter(child => child.includeInLayout);
    const taken = this.measure(group, axis) - padding - this[axis.paddingAfter];
    // What the others leave is split among children with a percentage.
    let shared = 0;
    let free = room + this.gap;
    for (const child of children) {
      const percent = child.constraints[axis.percent];
      const box = percent === undefined ? boxOf(child, axis, natural(child, axis)) : 0;
      if (percent !== undefined || takesRoom(child, axis, box)) free -= box + this.gap;
      shared += percent ?? 0;
    }
    let at = padding + (shared ? 0 : shareOf(this[axis.align], room - taken));
    let first = true;
    for (const child of children) {
      const scale = Math.abs(child[axis.scale]) || 1;
      const percent = child.constraints[axis.percent];
      const size =
        percent === undefined
          ? natural(child, axis)
          : limit(child, axis, (Math.max(0, free) * percent) / Math.max(100, shared) / scale);
      resize(child, axis, size);
      const box = boxOf(child, axis, size);
      const hasRoom = takesRoom(child, axis, box);
      if (hasRoom && !first) at += this.gap;
      putAt(child, axis, at);
      if (!hasRoom) continue;
      at += box;
      first = false;
    }
    group[axis.content] = at + this[axis.paddingAfter];
  }
}

export class HorizontalLayout extends Linear {
  constructor(values: Partial<Omit<Linear, 'main'>> = {}) {
    super(X, values);
  }
}

export class VerticalLayout extends Linear {
  constructor(values: Partial<Omit<Linear, 'main'>> = {}) {
    super(Y, values);
  }
}

/** Children in cells of one size, row by row. */
export class TileLayout extends Padded {
  /** 0: as many as fit. */
  columns = 0;
  horizontalGap = 6;
  verticalGap = 6;
  /** 0: the largest child. */
  columnWidth = 0;
  rowHeight = 0;
  /** Spreads the columns over the whole width. */
  justifyColumns = false;
  /** Widens them instead, and with them the cells whose width is a percentage. Not for lists that recycle rows. */
  stretchColumns = false;

  constructor(values: Partial<TileLayout> = {}) {
    super(values);
    this.assign(values);
  }

  /** Place of a cell, also for lists that show only some of their rows. */
  cellAt(
    index: number,
    columns: number,
    cell: { width: number; height: number },
    gap: number,
  ): { x: number; y: number } {
    return {
      x: this.paddingLeft + (index % columns) * (cell.width + gap),
      y: this.paddingTop + Math.floor(index / columns) * (cell.height + this.verticalGap),
    };
  }

  /** Centred tiles centre a last row that isn't full, too. */
  indentOf(index: number, columns: number, count: number, step: number): number {
    const rest = count % columns;
    if (this.horizontalAlign !== 'center' || this.justifyColumns || count < columns || index < count - rest)
      return 0;
    return ((columns - rest) * step) / 2;
  }

  columnsIn(width: number, cell: number): number {
    if (this.columns) return this.columns;
    const room = width - this.paddingLeft - this.paddingRight;
    return Math.max(1, Math.floor((room + this.horizontalGap + 0.01) / (cell + this.horizontalGap)));
  }

  gapIn(width: number, cell: number, columns: number): number {
    if (!this.justifyColumns || columns < 2) return this.horizontalGap;
    return (width - this.paddingLeft - this.paddingRight - columns * cell) / (columns - 1);
  }

  override measure(group: BoxGroup, axis: Axis): number {
    const children = group.children.filter(child => child.includeInLayout);
    const cell = this.#cell(children, axis);
    const padding = this[axis.paddingBefore] + this[axis.paddingAfter];
    if (!children.length) return padding;
    if (axis === X) {
      const columns = Math.min(children.length, this.columns || children.length);
      return padding + columns * (cell + this.horizontalGap) - this.horizontalGap;
    }
    const columns = this.columnsIn(roomIn(group, X), this.#cell(children, X));
    return padding + Math.ceil(children.length / columns) * (cell + this.verticalGap) - this.verticalGap;
  }

  override place(group: BoxGroup, axis: Axis): void {
    const children = group.children.filter(child => child.includeInLayout);
    const whole = roomIn(group, X);
    const width = this.stretchColumns ? this.#share(whole) : this.#cell(children, X);
    const cell = { width, height: axis === Y ? this.#cell(children, Y) : 0 };
    const columns = this.columnsIn(whole, width);
    const gap = this.gapIn(whole, width, columns);
    const length = axis === X ? cell.width : cell.height;
    const used = Math.min(columns, children.length) * (width + gap) - gap;
    const room = whole - this.paddingLeft - this.paddingRight;
    const shift = axis === X && !this.justifyColumns ? shareOf(this.horizontalAlign, room - used) : 0;
    children.forEach((child, index) => {
      const percent = child.constraints[axis.percent];
      const size =
        percent === undefined
          ? natural(child, axis)
          : (length * percent) / 100 / (Math.abs(child[axis.scale]) || 1);
      resize(child, axis, size);
      const indent = axis === X ? this.indentOf(index, columns, children.length, cell.width + gap) : 0;
      const at = this.cellAt(index, columns, cell, gap)[axis.position] + indent;
      putAt(child, axis, at + shift + (length - boxOf(child, axis, size)) / 2);
    });
    group[axis.content] = this.measure(group, axis);
  }

  #share(width: number): number {
    const room = width - this.paddingLeft - this.paddingRight;
    return (room + this.horizontalGap) / this.columns - this.horizontalGap;
  }

  #cell(children: readonly Box[], axis: Axis): number {
    const fixed = axis === X ? this.columnWidth : this.rowHeight;
    return (
      fixed || children.reduce((most, child) => Math.max(most, boxOf(child, axis, natural(child, axis))), 0)
    );
  }
}

/** A child without width or height leaves no gap either. */
const takesRoom = (child: Box, axis: Axis, box: number): boolean =>
  box > 0 && child[(axis === X ? Y : X).explicit] !== 0;

export const basic = new Layout();
