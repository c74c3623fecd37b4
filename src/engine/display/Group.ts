import { Ev } from '../events.ts';
import { DisplayObject, type Point, type Root } from './DisplayObject.ts';
import { basic, X, Y, type Axis, type Layout } from './layout.ts';
import { peerFactory } from './Peer.ts';

declare module './DisplayObject.ts' {
  interface Parent extends Group {}
}

/** An object that holds others; later children are in front. */
export class Group extends DisplayObject {
  /** Off: what the group holds counts as the group itself when it is touched. */
  touchChildren = true;
  /** Screens lie in it; what remains of the stage around it belongs to their sceneries. */
  isFrame = false;
  /** Draws what it holds smaller, as a whole, as long as that is wider than the group. What scrolls has room. */
  fit = false;
  /** Size of what the group holds, as the layout found it. */
  contentWidth = 0;
  contentHeight = 0;

  readonly #children: DisplayObject[] = [];
  #layout: Layout | undefined;
  #scrollX = 0;
  #scrollY = 0;
  #zoom = 1;
  #clip = false;
  /** So far beside a clipped box its children are still seen: closing marks, dots and glows hang over. */
  overhang = 0;
  #still = false;
  /** How far the content could be scrolled at the last layout. */
  readonly #reach = { scrollX: 0, scrollY: 0 };

  get children(): readonly DisplayObject[] {
    return this.#children;
  }

  get numChildren(): number {
    return this.#children.length;
  }

  get layout(): Layout | undefined {
    return this.#layout;
  }
  set layout(layout: Layout | undefined) {
    this.#layout = layout;
    this.invalidateLayout();
  }

