import { Emitter, Ev, type GameEvent } from '../events.ts';
import type { Filter } from './filters.ts';
import { DIRTY, layOut, type Axis, type Constraints } from './layout.ts';
import { peerFactory, type Peer, type PeerFactory } from './Peer.ts';

export interface Point {
  x: number;
  y: number;
}

export interface Rect extends Point {
  width: number;
  height: number;
}

/** Only groups hold objects; their file completes this type. */
export interface Parent {}

/** The stage; its file completes this type. */
export interface Root {}

const NO_FILTERS: readonly Filter[] = [];

let ids = 0;

// eslint-disable-next-line typescript/no-unsafe-declaration-merging -- the constraints' accessors are made below
export abstract class DisplayObject extends Emitter {
  readonly id = ++ids;
  name = '';
  parent: Parent | undefined;
  stage: Root | undefined;
  peer: Peer | undefined;

  /** Whether it takes touches on its box; what it holds is asked first. Unset: if somebody listens for them. */
  touchEnabled: boolean | undefined;
  /** A scenery or bar: it fills the screen to its very edges, below the notch too, where its group leaves room. */
  bleeds = false;
  /** Resting scale, written by screens and left alone by tweens. */
  originScaleX?: number;
  originScaleY?: number;

  /** For the layout only. */
  readonly constraints: Constraints = {};
  dirty: number = DIRTY.all;
  explicitWidth: number | undefined;
  explicitHeight: number | undefined;
  measuredWidth = 0;
  measuredHeight = 0;
  actualWidth = 0;
  actualHeight = 0;
  toldWidth = 0;
  toldHeight = 0;

  #x = 0;
  #y = 0;
  #scaleX = 1;
  #scaleY = 1;
  #rotation = 0;
  #anchorX = 0;
  #anchorY = 0;
  #alpha = 1;
  #visible = true;
  #includeInLayout = true;
  #blend: 'normal' | 'add' = 'normal';
  #filters = NO_FILTERS;
  #mask: DisplayObject | undefined;

  get x(): number {
    return this.#x;
  }
  set x(value: number) {
    this.#x = value;
    if (this.peer) this.peer.x = value;
  }

  get y(): number {
    return this.#y;
  }
  set y(value: number) {
    this.#y = value;
    if (this.peer) this.peer.y = value;
  }

  /** Size before its own scale. */
  get width(): number {
    return this.actualWidth;
  }
  set width(value: number | undefined) {
    const width = finite(value);
    if (width === this.explicitWidth) return;
    this.explicitWidth = width;
    if (width !== undefined) this.setActualSize(width, this.actualHeight);
    this.invalidateLayout();
  }

  get height(): number {
    return this.actualHeight;
  }
  set height(value: number | undefined) {
    const height = finite(value);
    if (height === this.explicitHeight) return;
    this.explicitHeight = height;
    if (height !== undefined) this.setActualSize(this.actualWidth, height);
    this.invalidateLayout();
  }

