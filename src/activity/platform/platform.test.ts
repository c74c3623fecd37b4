import { beforeEach, expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { RelationType } from '../../data/enums/social.ts';
import { settle } from '../../engine/testing.ts';
import { DAY, NOW, startActivities, type World } from '../testing.ts';

const { Recommend, Share } = RelationType;
let world: World;

beforeEach(() => {
  const rewards = [
    { id: 1, relationType: Recommend, requireType: 0, count: 2, level: 0 },
    { id: 2, relationType: Recommend, requireType: 1, count: 1, level: 30 },
    { id: 3, relationType: Share, requireType: 0, count: 1, level: 0 },
  ];
  world = startActivities({ t_relation_reward: Object.fromEntries(rewards.map(row => [row.id, row])) });
});

const info = (relationType: number, downRelationInfo: object[], targeted: number[] = []) =>
  ({ relationType, downRelationInfo, upRelationInfo: [], redBagInfo: [], targeted }) as never;

const lit = () => NT.FRIEND_SHARE_REWARD.map(id => NoticeManager.isNoticeShow(id));

test('invitations reward who comes today, who comes by a link, and who has grown', async () => {
  const { relations } = GameMVC.activityPy;
  const first = { playerId: 8, dt: NOW - 60, level: 29 };
  relations.updateRelationTotalInfo(info(Recommend, [first, { playerId: 7, dt: NOW - DAY, level: 1 }]));
  expect(lit()).toEqual([false, false, false, false, false, false]);
  relations.updateRelation({ relationType: Recommend, downRelationInfo: { playerId: 9, dt: NOW } });
  relations.updateRelation({ relationType: Recommend, downRelationInfo: { ...first, level: 30 } });
  relations.updateRelationTotalInfo(info(Share, [{ playerId: 5, dt: 1 }]));
  expect(relations.downRelationInfos.map(({ playerId }) => playerId)).toEqual([7, 8, 9]);
  expect(lit()).toEqual([true, true, false, true, false, false]);
  world.replies.GetRelationReward = { targeted: [1] };
  await relations.GetRelationReward(Recommend, 1);
  expect(lit()).toEqual([true, false, false, true, false, false]);
});

test('whether something was done on the platform is asked once, and nothing is offered before', async () => {
  world.replies.HasExec = { ret: 0 };
  const { platform } = GameMVC.activityPy;
  expect([platform.operationHasExec(3), platform.operationHasExec(3)]).toEqual([true, true]);
  await settle();
  expect(platform.operationHasExec(3)).toBe(false);
  expect(world.sent.filter(([message]) => message === 'HasExec')).toHaveLength(1);
});
