import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { EChatChannelType as Channel, SystemMessageShow } from '../../data/enums/social.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import type { ChatMain } from './ChatMain.ts';
import { ChatMediator } from './ChatMediator.ts';
import { followLink } from './links.ts';
import { MainPy } from './MainPy.ts';
import { textFlowOf } from './messages.ts';

loadGenerated();

const ME = 1;
let mainPy: MainPy;

beforeEach(() => {
  startShell();
  vi.restoreAllMocks();
  Object.assign(Config.pack, {
    t_const: { SystemMessageShowMax: { constValue: '3' }, chatSendDuration: { constValue: '2000' } },
    t_broadcast: {
      7: {
        content: '勇士%s！加入公会%s吧',
        param: '[[2,"",0,5]]',
        colorOffect: '[[2,1],[0,0]]',
        show: SystemMessageShow.Broadcast,
        channel: '[3]',
      },
    },
  });
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ id: 0, allow: true });
  GameMVC.loginPy = { isSelf: (id: number) => id === ME } as never;
  GameMVC.DeepNestPy = {} as never;
  GameMVC.friendPy = { isInBlacklist: (id: number) => id === 66 } as never;
  mainPy = GameMVC.mainPy = new MainPy();
});

test('values of a broadcast are coloured, lend their colour to letters around them, and link', () => {
  const params = JSON.stringify([
    ['洛岚', 20],
    [1, '灯塔', 9, 10_000],
  ]);
  const runs = textFlowOf({ broadcastId: 7, params });
  expect(runs.map(({ text }) => text)).toEqual(['勇士', '洛岚', '！', '加入公会', '灯塔', '吧']);
  const color = (index: number) => runs[index]!.style!.textColor;
  expect(color(0)).toBe(color(1));
  expect(color(2)).toBe(color(1));
  expect(color(3)).toBeUndefined();
  expect([runs[1]!.style!.href, runs[4]!.style!.href]).toEqual(['event:[2,20,5]', 'event:[1,9,10000]']);
});

test('a stage counts its own sections, and prizes that nobody won are left out', () => {
  const row = { param: '[[2],[2],[2],[2]]', colorOffect: '[]', show: 1, channel: '[3]' };
  Config.pack.t_broadcast = {
    25: { ...row, content: '%s通关第%s章第%s关' },
    29: { ...row, content: '%s、%s、%s、%s' },
  };
  const read = (broadcastId: number, ...values: unknown[]) =>
    textFlowOf({ broadcastId, params: JSON.stringify(values.map(value => [value])) })
      .map(({ text }) => text)
      .join('');
  expect([read(25, '洛岚', 3, 10), read(25, '洛岚', 3, 7)]).toEqual([
    '洛岚通关第3章第5关',
    '洛岚通关第3章第2关',
  ]);
  expect(read(29, '灯', 0, '塔', '0')).toBe('灯、塔');
});

test('links come from strangers: they open what they name, and nothing else', () => {
  const show = vi.spyOn(facade(), 'showSubView').mockImplementation(() => {});
  const jump = vi.spyOn(MainJumpConfig, 'jumpTo').mockReturnValue(true);
  followLink('event:[2,20,5]', {});
  expect(show).toHaveBeenLastCalledWith('FriendMediator', 'INFO', { playerId: 20 });
  followLink('event:[1,9,10000]', {});
  expect(jump).toHaveBeenCalledWith(10000);
  const wrong = ['{', 'null', '{"0":1}', '[9,1,1]', '[1,0,"LOGIN"]', '[2,1,"__proto__"]', '[2,"a",5]'];
  for (const text of wrong) followLink(`event:${text}`, {});
  expect([show.mock.calls.length, jump.mock.calls.length]).toEqual([1, 1]);
});

