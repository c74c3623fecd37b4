import { beforeEach, expect, test, vi } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { DAY } from '../../data/calendar.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { RelationType } from '../../data/enums/social.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { NOW, run, startActivities, type World } from '../testing.ts';
import type { ActivityFriendShare } from './ActivityFriendShare.ts';
import type { ActivityInviteCode } from './ActivityInviteCode.ts';

const { Recommend, Share } = RelationType;
let world: World;
let switches: Record<number, unknown>;
let told: string[];

beforeEach(() => {
  const reward = '[[1,1,50]]';
  const rewards = [
    { id: 1, relationType: Recommend, requireType: 0, count: 2, level: 0, reward },
    { id: 2, relationType: Recommend, requireType: 1, count: 1, level: 30, reward },
    { id: 3, relationType: Share, requireType: 0, count: 1, level: 0, reward },
    { id: 4, relationType: Recommend, requireType: 1, count: 2, level: 30, reward },
  ];
  world = startActivities({
    t_relation_reward: Object.fromEntries(rewards.map(row => [row.id, row])),
    t_const: {
      MaxShareRelationRewardsGetTime: { constValue: '1' },
      FriendRelationRedBagRatio: { constValue: '10' },
    },
  });
  const get = async (playerId: number) => ({ baseInfo: { playerId, name: `玩家${playerId}` } });
  Object.assign(GameMVC.playerPy, { publicBaseInfos: { get } });
  switches = {};
  vi.spyOn(Utils.SDKMgr, 'getPerformConfig').mockImplementation(id => switches[id] ?? false);
  told = [];
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(text => void told.push(String(text)));
});

const info = (relationType: number, more: object) => ({
  relationType,
  downRelationInfo: [],
  upRelationInfo: [],
  redBagInfo: [],
  targeted: [],
  ...more,
});

const sent = (message: string) => world.sent.filter(([name]) => name === message).map(([, body]) => body);

const lit = () => NT.FRIEND_SHARE_REWARD.map(id => NoticeManager.isNoticeShow(id));

test('invitations reward who comes today, who comes by a link, and who has grown', async () => {
  const { relations } = GameMVC.activityPy;
  const first = { playerId: 8, dt: NOW - 60, level: 29 };
  relations.updateRelationTotalInfo(
    info(Recommend, { downRelationInfo: [first, { playerId: 7, dt: NOW - DAY, level: 1 }] }),
  );
  expect(lit()).toEqual([false, false, false, false, false, false]);
  relations.updateRelation({ relationType: Recommend, downRelationInfo: { playerId: 9, dt: NOW } });
  relations.updateRelation({ relationType: Recommend, downRelationInfo: { ...first, level: 30 } });
  relations.updateRelationTotalInfo(info(Share, { downRelationInfo: [{ playerId: 5, dt: 1 }] }));
  expect(relations.downRelationInfos.map(({ playerId }) => playerId)).toEqual([7, 8, 9]);
  expect(lit()).toEqual([true, true, false, true, false, false]);
  world.replies.GetRelationReward = { targeted: [1] };
  await relations.GetRelationReward(Recommend, 1);
  expect(lit()).toEqual([true, false, false, true, false, false]);
});

const openHub = async (index = 0) => {
  run(A.FriendShare, [], {});
  GameMVC.activityMed.showViewByCode(A.FriendShare, { code: A.FriendShare, index });
  await settle(1000);
  return GameMVC.activityMed.getViewByCode(A.FriendShare) as ActivityFriendShare;
};

test('a reward for a level belongs to one invited player each', async () => {
  const friends = [{ playerId: 7, dt: 1, level: 30 }, { playerId: 8, dt: 2, level: 29 }]; // prettier-ignore
  GameMVC.activityPy.relations.updateRelationTotalInfo(info(Recommend, { downRelationInfo: friends }));
  const hub = await openHub(3);
  const cells = () => hub.list_friends.shownCells.map(cell => texts(cell).at(-1));
  expect(cells()).toEqual(['领 取', '未达成']);
  world.replies.GetRelationReward = { targeted: [2] };
  for (const cell of hub.list_friends.shownCells) tap((cell as any).btn_get);
  await settle(100);
  expect(sent('GetRelationReward')).toEqual([{ relationType: Recommend, id: 2 }]);
  expect(cells()).toEqual(['已领取', '未达成']);
});

