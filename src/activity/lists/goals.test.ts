/*
 * Checks titles, progress and statuses of tasks, targets, collections and levels. Each test starts
 * from a fresh world with one hero and one item, wraps content and state with `run` and compares
 * the rows that come out. Among the statuses, 1 can be taken, 5 can't and 6 was received.
 */
import { beforeEach, expect, test } from 'vitest';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { TaskSubType as T } from '../../data/enums/task.ts';
import { run, startActivities, type World } from '../testing.ts';
import { taskOffers } from '../tasks/taskOffers.ts';
import { titleOf } from '../tasks/titles.ts';
import { collectionRows } from './collections.ts';
import { levelRows } from './levels.ts';
import { targetRows } from './targets.ts';

let world: World;
beforeEach(() => {
  world = startActivities({
    t_hero: { 1: { subType: 5, name: '洛岚' } },
    t_item: { 30_000_101: { name: '碎片' } },
  });
});

test.each([
  [A.HeroStarSubTypeNumTask, T.HeroStarSubTypeNum, 50_305, '将5个洛岚升级到3星', '3/5'],
  [A.HeroStarSubTypeNumTask, T.HeroStarSubTypeNum, 305, '将5个无配置升级到3星', '7/5'],
  [A.HeroArtifactUpStarTask, T.HeroArtifactUpStarNum, 32_003, '任意3个绿色圣物升到3星', '2/3'],
  [A.HeroArtifactUpStarTask, T.HeroArtifactUpStarNum, 30_003, '任意3个圣物升到3星', '6/3'],
])('activity %i, task %i: progress towards %i', (code, taskType, goal, title, progress) => {
  // Hero goal 50_305 adds 2, 1 and nothing for the record without a key, which makes 3; goal 305
  // names no configured hero, so 60_300 counts too and makes 7. In the second list, 42_000 adds to
  // neither goal.
  const records =
    code === A.HeroStarSubTypeNumTask
      ? [[50_300, 2], [50_400, 1], [50_500], [60_300, 4]] // prettier-ignore
      : [[32_000, 2], [35_000, 4], [32_000], [42_000, 9]]; // prettier-ignore
  const keyList = records.map(([type, key]) => ({ taskType: type, key }));
  const activity = run(code, [[1, goal, [], taskType, '']], { keyList, targeted: [] });
  expect(titleOf(code, taskType, goal)).toBe(title);
  expect(taskOffers(activity, { claim() {}, go() {} }).offers[0]!.goal?.join('/')).toBe(progress);
});

test.each([
  ['the whole time', [[1, 10, []]], [1]],
  [
    'by day',
    [
      [1, [[1, 10, []]]],
      [2, [[2, 10, []]]],
    ],
    [2],
  ],
  [
    'by cycle',
    [
      9,
      [
        [1, [[1, 10, []]]],
        [3, [[3, 10, []]]],
      ],
    ],
    [3],
  ],
])('what was spent counts for %s', (_span, content, ids) => {
  // The state holds day 2 and cycle 3 at once, so the expected id shows which of them the shape of
  // the content chose. The 12 in `key` pass the need of 10.
  const activity = run(A.DiamondReward, content, { day: 2, curCycle: 3, key: 12, targeted: [] });
  expect(targetRows(activity).map(({ id, status }) => [id, status])).toEqual([[ids[0], 1]]);
});

test('heroes are collected by race, profession and star, things by their number', () => {
  const content = [
    [1, [[1, 3, 0, 5, 2]], []],
    [2, [[1, 0, 1, 0, 4]], []],
    [3, [[2, 30_000_101, 30]], []],
    [4, [[9, 1, 1]], []],
    [5, [[1, 3, 0, 5, 9]], []],
  ];
  // The third row has only 12 of 30 pieces but is recorded, and here a record with num 0 is enough
  // to be received.
  const data = {
    targeted: [{ id: 3, num: 0 }],
    specialList: [{ code: 30_000_101, num: 12 }],
    genericityList: '{"030005":2}',
  };
  const rows = collectionRows(run(A.CollectHero, content, data));
  expect(rows.map(({ goal, status }) => [goal?.title, goal?.progress, status])).toEqual([
    ['收集精灵族5星英雄2个', 2, 1],
    ['收集战士任意星级英雄4个', 0, 5],
    ['收集碎片30个', 12, 6],
    [undefined, undefined, 5],
    ['收集精灵族5星英雄9个', 2, 5],
  ]);
});

test('levels reward whoever has reached them, once', () => {
  world.level = 30;
  // Level 30 itself counts as reached. The record of 20 has num 0, which, unlike for collections,
  // doesn't make it taken.
  const content = [10, 20, 30, 40].map(level => [level, []]);
  const rows = levelRows(run(A.LevelReward, content, { targeted: [{ id: 10, num: 1 }, { id: 20, num: 0 }] })); // prettier-ignore
  expect(rows.map(({ status }) => status)).toEqual([6, 1, 1, 5]);
});
