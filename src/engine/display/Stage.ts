import { clock, guard } from '../clock.ts';
import { Ev, GameEvent } from '../events.ts';
import type { DisplayObject } from './DisplayObject.ts';
import { Group } from './Group.ts';
import { layOut } from './layout.ts';

declare module './DisplayObject.ts' {
  interface Root extends Stage {}
}

export const CONTENT_WIDTH = 720;
export const CONTENT_HEIGHT = 1280;

/** How the content fills the screen: by its width, or whole. */
export type ScaleMode = 'fixedWidth' | 'showAll';

/** A touch, in stage coordinates. */
export class TouchInfo extends GameEvent {
  constructor(
    type: string,
    target: DisplayObject,
    readonly stageX: number,
    readonly stageY: number,
    data?: unknown,
  ) {
    super(type, target, data);
  }
}

/** A layout that is asked for again by its own listeners must end. */
const MOST_ROUNDS = 8;

/** Two taps are one to who makes them: within so many ms, and so many points. */
const [DOUBLE_TAP, NEAR] = [300, 40];
const NEVER = { x: 0, y: 0, time: -Infinity };

export class Stage extends Group {
  /** Points of the page for each point of the content. */
  contentScale = 1;
  /** Size on the page. */
  displayWidth = CONTENT_WIDTH;
  displayHeight = CONTENT_HEIGHT;

  readonly #roots = new Set<DisplayObject>();
  readonly #created: (() => void)[] = [];
  #first: DisplayObject | undefined;
  #left = false;
  #cancelled = false;
  #tapped = NEVER;
  #spent = NEVER;

  constructor() {
    super();
    this.stage = this;
    this.setScreen(CONTENT_WIDTH, CONTENT_HEIGHT);
    clock.phases.layout = () => this.layOutNow();
    clock.phases.created = () => this.#runCreated();
  }

  setScreen(width: number, height: number, mode: ScaleMode = 'fixedWidth'): void {
    // Platforms hide the game behind their own pictures first: its frame has no size then.
    if (!width || !height) return;
    const scale =
      mode === 'fixedWidth'
        ? width / CONTENT_WIDTH
        : Math.min(width / CONTENT_WIDTH, height / CONTENT_HEIGHT);
    // The same point is another place now.
    this.#tapped = this.#spent = NEVER;
    this.contentScale = scale;
    this.width = CONTENT_WIDTH;
    this.height = mode === 'fixedWidth' ? Math.round(height / this.contentScale) : CONTENT_HEIGHT;
    this.displayWidth = this.width * this.contentScale;
    this.displayHeight = this.height * this.contentScale;
  }

  needsLayout(root: DisplayObject): void {
    this.#roots.add(root);
  }

  layOutNow(): void {
    for (let round = 0; this.#roots.size && round < MOST_ROUNDS; round++) {
      const roots = [...this.#roots].filter(root => root.stage && root.dirty);
      this.#roots.clear();
      // Outer ones first: they may settle the inner ones too.
      for (const root of roots.sort((a, b) => depth(a) - depth(b))) if (root.dirty) layOut(root);
    }
  }

  /** Runs after this frame's layout: creation events. */
  afterLayout(run: () => void): void {
    this.#created.push(run);
  }

  /** A finger lies on the screen. */
  get isTouched(): boolean {
    return this.#first !== undefined;
  }

  /** One finger, in stage coordinates. */
  touch(type: 'begin' | 'move' | 'end' | 'cancel', x: number, y: number): void {
    if (type === 'begin') {
      const { time, x: tappedX, y: tappedY } = this.#spent;
      const isSpent = clock.time - time < DOUBLE_TAP && Math.hypot(x - tappedX, y - tappedY) < NEAR;
      const target = isSpent ? this : this.#targetAt(x, y);
      this.#first = target;
      this.#left = this.#cancelled = false;
      send(Ev.TOUCH_BEGIN, target, x, y);
      return;
    }
    const first = this.#first;
    if (type === 'move') {
      const target = this.#targetAt(x, y);
      if (first && target !== first && !this.#left) {
        this.#left = true;
        send(Ev.TOUCH_LEAVE, first, x, y);
      }
      send(Ev.TOUCH_MOVE, target, x, y);
      return;
    }
    if (!first) return;
    this.#first = undefined;
    if (type === 'cancel') {
      if (!this.#cancelled) send(Ev.TOUCH_CANCEL, first, x, y);
      send(Ev.TOUCH_END, this, x, y);
      return;
    }
    const target = this.#targetAt(x, y);
    const cancelled = this.#cancelled;
    send(Ev.TOUCH_END, target, x, y);
    if (target !== first) send(Ev.TOUCH_RELEASE_OUTSIDE, first, x, y);
    else if (!cancelled && first.stage) {
      this.#tapped = { x, y, time: clock.time };
      send(Ev.TAP, target, x, y);
    }
  }

  /** What was tapped has gone: a second tap there is not meant for what lay below. */
  spendTap(): void {
    this.#spent = this.#tapped;
  }

  /** A mouse wheel, by so many points; false: nothing here scrolls any further. */
  wheel(x: number, y: number, dx: number, dy: number): boolean {
    return send(Ev.WHEEL, this.#targetAt(x, y), x, y, { dx, dy }).stopped;
  }

  /**
   * A scroller takes the touch over: the object touched first gets "cancel" and no tap, and other scrollers let go.
   * One that only stopped its throw takes it over once more when it moves.
   */
  cancelTouch(by: DisplayObject, x: number, y: number): void {
    if (!this.#first) return;
    this.#cancelled = true;
    send(Ev.TOUCH_CANCEL, this.#first, x, y, by);
  }

  #targetAt(x: number, y: number): DisplayObject {
    return this.hitTest(x, y) ?? this;
  }

  #runCreated(): void {
    for (const run of this.#created.splice(0)) guard(run);
  }
}

function send(type: string, target: DisplayObject, x: number, y: number, data?: unknown): TouchInfo {
  const event = new TouchInfo(type, target, x, y, data);
  target.bubble(event);
  return event;
}

function depth(object: DisplayObject): number {
  let count = 0;
  for (let above = object.parent; above; above = above.parent) count++;
  return count;
}

/** The one stage. */
export const stage = new Stage();