test('when the last red bag of the day is open, the others stay closed', async () => {
  const bags = (opened: boolean) =>
    info(Share, {
      upRelationInfo: [{ playerId: 7, isShareGotten: opened, extraData: opened ? '{"diamondNum":30}' : '' }, { playerId: 8 }], // prettier-ignore
    });
  GameMVC.activityPy.relations.updateRelationTotalInfo(bags(false));
  const hub = await openHub(2);
  world.replies.GetShareRelationRewards = { info: bags(true) };
  tap(hub.list_bags.cellAt(0)!);
  await settle(100);
  expect(sent('GetShareRelationRewards')).toEqual([{ relationType: Share, tPlayerId: 7 }]);
  expect(hub.list_bags.shownCells.map(cell => texts(cell))).toEqual([['玩家8'], ['玩家7', '30']]);
  tap(hub.list_bags.cellAt(0)!);
  await settle(100);
  expect([told, sent('GetShareRelationRewards').length]).toEqual([['今天已达到领取上限'], 1]);
});

test('the share of a small purchase is rounded down, and the next bag follows the closed reward', async () => {
  const redBagInfo = [{ playerId: 7, num: 7, uuid: 'a' }, { playerId: 8, num: 300, uuid: 'b' }]; // prettier-ignore
  GameMVC.activityPy.relations.updateRelationTotalInfo(info(Recommend, { redBagInfo }));
  const hub = await openHub(5);
  expect(texts(hub.gp_red_pocket_item)).toEqual(['玩家7', '0']);
  world.replies.GetRelationRedBag = {
    info: info(Recommend, { redBagInfo: redBagInfo.slice(1) }),
    clientReward: { rewards: [] },
  };
  tap(hub.btn_open);
  await settle(1000);
  expect(texts(hub.gp_red_pocket_item)).toEqual(['玩家7', '0']);
  const [, { closeCB }] = vi.mocked(GameMVC.backpackPy.handleClientReward).mock.lastCall as any;
  closeCB();
  await settle(1500);
  expect(texts(hub.gp_red_pocket_item)).toEqual(['玩家8', '30']);
});

test('where friends may not be connected only rewards for their number are left', async () => {
  switches[2016] = true;
  const hub = await openHub(5);
  expect([hub.tb_bottom.dataProvider.length, hub.curSelectIndex]).toEqual([2, 1]);
});

test('the own code goes to the chat again after whole minutes', async () => {
  const send = vi.fn(async () => true);
  GameMVC.mainPy = { SendMessage: send } as never;
  world.replies.GetInvitationCodeInfo = { info: { invitationCode: 'T1' } };
  run(A.InvitationCode, [0, 0, [10], 60]);
  GameMVC.activityMed.showViewByCode(A.InvitationCode);
  await settle(1000);
  const panel = GameMVC.activityMed.getViewByCode(A.InvitationCode) as ActivityInviteCode;
  const key = 'LAST_SEND_YAOQINGMA_DT';
  for (const [last, isSent] of [
    [undefined, true],
    ['?', true],
    [NOW - 595, false],
    [NOW - 600, true],
  ] as const) {
    // prettier-ignore
    if (last === undefined) Utils.LocalStorageUtil.removeItem(key);
    else Utils.LocalStorageUtil.setItem(key, String(last));
    send.mockClear();
    tap(panel.btn_send);
    await settle(20);
    expect([last, send.mock.calls.length]).toEqual([last, Number(isSent)]);
  }
  expect(told).toContain('邀请码10分钟可发送一次，暂时无法发送');
});

test('a refused code stays in its field', async () => {
  run(A.InvitationCode, [0, 0, [10], 60]);
  GameMVC.activityMed.showViewByCode(A.InvitationCode);
  await settle(1000);
  const panel = GameMVC.activityMed.getViewByCode(A.InvitationCode) as ActivityInviteCode;
  const answer = vi.spyOn(GameMVC.activityPy.events, 'UseInvitationCode').mockResolvedValueOnce(undefined);
  panel.edt_input.text = ' t9 ';
  tap(panel.btn_exchange);
  await settle(20);
  expect([answer.mock.lastCall?.[0].invitationCode, panel.edt_input.text]).toEqual([' t9 ', ' t9 ']);
  answer.mockRestore();
  tap(panel.btn_exchange);
  await settle(1000);
  expect([told, layers.panelLayer.children.includes(panel)]).toEqual([['兑换成功'], false]);
});
