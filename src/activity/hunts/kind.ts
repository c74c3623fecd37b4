/*
 * Ties the activity codes of the hunts to their views; the hunt and the wheel share one view,
 * which tells them apart by code.
 */
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { operate, type Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { Activity233 } from './Activity233.ts';
import { ActivityTreasureHunter } from './ActivityTreasureHunter.ts';
import type { WheelActivity } from './board.ts';

export const hunts: Kinds = [
  { codes: instancesOf('HuntTreasure'), View: ActivityTreasureHunter, ...operate },
  {
    codes: instancesOf('RechargeRotate'),
    View: ActivityTreasureHunter,
    ...operate,
    // Gives notice while draws are left; a missing count is zero.
    checkNotice: ({ data }: WheelActivity) => (data.times ?? 0) > 0,
  },
  { codes: [EActivityType.SF2020TurnTable], View: Activity233, ...operate },
];
