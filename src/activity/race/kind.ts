/*
 * Registers the two race activities, each with its view and its notice check; checkNotice follows
 * the spread of claim, so it wins over one that claim might bring.
 */
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { claim, type Kinds } from '../ActivityKind.ts';
import { ActivityDragonBoatGrade } from './ActivityDragonBoatGrade.ts';
import { ActivityEatingZongZi, hasEaten } from './ActivityEatingZongZi.ts';
import { hasRowed } from './course.ts';

export const race: Kinds = [
  {
    codes: [EActivityType.DragonBoatGrade],
    View: ActivityDragonBoatGrade,
    ...claim,
    checkNotice: hasRowed,
  },
  { codes: [EActivityType.EatingZongZi], View: ActivityEatingZongZi, ...claim, checkNotice: hasEaten },
];