test('what players write stays one short line, and cannot keep the others from being read', async () => {
  const messages = [
    { content: `a${'\n'.repeat(60_000)}b` },
    { content: '%s', params: JSON.stringify([[2, 'x\n'.repeat(60_000), 20, 5]]) },
    { content: '%s!', params: '[[' },
    { content: '100%s' },
    // The server has more to say, but who speaks in its place has not.
    { content: `${'维'.repeat(500)}%s`, params: '[[2,"护"]]', channelType: Channel.EChatChannelTypeSystem },
    { content: '维'.repeat(300), fromPlayer: { playerId: 9 }, channelType: Channel.EChatChannelTypeSystem },
  ];
  vi.spyOn(Utils.Socket, 'send').mockResolvedValue({ messageList: messages });
  await mainPy.getChatList(Channel.SameServer);
  const shown = mainPy.ChatList[Channel.SameServer]!.map(({ textFlow }) =>
    textFlow.map(({ text }) => text).join(''),
  );
  expect(shown[0]).toBe('a b');
  expect([shown[1]!.length < 300, shown[1]!.includes('\n'), shown[2]]).toEqual([true, false, '!']);
  expect(shown[3]).toBe('100%s');
  expect(shown.slice(4).map(text => text.length)).toEqual([501, 200]);
});

const team = (id: number) => ({ info: {}, team: { id }, isInTeam: () => id > 0 });
const applied = ['Apply 77'];
const opened = ['Apply 77', 'jump 2301', 'show JIJIE_MY_TEAM'];

test.each([
  ['who is in no team applies', team(0), Channel.SameServer, applied],
  ['who was invited in private sees the team', team(0), Channel.EChatChannelTypePrivate, opened],
  [
    'the mode may still have to ask for the team',
    { info: undefined },
    Channel.SameServer,
    ['Get', ...applied],
  ],
  ['in that very team nothing is to do', team(77), Channel.SameServer, ['你已经在该队伍了']],
  [
    'another team is left after a question',
    team(5),
    Channel.SameServer,
    ['show TIPS_DIALOG', 'Quit', ...applied],
  ],
])('invitation to an expedition: %s', async (_name, state, channelType, expected) => {
  const deeds: string[] = [];
  const done = (deed: string) => async (id?: unknown) =>
    deeds.push(typeof id === 'number' ? `${deed} ${id}` : deed) > 0;
  vi.spyOn(facade(), 'hideSubView').mockReturnValue(undefined);
  vi.spyOn(facade(), 'showSubView').mockImplementation((_mediator, view, params: any) => {
    deeds.push(`show ${view}`);
    params?.clickCB?.({ type: 1 });
  });
  vi.spyOn(MainJumpConfig, 'jumpTo').mockImplementation(key => deeds.push(`jump ${key}`) > 0);
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation((text: any) => void deeds.push(text));
  const store = { ...state, Apply: done('Apply'), Quit: done('Quit'), GetTeamExpeditionInfo: done('Get') };
  Object.assign(GameMVC, { teamExpePy: store });
  followLink('event:[1,77,2301]', { channelType });
  await settle();
  expect(deeds).toEqual(expected);
});

test('a message that nobody can read keeps no other from being shown', async () => {
  const messageList = ['not json', '[5]', 'null', '[[2,"",{}]]', '[]'].map((params, msgId) => ({
    msgId,
    params,
    content: `${msgId}%s`,
  }));
  vi.spyOn(Utils.Socket, 'send').mockResolvedValue({ messageList });
  await mainPy.getChatList(Channel.SameServer);
  expect(mainPy.ChatList[Channel.SameServer]!.map(({ msgId }) => msgId)).toEqual([0, 1, 2, 3, 4]);
});

test('a tab shows its newest messages, without those of silenced players', () => {
  const say = (playerId: number, sendDt: number, channelType: number = Channel.SameServer) =>
    mainPy.newMessage({
      msgId: sendDt,
      channelType,
      content: `${sendDt}`,
      sendDt,
      fromPlayer: { playerId },
    });
  for (const [player, time] of [[2, 1], [66, 2], [3, 5], [4, 4], [5, 3]] as const) say(player, time); // prettier-ignore
  expect(mainPy.getDataProvider(Channel.SameServer).map(({ sendDt }) => sendDt)).toEqual([3, 4, 5]);
  mainPy.deleteMessages([4, 5]);
  expect(mainPy.getDataProvider(Channel.SameServer).map(({ sendDt }) => sendDt)).toEqual([1, 3]);
});

