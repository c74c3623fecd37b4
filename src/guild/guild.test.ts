/*
 * Drives the guild's data and its views against a socket that answers from a table. Before each
 * test the shell, the proxies and the mediator are set up anew; a test then puts replies into the
 * table, enters a guild and looks at the data, the hall or the messages asked for. Time passes
 * only as far as a test lets it, through settle, advance or the server clock's offset.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { facade } from '../app/AppFacade.ts';
import { serverClock } from '../data/calendar.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { history } from '../app/history.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { EGuildOperationType as Operation } from '../data/enums/guild.ts';
import { PlayerGuildVO } from '../data/vo/guilds.ts';
import { stage } from '../engine/display/Stage.ts';
import { advance, settle, tap, texts } from '../engine/testing.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { guildFeature } from './guildFeature.ts';
import { GuildMediator, GuildProcessor } from './GuildMediator.ts';
import { GuildPy } from './GuildPy.ts';
import type { GuildManagerView } from './hall/GuildManagerView.ts';

loadGenerated();

const detail = { guild: { id: 7, name: '夜航船', level: 2, num: 3 }, exp: 40 };
/**
 * Without an offlineTime the key is left out altogether, which isn't the same as 0: the sorting
 * test has one person of either kind.
 */
const person = (playerId: number, fightCap: number, offlineTime?: number) => ({
  playerId,
  name: `p${playerId}`,
  fightCap,
  ...(offlineTime !== undefined && { offlineTime }),
});

let replies: Record<string, object | undefined>;
let asked: string[];
let guildPy: GuildPy;

beforeEach(() => {
  startShell();
  Object.assign(Config.pack, {
    t_const: { GuildInviteCD: { constValue: '90' }, CreateGuildCosts: { constValue: '[[1,1,500]]' } },
    t_guild_level_upgrade: { 2: { mLimit: 20, exp: 300 } },
  });
  // Both tables are replaced before each test, so neither replies nor recorded messages leak from
  // one test into the next.
  asked = [];
  replies = { GetApplyList: { applyList: [] }, GetMemberList: { memberList: [] } };
  // Looks only at the message's name, not at its package or content. A message without an entry
  // resolves to undefined, which is how the tests play a request that failed.
  vi.spyOn(Utils.Socket, 'send').mockImplementation(async (_package: string, message: string) => {
    asked.push(message);
    return replies[message];
  });
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  const playerGuildVO = new PlayerGuildVO();
  GameMVC.playerPy = { playerGuildVO, playerInfoVO: { level: 9, playerVip: { vipLevel: 0 } } } as never;
  GameMVC.loginPy = { isSelf: () => false } as never;
  GameMVC.mainPy = { clearTag: vi.fn(), SendMessage: vi.fn() } as never;
  GameMVC.backpackPy = { getInfoByCode: () => ({ haveNum: 5 }), handleClientReward: vi.fn() } as never;
  guildPy = GameMVC.guildPy = new GuildPy();
  GuildProcessor.registerAll();
  // The mediator of the test before would still hold its views, so it goes before a new one is
  // registered.
  facade().removeMediator(GuildMediator.N);
  facade().registerMediator(new GuildMediator());
});

/**
 * Puts the player into guild 7 with the given position, through the same request the game uses. A
 * second call changes the position while views stay open, as the hall's test does.
 */
const enter = async (position: number) => {
  replies.GetPlayerGuild = { playerGuild: { guildId: 7, position }, guildDetail: detail };
  await guildPy.getPlayerGuildReq();
  await settle();
};

/**
 * Opens the hall and waits a second for it to show. It needs a player who is in a guild, so enter
 * comes first.
 */
const openHall = async (): Promise<GuildManagerView> => {
  facade().showSubView('GuildMediator', 'MANAGER_VIEW');
  await settle(1000);
  return facade().retrieveMediator<GuildMediator>('GuildMediator')!.getSubView<GuildManagerView>(3)!;
};

