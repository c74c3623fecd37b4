import { expect, test, vi } from 'vitest';
import { layers } from '../app/layers.ts';
import { startShell } from '../app/testing.ts';
import { advance } from '../engine/testing.ts';
import { LoadingUI } from './loadingScreens.ts';

test('a door that is turned round on its way ends as it was asked last, and everybody is called back', () => {
  startShell();
  const door = layers.loadLayer.add(new LoadingUI());
  const called = vi.fn();
  for (const [first, last] of [
    [true, false],
    [false, true],
  ] as const) {
    door.switchMenLoading(!first);
    advance(1000);
    door.switchMenLoading(first, called);
    advance(50);
    door.switchMenLoading(last, called);
    advance(1000);
    expect([door.isMenShow(), door.visible, called.mock.calls.length]).toEqual([last, last, 2]);
    called.mockClear();
  }
});