test('who has spoken waits a moment; a refused message costs nothing', async () => {
  const send = vi.spyOn(Utils.Socket, 'send').mockRejectedValueOnce({ err: 5 }).mockResolvedValue({});
  const say = (text: string) => mainPy.SendMessage(Channel.EChatChannelTypeZone, text);
  expect([await say('a'), await say('b'), await say('c')]).toEqual([false, true, false]);
  expect(send).toHaveBeenCalledTimes(2);
  expect(send.mock.calls[0]![2]).toMatchObject({ channelType: Channel.EChatChannelNewZone });
  advance(2100);
  expect(await say('d')).toBe(true);
});

test('a host that says nothing about a text lets nobody wait', async () => {
  const told = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockReturnValue(undefined);
  vi.spyOn(Utils.SDKMgr, 'getPerformConfig').mockReturnValue(true);
  vi.spyOn(Utils.SDKMgr, 'cmd').mockReturnValue(undefined);
  const sent = mainPy.SendMessage(Channel.SameServer, 'a');
  advance(10_000);
  await sent;
  expect(told).toHaveBeenLastCalledWith('输入内容不合法');
});

test('the latest talk comes forward, but nobody writes to somebody else by mistake', async () => {
  const send = vi.spyOn(Utils.Socket, 'send').mockResolvedValue({});
  const hear = (playerId: number, sendDt: number) =>
    mainPy.newMessage({
      channelType: Channel.EChatChannelTypePrivate,
      content: 'x',
      sendDt,
      fromPlayer: { playerId },
      toPlayer: { playerId: ME },
    });
  mainPy.addedPrivatePlayerList = [2, 3].map(playerId => ({
    baseInfo: { playerId, name: `p${playerId}` },
    dt: 1,
  }));
  facade().registerMediator(new ChatMediator());
  facade().showSubView(ChatMediator.N, 'CHAT', { NextChannelType: Channel.EChatChannelTypePrivate });
  advance(700);
  const window = facade().retrieveMediator<ChatMediator>(ChatMediator.N)!.getSubView<ChatMain>(1)!;
  hear(3, 5);
  expect([window.lb_partner.text, window.list_chat.dataProvider.length]).toEqual(['与 p3 对话', 1]);
  window.ed_text.text = 'y';
  hear(2, 6);
  expect(window.lb_partner.text).toBe('与 p3 对话');
  tap(window.btn_send);
  tap(window.btn_send);
  await settle();
  const sent = send.mock.calls.filter(([, message]) => message === 'SendMessage');
  expect(sent.map(([, , body]) => (body as { playerId: number }).playerId)).toEqual([3]);
});

test('on a shared map a team goes where its leader goes', async () => {
  const MAP = 2301;
  const send = vi.spyOn(Utils.Socket, 'send').mockResolvedValue({});
  const at = (x: number, y: number, z = 1) => ({ coordinate: { x, y, z } });
  const player = (playerId: number) => ({ playerBaseInfo: { playerId } });
  const group = (leader: number, ...ids: number[]) => ({
    team: { id: 9, leader, members: ids.map(playerId => ({ baseInfo: { playerId } })) },
  });
  const others = () => mainPy.getOtherCoordinateInfo(MAP)!.map(({ x }) => x);

  mainPy.updateCoordinate(MAP, [
    { ...player(ME), ...at(1, 1) },
    { ...player(2), ...at(2, 2) },
    { ...player(3), ...at(3, 3) },
  ]);
  const [first] = mainPy.getOtherCoordinateInfo(MAP)!;
  expect(others()).toEqual([2, 3]);
  await mainPy.SyncCoordinateInfo('7', 8, undefined, MAP);
  expect(send).toHaveBeenCalledWith(
    'coordinate',
    'SyncCoordinateInfo',
    { type: MAP, ...at(7, 8) },
    undefined,
  );
  expect(mainPy.getMyCoordinateInfo(MAP)).toMatchObject({ x: 7, y: 8, z: 1 });

  mainPy.updateCoordinate(MAP, [{ ...group(2, 2, ME), ...at(4, 4, 2) }]);
  expect([others(), mainPy.getOtherCoordinateInfo(MAP)![0] === first]).toEqual([[4], true]);
  expect(mainPy.getMyCoordinateInfo(MAP)).toMatchObject({ x: 4, z: 2, amILeader: false, isDirty: true });
  send.mockClear();
  await mainPy.SyncCoordinateInfo(1, 1, 1, MAP);
  expect(send).not.toHaveBeenCalled();
});