  get scaleX(): number {
    return this.#scaleX;
  }
  set scaleX(value: number) {
    if (value === this.#scaleX) return;
    this.#scaleX = value;
    this.writeScale();
    this.#reshaped();
  }

  get scaleY(): number {
    return this.#scaleY;
  }
  set scaleY(value: number) {
    if (value === this.#scaleY) return;
    this.#scaleY = value;
    this.writeScale();
    this.#reshaped();
  }

  /** Clockwise degrees, about the anchor. */
  get rotation(): number {
    return this.#rotation;
  }
  set rotation(value: number) {
    this.#rotation = value;
    if (this.peer) this.peer.rotation = (value * Math.PI) / 180;
  }

  /** In the object's own pixels; `x` and `y` say where this point lies. */
  get anchorX(): number {
    return this.#anchorX;
  }
  set anchorX(value: number) {
    if (value === this.#anchorX) return;
    this.#anchorX = value;
    this.writePivot();
    this.#reshaped();
  }

  get anchorY(): number {
    return this.#anchorY;
  }
  set anchorY(value: number) {
    if (value === this.#anchorY) return;
    this.#anchorY = value;
    this.writePivot();
    this.#reshaped();
  }

  get alpha(): number {
    return this.#alpha;
  }
  set alpha(value: number) {
    this.#alpha = value;
    if (this.peer) this.peer.alpha = value;
  }

  get visible(): boolean {
    return this.#visible;
  }
  set visible(value: boolean) {
    this.#visible = value;
    if (this.peer) this.peer.visible = value;
  }

  /** Neither it nor anything that it lies in is hidden. */
  get isSeen(): boolean {
    let object: DisplayObject | undefined = this;
    while (object?.visible) object = object.parent;
    return !object;
  }

  /** It is the object, or holds it. */
  contains(object: DisplayObject | undefined): boolean {
    for (let above = object; above; above = above.parent) if (above === this) return true;
    return false;
  }

  get includeInLayout(): boolean {
    return this.#includeInLayout;
  }
  set includeInLayout(value: boolean) {
    if (value === this.#includeInLayout) return;
    this.#includeInLayout = value;
    this.parent?.invalidateLayout();
  }

  /** Seen, and given room by its parent's layout. */
  get isPresent(): boolean {
    return this.visible && this.includeInLayout;
  }
  set isPresent(value: boolean) {
    this.visible = value;
    this.includeInLayout = value;
  }

  get blend(): 'normal' | 'add' {
    return this.#blend;
  }
  set blend(value: 'normal' | 'add') {
    this.#blend = value;
    if (this.peer) peerFactory()!.setBlend(this.peer, value);
  }

  get filters(): readonly Filter[] {
    return this.#filters;
  }
  set filters(value: readonly Filter[]) {
    this.#filters = value;
    if (this.peer) peerFactory()!.setFilters(this.peer, value);
  }

  /** A shape or picture that stands on the stage too; only what it covers is shown. */
  get mask(): DisplayObject | undefined {
    return this.#mask;
  }
  set mask(value: DisplayObject | undefined) {
    this.#mask = value;
    if (this.peer) peerFactory()!.setMask(this.peer, value?.madePeer());
  }

  onTap(listener: (event: any) => void, context?: unknown): this {
    return this.on(Ev.TAP, listener, context);
  }

  removeSelf(): void {
    this.parent?.remove(this);
  }

  /** Sizes and places are final when this returns, also off the stage. */
  validateNow(): void {
    if (this.stage) this.stage.layOutNow();
    else {
      let top: DisplayObject = this;
      while (top.parent) top = top.parent;
      layOut(top);
    }
  }

  /** To be called when the natural size changed; setters of the engine do it themselves. */
  invalidateLayout(): void {
    this.dirty = DIRTY.all;
    let object: DisplayObject = this;
    while (object.parent) {
      object = object.parent;
      if (object.stage && object.dirty === DIRTY.all) return;
      object.dirty = DIRTY.all;
      // Nothing outside can depend on the content of an object whose size is given. Off the stage nobody keeps
      // a list of such objects, so the whole way to them is marked.
      if (object.stage && object.explicitWidth !== undefined && object.explicitHeight !== undefined) break;
    }
    object.stage?.needsLayout(object);
  }

  localToStage(x: number, y: number): Point {
    const point = { x, y };
    for (let object: DisplayObject = this; object.parent; object = object.parent) object.toParent(point);
    return point;
  }

  stageToLocal(x: number, y: number): Point {
    const point = { x, y };
    this.#fromStage(point);
    return point;
  }

  coversStagePoint(x: number, y: number): boolean {
    const local = this.stageToLocal(x, y);
    return this.containsLocal(local.x, local.y);
  }

  /** The box around the object and all it holds, in the space of another object (by default its own). */
  bounds(space: DisplayObject = this): Rect {
    const edges = { left: Infinity, top: Infinity, right: -Infinity, bottom: -Infinity };
    this.collectBounds(space, edges);
    const { left, top, right, bottom } = edges;
    return { x: left, y: top, width: right - left, height: bottom - top };
  }

  /** A point inside this object becomes one inside its parent. */
  toParent(point: Point): void {
    const x = (point.x - this.#anchorX) * this.#scaleX;
    const y = (point.y - this.#anchorY) * this.#scaleY;
    const angle = (this.#rotation * Math.PI) / 180;
    const cos = angle ? Math.cos(angle) : 1;
    const sin = angle ? Math.sin(angle) : 0;
    const zoom = this.parent?.zoom ?? 1;
    point.x = (x * cos - y * sin + this.#x - (this.parent?.scrollX ?? 0)) * zoom;
    point.y = (x * sin + y * cos + this.#y - (this.parent?.scrollY ?? 0)) * zoom;
  }

  fromParent(point: Point): void {
    const zoom = this.parent?.zoom ?? 1;
    const x = point.x / zoom - this.#x + (this.parent?.scrollX ?? 0);
    const y = point.y / zoom - this.#y + (this.parent?.scrollY ?? 0);
    const angle = (this.#rotation * Math.PI) / 180;
    const cos = angle ? Math.cos(angle) : 1;
    const sin = angle ? Math.sin(angle) : 0;
    point.x = (x * cos + y * sin) / (this.#scaleX || 1e-9) + this.#anchorX;
    point.y = (y * cos - x * sin) / (this.#scaleY || 1e-9) + this.#anchorY;
  }

  /**
   * The frontmost object under a point given in local coordinates. `isPart`: it lies in a group that is touched as a
   * whole, and counts even if nobody listens to itself.
   */
  hitTest(x: number, y: number, isPart = false): DisplayObject | undefined {
    return this.takesTouches(isPart) && this.containsLocal(x, y) ? this : undefined;
  }

  protected takesTouches(isPart: boolean): boolean {
    return this.touchEnabled ?? (isPart || this.has(Ev.TAP) || this.has(Ev.TOUCH_BEGIN));
  }

  containsLocal(x: number, y: number): boolean {
    return x >= 0 && y >= 0 && x < this.actualWidth && y < this.actualHeight;
  }

  /** Carries an event from this object up to the root. */
  bubble(event: GameEvent): void {
    const path: DisplayObject[] = [];
    for (let object: DisplayObject | undefined = this; object; object = object.parent) path.push(object);
    for (const object of path) {
      object.deliver(event);
      if (event.stopped) return;
    }
  }

  /** Natural size along an axis; for the height the width is final already. */
  measure(_axis: Axis): number {
    return 0;
  }

  /** The layout found a size. */
  setActualSize(width: number, height: number): boolean {
    if (width === this.actualWidth && height === this.actualHeight) return false;
    this.actualWidth = width;
    this.actualHeight = height;
    this.sizeChanged();
    return true;
  }

  protected sizeChanged(): void {}

  /** Called by the parent, top down, when the object comes onto the stage. */
  enterStage(stage: Root, index: number): void {
    this.beforeEnter();
    this.stage = stage;
    // It was changed right before it left the last time: its parent does not know.
    if (this.dirty & DIRTY.place & ~this.parent!.dirty) stage.needsLayout(this);
    this.attachPeer(index);
    this.emit(Ev.ADDED);
  }

  /** Parts that don't exist yet are made here. */
  protected beforeEnter(): void {}

  /** Lists the object and all it holds, parent first. */
  collectTree(into: DisplayObject[]): void {
    into.push(this);
  }

  leaveStage(): void {
    this.stage = undefined;
  }

  attachPeer(index: number): void {
    if (!peerFactory()) return;
    const peer = this.madePeer();
    const parentPeer = this.parent?.peer;
    // While the parent itself enters, those before this one may have no peer yet; they come in before it.
    parentPeer?.addChildAt(peer, Math.min(index, parentPeer.children.length));
  }

  /** The peer, made at its first use: a mask can be needed before it stands on the stage. */
  madePeer(): Peer {
    if (!this.peer) {
      const factory = peerFactory()!;
      this.peer = this.createPeer(factory);
      this.#writeAll(factory);
    }
    return this.peer;
  }

  /** Another kind of peer takes the place of this one. */
  protected replacePeer(): void {
    const above = this.parent?.peer;
    above?.removeChild(this.peer!);
    this.peer = this.createPeer(peerFactory()!);
    this.#writeAll(peerFactory()!);
    above?.addChildAt(this.peer, this.parent!.indexOf(this));
  }

  protected createPeer(factory: PeerFactory): Peer {
    return factory.group();
  }

  /** What only this kind of object shows is drawn here for the first time. */
  protected peerMade(): void {}

  protected writePivot(): void {
    this.peer?.pivot.set(this.#anchorX, this.#anchorY);
  }

  protected writeScale(): void {
    this.peer?.scale.set(this.#scaleX, this.#scaleY);
  }

  protected collectBounds(
    space: DisplayObject,
    edges: { left: number; top: number; right: number; bottom: number },
  ): void {
    for (const [x, y] of [
      [0, 0],
      [this.actualWidth, 0],
      [0, this.actualHeight],
      [this.actualWidth, this.actualHeight],
    ] as const) {
      const point = { x, y };
      if (space !== this) {
        let object: DisplayObject | undefined = this;
        for (; object?.parent && object !== space; object = object.parent) object.toParent(point);
        if (object !== space) space.#fromStage(point);
      }
      edges.left = Math.min(edges.left, point.x);
      edges.top = Math.min(edges.top, point.y);
      edges.right = Math.max(edges.right, point.x);
      edges.bottom = Math.max(edges.bottom, point.y);
    }
  }

  #fromStage(point: Point): void {
    if (!this.parent) return;
    this.parent.#fromStage(point);
    this.fromParent(point);
  }

  /** Its box lies otherwise around its place. */
  #reshaped(): void {
    // Free objects, such as battle sprites, cost no layout.
    if (this.parent?.layout || this.#isBound()) this.invalidateLayout();
  }

  #isBound(): boolean {
    for (const _ in this.constraints) return true;
    return false;
  }

  #writeAll(factory: PeerFactory): void {
    const peer = this.peer!;
    peer.x = this.#x;
    peer.y = this.#y;
    peer.alpha = this.#alpha;
    peer.visible = this.#visible;
    if (this.#rotation) peer.rotation = (this.#rotation * Math.PI) / 180;
    this.writeScale();
    this.writePivot();
    if (this.#blend !== 'normal') factory.setBlend(peer, this.#blend);
    if (this.#filters.length) factory.setFilters(peer, this.#filters);
    if (this.#mask) factory.setMask(peer, this.#mask.madePeer());
    this.peerMade();
  }
}

// eslint-disable-next-line typescript/no-unsafe-declaration-merging
export interface DisplayObject extends Constraints {}

const constraintNames = [
  'left',
  'right',
  'top',
  'bottom',
  'horizontalCenter',
  'verticalCenter',
  'percentWidth',
  'percentHeight',
  'minWidth',
  'maxWidth',
  'minHeight',
  'maxHeight',
] as const satisfies readonly (keyof Constraints)[];

for (const name of constraintNames) {
  Object.defineProperty(DisplayObject.prototype, name, {
    get(this: DisplayObject) {
      return this.constraints[name];
    },
    set(this: DisplayObject, value: number | undefined) {
      const next = finite(value);
      if (this.constraints[name] === next) return;
      if (next === undefined) delete this.constraints[name];
      else this.constraints[name] = next;
      this.invalidateLayout();
      this.parent?.invalidateLayout();
    },
  });
}

function finite(value: number | undefined): number | undefined {
  return Number.isFinite(value) ? value : undefined;
}
