import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { readJson } from '../../engine/json.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import type { Prize, PrizeWheel } from './PrizeWheel.ts';

export type Winner = [description: string, image: string, date: string];

export type WheelActivity = ActivityVO<
  [unused: unknown, rewards: Json<Triple[]>][],
  {
    /** Turns that are left. */
    total?: number;
    nameList?: Winner[];
    /** How often each way to earn a turn was gone. */
    loginTimes?: number;
    firstChargeTimes?: number;
    inviteTimes?: number;
  }
>;

/** Each slot shows its first reward. */
export const prizesOf = ({ content }: WheelActivity): Prize[] =>
  content.map(([, rewards]) => ({ reward: readTriples(rewards)[0] }));

/** The state and the reward are told when the wheel stands still. `won`: where the reply names the slot, from 1. */
export async function spin(
  wheel: PrizeWheel,
  code: number,
  left: number | undefined,
  won: 'rewardId' | 'rewardCode' = 'rewardId',
): Promise<void> {
  if (!left) return tell('无剩余抽奖次数');
  await GameMVC.activityPy.claim(
    code,
    'DoCommonOperation',
    { code, num: 1, id: 1 },
    { play: ({ info }) => wheel.rotateToIndex(readJson<Record<typeof won, number>>(info)[won] - 1) },
  );
}
