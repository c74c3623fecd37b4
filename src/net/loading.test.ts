import { expect, test, vi } from 'vitest';
import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { layers } from '../app/layers.ts';
import { startShell } from '../app/testing.ts';
import { resources } from '../engine/resources.ts';
import { advance, settle } from '../engine/testing.ts';
import { LoadingMediator } from './LoadingMediator.ts';
import { LoadingUI } from '../app/loadingScreens.ts';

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

test('a group that fails holds up no later one', async () => {
  startShell();
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(resources, 'loadGroup').mockRejectedValueOnce(new Error('broken')).mockResolvedValue(true);
  facade().registerMediator(new LoadingMediator());
  const opened: string[] = [];
  for (const name of ['first', 'second'])
    notify(CN.SHOW_LOADING, { groupNames: [name], resDoneCB: () => opened.push(name) });
  await settle();
  expect(opened).toEqual(['first', 'second']);
  vi.restoreAllMocks();
});