test('who is there stands above who is away, and the weaker above the stronger', async () => {
  replies.GetMemberList = {
    memberList: [
      { baseInfo: person(1, 90, 1000), position: 3 },
      { baseInfo: person(2, 50, 1000), position: 1 },
      { baseInfo: person(3, 20), position: 1 },
      { baseInfo: person(4, 70, 0), position: 1 },
    ],
  };
  await enter(3);
  // Member 4 leads with an offlineTime of 0. Of the rest, 1 has the highest position, and 3 comes
  // before 2 because 20 is less than 50. Member 3 has no offlineTime and isn't placed beside 4.
  expect(guildPy.memberList.map(({ baseInfo }) => baseInfo?.playerId)).toEqual([4, 1, 3, 2]);
  // The sum over all members: 90 + 50 + 20 + 70.
  expect(guildPy.guildDetail?.fightCap).toBe(230);
});

test('who is let in leaves the list of applicants', async () => {
  await enter(3);
  replies.GetApplyList = { applyList: [{ baseInfo: person(8, 1) }, { baseInfo: person(9, 1) }] };
  // The push carries only a type; the applicants themselves come from the GetApplyList reply set
  // above.
  facade().sendNotification('guild.GuildUpdateP', { updateType: 3 });
  await settle();
  expect(NoticeManager.isNoticeShow(NT.GUILD_APPLY)).toBe(true);
  replies.GuildOperation = { playerGuild: { guildId: 7, position: 3 }, guildDetail: detail };
  await guildPy.operationReq(Operation.AgreeJoin, 8);
  // The reply names no applicants and the table still holds two, so the one left shows that the
  // proxy took number 8 out by itself.
  expect(guildPy.applyList).toHaveLength(1);
  await guildPy.operationReq(Operation.RejectAll);
  expect(NoticeManager.isNoticeShow(NT.GUILD_APPLY)).toBe(false);
});

test('whoever leaves is in no guild, whatever the answer says', async () => {
  await enter(1);
  // The answer still names guild 7, and taking it at its word would keep the player in the guild.
  replies.GuildOperation = { playerGuild: { guildId: 7 }, guildDetail: detail };
  expect(await guildPy.operationReq(Operation.Quit)).toBe(true);
  expect([guildPy.isInGuild(), guildPy.guildDetail]).toEqual([false, undefined]);
});

test('a guild keeps its name when only its experience is told, and is gone for whom it has put out', async () => {
  await enter(1);
  // Only the experience is sent. It has to be merged into the known details, or the name would be
  // lost.
  replies.GuildDevote = { guildDetail: { exp: 5 } };
  await guildPy.GuildDevote();
  expect(guildPy.guildDetail).toMatchObject({ name: '夜航船', exp: 5 });
  // Here the empty objects mean that there is no guild any more, so they must not be merged like
  // the partial details above.
  replies.GetPlayerGuild = { playerGuild: {}, guildDetail: {} };
  await guildPy.getPlayerGuildReq();
  expect(guildPy.guildDetail).toBeUndefined();
});

test('without an answer nothing is taken for done', async () => {
  await enter(3);
  // From here on each request resolves to undefined. The three calls must report false and leave
  // the guild as it was.
  replies = {};
  expect(await guildPy.operationReq(Operation.Quit)).toBe(false);
  expect(await guildPy.changeName({ name: '灯塔' })).toBe(false);
  expect(await guildPy.getPlayerGuildReq()).toBe(false);
  expect([guildPy.isInGuild(), guildPy.guildDetail?.name]).toEqual([true, '夜航船']);
});

