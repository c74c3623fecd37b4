import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Group } from '../engine/display/Group.ts';
import { stage } from '../engine/display/Stage.ts';
import { device, LostError } from '../engine/fetch.ts';
import { resources } from '../engine/resources.ts';
import { settle } from '../engine/testing.ts';
import { MovieClipTools } from './effects.ts';
import { startShell } from './testing.ts';
import { UIActionManager } from './UIActionManager.ts';
import { Utils } from './Utils.ts';

const fetch = device.fetch;
const broken = new Set<string>();
const fetched: string[] = [];
let parent: Group;

/** One picture that plays for half a second. */
const skeleton = {
  frameRate: 24,
  armature: [
    {
      name: 'glow',
      bone: [{ name: 'root' }],
      slot: [{ name: 'light', parent: 'root' }],
      skin: [{ slot: [{ name: 'light', display: [{ name: 'light' }] }] }],
      animation: [{ name: 'glow', duration: 12 }],
    },
  ],
};
const atlas = { SubTexture: [{ name: 'light', x: 0, y: 0, width: 10, height: 10 }] };
const files: Record<string, unknown> = {
  'r/glow_ske': skeleton,
  'r/glow_tex': atlas,
  'r/glow_png': { width: 10, height: 10, density: 1 },
  'r/flare.json': { file: 'flare.png', frames: { flare_1: { x: 0, y: 0, w: 40, h: 20 } } },
  'r/flare.png': { width: 40, height: 20, density: 1 },
  'r/flare_mc': { frameRate: 12, frames: [{ res: 'flare_1' }] },
};
const all = ['r/glow_ske', 'r/glow_tex', 'r/glow_png'];

beforeEach(() => {
  startShell();
  broken.clear();
  fetched.length = 0;
  device.fetch = async url => {
    fetched.push(url);
    if (broken.has(url)) throw new Error(`404 ${url}`);
    return files[url];
  };
  resources.setConfig(
    {
      resources: [
        // Channels may bring the binary form beside the readable one.
        { name: 'glow_skeleton_dbbin', type: 'bin', url: 'glow_binary' },
        { name: 'glow_ske_json', type: 'json', url: 'glow_ske' },
        { name: 'glow_tex_json', type: 'json', url: 'glow_tex' },
        { name: 'glow_tex_png', type: 'image', url: 'glow_png' },
        { name: 'flare_tex_json', type: 'sheet', url: 'flare.json' },
        { name: 'flare_mc_json', type: 'json', url: 'flare_mc' },
      ],
      groups: [],
    },
    'r/',
  );
  parent = stage.add(Object.assign(new Group(), { width: 200, height: 100 }));
});

afterEach(() => {
  device.fetch = fetch;
});

const create = () =>
  new Promise<Group | undefined>(resolve =>
    Utils.DragonBoneTools.create('glow', resolve, undefined, {}, () => resolve(undefined)),
  );
const isLoaded = () => resources.get('glow_tex_png') !== undefined;

test('the files of an effect are loaded once and freed with its last display, shown or not', async () => {
  const before = Utils.DragonBoneTools.dbStatus();
  const [first, second] = [parent.add((await create())!), parent.add((await create())!)];
  const unseen = (await create()) as unknown as { dispose(): void };
  expect(fetched).toEqual(all);
  first.removeSelf();
  unseen.dispose();
  expect(isLoaded()).toBe(true);
  second.removeSelf();
  expect([isLoaded(), Utils.DragonBoneTools.dbStatus()]).toEqual([false, before]);
  fetched.length = 0;
  parent.add((await create())!).removeSelf();
  expect([fetched, isLoaded()]).toEqual([all, false]);
});

test('a missing file is told, keeps nobody waiting, and counts for nothing at the next try', async () => {
  const [told, done] = [vi.spyOn(Utils.MsgUtils, 'addMidMsg'), vi.fn()];
  broken.add('r/glow_png');
  await Utils.DragonBoneTools.playOnce({ effectName: 'glow', parent, doneCB: done });
  expect([told.mock.calls, done.mock.calls.length]).toEqual([[['404(texture):glow']], 1]);
  broken.clear();
  const display = parent.add((await create())!);
  display.removeSelf();
  expect(isLoaded()).toBe(false);
  told.mockRestore();
});

