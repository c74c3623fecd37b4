/*
 * Ties two activity codes to their views and to the checks that light their dots; the notice check
 * stands after the spread defaults, so it wins over one from there.
 */
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { operate, state, type Kinds } from '../ActivityKind.ts';
import { Activity163 } from './Activity163.ts';
import { ActivityZoneDevoteGoods } from './ActivityZoneDevoteGoods.ts';
import { hasBlessing } from './blessings.ts';
import { hasDevotion } from './devotion.ts';

export const events: Kinds = [
  {
    codes: [A.ZoneDevoteGoods],
    View: ActivityZoneDevoteGoods,
    ...state,
    checkNotice: hasDevotion,
    needPullWhenOpen: true,
  },
  { codes: [A.BlessingBox], View: Activity163, ...operate, checkNotice: hasBlessing },
];
