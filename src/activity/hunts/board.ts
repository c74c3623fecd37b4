import { readCell, readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { instancesOf } from '../codes.ts';
import { holds } from '../rows.ts';
import type { Drawn } from './records.ts';
import type { Treasure } from './TreasureItem.ts';

// Twelve prizes in a ring. Draws are paid for, or earned by recharging.

type Rules = [plain: string, marked: string][];

export type HuntActivity = ActivityVO<
  [
    prices: [one: Json<Triple[]>, ten: Json<Triple[]>],
    cells: [id: number, rewards: Json<Triple[]>, unused: unknown, rarity: 0 | 1 | 2][],
    rules: Rules,
  ],
  { records?: Drawn[] }
>;

/** Each prize can be won once. */
export type WheelActivity = ActivityVO<
  [
    goals: [amount: number][],
    cells: [id: number, unused: unknown, rewards: Json<[...Triple, rarity?: 0 | 1 | 2][]>][],
    rules: Rules,
  ],
  {
    records?: Drawn[];
    /** Draws that are left. */
    times?: number;
    /** What was recharged. */
    amounts?: number;
    /** Ids of what was won. */
    targeted?: number[];
  }
>;

export const CELLS = 12;

const wheels = instancesOf('RechargeRotate');
export const isWheel = (activity: HuntActivity | WheelActivity): activity is WheelActivity =>
  wheels.includes(activity.code);

export function treasuresOf(activity: HuntActivity | WheelActivity): Treasure[] {
  if (!isWheel(activity))
    return activity.content[1].map(([id, rewards, , type]) => ({
      id,
      reward: readTriples(rewards)[0],
      type,
    }));
  const { content, data } = activity;
  return content[1].map(([id, , rewards]) => {
    const [reward] = readCell(rewards);
    return {
      id,
      reward: reward?.slice(0, 3) as Triple | undefined,
      type: reward?.[3],
      targeted: holds(data.targeted, id),
    };
  });
}

/** The next amount to reach, or the last one. */
export function goalOf({ content: [goals], data }: WheelActivity): number {
  const amounts = goals.map(([amount]) => amount);
  return amounts.find(amount => (data.amounts ?? 0) < amount) ?? amounts.at(-1) ?? 0;
}
