import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import {
  advance,
  best,
  chest,
  coins,
  item,
  star,
  supplies,
  ticket,
  type Activity,
  type Triple,
} from './activityRows.ts';

const { ACTIVITY } = ACTIVITY_ENTRANCE;

/** Thing, first price, step, price at once, and whether it is rare. */
const lots: readonly (readonly [thing: Triple, begin: number, step: number, one: number, group: number])[] = [
  [item(best, 10), 200, 20, 800, 1],
  [item(105, 30), 150, 15, 600, 2],
  [item(chest, 5), 80, 10, 300, 0],
  [item(star, 30), 60, 10, 240, 0],
  [item(ticket, 10), 50, 5, 200, 0],
  [item(advance, 40), 40, 5, 160, 0],
  [item(supplies, 8), 30, 5, 120, 0],
  [coins(300_000), 20, 5, 100, 0],
];

const price = (diamonds: number): Triple[] => [[1, 1, diamonds]];

/** Rods, baits and creels by level; the items that stand for fish; what a snatch costs, and how many there are. */
const lake = [
  [30_001_087, 30_001_088, 30_001_089].map((rod, level) => [level + 1, price(level * 150), 0, rod]),
  [1, 2, 3].map((bait, level) => [bait, price(level * 120)]),
  [10, 20, 30].map((capacity, level) => [level + 1, price(level * 100), capacity]),
  [1, 2, 3, 4, 5].map(fish => [fish, 30_001_070 + fish]),
  0,
  price(20),
  0,
  10,
];

/** What the players of several servers do together. */
export const zoneEvents: readonly Activity[] = [
  {
    code: A.ZoneAuction,
    title: '战区竞拍',
    slogan: '一锤定音，珍宝归你',
    icon: 'gavel',
    tone: 4,
    entrance: ACTIVITY,
    days: 14,
    content: [
      [[[12, 0], [24, 0], []]],
      lots.map(([thing, begin, step, one, group], index) => [
        index + 1,
        0,
        [thing],
        [begin, step, one],
        group,
        index,
      ]),
    ],
  },
  {
    code: A.ZoneFishing,
    title: '星湖垂钓',
    slogan: '日落时分，鱼儿最好上钩',
    icon: 'fishing-pole',
    tone: 2,
    entrance: ACTIVITY,
    days: 14,
    content: lake,
  },
];
