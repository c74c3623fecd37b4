import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { countOf, rowsOfCycle, type Cycles } from '../rows.ts';

type Row = [
  id: number,
  rewards: Json<Triple[]>,
  costs: Json<Triple[]>,
  limit: number,
  discount?: number,
  icon?: string,
  title?: string,
];

export type DiamondPackActivity = ActivityVO<[days: number, cycles: Cycles<Row>], activity.ActivityBaseInfo>;

/** Packs for diamonds, each of which can be bought some times. */
export const diamondPacks = ({ content, data }: DiamondPackActivity) =>
  rowsOfCycle(content[1], data.curCycle || 1).map(([id, rewards, costs, limit, discount, icon, title]) => {
    const bought = countOf(data.targeted, id);
    const status = bought >= limit ? S.HASBUY : S.CANBUY;
    return { id, rewards, costs: readTriples(costs), limit, discount, icon, title, bought, status };
  });
