import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { say, spread } from '../../../sample/server/features/chat.ts';
import { guilds } from '../../../sample/server/guilds.ts';
import { neighbours } from '../../../sample/server/neighbours.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { TIMEOUT } from '../../app/oneAtATime.ts';
import { viewStack } from '../../app/viewStack.ts';
import { EBattleType } from '../../data/enums/battle.ts';
import { EWchessRoomStatus } from '../../data/enums/chess.ts';
import { EGuildOperationType, EGuildUpdateType } from '../../data/enums/guild.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EChatChannelType as Channel } from '../../data/enums/social.ts';
import { clock } from '../../engine/clock.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { Label } from '../../engine/text/Label.ts';
import { followLink } from './links.ts';

const { SameServer, EChatChannelTypeGuild: GUILD, EChatChannelTypePrivate: PRIVATE } = Channel;
const heard = (channel: number) => GameMVC.mainPy.getDataProvider(channel).map(({ content }) => content);

const withText = (root: DisplayObject, text: string): DisplayObject | undefined =>
  root instanceof Group
    ? root.children.map(child => withText(child, text)).find(Boolean)
    : root instanceof Label && root.text === text
      ? root
      : undefined;

test('after a lost connection the talk goes on where it was', async () => {
  const game = await playGame();
  spread(say(SameServer, neighbours[1]!, '早'));
  await settle();
  const before = heard(SameServer);
  expect(before).toContain('早');

  const release = game.holdReplies();
  spread(say(SameServer, neighbours[2]!, '晚'));
  await game.disconnect();
  await release();
  await settle(1000);
  expect(heard(SameServer)).toEqual(expect.arrayContaining([...before, '晚']));
});

test('what was said in a guild stays there', async () => {
  const [first, second] = guilds;
  const game = await playGame(player => first!.admit(player.id));
  spread(say(GUILD, neighbours[1]!, '旧会的话'), first);
  second!.talk.push(say(GUILD, neighbours[2]!, '新会的话'));
  await settle();
  expect(heard(GUILD)).toContain('旧会的话');

  await GameMVC.guildPy.operationReq(EGuildOperationType.Quit);
  second!.admit(game.player.id);
  await GameMVC.guildPy.getPlayerGuildReq();
  await settle();
  expect(heard(GUILD)).toContain('新会的话');
  expect(heard(GUILD)).not.toContain('旧会的话');
});

test('who is thrown out of a guild while its talk is open reads and writes there no more', async () => {
  const [guild] = guilds;
  const game = await playGame(player => guild!.admit(player.id));
  const window = await game.open('ChatMediator', 'CHAT', { NextChannelType: GUILD });
  spread(say(GUILD, neighbours[1]!, '只有我们知道'), guild);
  await settle();
  expect(texts(window)).toContain('只有我们知道');

  guild!.dismiss(game.player.id);
  game.push('guild.GuildUpdateP', { updateType: EGuildUpdateType.Base });
  await settle();
  expect(texts(window)).not.toContain('只有我们知道');
  window.ed_text.text = '你好';
  await game.tap('ChatMainSkin#btn_send');
  expect(game.sent.at(-1)).toMatchObject(['chat.SendMessage', { channelType: SameServer }]);
});

test('who is silenced gets no answer by mistake', async () => {
  const game = await playGame();
  const [, friend, pest] = neighbours;
  const whisper = (from = pest!) => {
    spread(say(PRIVATE, from, `${from.playerId}`, { toPlayer: game.player.card }));
    return settle();
  };
  await GameMVC.mainPy.addPrivatePlayer(friend!.playerId);
  await settle(1000);
  await GameMVC.mainPy.addPrivatePlayer(pest!.playerId);
  await whisper();
  expect(NoticeManager.isNoticeShow(NT.CHAT_PRIVATE)).toBe(true);
  const window = await game.open('ChatMediator', 'CHAT', { NextChannelType: PRIVATE });
  expect(window.lb_partner.text).toBe(`与 ${pest!.name} 对话`);

  await GameMVC.friendPy.JoinBlackList(pest!.playerId!);
  await settle();
  expect(window.lb_partner.text).toBe(`与 ${friend!.name} 对话`);
  game.sent.length = 0;
  window.ed_text.text = '你好';
  await game.tap('ChatMainSkin#btn_send');
  expect(game.sent[0]).toMatchObject(['chat.SendMessage', { playerId: friend!.playerId }]);

  window.hide();
  await whisper(friend);
  await GameMVC.friendPy.JoinBlackList(friend!.playerId!);
  await settle();
  expect(NoticeManager.isNoticeShow(NT.CHAT_PRIVATE)).toBe(false);
});

test('a partner who is gone keeps no new one away', async () => {
  const game = await playGame();
  const { mainPy } = GameMVC;
  const partners = () => mainPy.getPrivateChatPlayerList().map(({ baseInfo }) => baseInfo.playerId);
  const { playerId } = neighbours[1]!;
  await mainPy.addPrivatePlayer(99_999_999);
  await mainPy.addPrivatePlayer(playerId);
  expect(partners()).toEqual([playerId]);
  expect(game.toasts()).toEqual([]);
});