test('when a lost line is back, what stays there appears, and a flash is over', async () => {
  const { fetch } = device;
  device.fetch = async url => {
    throw new LostError(url);
  };
  const done = vi.fn();
  void Utils.DragonBoneTools.playOnce({ effectName: 'glow', parent, loop: true });
  void Utils.DragonBoneTools.playOnce({ effectName: 'glow', parent, doneCB: done });
  void MovieClipTools.play({ effectName: 'flare', parent, loop: true });
  for (let second = 0; second < 12; second++) await settle(1000);
  expect([done.mock.calls.length, parent.numChildren]).toEqual([1, 0]);
  device.fetch = fetch;
  for (let second = 0; second < 20; second++) await settle(1000);
  expect(parent.numChildren).toBe(2);
});

test('an effect that plays once sits where it was asked to and goes at its end', async () => {
  const done = vi.fn();
  const played = Utils.DragonBoneTools.playOnce({ effectName: 'glow', parent, x: 0, doneCB: done });
  await settle();
  expect(parent.children.map(({ x, y }) => [x, y])).toEqual([[0, 50]]);
  expect(done).not.toHaveBeenCalled();
  await settle(600);
  await played;
  expect([parent.numChildren, done.mock.calls.length, isLoaded()]).toEqual([0, 1, false]);
});

test('a sequence of pictures has its middle where it was asked to be', async () => {
  void MovieClipTools.play({ effectName: 'flare', parent, x: 50, scaleX: -1, loop: true });
  await settle();
  const [clip] = parent.children;
  expect(clip!.localToStage(20, 10)).toMatchObject({ x: 50, y: 50 });
});

test('of a unique effect there is one, started over by each call', async () => {
  const [first, second] = [vi.fn(), vi.fn()];
  for (const doneCB of [first, second])
    void Utils.DragonBoneTools.playUniqueEffect({ effectName: 'glow', parent, doneCB });
  await settle(300);
  expect(parent.numChildren).toBe(1);
  void Utils.DragonBoneTools.playUniqueEffect({ effectName: 'glow', parent });
  await settle(300);
  expect(first).not.toHaveBeenCalled();
  await settle(300);
  expect([parent.numChildren, first.mock.calls.length, second.mock.calls.length]).toEqual([0, 1, 0]);
  // With its parent gone it is made anew.
  void Utils.DragonBoneTools.playUniqueEffect({ effectName: 'glow', parent, loop: true });
  await settle();
  parent.removeSelf();
  stage.add(parent);
  void Utils.DragonBoneTools.playUniqueEffect({ effectName: 'glow', parent, loop: true });
  await settle();
  expect(parent.numChildren).toBe(1);
  parent.removeSelf();
  expect(isLoaded()).toBe(false);
});

test('a glow that is taken away before it arrives never shows, and comes back after its button was away', async () => {
  for (const takeAway of [UIActionManager.removeEffect, UIActionManager.hideEffect]) {
    UIActionManager.addEffect(parent, 'glow');
    takeAway(parent);
    await settle();
    expect([parent.numChildren, isLoaded()]).toEqual([0, false]);
  }
  for (let time = 0; time < 2; time++) {
    UIActionManager.addEffect(parent, 'glow');
    UIActionManager.addEffect(parent, 'glow');
    await settle();
    expect(parent.numChildren).toBe(1);
    parent.removeSelf();
    stage.add(parent);
  }
});

test('an effect that arrives after its screen has gone is freed at once', async () => {
  const { DragonBoneTools } = Utils;
  for (const play of [DragonBoneTools.playOnce, DragonBoneTools.playUniqueEffect])
    for (const isShownFirst of [true, false]) {
      if (isShownFirst) stage.add(parent);
      void play.call(DragonBoneTools, { effectName: 'glow', parent, loop: true });
      stage.add(parent);
      parent.removeSelf();
      await settle();
      expect([parent.numChildren, isLoaded()]).toEqual([0, false]);
    }
});
