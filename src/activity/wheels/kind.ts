import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { claim, operate, type Kinds } from '../ActivityKind.ts';
import { canPay } from '../base/costs.ts';
import { instancesOf } from '../codes.ts';
import { Activity170, type LotteryActivity } from './Activity170.ts';
import { ActivityEverydayTurnTable } from './ActivityEverydayTurnTable.ts';
import { ActivityLuckyRotateView, type RotateActivity } from './ActivityLuckyRotateView.ts';
import { ActivityNewTurnTable } from './ActivityNewTurnTable.ts';
import type { WheelActivity } from './spin.ts';

const hasTurn = ({ data }: WheelActivity): boolean => (data.total ?? 0) > 0;

export const wheels: Kinds = [
  { codes: [A.EverydayTurntable], View: ActivityEverydayTurnTable, ...claim, checkNotice: hasTurn },
  { codes: [A.NewTurntable], View: ActivityNewTurnTable, ...claim, checkNotice: hasTurn },
  {
    codes: instancesOf('LuckyRotate'),
    View: ActivityLuckyRotateView,
    protoName: 'GetLuckyRotateInfo',
    checkNotice: ({ content }: RotateActivity) => canPay(content[0][0]),
  },
  {
    codes: [A.DiamondLottery],
    View: Activity170,
    ...operate,
    checkNotice: ({ data }: LotteryActivity) => (data.count ?? 0) > 0 || !data.recharge,
    needPullWhenOpen: true,
  },
];
