/*
 * Draws progress in several ways: a goal on a plain bar, a round bar, a bar that fills repeatedly
 * and a hexagon of six values. The round bar and the hexagon keep their numbers in private fields
 * and redraw from them after a change. The repeating bar leaves drawing to ProgressBar and adds
 * the timing, with promises that resolve after each slide and pause so that steps can be awaited
 * in turn.
 */
import { MathUtils } from '../../app/numbers.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { registerClass } from '../../engine/classes.ts';
import { clock } from '../../engine/clock.ts';
import { Shape } from '../../engine/display/Shape.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ProgressBar } from '../../engine/ui/ProgressBar.ts';
import { colors } from '../../data/display/colors.ts';

/** How far the player is, as done and wanted; the label tells what was done, even if it is more. Green when reached. */
export function showGoal(bar: ProgressBar, goal: readonly [done: number, wanted: number] | undefined): void {
  bar.visible = Boolean(goal);
  if (!goal) return;
  const [value, maximum] = goal;
  bar.state = value < maximum ? '' : 'green';
  // The properties are set in this order, so the value meets the new maximum and not the last
  // goal's. The label uses the pair itself: [7, 5] reads 7/5.
  Object.assign(bar, { maximum, value, labelFunction: () => goal.join('/') });
}

/** A bar around a centre: a wedge uncovers its picture. */
export class RoundProgressBar extends skinned('RoundProgressBarSkin', Component) {
  /** The label counts towards a new value by this much. */
  step = 1;
  /**
   * Lets the label count towards a new value; the wedge jumps there at once in either case.
   */
  needStep = false;
  /** The next value is shown at once. */
  firstMdfValue = false;
  labelFunction = (value: number, maximum: number): string => `${value}/${maximum}`;
  readonly #wedge = new Shape();
  #maximum = 100;
  #value = 0;
  /**
   * The number the label shows now, which lags behind #value while it counts.
   */
  #shown = 0;
  #start = 0;
  #antiClockwise = true;
  #counted = false;

  get maximum(): number {
    return this.#maximum;
  }
  set maximum(maximum: number) {
    this.#maximum = maximum;
    // Lowering the maximum cuts the value for good: 80 with a new maximum of 50 becomes 50 and
    // stays so if the maximum rises again.
    this.#value = Math.min(this.#value, maximum);
    this.updateProgress();
  }

  get value(): number {
    return this.#value;
  }
  set value(value: number) {
    this.#value = Math.min(value, this.#maximum);
    this.updateProgress();
    // Both flags change after the redraw. So the first value set on a created bar is written
    // directly, and firstMdfValue spares just one value the counting.
    this.#counted = true;
    this.firstMdfValue = false;
  }

  /** From 12 o'clock, in degrees. */
  set startingAngle(degrees: number) {
    this.#start = degrees;
    this.updateProgress();
  }

  set antiClockwise(anti: boolean) {
    this.#antiClockwise = anti;
    this.updateProgress();
  }

