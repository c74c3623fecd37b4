import { clock } from '../clock.ts';
import type { DisplayObject } from '../display/DisplayObject.ts';
import { Group } from '../display/Group.ts';
import { stage, type TouchInfo } from '../display/Stage.ts';
import { Ev } from '../events.ts';
import { Tween } from '../tween.ts';
import { Component } from './Component.ts';

type Policy = 'off' | 'auto' | 'on';

/** Speed left after a millisecond. */
const FRICTION = 0.9965;
/** Points a millisecond. */
const SLOWEST = 0.02;
const FASTEST = 5;
/** Screens report a finger this often at most; after a long frame its moves come all at once. */
const SHORTEST_MOVE = 8;
/** How much of its own length a thrown content may go beyond its end. */
const OVERSHOOT = 0.25;
/** Beside what only scrolls up and down. */
const OVERHANG = 12;

interface Touch {
  x: number;
  y: number;
  atX: number;
  atY: number;
  time: number;
  moving: boolean;
  /** It stopped a throw. */
  stopped: boolean;
}

/**
 * Moves a viewport under the finger. Offsets set by code are not limited; the player's motion ends within the
 * content. Once it moves, its content gets "cancel" and no tap.
 */
export class Scroller extends Component {
  /** A touch scrolls after this many points. */
  static threshold = 15;

  policyH: Policy = 'off';
  policyV: Policy = 'auto';
  bounce = true;
  /** 0: stands still when the finger leaves. */
  throwSpeed = 1;
  #viewport: Group | undefined;
  #touch: Touch | undefined;
  #speed = { x: 0, y: 0 };
  #lastFrame = 0;
  /** The way back from beyond an end. */
  #return: Tween | undefined;

