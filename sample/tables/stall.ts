import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import { ShopType } from '../../src/data/enums/shop.ts';
import { diamonds, item, type Activity } from './activityRows.ts';
import { heroNames } from './heroes.ts';
import { json } from './table.ts';

const FIRST = 95_001;

/** Shards that a shop sells while the market is open. */
export const stallGoods = [3, 6, 8, 11, 14, 17].map((hero, index) => ({
  id: FIRST + index,
  type: 0,
  name: `${heroNames[hero - 1]}碎片`,
  reward: json([item(100 + hero, 5)]),
  costs: json([diamonds(80 + 20 * index)]),
  unlock: json([0, 0]),
  limit: json([1, 2]),
  displayPriority: index,
  isSpecial: 0,
}));

export const stalls: readonly Activity[] = [
  {
    code: A.CommonShopSpecialItem,
    title: '夜市上新',
    slogan: '',
    icon: 'night-sky',
    tone: 3,
    entrance: ACTIVITY_ENTRANCE.ACTIVITY,
    days: 14,
    content: [
      [
        ShopType.ShopTypeArena,
        stallGoods.map(({ id }) => id),
        MODULE.ShopArean,
        'huodong_bg_yeshi',
        'huodong_txt_yeshi',
      ],
    ],
  },
];
