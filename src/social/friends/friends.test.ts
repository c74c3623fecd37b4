/*
 * Checks friends, gifts, requests and the blacklist in FriendPy, and then the player card, without
 * a server. The stubbed socket answers by message name from replies, so a test stores an answer,
 * calls a method and reads the state that results. The replies object is shared and is not emptied
 * between tests, so a test has to set the answers it depends on. Shell, config and friendPy are
 * built anew before each test, with friends 1, 2 and 3.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { FriendGoodOperationType } from '../../data/enums/social.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { FriendProcessor } from './FriendMediator.ts';
import { FriendPy, TAB_VIEW } from './FriendPy.ts';
import { PlayerCard, type PlayerCardParams } from './PlayerCard.ts';

const info = (playerId: number, name = `p${playerId}`) => ({ baseInfo: { playerId, name } });
/**
 * In bagRecord a num above 0 is a gift that waits, and a num of 0 is one already received.
 */
const gift = (friendId: number, num: number) => ({ friendId, info: [{ type: 1, code: 11, num }] });

let friendPy: FriendPy;
const replies: Record<string, object> = {};

beforeEach(() => {
  // Has to come before the spy on send below, which it would otherwise undo.
  vi.restoreAllMocks();
  loadGenerated();
  startShell();
  // With 10 for a gift and 20 for a day, exactly two gifts can be received.
  Object.assign(Config.pack, {
    t_const: { OnceFriendIntimacyNum: { constValue: '10' }, FriendPokeBallGetLimit: { constValue: '20' } },
  });
  // A message without a stored answer gets an empty object, which differs from the undefined of a
  // failed request.
  vi.spyOn(Utils.Socket, 'send').mockImplementation(
    async (_package: string, message: string) => replies[message] ?? {},
  );
  GameMVC.backpackPy = { handleClientReward: vi.fn() } as never;
  GameMVC.loginPy = { isSelf: (id: number) => id === 1 } as never;
  GameMVC.playerPy = {
    playerInfoVO: { level: 1, playerVip: {} },
    isInSameServer: (id: number) => id === 1,
  } as never;
  friendPy = GameMVC.friendPy = new FriendPy();
  friendPy.updateFriendList([info(1), info(2), info(3)]);
});

test('gifts wait until they are received, and no more than today allows', async () => {
  replies.GetFriendGoodInfo = {
    friendGoodInfo: { giveRecord: [gift(1, 10)], bagRecord: [gift(1, 10), gift(2, 0)] },
  };
  await friendPy.getGiftMsg();
  // The list hands out friends in the order in which they were added, so these are 1, 2 and 3.
  const [first, second, third] = [...friendPy.friendList.values()];
  expect([first!.hasGift, second!.hasGift, third!.hasGift]).toEqual([true, false, false]);
  // A further list adds to the friends instead of replacing them: four remain, and friend 1 still
  // counts as given.
  friendPy.updateFriendList([info(4)]);
  const givable = [...friendPy.friendList.values()].map(({ canBeGiven }) => canBeGiven);
  expect(givable).toEqual([false, true, true, true]);
  // Friend 2's entry with num 0 is the one gift received so far; 10 of 20 are used, so another may
  // follow.
  expect([friendPy.getGiftCount(), friendPy.canReceive()]).toEqual([1, true]);
  expect(NoticeManager.isNoticeShow(NT.FRIEND_GIFT)).toBe(true);

  replies.OperateFriendGood = {
    friendGoodInfo: { giveRecord: [gift(1, 10)], bagRecord: [gift(1, 0), gift(2, 0)] },
  };
  // The answer turns friend 1's entry to 0 as well. Two gifts received make 2 × 10 = 20, which is
  // all that the day allows.
  await friendPy.OperateFriendGift({ friendId: 1, operationType: FriendGoodOperationType.GetOperation });
  friendPy.receiveGift(gift(3, 10));
  // The third gift waits for tomorrow.
  expect([friendPy.getGiftCount(), third!.hasGift, friendPy.canReceive()]).toEqual([2, true, false]);
});

