/*
 * Turns the task rows of an activity into offers for a list. The number of rewards already taken
 * goes into picking the current round, and the view supplies what claiming and leading away mean.
 */
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { currentRound, roundsOf } from '../base/rounds.ts';
import { takenTasks, taskRows, type TaskActivity, type TaskRules } from './taskRows.ts';
import { titleOf } from './titles.ts';

interface Actions {
  rules?: TaskRules;
  claim: (id: number) => void;
  /** Leads to where the task is done. */
  go: (jump: number) => void;
}

/** The tasks of the current round, as offers. */
export function taskOffers(activity: TaskActivity, { rules, claim, go }: Actions) {
  const { code } = activity;
  const rounds = roundsOf(code);
  const { rows, from, completed } = currentRound(
    taskRows(activity, rules),
    rounds,
    takenTasks(activity).length,
  );
  // Both numbers count from the start of the round: with `from` 100, a progress of 130 towards 150
  // shows as 30 of 50.
  const offers = rows.map(({ row, need, progress, status }): ActivityRow => {
    const [id, target, rewards, taskType, jump = 0] = row;
    // A status without an entry, like a received one, leaves the button without an action.
    const actions = { [S.AVAILABLE]: () => claim(id), [S.CANBUY]: () => go(jump), [S.RECEIVED]: undefined };
    return {
      id,
      title: titleOf(code, taskType, target),
      goal: [progress - from, need - from],
      rewards,
      status,
      btnText: status === S.CANBUY ? '前往' : '',
      btnFunc: actions[status],
    };
  });
  return { offers: offers.sort(byStatus), rounds, completed };
}
