import { beforeEach, expect, test, vi } from 'vitest';
import { startShell } from '../app/testing.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { serverClock } from '../data/calendar.ts';
import { clock } from '../engine/clock.ts';
import { pick, redPackets } from './activities.ts';

const records: Record<number, object | undefined> = {};

beforeEach(() => {
  startShell();
  vi.spyOn(clock, 'now').mockReturnValue(Date.UTC(2026, 11, 22, 4));
  serverClock.offset = 0;
  for (const code of Object.keys(records)) delete records[Number(code)];
  GameMVC.activityPy = {
    isOpen: (code: number) => Boolean(records[code]),
    allActivityData: records,
  } as never;
});

const run = (code: number, content: unknown, data: unknown) => {
  records[code] = { startDt: 0, endDt: 2e9, content, data };
};

test('the open member of a family stands for it, else the first', () => {
  expect(pick([93, 1093])).toBe(93);
  run(1093, [], {});
  expect(pick([93, 1093])).toBe(1093);
});

test("red packets wait for the next window of the server's day", () => {
  const at = (hour: number) =>
    vi.spyOn(clock, 'now').mockReturnValue(Date.UTC(2026, 11, 22, 0, (hour - 8) * 60));
  const windows = [[[[12, 0], [13, 0]], [[20, 0], [21, 0]]]]; // prettier-ignore
  run(107, windows, { targeted: '[]' });
  at(9);
  expect([redPackets.isShown(), redPackets.wait()]).toEqual([true, 3 * 3600]);
  at(12.5);
  expect(redPackets.wait()).toBeUndefined();
  run(107, windows, { targeted: JSON.stringify([Date.UTC(2026, 11, 22, 4, 20) / 1000]) });
  expect(redPackets.wait()).toBe(7.5 * 3600);
  at(22);
  expect(redPackets.isShown()).toBe(false);
});
