import { beforeEach, expect, test, vi } from 'vitest';
import { advance, texts } from '../engine/testing.ts';
import { Config } from '../data/Config.ts';
import { facade } from './AppFacade.ts';
import { layers } from './layers.ts';
import { ask } from './messages.ts';
import { TIMEOUT } from './oneAtATime.ts';
import { pushGroup } from './pushGroup.ts';
import { startShell } from './testing.ts';
import { Utils } from './Utils.ts';

beforeEach(() => startShell());

const toasts = () => texts(layers.popMsgLayer);

test('toasts push each other up, stay as long as the newest, and are never more than 21', () => {
  const { MsgUtils } = Utils;
  for (const nothing of ['', undefined]) MsgUtils.addMidMsg(nothing);
  MsgUtils.addMidMsg(0);
  advance(1700);
  MsgUtils.addMidMsg('second');
  expect(toasts()).toEqual(['0', 'second']);
  advance(400);
  const [first, second] = layers.popMsgLayer.children.filter(child => child.visible);
  expect([first!.alpha, second!.alpha, Math.round(second!.y - first!.y)]).toEqual([1, 1, 75]);
  advance(1400);
  expect(toasts()).toEqual(['0', 'second']);
  advance(400);
  expect(toasts()).toEqual([]);
  for (let i = 1; i <= 25; i++) MsgUtils.addMidMsg(i);
  expect(toasts().length).toBe(21);
  advance(5000);
  expect(toasts()).toEqual([]);
});

test('an error code is told only if players are meant to see it', () => {
  vi.spyOn(Config, 'errConfig').mockReturnValue({
    10000: { showServerMsg: 1, errorStr: '系统繁忙' },
    7: { showServerMsg: 0, errorStr: 'internal' },
  });
  for (const code of [7, 8, undefined]) Utils.MsgUtils.addErrMsg(code);
  Utils.MsgUtils.addErrMsg(10000, '，无效的请求');
  expect(toasts()).toEqual(['系统繁忙', '系统繁忙，无效的请求']);
  vi.restoreAllMocks();
});

test('no reply and a refusal are both no success', async () => {
  const send = vi.spyOn(Utils.Socket, 'send');
  send.mockResolvedValueOnce(undefined);
  expect(await ask('loginGame', 'Ping')).toBeUndefined();
  send.mockRejectedValueOnce({ err: 5 });
  expect(await ask('loginGame', 'Ping')).toBeUndefined();
  vi.restoreAllMocks();
});

test('an equal request is not sent again: a question shares its answer, a change happens once', async () => {
  const waiting: ((reply: object) => void)[] = [];
  const send = vi.spyOn(Utils.Socket, 'send');
  send.mockImplementation(() => new Promise<any>(resolve => waiting.push(resolve)));
  const replies = Promise.all([
    ask('shop', 'GetShopInfo', { type: 1 }),
    ask('shop', 'GetShopInfo', { type: 1 }),
    ask('shop', 'GetShopInfo', { type: 2 }),
    ask('activity', 'GetCommonReward', { id: 1 }),
    ask('activity', 'GetCommonReward', { id: 1 }),
    // What was asked before the change may be out of date.
    ask('shop', 'GetShopInfo', { type: 1 }),
  ]);
  for (const [number, answer] of waiting.entries()) answer({ number });
  expect((await replies).map(reply => (reply as { number?: number } | undefined)?.number)).toEqual([
    0,
    0,
    1,
    2,
    undefined,
    3,
  ]);
  // Free again after the reply, and after a request that was lost: nobody waits for that any longer.
  const lost = ask('activity', 'GetCommonReward', { id: 1 });
  advance(TIMEOUT);
  expect(await lost).toBeUndefined();
  void ask('activity', 'GetCommonReward', { id: 1 });
  expect(send).toHaveBeenCalledTimes(6);
  vi.restoreAllMocks();
});

test('a push reaches its handler by its full name; an error in it is told instead', () => {
  const told = vi.spyOn(Utils.MsgUtils, 'addErrMsg').mockImplementation(() => {});
  const heard: unknown[] = [];
  const hear = (body: object) => void heard.push(body);
  pushGroup({ 'mail.NewMailP': hear, 'worldKing.PushOpponentInfoP': hear }).registerAll();
  for (const name of ['mail.NewMailP', 'mail.newMailP']) facade().sendNotification(name, { num: 1 });
  // Nobody was found to fight with: that is news, not a fault.
  for (const name of ['mail.NewMailP', 'worldKing.PushOpponentInfoP'])
    facade().sendNotification(name, { err: 7 });
  expect([heard, told.mock.calls]).toEqual([[{ num: 1 }, { err: 7 }], [[7]]]);
  vi.restoreAllMocks();
});
