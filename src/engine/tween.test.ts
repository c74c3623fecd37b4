/*
 * Checks the timing and lifetime of tween chains by letting simulated time pass and reading the
 * targets' properties. Some targets are groups on the stage, since loops depend on being there;
 * the others are plain objects. `Tween.targets()` shows whether anything is still running.
 */
import { beforeEach, expect, test } from 'vitest';
import { clock, onError } from './clock.ts';
import { Group } from './display/Group.ts';
import { stage } from './display/Stage.ts';
import { advance, startStage } from './testing.ts';
import { Tween } from './tween.ts';

beforeEach(() => startStage());

test('a chain goes on off the stage, and each call finds exact values', () => {
  const box = stage.add(new Group());
  const seen: number[] = [];
  Tween.get(box)
    .to({ x: 0.3, scaleX: 0.1 }, 100, 'elasticOut')
    .call(() => seen.push(box.x, box.scaleX))
    .wait(50)
    .to({ x: 10 }, 0)
    .call(() => seen.push(box.x));
  advance(50);
  box.removeSelf();
  // Now 116 ms have passed: the first step and its call are over, the wait lasts until 150.
  advance(66);
  expect(seen).toEqual([0.3, 0.1]);
  advance(50);
  expect([seen.at(-1), Tween.targets()]).toEqual([10, []]);
});

test('a loop rests while its target is off the stage, and nothing keeps a target that never comes back', () => {
  const box = stage.add(new Group());
  Tween.get(box, { loop: true }).to({ x: 100 }, 100).set({ x: 0 });
  box.removeSelf();
  advance(250);
  expect([box.x, Tween.targets()]).toEqual([0, []]);
  stage.add(box);
  advance(50);
  expect(box.x).toBeGreaterThan(0);
  box.removeSelf();
  advance(250);
  // The loop is resting here, not running; removal must reach it there too, or adding the box
  // would wake it.
  Tween.removeTweens(box);
  stage.add(box);
  advance(50);
  expect([box.x, Tween.targets()]).toEqual([0, []]);
});

test('a step starts from what holds when it begins', () => {
  const box = { x: 0 };
  Tween.get(box).wait(100).to({ x: 100 }, 100);
  advance(50);
  box.x = 50;
  // At 150 ms the second step is half done: from 50, halfway to 100 is 75.
  advance(100);
  expect(box.x).toBeCloseTo(75);
});

test('all tweens of one target pause, go on and stop together, and leave others alone', () => {
  const [a, b] = [{ x: 0, y: 0 }, { x: 0 }];
  Tween.get(a).to({ x: 100 }, 100);
  Tween.get(a, { loop: true }).to({ y: 100 }, 100).set({ y: 0 });
  Tween.get(b).to({ x: 100 }, 100);
  Tween.pauseTweens(a);
  advance(100);
  expect([a, b.x]).toEqual([{ x: 0, y: 0 }, 100]);
  Tween.resumeTweens(a);
  // Ten rounds of 100 ms leave 50 for the eleventh, as each step passes its surplus time on.
  advance(1050);
  expect([a.x, a.y]).toEqual([100, expect.closeTo(50)]);
  Tween.removeTweens(a);
  advance(1000);
  expect(a.y).toBeCloseTo(50);
});

test('faulty targets and endless loops without length do not stop the others', () => {
  const errors: unknown[] = [];
  onError(error => errors.push(error));
  const faulty = Object.defineProperty({ x: 0 }, 'x', {
    get: () => 0,
    set() {
      throw new Error('disposed');
    },
  });
  const box = { x: 0 };
  let calls = 0;
  Tween.get(faulty).to({ x: 1 }, 1000);
  // This loop has no step with a duration, so it stops after one round instead of spinning within
  // the frame.
  Tween.get({}, { loop: true }).call(() => calls++);
  Tween.get(box).to({ x: 1 }, 100);
  advance(200);
  expect([errors.length, calls, box.x]).toEqual([1, 1, 1]);
});

test('the long frame in which a screen is built does not swallow its opening', () => {
  const box = { x: 0 };
  Tween.get(box).to({ x: 100 }, 100);
  // Called directly to make 250 ms a single frame. A tween's first frame counts as one regular
  // frame at most, otherwise x would already be 100.
  clock.phases.tweens(250);
  expect(box.x).toBeLessThan(20);
});
