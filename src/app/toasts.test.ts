/*
 * Sends four toasts at uneven pauses and checks that they stand evenly spaced and later vanish.
 */
import { expect, test } from 'vitest';
import { advance } from '../engine/testing.ts';
import { layers } from './layers.ts';
import { startShell } from './testing.ts';
import { Utils } from './Utils.ts';

test('toasts keep their distance however quickly they follow each other, and go again', () => {
  startShell();
  const toasts = () => layers.popMsgLayer.children.filter(({ visible }) => visible);
  for (const ms of [0, 60, 250, 1000]) {
    advance(ms);
    Utils.MsgUtils.addMidMsg(ms);
  }
  advance(400);
  const heights = toasts().map(({ y }) => Math.round(y));
  // Measured from the newest toast: each older one is 75 higher, so the first stands 3 × 75 = 225
  // above it.
  expect(heights.map(y => heights.at(-1)! - y)).toEqual([225, 150, 75, 0]);
  advance(3000);
  expect(toasts()).toEqual([]);
});
