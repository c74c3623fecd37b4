/*
 * Shows a number between two limits as the width of one part and the text of another. A new value
 * is stored and announced at once, while a tween carries a second number, the drawn one, towards
 * it and repaints at its changes. New limits or parts end the slide and draw the final state
 * straight away.
 */
import type { DisplayObject } from '../display/DisplayObject.ts';
import { Ev } from '../events.ts';
import type { Label } from '../text/Label.ts';
import { Tween } from '../tween.ts';
import { Component } from './Component.ts';

/** The `thumb` grows with the value; it is as wide as the bar within its left and right distance. */
export class ProgressBar extends Component {
  declare thumb?: DisplayObject;
  declare labelDisplay?: Label;

  /** Milliseconds for the full length; a shorter move takes its share, 0 jumps. */
  slideDuration = 500;
  /** For the slide only. */
  shown = 0;
  #minimum = 0;
  #maximum = 100;
  /**
   * As assigned, without limits: 150 reads as 100 while the maximum is 100, and as 150 once that
   * is raised to 200.
   */
  #value = 0;
  #labelVisible = true;
  #labelFunction: ((value: number, maximum: number) => string) | undefined;

  constructor() {
    super();
    this.touchChildren = false;
    this.on(Ev.RESIZE, () => this.#draw());
  }

  get minimum(): number {
    return this.#minimum;
  }
  set minimum(value: number) {
    this.#minimum = value;
    this.#jump();
  }

  get maximum(): number {
    return this.#maximum;
  }
  set maximum(value: number) {
    this.#maximum = value;
    this.#jump();
  }

  /** Reads as the target at once, while the bar still slides. */
  get value(): number {
    return Math.max(this.#minimum, Math.min(this.#maximum, this.#value));
  }
  set value(value: number) {
    if (value === this.#value) return;
    this.#value = value;
    const range = this.#maximum - this.#minimum;
    // From 20 to 60 in a range of 0 to 100 this is 500 * 40 / 100 = 200.
    const ms = range > 0 ? (this.slideDuration * Math.abs(this.value - this.shown)) / range : 0;
    if (!this.stage || ms <= 0) this.#jump();
    else {
      // An older slide would go on writing `shown` beside the new one.
      Tween.removeTweens(this);
      Tween.get(this as ProgressBar, { onChange: () => this.#draw() }).to({ shown: this.value }, ms);
    }
    this.emit(Ev.CHANGE);
  }

  get labelFunction(): ((value: number, maximum: number) => string) | undefined {
    return this.#labelFunction;
  }
  set labelFunction(text: ((value: number, maximum: number) => string) | undefined) {
    this.#labelFunction = text;
    this.#draw();
  }

  get labelVisible(): boolean {
    return this.#labelVisible;
  }
  set labelVisible(visible: boolean) {
    this.#labelVisible = visible;
    if (this.labelDisplay) this.labelDisplay.visible = visible;
    // A hidden label is not updated, so it has to catch up when it is shown.
    this.#draw();
  }

  protected override partsChanged(): void {
    if (this.labelDisplay) this.labelDisplay.visible = this.#labelVisible;
    this.#jump();
  }

  #jump(): void {
    Tween.removeTweens(this);
    this.shown = this.value;
    this.#draw();
  }

  #draw(): void {
    const range = this.#maximum - this.#minimum;
    // An empty or reversed range draws as 0 instead of dividing by zero.
    const share = range > 0 ? (this.shown - this.#minimum) / range : 0;
    if (this.thumb) {
      const inset = this.thumb.left ?? 0;
      // A bar 200 wide with `left` 10, a quarter full: (200 - 20) * 0.25 = 45.
      this.thumb.width = Math.max(0, (this.width - 2 * inset) * share);
      this.thumb.visible = share > 0;
    }
    // Each number on the way is painted anew.
    if (this.labelDisplay && this.#labelVisible) {
      // Numbers on the way are rounded; the target appears as it is, such as 2.5.
      const value = this.shown === this.value ? this.shown : Math.round(this.shown);
      this.labelDisplay.text = this.#labelFunction?.(value, this.#maximum) ?? `${value}/${this.#maximum}`;
    }
  }
}
