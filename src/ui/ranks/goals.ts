import { facade } from '../../app/AppFacade.ts';
import { REWARD_STATUS } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { REWARD_VIEW, type RewardDefinition, type RewardRow } from './definitions.ts';

/** Something to reach, and what it brings once. */
export interface Goal {
  code: number;
  desc: string;
  /** Where it stands among the others: what it takes. */
  order: number;
  /** How much of that is done, if a bar shall tell it. */
  progress?: number;
  rewards: Json<Triple[]>;
  isReached: boolean;
  isTaken: boolean;
}

const { AVAILABLE, UNAVAILABLE, RECEIVED } = REWARD_STATUS;

const statusOf = ({ isReached, isTaken }: Goal) => (isTaken ? RECEIVED : isReached ? AVAILABLE : UNAVAILABLE);

/** A list of goals: what can be taken stands first, what was taken last. `claim` with 0 takes all there is. */
export function goalList(
  goals: () => readonly Goal[],
  claim: (code: number) => Promise<unknown>,
): RewardDefinition {
  const take = async (code: number) => {
    await claim(code);
    facade().updateView('RankMediator', 'COMMON_REWARD');
  };
  return {
    type: REWARD_VIEW.SCORE_REWARD,
    desc: ['成就', '奖励'],
    getRewardList: () =>
      [...goals()]
        .sort((a, b) => statusOf(a) - statusOf(b) || a.order - b.order)
        .map((goal): RewardRow => ({
          desc: goal.desc,
          ...(goal.progress !== undefined && {
            pbMax: goal.order,
            pbValue: Math.min(goal.progress, goal.order),
          }),
          rewards: goal.rewards,
          status: statusOf(goal),
          btnFunc: () => void take(goal.code),
        })),
    bottomBtn: { label: '一键领取', callback: () => void take(0) },
  };
}