test('the hall gives its tools to whoever manages the guild now', async () => {
  await enter(1);
  const hall = await openHall();
  // Reads the buttons afresh on each call, since their visibility changes while the same hall
  // stays open.
  const tools = () =>
    [hall.btn_notice, hall.btn_rename, hall.tool_apply, hall.tool_invite].map(tool => tool.visible);
  expect(tools()).toEqual([false, false, false, false]);
  // The guild's details have no notice, so the hall shows its default text.
  expect(texts(hall)).toContain('这个人很懒，什么都没留下。');
  // The hall isn't opened again; it has to follow the new position by itself.
  await enter(2);
  expect(tools()).toEqual([true, true, true, true]);
});

test('one sign-in a day, one invitation in a while', async () => {
  await enter(3);
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockReturnValue(undefined);
  const hall = await openHall();
  // Besides the reward, devoteNum is the news here: with it the player counts as signed in.
  replies.GuildDevote = {
    playerGuild: { guildId: 7, position: 3, devoteNum: 1 },
    guildDetail: detail,
    clientReward: {},
  };
  tap(hall.tool_signin.button);
  await settle();
  expect(GameMVC.backpackPy.handleClientReward).toHaveBeenCalledTimes(1);
  expect(hall.tool_signin.lb_wait.text).not.toBe('');
  // The second tap is answered on the spot with a toast; the count below proves that no second
  // request went out.
  tap(hall.tool_signin.button);
  expect(toast).toHaveBeenLastCalledWith('已签到');
  expect(asked.filter(message => message === 'GuildDevote')).toHaveLength(1);

  // Until now the stub returned undefined, which would count as a message that wasn't sent and
  // start no cooldown.
  vi.mocked(GameMVC.mainPy.SendMessage).mockResolvedValue(true);
  tap(hall.tool_invite.button);
  await settle();
  expect(toast).toHaveBeenLastCalledWith('发送成功');
  await settle();
  tap(hall.tool_invite.button);
  // The constant is 90 seconds, and 90 / 60 gives the 1.5 minutes in the text.
  expect(toast).toHaveBeenLastCalledWith('邀请信息每1.5分钟可发送一次，暂时无法发送');
  // 91 seconds are just past the cooldown of 90. The hall recounts once a second, so the clock
  // must also advance before the countdown disappears.
  serverClock.offset += 91_000;
  await settle();
  advance(1000);
  expect(hall.tool_invite.lb_wait.text).toBe('');
  tap(hall.tool_invite.button);
  expect(GameMVC.mainPy.SendMessage).toHaveBeenCalledTimes(2);
});

test('who has no guild finds the way to one behind the tab, however often it is tapped', async () => {
  // The second round finds the view already open. It must still be on the stage, with the same
  // entry in the history.
  for (let i = 0; i < 2; i++) {
    MainJumpConfig.jumpTo('GUILD');
    await settle();
    const { CREATE_OR_APPLY } = GuildMediator.SV;
    const mediator = facade().retrieveMediator<GuildMediator>('GuildMediator')!;
    expect([mediator.getSubView(CREATE_OR_APPLY)?.stage, history.lastEvents]).toEqual([
      stage,
      ['GUILD_CREATE'],
    ]);
  }
});

test('the way to a building leads over the grounds, and it opens again after it was closed', async () => {
  await enter(1);
  // The feature jumps to the grounds before it opens the hall, so one jump passes through two
  // places.
  const building = guildFeature(() => facade().showSubView('GuildMediator', 'MANAGER_VIEW'));
  MainJumpConfig.register({ building: { ...building, noCheck: true } });
  const way: string[] = [];
  for (let visit = 0; visit < 2; visit++) {
    MainJumpConfig.jumpTo('building');
    await settle(1000);
    way.push(history.current()!);
    // Closing the hall steps back to the grounds, not to where the player was before. The second
    // visit must take the same way, which is why four entries are expected.
    facade().retrieveMediator<GuildMediator>('GuildMediator')!.getSubView<GuildManagerView>(3)!.hide();
    way.push(history.current()!);
  }
  expect(way).toEqual(['building', 'GUILD', 'building', 'GUILD']);
});