  protected override childrenCreated(): void {
    this.add(this.#wedge);
    this.thumb.mask = this.#wedge;
    this.updateProgress();
  }

  updateProgress(): void {
    // Setters may run before the skin's parts exist. Their values are kept, and childrenCreated
    // draws them later.
    if (!this.created) return;
    const { x, y, width, height } = this.thumb;
    // The pie's zero lies at 3 o'clock, hence the 90 degrees. A value of 25 out of 100,
    // anticlockwise from 0, runs from -90 to -180, which is the quarter between 12 and 9 o'clock.
    const from = this.#start - 90;
    const sweep = (this.#value / this.#maximum) * 360 * (this.#antiClockwise ? -1 : 1);
    this.#wedge.clear();
    // The radius is half the longer side times 1.42, just over the root of 2, so a full wedge
    // reaches the corners of a square picture too: 71 for a side of 100, where the corner is 70.7
    // away.
    if (sweep)
      this.#wedge.pie(
        x + width / 2,
        y + height / 2,
        (1.42 * Math.max(width, height)) / 2,
        from,
        from + sweep,
        0,
        1,
        this.#antiClockwise,
      );
    if (this.#counted && this.needStep && !this.firstMdfValue) this.#count();
    else this.#label(this.#value);
  }

  #label(value: number): void {
    this.#shown = value;
    this.labelDisplay.text = this.labelFunction(value, this.#maximum);
  }

  /**
   * Goes one step towards #value and calls itself after each 100 ms tween until nothing is left.
   * From 3 to 5.5 with a step of 1 it shows 4, 5 and 5.5; downwards it works the same way.
   */
  #count(): void {
    const left = this.#value - this.#shown;
    if (!left) return;
    this.#label(this.#shown + Math.sign(left) * Math.min(this.step, Math.abs(left)));
    const label = this.labelDisplay;
    // Also drops the pending call of the running tween, so a value set during the count does not
    // start a second chain.
    Tween.removeTweens(label);
    label.scaleX = label.scaleY = 0.7;
    Tween.get(label)
      .to({ scaleX: 1, scaleY: 1 }, 100)
      .call(() => this.#count());
  }
}
registerClass('RoundProgressBar', RoundProgressBar);

/** A bar that fills several times when much is gained. */
export class SpecialProgressBar extends skinned('SpecialProgressBarSkin', ProgressBar) {
  /**
   * Milliseconds for the whole length of the bar; setBarValue waits a matching share for a shorter
   * way.
   */
  FIXED_SLIDE_DURATION = 200;
  FIXED_PAUSE_TIME = 20;

  constructor() {
    super();
    this.slideDuration = 0;
  }

  setDuration(ms: number): void {
    this.FIXED_SLIDE_DURATION = ms;
  }

  setPauseTime(ms: number): void {
    this.FIXED_PAUSE_TIME = ms;
  }

  resetProgress(): void {
    // Set to 0 before the value, so that the bar is empty at once instead of sliding back.
    this.slideDuration = 0;
    this.value = 0;
  }

  /** Resolves when the bar stands. Beyond its end it begins anew. */
  async setBarValue(target: number): Promise<void> {
    if (this.value >= this.maximum) this.resetProgress();
    const to = Math.min(target, this.maximum);
    // With a maximum of 100, a value of 40 and a target of 250, the first part is 60 / 100 × 200 =
    // 120 ms plus the pause of 20.
    const ms = (Math.abs(to - this.value) / this.maximum) * this.FIXED_SLIDE_DURATION;
    this.slideDuration = this.FIXED_SLIDE_DURATION;
    this.value = to;
    await new Promise<void>(resolve => void clock.setTimeout(resolve, ms + this.FIXED_PAUSE_TIME));
    // Carries on with what is left: 250 leaves 150, then 50, so the bar fills twice and stops at
    // 50. A target equal to the maximum ends here with a full bar.
    if (target > this.maximum) await this.setBarValue(target - this.maximum);
  }

  async setAddTimes(times: number, final?: number, filled?: () => void): Promise<void> {
    for (let time = 0; time < times; time++) {
      await this.setBarValue(this.maximum);
      filled?.();
    }
    // After a fill the bar already stands at its maximum, and asking for that again would empty
    // and refill it. With times at 0, just final is shown.
    if (final !== undefined && final !== this.maximum) await this.setBarValue(final);
  }

  async setAddValueWithInterval(
    total: number,
    increment: number,
    stepped?: (step: number) => void,
  ): Promise<void> {
    // A total of 25 with an increment of 10 gives the steps 10, 10 and 5. An increment of 0 or
    // less would never use up the total, so it ends the loop at once.
    for (let left = total; left > 0 && increment > 0; left -= increment) {
      const step = Math.min(increment, left);
      await this.setBarValue(this.value + step);
      stepped?.(step);
    }
  }
}
registerClass('SpecialProgressBar', SpecialProgressBar);

interface RadarOptions {
  name: readonly string[];
  max: readonly number[];
  cur?: readonly number[];
  /** Key of a value to its axis. */
  keyMap?: Record<string, number>;
}

/**
 * Distance from the centre to a corner whose value has reached its maximum.
 */
const RADIUS = 86;
const CENTRE = { x: 156, y: 122 };
const LABEL_DISTANCE = 26;
/** From the upper left corner clockwise. */
const corners = [
  [-0.5, -0.866],
  [0.5, -0.866],
  [1, 0],
  [0.5, 0.866],
  [-0.5, 0.866],
  [-1, 0],
] as const;

/** Six values as the corners of a hexagon. */
export class RadarChart extends skinned('RadarChartSkin', Component) {
  readonly #area = new Shape();
  readonly #labels: Label[] = [];
  #options: RadarOptions = { name: [], max: [] };
  #current: number[] = corners.map(() => 0);

  constructor() {
    super();
    this.createParts();
    // Added after the skin's parts, so that the area lies above them.
    this.add(this.#area);
  }

  initView(options: RadarOptions): void {
    this.#options = options;
    // Copied, because updateCurs writes into this array and must not change the caller's.
    this.#current = [...(options.cur ?? corners.map(() => 0))];
    // The splice empties the field while handing over the old labels, so a second call leaves none
    // behind.
    for (const label of this.#labels.splice(0)) label.removeSelf();
    // Just the number of names matters: each gives a corner a label, and update fills it with a
    // percentage.
    for (const [x, y] of corners.slice(0, options.name.length)) {
      const label = this.add(new Label());
      Object.assign(label, {
        size: 22,
        bold: true,
        textColor: colors.onInk,
        stroke: 2,
        strokeColor: colors.ink950,
      });
      const reach = RADIUS + LABEL_DISTANCE;
      Object.assign(label, { x: CENTRE.x + x * reach, y: CENTRE.y + y * reach });
      this.#labels.push(label);
    }
    this.#area.clear();
  }

  updateCurs(values: Record<string, number> | readonly number[]): void {
    for (const [key, value] of Object.entries(values)) {
      // An array's entries have the keys "0", "1" and so on, which are the axes themselves. A name
      // missing from keyMap becomes NaN, which is not in the array, and is skipped.
      const axis = this.#options.keyMap?.[key] ?? Number(key);
      if (axis in this.#current) this.#current[axis] = value;
    }
    this.update();
  }

  getCurValue(): readonly number[] {
    // This is the live array, so a later updateCurs changes what the caller holds.
    return this.#current;
  }

  getMaxValue(): readonly number[] {
    return this.#options.max;
  }

  cal(axis: number): { x: number; y: number } {
    const [x, y] = corners[axis]!;
    // A missing or zero maximum counts as 1 to avoid a division by zero. On axis 2, 50 out of 100
    // gives x = 0.5 × 86 + 156 = 199 and y = 122.
    const share = this.#current[axis]! / (this.#options.max[axis] || 1);
    return { x: x * RADIUS * share + CENTRE.x, y: y * RADIUS * share + CENTRE.y };
  }

  /** A hero's talents. */
  setPkmCode(code: number): void {
    const scores = readCell(Config.allHeroConfig()[code]?.talentScore);
    this.initView({ name: corners.map(() => ''), max: corners.map(() => 100) });
    // The scores are stored in another order than the corners: the upper left one takes score 4,
    // the next score 0. A missing score becomes 0.
    this.updateCurs([4, 0, 1, 5, 2, 3].map(index => scores[index] ?? 0));
  }

  update(): void {
    const points = corners.map((_, axis) => this.cal(axis)).flatMap(({ x, y }) => [x, y]);
    this.#area.clear().polygon(points, colors.amber, 0.85);
    this.#labels.forEach((label, axis) => {
      const share = this.#current[axis]! / (this.#options.max[axis] || 1);
      label.text = MathUtils.toDecimal(share * 100, 1);
      // Has to follow the text, whose size it halves to keep the label centred on its point.
      Object.assign(label, { anchorX: label.textWidth / 2, anchorY: label.textHeight / 2 });
    });
  }
}
registerClass('RadarChart', RadarChart);
