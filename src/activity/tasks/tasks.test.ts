import { beforeEach, expect, test } from 'vitest';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { TaskSubType as T } from '../../data/enums/task.ts';
import { run, startActivities } from '../testing.ts';
import { taskOffers } from './taskOffers.ts';
import { titleOf } from './titles.ts';

beforeEach(() => {
  const rounds = { id: A.ArenaChallengeTask, rotation: 3 };
  startActivities({
    t_activity_img: { [A.ArenaChallengeTask]: rounds },
    t_topFarm_seed: { 1: { code: 210_007, crop: '[[3,30000001,1]]' } },
    t_item: { 30_000_001: { name: '南瓜' } },
  });
});

test.each([
  [A.ArenaChallengeTask, T.ArenaChallengeTimes, 10, '竞技场挑战10次'],
  [A.GuildCollectTask, T.GuildCollectTime, 30_005, '完成3星公会采集5次'],
  [A.MagicalUpGradeTask, T.MagicalUpGrade, 100_003, '将任意3个神器升级到10级'],
  [A.ConsumeDiamondTask, T.ActivityConsumeDiamond, 12_000, '消耗12000钻石可领取'],
  [A.TopFarmBuildLevelNum, T.TopFarmBuildLevelNum, 30_004, '公会研究所升级到4级'],
  [A.TopFarmCollectTime, T.TopFarmCollectTime, 70_002, '收获南瓜2次'],
  [A.SF2020Task, T.DoubleElevenViewTime, 400_030, '在双十一坐骑分会场浏览30秒'],
  [A.CommonTask, 99_999, 1, ''],
])('activity %i asks for task %i with goal %i as "%s"', (code, type, target, title) => {
  expect(titleOf(code, type, target)).toBe(title);
});

test('the next round begins when all rewards of the last are taken, and counts from its end', () => {
  const goals = [1, 2, 3, 5, 8, 10];
  const rows = goals.map((need, index) => [index + 1, need, [], T.ArenaChallengeTimes]);
  const shown = (key: number, targeted: number[]) => {
    const keyList = [{ taskType: T.ArenaChallengeTimes, key }];
    const activity = run(A.ArenaChallengeTask, rows, { keyList, targeted });
    const { offers, completed } = taskOffers(activity, { claim() {}, go() {} });
    return [completed, ...offers.map(({ id, goal }) => `${id}: ${goal!.join('/')}`)];
  };
  expect(shown(2, [1])).toEqual([1, '2: 2/2', '1: 2/1']);
  expect(shown(2, [1, 2])).toEqual([1, '3: 0/1', '4: 0/3']);
  expect(shown(10, [1, 2, 3, 4, 5, 6])).toEqual([3, '5: 5/3', '6: 5/5']);
});
