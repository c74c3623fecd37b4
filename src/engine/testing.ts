import { clock, onError } from './clock.ts';
import { Group } from './display/Group.ts';
import type { DisplayObject } from './display/DisplayObject.ts';
import { stage } from './display/Stage.ts';
import { Tween } from './tween.ts';

// What tests do to a game without a screen: hold its time, touch it, read what it shows.

/** An empty stage and a clock that passes only by `advance`. Errors of callbacks fail the test. */
export function startStage(height = 1280): void {
  onError(error => {
    throw error;
  });
  for (const target of Tween.targets()) Tween.removeTweens(target);
  stage.removeAll();
  clock.hold();
  clock.frameRate = 60;
  stage.setScreen(720, height);
}

export const advance = (ms: number): void => clock.advance(ms);

/** Runs frames until promises that were waiting have settled too. */
export async function settle(ms = 20): Promise<void> {
  for (let turn = 0; turn < 5; turn++) {
    clock.advance(ms / 5);
    await new Promise(resolve => setImmediate(resolve));
  }
}

function centerOf(at: DisplayObject | readonly [number, number]): readonly [number, number] {
  if (Array.isArray(at)) return at as readonly [number, number];
  const object = at as DisplayObject;
  const { x, y } = object.localToStage(object.width / 2, object.height / 2);
  return [x, y];
}

export function tap(at: DisplayObject | readonly [number, number]): void {
  stage.layOutNow();
  const [x, y] = centerOf(at);
  stage.touch('begin', x, y);
  stage.touch('end', x, y);
}

export function drag(
  from: DisplayObject | readonly [number, number],
  dx: number,
  dy: number,
  ms = 200,
): void {
  stage.layOutNow();
  const [x, y] = centerOf(from);
  const steps = 10;
  stage.touch('begin', x, y);
  for (let step = 1; step <= steps; step++) {
    clock.advance(ms / steps);
    stage.touch('move', x + (dx * step) / steps, y + (dy * step) / steps);
  }
  stage.touch('end', x + dx, y + dy);
}

/** Every text that is shown, front to back as in the tree. */
export function texts(root: DisplayObject = stage): string[] {
  if (!root.visible) return [];
  const own = (root as { text?: unknown }).text;
  const inner = root instanceof Group ? root.children.flatMap(texts) : [];
  return typeof own === 'string' && own && !inner.length ? [own] : inner;
}