test.each(['at once', 'late'])(
  'a talk begun from a card stays with that player, however long ago they last talked: answered %s',
  async time => {
    const [, friend, ...others] = neighbours;
    const game = await playGame(undefined, (body: { chatList?: { playerId: number }[] }) => {
      const chatList = body.chatList?.map(info =>
        info.playerId === friend!.playerId ? { ...info, dt: 1 } : info,
      );
      return chatList ? { ...body, chatList } : body;
    });
    // As many as the window has room for.
    for (const other of others.slice(0, GameMVC.mainPy.maxPrivatePlayerNum)) {
      spread(say(PRIVATE, other, '在吗', { toPlayer: game.player.card }));
      await settle(1000);
    }
    await game.open('FriendMediator', 'INFO', { playerId: friend!.playerId! });
    const answer = time === 'late' && game.holdReplies();
    spread(say(PRIVATE, others[0]!, '你好', { toPlayer: game.player.card }));
    await game.tap('PlayerCardSkin#btn_chat');
    await settle(1000);
    if (answer) await answer();
    expect((viewStack.bySkinName('ChatMainSkin') as any).lb_partner.text).toBe(`与 ${friend!.name} 对话`);
  },
);

test('two quick taps make one invitation', async () => {
  const game = await playGame();
  GameMVC.friendMed.inviteFriends({ moduleId: MODULE.TeamArena, words: 28, link: '<<点击入队', id: 7 });
  await settle(600);
  const { list_friends } = viewStack.bySkinName('InviteFriendViewSkin') as any;
  const { btn_invite } = list_friends.cellAt(0);
  game.sent.length = 0;
  tap(btn_invite);
  await Promise.resolve();
  tap(btn_invite);
  await settle();
  expect(btn_invite.label).toBe('已邀请');
  expect(game.sent.filter(([name]) => name === 'chat.SendMessage')).toHaveLength(1);
});

test('a request for help leads into the battle, and what players write only where their own client leads', async () => {
  const game = await playGame();
  const window = await game.open('ChatMediator', 'CHAT', { NextChannelType: SameServer });
  const [, stranger] = neighbours;
  const lure = (text: string, id: unknown, module: number) =>
    spread(say(SameServer, stranger!, '%s', { params: JSON.stringify([[1, text, id, module]]) }));
  lure('>>有奖', 1, 1716);
  lure('>>加入公会', 10001, MODULE.GuildHall);
  await ask('champion', 'RequestHelp');
  await settle(1000);
  const link = (text: string) => withText(window, text)!;
  expect([link('>>有奖').has(Ev.TAP), link('>>加入公会').has(Ev.TAP)]).toEqual([false, true]);

  tap(link('>>助战'));
  await settle(3000);
  expect(game.sent.map(([name]) => name)).toContain('champion.HelpChallenge');
  expect(GameMVC.fightPy.fightType).toBe(EBattleType.EBattleTypeChampionHelp);
});

test('whose name comes late puts nobody out who was talked to meanwhile', async () => {
  const game = await playGame();
  const { mainPy } = GameMVC;
  const [first, second] = [neighbours[1]!.playerId, neighbours[2]!.playerId];
  game.drop(name => name === 'playerInfo.GetBasePlayerInfo');
  void mainPy.addPrivatePlayer(first);
  await settle();
  game.drop(() => false);
  await mainPy.removePrivateChatPlayer(first);
  await mainPy.addPrivatePlayer(second);
  clock.sleep(TIMEOUT);
  await settle();
  expect(mainPy.getPrivateChatPlayerList().map(({ baseInfo }) => baseInfo.playerId)).toEqual([second]);
});

test('what is written while a message is on its way stays', async () => {
  const game = await playGame();
  const window = await game.open('ChatMediator', 'CHAT', { NextChannelType: SameServer });
  const answer = game.holdReplies();
  window.ed_text.text = '第一句';
  await game.tap('ChatMainSkin#btn_send');
  window.ed_text.text = '第二句';
  await answer();
  expect(heard(SameServer)).toContain('第一句');
  expect(window.ed_text.text).toBe('第二句');
});

test('as much as the field takes can be sent, also in emoji', async () => {
  const game = await playGame();
  const chat = await game.open('ChatMediator', 'CHAT', { NextChannelType: SameServer });
  chat.ed_text.type('😀'.repeat(50));
  await game.tap('ChatMainSkin#btn_send');
  expect(heard(SameServer)).toContain('😀'.repeat(40));
});

test('whoever is in no room of auto-chess any more can follow an invitation: after a lost connection, and after a game', async () => {
  const game = await playGame(player => (player.level = 60));
  const room = () => viewStack.bySkinName('ZzqMatchingViewSkin');
  const follow = async () => {
    followLink(`event:[1,7,${MODULE.Wchess}]`, {});
    await settle(2000);
    expect(room()).toBeDefined();
    expect(game.sent.splice(0)).toContainEqual(['wchess.JoinRoom', { id: 7 }]);
  };
  MainJumpConfig.jumpTo(MODULE.Wchess);
  await settle(2000);
  await game.disconnect();
  await settle(2000);
  await follow();
  await game.clear(GameMVC.zzqMed.getSubView(1));
  await game.tap('ZzqMatchingViewSkin#btn_back');
  // It has ended without the player.
  const info = { ...GameMVC.zzqPy.curRoomInfo!, id: 5, status: EWchessRoomStatus.ChickenDinner };
  facade().sendNotification('wchess.WchessRoomInfoP', { info });
  await follow();
});