  /** How far the content is moved to the left and up. */
  get scrollX(): number {
    return this.#scrollX;
  }
  set scrollX(value: number) {
    if (value === this.#scrollX) return;
    this.#scrollX = value;
    this.#scrolled();
  }

  get scrollY(): number {
    return this.#scrollY;
  }
  set scrollY(value: number) {
    if (value === this.#scrollY) return;
    this.#scrollY = value;
    this.#scrolled();
  }

  /** The scale of what it holds, within its own box. */
  get zoom(): number {
    return this.#zoom;
  }

  /** Shows and lets touch only what lies within the group's box. */
  get clip(): boolean {
    return this.#clip;
  }
  set clip(value: boolean) {
    this.#clip = value;
    this.#writeClip();
  }

  /** Stands as one picture that follows what happens in the group only twice a second: for what is covered. */
  get still(): boolean {
    return this.#still;
  }
  set still(value: boolean) {
    if (value === this.#still) return;
    this.#still = value;
    this.#writeStill();
  }

  /** An index that is missing, negative or too large means on top. */
  add<T extends DisplayObject>(child: T, index?: number): T {
    if (child.contains(this)) {
      throw new Error(`${this.constructor.name} can't hold itself`);
    }
    const from = child.parent;
    const oldIndex = from ? from.#children.indexOf(child) : -1;
    if (from) from.#children.splice(oldIndex, 1);
    const count = this.#children.length;
    const at = index === undefined || index < 0 || index > count ? count : index;
    this.#children.splice(at, 0, child);
    child.parent = this;
    if (from && from !== this) from.invalidateLayout();
    this.invalidateLayout();
    if (!this.stage) {
      if (child.stage) leave(child, from);
      else if (from !== this) from?.detach(child);
    } else if (child.stage) {
      // From one shown place to another: nobody leaves the stage.
      if (child.peer && from !== this) from?.peer?.removeChild(child.peer);
      child.attachPeer(at);
    } else child.enterStage(this.stage, at);
    return child;
  }

  remove(child: DisplayObject): void {
    const index = this.#children.indexOf(child);
    if (index < 0) return;
    this.#children.splice(index, 1);
    child.parent = undefined;
    this.invalidateLayout();
    if (child.stage) leave(child, this);
    else this.detach(child);
  }

  /** What has been drawn once lies in its parent's drawing, also while both are off the stage. */
  private detach(child: DisplayObject): void {
    if (child.peer) this.peer?.removeChild(child.peer);
  }

  removeAt(index: number): void {
    const child = this.#children[index];
    if (child) this.remove(child);
  }

  removeAll(): void {
    while (this.#children.length) this.remove(this.#children.at(-1)!);
  }

  childAt(index: number): DisplayObject | undefined {
    return this.#children[index];
  }

  childByName(name: string): DisplayObject | undefined {
    return this.#children.find(child => child.name === name);
  }

  indexOf(child: DisplayObject): number {
    return this.#children.indexOf(child);
  }

  setIndex(child: DisplayObject, index: number): void {
    const old = this.#children.indexOf(child);
    if (old < 0) return;
    this.#children.splice(old, 1);
    const count = this.#children.length;
    const at = index < 0 || index > count ? count : index;
    this.#children.splice(at, 0, child);
    if (at !== old) this.#reordered([child]);
  }

  swap(a: DisplayObject, b: DisplayObject): void {
    const [i, j] = [this.#children.indexOf(a), this.#children.indexOf(b)];
    if (i < 0 || j < 0) return;
    this.#children[i] = b;
    this.#children[j] = a;
    this.#reordered(this.#children);
  }

  sort(compare: (a: DisplayObject, b: DisplayObject) => number): void {
    const before = [...this.#children];
    this.#children.sort(compare);
    if (before.some((child, index) => child !== this.#children[index])) this.#reordered(this.#children);
  }

  override measure(axis: Axis): number {
    const size = (this.layout ?? basic).measure(this, axis);
    return axis === Y ? size * this.#zoom : size;
  }

  /** Gives the children their sizes and places along an axis. */
  placeChildren(axis: Axis): void {
    if (axis === X) this.#zoomToFit();
    (this.layout ?? basic).place(this, axis);
    this.keepInReach(axis);
  }

  /** Content that got shorter must not leave the player before its empty end. */
  protected keepInReach(axis: Axis): void {
    const { scroll } = axis;
    const reach = Math.max(0, this[axis.content] - this[axis.actual]);
    if (this.#clip && reach < this.#reach[scroll] && this[scroll] > reach) this[scroll] = reach;
    this.#reach[scroll] = reach;
  }

  override hitTest(x: number, y: number, isPart = false): DisplayObject | undefined {
    const takesTouches = this.takesTouches(isPart);
    if (!takesTouches && !this.touchChildren) return undefined;
    const inBox = this.containsLocal(x, y);
    if (this.#clip && !inBox) return undefined;
    const inner = this.#hitChildren(x, y, isPart || !this.touchChildren);
    if (this.touchChildren) return inner ?? (takesTouches && inBox ? this : undefined);
    return inner || inBox ? this : undefined;
  }

  override enterStage(stage: Root, index: number): void {
    super.enterStage(stage, index);
    // A listener may change the children meanwhile, or take the group away again.
    const children = [...this.#children];
    for (const child of children) {
      if (this.stage && !child.stage && child.parent === this) {
        child.enterStage(stage, this.#children.indexOf(child));
      }
    }
    this.entered();
  }

  /** Everything in the group is on the stage now. */
  protected entered(): void {}

  override collectTree(into: DisplayObject[]): void {
    into.push(this);
    for (const child of this.#children) child.collectTree(into);
  }

  protected override sizeChanged(): void {
    if (this.#clip) this.#writeClip();
    if (this.#still) this.#writeStill();
  }

  /** The offset changed; scrollers and lists follow. */
  protected scrolled(): void {}

  protected override writePivot(): void {
    this.peer?.pivot.set(
      this.anchorX / this.#zoom + this.#scrollX,
      this.anchorY / this.#zoom + this.#scrollY,
    );
    if (this.#clip) this.#writeClip();
  }

  protected override writeScale(): void {
    this.peer?.scale.set(this.scaleX * this.#zoom, this.scaleY * this.#zoom);
  }

  protected override collectBounds(
    space: DisplayObject,
    edges: { left: number; top: number; right: number; bottom: number },
  ): void {
    super.collectBounds(space, edges);
    for (const child of this.#children) (child as Group).collectBounds(space, edges);
  }

  #zoomToFit(): void {
    const length = this.fit && !this.#clip ? this.measure(X) : 0;
    const zoom = length > this.actualWidth ? this.actualWidth / length || 1 : 1;
    if (zoom === this.#zoom) return;
    this.#zoom = zoom;
    this.writeScale();
    this.writePivot();
  }

  #hitChildren(x: number, y: number, areParts: boolean): DisplayObject | undefined {
    const point: Point = { x: 0, y: 0 };
    for (let i = this.#children.length - 1; i >= 0; i--) {
      const child = this.#children[i]!;
      if (!child.visible) continue;
      point.x = x;
      point.y = y;
      if (child.mask && !this.#isUnmasked(child.mask, point)) continue;
      child.fromParent(point);
      const hit = child.hitTest(point.x, point.y, areParts);
      if (hit) return hit;
    }
    return undefined;
  }

  #isUnmasked(mask: DisplayObject, point: Point): boolean {
    const onStage = this.localToStage(point.x, point.y);
    return mask.coversStagePoint(onStage.x, onStage.y);
  }

  #reordered(changed: readonly DisplayObject[]): void {
    if (this.peer) {
      for (const child of changed) {
        if (child.peer) this.peer.addChildAt(child.peer, this.#children.indexOf(child));
      }
    }
    this.invalidateLayout();
  }

  #scrolled(): void {
    this.writePivot();
    this.scrolled();
    if (this.has(Ev.SCROLL)) this.emit(Ev.SCROLL);
  }

  #writeStill(): void {
    if (!this.peer) return;
    const area = { width: this.actualWidth, height: this.actualHeight };
    peerFactory()!.setStill(this.peer, this.#still ? area : undefined);
  }

  #writeClip(): void {
    if (!this.peer) return;
    const clip = {
      x: this.#scrollX - this.overhang,
      y: this.#scrollY,
      width: this.actualWidth + 2 * this.overhang,
      height: this.actualHeight,
    };
    peerFactory()!.setClip(this.peer, this.#clip ? clip : undefined);
  }
}

function leave(child: DisplayObject, from: Group | undefined): void {
  if (child.peer) from?.peer?.removeChild(child.peer);
  const tree: DisplayObject[] = [];
  child.collectTree(tree);
  for (const object of tree) object.leaveStage();
  for (const object of tree) {
    // Unless a listener before it has put it back.
    if (!object.stage) object.emit(Ev.REMOVED);
  }
}
