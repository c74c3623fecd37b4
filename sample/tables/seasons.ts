import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { advance, best, coins, diamonds, item, potion, star, ticket, type Activity } from './activityRows.ts';
import { range } from './table.ts';

// The dragon-boat race with its zongzi, and the boss of the new year.

export const [firecracker, oar, datesZongzi, beansZongzi, meatZongzi] = [1022, 1056, 1057, 1058, 1059];

/** How far one more stroke drives the boat. */
export const STROKE = 80;

/** A new hunt begins every so many seconds. */
export const HUNT = 3600;

export const seasons: readonly Activity[] = [
  {
    code: A.DragonBoatGrade,
    title: '龙舟竞渡',
    slogan: '',
    icon: 'paddles',
    tone: 1,
    entrance: ACTIVITY_ENTRANCE.HOLIDAY4,
    days: 14,
    content: [
      0,
      0,
      [[[datesZongzi, beansZongzi, meatZongzi].map(kind => item(kind, 1))], [[item(oar, 1)], STROKE]],
      range(1, 20, step => [
        step * 150 + step * step * 15,
        [
          [diamonds(10 + 2 * step)],
          [item(oar, 2)],
          [item(step > 10 ? best : ticket, 1), item(datesZongzi, 2)],
          [item(star, step), item(beansZongzi, 1)],
        ][step % 4],
      ]),
    ],
  },
  {
    code: A.EatingZongZi,
    title: '品尝粽子',
    slogan: '吃一口粽子，龙舟快一程',
    icon: 'onigori',
    tone: 4,
    entrance: ACTIVITY_ENTRANCE.HOLIDAY4,
    days: 14,
    content: [
      range(1, 8, step => [step * step * 10, [diamonds(15 * step), item(oar, step)]]),
      [datesZongzi, beansZongzi, meatZongzi].map((kind, index) => [
        index + 1,
        [item(kind, 1)],
        [
          [0, [coins(3000 * (index + 1))]],
          [0, [item(potion, 10 * (index + 1))]],
          [0, [item([advance, ticket, best][index]!, 1)]],
        ],
        0,
        20 * (index + 1),
      ]),
    ],
  },
  {
    code: A.NewYearChallenge,
    title: '新春挑战',
    slogan: '',
    icon: 'dragon-head',
    tone: 5,
    days: 14,
    content: [
      [
        [0, 0],
        [24, 0],
      ],
      range(1, 4, section => [
        section,
        [item(firecracker, 1)],
        0,
        [
          [[coins(2000 * section)]],
          [[item(potion, 10 * section)]],
          [[item(ticket, 1)]],
          [[item(star, section)]],
          [[diamonds(10 * section)]],
        ],
        0,
        [diamonds(60 * section), item(best, section)],
      ]),
    ],
  },
];