test('who asked becomes a friend, and who is silenced stops being one', async () => {
  // With TAB_VIEW.APPLY the same method files the players as requests and not as friends.
  friendPy.updateFriendList([info(7)], TAB_VIEW.APPLY);
  expect(NoticeManager.isNoticeShow(NT.FRIEND_APPLY)).toBe(true);
  replies.AgreeRequest = { friend: info(7) };
  await friendPy.agreeRequest({ friendId: 7 });
  expect([friendPy.friendList.has(7), friendPy.requestList.size]).toEqual([true, 0]);
  expect(NoticeManager.isNoticeShow(NT.FRIEND_APPLY)).toBe(false);

  replies.JoinBlackList = { friend: info(7) };
  await friendPy.JoinBlackList(7);
  expect([friendPy.friendList.has(7), friendPy.isInBlacklist(7)]).toEqual([false, true]);
  // An id of 0 clears the whole list: player 7 was on it and is not named in the call.
  await friendPy.TickOutBlackList(0);
  expect(friendPy.blackList.size).toBe(0);
});

test('two who have asked each other need one answer', async () => {
  friendPy.updateFriendList([info(7), info(8)], TAB_VIEW.APPLY);
  // The server's list no longer names 7, whose request is settled by the agreement, while 8 still
  // waits.
  replies.GetRequestList = { requestList: [info(8)] };
  // The processors must be registered before the notification is sent, or nothing would handle it.
  FriendProcessor.registerAll();
  facade().sendNotification('friend.AgreeRequestP', { friendInfo: info(7) });
  await settle();
  expect([friendPy.friendList.has(7), [...friendPy.requestList.keys()]]).toEqual([true, [8]]);
});

test('without an answer nothing changes', async () => {
  // Takes the place of the stub from beforeEach, so that the three calls below get undefined and
  // must leave the friends alone.
  vi.spyOn(Utils.Socket, 'send').mockResolvedValue(undefined);
  await Promise.all([
    friendPy.delFriend({ friendId: 1 }),
    friendPy.JoinBlackList(2),
    friendPy.getFriendList(),
  ]);
  expect(friendPy.friendList.size).toBe(3);
});

const publicPlayer = (baseInfo: object) => ({
  publicPlayer: { baseInfo, heroList: [{ code: 1 }], petList: [] },
});

async function openCard(params: PlayerCardParams, baseInfo: object): Promise<PlayerCard> {
  // The given baseInfo is spread last, so a test can replace the level of 20.
  replies.GetPublicPlayer = publicPlayer({ playerId: params.playerId, level: 20, ...baseInfo });
  const card = new PlayerCard();
  // The card has to be on the stage before it asks, because it drops an answer that arrives while
  // it has no stage.
  PopUpManager.addPopUp({ obj: card });
  advance(700);
  card.updateView(params);
  await settle();
  return card;
}

test('a card shows the places that the other player’s level opens', async () => {
  Config.pack.t_unlock = { 5: { condition: '[0,30]' }, 6: { condition: '[0,20]' } };
  const card = await openCard({ playerId: 9 }, { guild: { name: '' } });
  expect(texts(card)).toEqual(expect.arrayContaining(['LV 30', '公会：暂未加入公会', 'ID：9']));
  // The viewer's own level is 1 in this setup. If the card counted with that, the place for level
  // 20 would be closed and would show this text.
  expect(texts(card)).not.toContain('LV 20');
});

// Each row passes the checks before its own: the second and third use the viewer's server, and 66
// is not the viewer's id.
test.each([
  ['a cross-server list', { playerId: 9, source: 'rankingType9' }, { serverId: 2 }, '无法跨服聊天'],
  ['the own card', { playerId: 1 }, { serverId: 1 }, '不能与自己聊天'],
  ['a silenced player', { playerId: 66 }, { serverId: 1 }, '对方在黑名单中'],
])('no private talk from %s', async (_name, params, baseInfo, text) => {
  friendPy.blackList.set(66, {} as never);
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg');
  const card = await openCard(params, baseInfo);
  expect(card.btn_addBlackList.visible).toBe(params.playerId !== 66);
  tap(card.btn_chat);
  // Comparing the whole list of calls also shows that the first refusal ends the attempt, as a
  // second message would fail the test.
  expect(toast.mock.calls).toEqual([[text]]);
});