  constructor() {
    super();
    this.on(Ev.TOUCH_BEGIN, this.#begin, this);
    this.on(Ev.WHEEL, this.#wheel, this);
    this.on(Ev.REMOVED, () => {
      const { isMoving } = this;
      this.#release();
      this.stop();
      if (isMoving) this.#settle();
    });
  }

  get viewport(): Group | undefined {
    return this.#viewport;
  }
  set viewport(viewport: Group | undefined) {
    if (viewport === this.#viewport) return;
    this.#release();
    this.#halt();
    this.#viewport?.removeSelf();
    this.#viewport = viewport;
    if (!viewport) return;
    if (this.policyH === 'off') viewport.overhang = OVERHANG;
    viewport.clip = true;
    viewport.percentWidth ??= 100;
    viewport.percentHeight ??= 100;
    if (viewport.parent !== this) super.add(viewport, 0);
  }

  /** In a skin the first group is the viewport. */
  override add<T extends DisplayObject>(child: T, index?: number): T {
    if (!this.#viewport && child instanceof Group) {
      this.viewport = child;
      return child;
    }
    return super.add(child, index);
  }

  get maxScrollX(): number {
    const { contentWidth = 0, width = 0 } = this.#viewport ?? {};
    return Math.max(0, contentWidth - width);
  }

  get maxScrollY(): number {
    const { contentHeight = 0, height = 0 } = this.#viewport ?? {};
    return Math.max(0, contentHeight - height);
  }

  get isMoving(): boolean {
    return Boolean(this.#touch?.moving || this.#return) || this.#speed.x !== 0 || this.#speed.y !== 0;
  }

  /** Ends every motion where it is, also one that code has begun. */
  stop(): void {
    this.#halt();
    if (this.#viewport) Tween.removeTweens(this.#viewport);
  }

  /** Ends the player's throw; a tween of the code's goes on under a mere tap. */
  #halt(): void {
    this.#speed = { x: 0, y: 0 };
    clock.offFrame(this.#fly, this);
    this.#return?.stop();
    this.#return = undefined;
  }

  #can(policy: Policy, most: number): boolean {
    return policy === 'on' || (policy === 'auto' && most > 0);
  }

  #wheel(event: TouchInfo): void {
    const viewport = this.#viewport;
    if (!viewport) return;
    const { dx, dy } = event.data as { dx: number; dy: number };
    const next = (policy: Policy, at: number, by: number, most: number) =>
      this.#can(policy, most) ? Math.max(0, Math.min(most, at + by)) : at;
    const scrollX = next(this.policyH, viewport.scrollX, dx, this.maxScrollX);
    const scrollY = next(this.policyV, viewport.scrollY, dy, this.maxScrollY);
    // At its end, what lies around it scrolls.
    if (scrollX === viewport.scrollX && scrollY === viewport.scrollY) return;
    event.stopPropagation();
    this.stop();
    Object.assign(viewport, { scrollX, scrollY });
    this.#settle();
  }

  #begin(event: TouchInfo): void {
    if (!this.#viewport || !this.stage) return;
    const stopped = this.isMoving;
    this.#halt();
    const { stageX: x, stageY: y } = event;
    this.#touch = { x, y, atX: x, atY: y, time: clock.time, moving: false, stopped };
    this.stage.on(Ev.TOUCH_MOVE, this.#move, this);
    this.stage.on(Ev.TOUCH_END, this.#end, this);
    this.stage.on(Ev.TOUCH_CANCEL, this.#cancelled, this);
    // A touch that stops a throw is no tap on what happens to pass.
    if (stopped) this.stage.cancelTouch(this, x, y);
  }

  #move(event: TouchInfo): void {
    const touch = this.#touch;
    const viewport = this.#viewport;
    if (!touch || !viewport || !this.stage) return;
    const canX = this.#can(this.policyH, this.maxScrollX);
    const canY = this.#can(this.policyV, this.maxScrollY);
    const scale = this.#stageScale();
    if (!touch.moving) {
      const far = Math.max(
        canX ? Math.abs(event.stageX - touch.x) : 0,
        canY ? Math.abs(event.stageY - touch.y) : 0,
      );
      if (far <= Scroller.threshold) return;
      touch.moving = true;
      Tween.removeTweens(viewport);
      this.stage.cancelTouch(this, event.stageX, event.stageY);
      this.emit(Ev.SCROLL_START);
    }
    const dx = canX ? (touch.atX - event.stageX) / scale : 0;
    const dy = canY ? (touch.atY - event.stageY) / scale : 0;
    const ms = Math.max(SHORTEST_MOVE, clock.time - touch.time);
    const speed = (old: number, change: number) =>
      Math.max(-FASTEST, Math.min(FASTEST, old * 0.4 + (change / ms) * 0.6));
    this.#speed = { x: speed(this.#speed.x, dx), y: speed(this.#speed.y, dy) };
    Object.assign(touch, { atX: event.stageX, atY: event.stageY, time: clock.time });
    viewport.scrollX = this.#drag(viewport.scrollX, dx, this.maxScrollX);
    viewport.scrollY = this.#drag(viewport.scrollY, dy, this.maxScrollY);
  }

  /** Beyond its ends the content follows the finger half, or not at all. */
  #drag(offset: number, change: number, most: number): number {
    const next = offset + change;
    if (next >= 0 && next <= most) return next;
    return this.bounce ? offset + change / 2 : Math.max(0, Math.min(most, next));
  }

  #end(): void {
    const touch = this.#touch;
    const resting = clock.time - (touch?.time ?? 0) > 80;
    this.#release();
    if (!touch?.moving) {
      // The throw may have been stopped beyond an end.
      if (touch?.stopped) this.#settle();
      return;
    }
    if (resting || !this.throwSpeed) this.#speed = { x: 0, y: 0 };
    this.#speed = { x: this.#speed.x * this.throwSpeed, y: this.#speed.y * this.throwSpeed };
    this.#lastFrame = clock.time;
    clock.onFrame(this.#fly, this);
  }

  #cancelled(event: TouchInfo): void {
    // An inner or outer scroller has taken this touch.
    if (event.data !== this && !this.#touch?.moving) this.#end();
  }

  #release(): void {
    this.#touch = undefined;
    // Not by `this.stage`: the scroller may have left it already.
    stage.off(Ev.TOUCH_MOVE, this.#move, this);
    stage.off(Ev.TOUCH_END, this.#end, this);
    stage.off(Ev.TOUCH_CANCEL, this.#cancelled, this);
  }

  #fly(now: number): void {
    const viewport = this.#viewport!;
    const ms = now - this.#lastFrame;
    this.#lastFrame = now;
    const slow = FRICTION ** ms;
    for (const [axis, offset, most, length] of [
      ['x', 'scrollX', this.maxScrollX, this.width],
      ['y', 'scrollY', this.maxScrollY, this.height],
    ] as const) {
      const at = viewport[offset];
      const next = at + this.#speed[axis] * ms;
      const outside = next < 0 || next > most;
      const beyond = this.bounce ? length * OVERSHOOT : 0;
      if (this.#speed[axis]) {
        // The finger may have pulled it further.
        viewport[offset] = Math.max(Math.min(at, -beyond), Math.min(Math.max(at, most + beyond), next));
      }
      this.#speed[axis] *= outside ? (this.bounce ? 0.6 : 0) : slow;
      if (Math.abs(this.#speed[axis]) < SLOWEST) this.#speed[axis] = 0;
    }
    if (this.#speed.x || this.#speed.y) return;
    clock.offFrame(this.#fly, this);
    this.#settle();
  }

  /** The player's motion ends within the content. */
  #settle(): void {
    const viewport = this.#viewport!;
    const scrollX = Math.max(0, Math.min(this.maxScrollX, viewport.scrollX));
    const scrollY = Math.max(0, Math.min(this.maxScrollY, viewport.scrollY));
    const away = scrollX !== viewport.scrollX || scrollY !== viewport.scrollY;
    const end = () => {
      this.#return = undefined;
      this.emit(Ev.SCROLL_END);
    };
    if (away && this.stage) {
      this.#return = Tween.get(viewport).to({ scrollX, scrollY }, 250, 'cubicOut').call(end);
      return;
    }
    Object.assign(viewport, { scrollX, scrollY });
    end();
  }

  #stageScale(): number {
    const from = this.localToStage(0, 0);
    const to = this.localToStage(1, 0);
    return Math.hypot(to.x - from.x, to.y - from.y) || 1;
  }
}
