import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import { TaskSubType } from '../../src/data/enums/task.ts';
import {
  ALWAYS,
  advance,
  best,
  chest,
  coins,
  diamonds,
  item,
  star,
  ticket,
  type Activity,
} from './activityRows.ts';
import { heroCode } from './heroes.ts';

const { ACTIVITY, JINGCAI } = ACTIVITY_ENTRANCE;

/** What heroes, relics and the player's own level bring. */
export const heroActivities: readonly Activity[] = [
  {
    code: A.LevelReward,
    title: '等级奖励',
    slogan: '每长大一点，就有一份礼物',
    icon: 'progression',
    tone: 4,
    entrance: JINGCAI,
    days: ALWAYS,
    content: [1, 5, 10, 15, 20, 30, 40, 60].map(level => [
      level,
      [diamonds(20 + 5 * level), coins(2000 * level)],
    ]),
  },
  {
    code: A.CollectHero,
    title: '英雄集结',
    slogan: '志同道合的人，总会走到一起',
    icon: 'team-upgrade',
    tone: 3,
    entrance: JINGCAI,
    days: 30,
    // Race, profession, star and number; or a thing and its number.
    content: [
      [1, [[1, 1, 0, 5, 1]], [item(ticket, 2)]],
      [2, [[1, 0, 0, 5, 5]], [item(best, 1)]],
      [3, [[1, 0, 2, 5, 3]], [item(star, 8)]],
      [4, [[2, 30_000_002, 60]], [diamonds(60)]],
      [5, [[1, 0, 0, 10, 2]], [item(chest, 2), item(best, 3)]],
    ],
  },
  {
    code: A.HeroStarSubTypeNumTask,
    title: '星辰试炼',
    slogan: '把伙伴送上更高的星空',
    icon: 'star-swirl',
    tone: 5,
    entrance: ACTIVITY,
    days: 14,
    // Kind × 10,000 + star × 100 + number.
    content: [10_501, 80_502, 110_601, 31_001, 141_001].map((goal, index) => [
      index + 1,
      goal,
      [item(star, 3 + 2 * index), item(ticket, 1 + index)],
      TaskSubType.HeroStarSubTypeNum,
      'HERO',
    ]),
  },
  {
    code: A.HeroArtifactUpStarTask,
    title: '圣物升星',
    slogan: '点亮圣物，也点亮前路',
    icon: 'relic-blade',
    tone: 4,
    entrance: ACTIVITY,
    days: 14,
    // Star × 10,000 + colour × 1000 + number.
    content: [10_001, 15_002, 20_001, 25_001, 30_001].map((goal, index) => [
      index + 1,
      goal,
      [item(advance, 10 + 5 * index), coins(10_000 * (index + 1))],
      TaskSubType.HeroArtifactUpStarNum,
      MODULE.Bag,
    ]),
  },
  {
    code: A.HeroConvert,
    title: '英雄置换',
    slogan: '旧的故事，换一位新的伙伴',
    icon: 'clockwise-rotation',
    tone: 2,
    entrance: ACTIVITY,
    days: 14,
    // Things; or heroes by race, profession, star and number.
    content: [
      [1, [[2, 0, 0, 3, 2]], [item(advance, 30)], 5],
      [
        2,
        [
          [1, [item(star, 10)]],
          [2, 0, 0, 5, 2],
        ],
        [[4, heroCode(9), 1]],
        2,
      ],
      [
        3,
        [
          [2, 2, 0, 5, 1],
          [2, 0, 0, 4, 2],
          [1, [item(best, 1)]],
        ],
        [[4, heroCode(12), 1]],
        1,
      ],
      [4, [[1, [item(ticket, 5)]]], [item(best, 1)], 3],
    ],
  },
  {
    code: A.HeroRollback,
    title: '英雄重生',
    slogan: '',
    icon: 'backward-time',
    tone: 3,
    entrance: ACTIVITY,
    days: 14,
    content: [],
  },
];
