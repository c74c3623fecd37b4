import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GameMVC } from '../app/GameMVC.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { onError } from '../engine/clock.ts';
import { pageParams } from './pageParams.ts';
import { WebMgrQQZone } from './WebMgrQQZone.ts';
import { WebMgrXYX } from './WebMgrXYX.ts';

beforeEach(() => {
  startShell({ AgentCode: 'qqzone' });
  vi.stubGlobal('getUrlKV', () => params);
});
afterEach(() => vi.unstubAllGlobals());

const params: Record<string, unknown> = {};

test('a shortcut made from the menu of the host is rewarded once, when it is there', () => {
  const getOperationReward = vi.fn();
  GameMVC.activityPy = { platform: { getOperationReward } } as never;
  Object.assign(params, { platform: 2 });
  let made: (answer: object) => void = () => {};
  const handlers: Record<string, any> = {};
  vi.stubGlobal('mqq', {
    invoke: (_group: string, name: string, handler: any) => (handlers[name] = handler),
    callback: (handler: unknown) => handler,
    ui: { addShortcut: (_shortcut: object, answer: typeof made) => (made = answer) },
  });
  new WebMgrQQZone().init();
  handlers.setOnAddShortcutHandler.callback();
  expect(getOperationReward).not.toHaveBeenCalled();
  made({ result: 0 });
  expect(getOperationReward.mock.calls).toEqual([[3]]);
});

test('a page that names the system as text gets the channel for it', () => {
  vi.stubGlobal('urlKV', {});
  Object.assign(params, { os_code: '4' });
  new WebMgrXYX().init();
  expect([Utils.agentConfig.AgentCode, pageParams().os_code]).toEqual(['qqzone_ios', '4']);
});

test('errors of the page end nothing in the game, and a page that has no login says so', () => {
  const [errors, told] = [vi.fn(), vi.fn()];
  onError(errors);
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(told);
  Utils.SDKMgr.needNodeRecrod = true;
  for (const name of ['cmd', 'nodeRecord'])
    vi.stubGlobal(name, () => {
      throw new Error(name);
    });
  Utils.SDKMgr.cmd({ type: 'PopKeFu' });
  Utils.SDKMgr.nodeRecord(1001);
  Utils.SDKMgr.goLogin();
  expect([errors.mock.calls.length, told.mock.calls]).toEqual([2, [['本页面未提供登录功能']]]);
});
