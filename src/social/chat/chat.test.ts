import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { advance } from '../../engine/testing.ts';
import { EChatChannelType as Channel, SystemMessageShow } from '../../data/enums/social.ts';
import { followLink, registerChatLink } from './links.ts';
import { MainPy } from './MainPy.ts';
import { textFlowOf } from './messages.ts';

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
  GameMVC.friendPy = { isInBlacklist: (id: number) => id === 66 } as never;
  mainPy = GameMVC.mainPy = new MainPy();
});

test('values of a broadcast are coloured, lend their colour to letters around them, and link', () => {
  const params = JSON.stringify([
    ['洛岚', 20],
    [1, '灯塔', 9, 4010],
  ]);
  const runs = textFlowOf({ broadcastId: 7, params });
  expect(runs.map(({ text }) => text)).toEqual(['勇士', '洛岚', '！', '加入公会', '灯塔', '吧']);
  const color = (index: number) => runs[index]!.style!.textColor;
  expect(color(0)).toBe(color(1));
  expect(color(2)).toBe(color(1));
  expect(color(3)).toBeUndefined();
  expect([runs[1]!.style!.href, runs[4]!.style!.href]).toEqual(['event:[2,20,5]', 'event:[1,9,4010]']);
});

test('links come from strangers: they open what they name, and nothing else', () => {
  const show = vi.spyOn(facade(), 'showSubView').mockImplementation(() => {});
  const jump = vi.spyOn(MainJumpConfig, 'jumpTo').mockReturnValue(true);
  followLink('event:[2,20,5]', {});
  expect(show).toHaveBeenLastCalledWith('FriendMediator', 'INFO', { playerId: 20 });
  followLink('event:[1,9,10000]', {});
  expect(jump).toHaveBeenCalledWith(10000);
  const apply = vi.fn();
  registerChatLink(4010, apply);
  followLink('event:[1,77,4010]', { channelType: Channel.EChatChannelTypePrivate });
  expect(apply).toHaveBeenCalledWith(77, true);
  for (const text of ['event:{', 'event:null', 'event:{"0":1}', 'event:[9,1,1]']) followLink(text, {});
  expect([show.mock.calls.length, jump.mock.calls.length]).toEqual([1, 1]);
});

test('a tab shows its newest messages, without those of silenced players', () => {
  const say = (playerId: number, sendDt: number, channelType: number = Channel.SameServer) =>
    mainPy.newMessage({
      msgId: sendDt,
      channelType,
      content: `${sendDt}`,
      sendDt,
      fromPlayer: { playerId },
    } as never);
  for (const [player, time] of [[2, 1], [66, 2], [3, 5], [4, 4], [5, 3]] as const) say(player, time); // prettier-ignore
  expect(mainPy.getDataProvider(Channel.SameServer).map(({ sendDt }) => sendDt)).toEqual([3, 4, 5]);
  mainPy.deleteMessages([4]);
  expect(mainPy.getDataProvider(Channel.SameServer).map(({ sendDt }) => sendDt)).toEqual([1, 3, 5]);
});

test('who has spoken waits a moment; a refused message costs nothing', async () => {
  const send = vi
    .spyOn(Utils.Socket, 'send')
    .mockRejectedValueOnce({ err: 5 })
    .mockResolvedValue({} as never);
  const done = vi.fn();
  await mainPy.SendMessage(Channel.EChatChannelTypeZone, 'a', 0, done);
  await mainPy.SendMessage(Channel.EChatChannelTypeZone, 'b', 0, done);
  await mainPy.SendMessage(Channel.EChatChannelTypeZone, 'c', 0, done);
  expect([send.mock.calls.length, done.mock.calls.length]).toEqual([2, 1]);
  expect(send.mock.calls[0]![2]).toMatchObject({ channelType: Channel.EChatChannelNewZone });
  advance(2100);
  await mainPy.SendMessage(Channel.EChatChannelTypeZone, 'd', 0, done);
  expect(done).toHaveBeenCalledTimes(2);
});
