import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import type { Triple } from '../../data/tables.ts';
import { claim } from '../ActivityKind.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { instancesOf } from '../codes.ts';
import { hasAvailable } from '../rows.ts';

/** Activities that are tasks and nothing else. */
export const taskCodes: readonly number[] = [
  A.SecondModuleGoalReward,
  A.CommentLike,
  ...instancesOf('TouchGoldHandTask'),
  ...instancesOf('ArenaChallengeTask'),
  ...instancesOf('SmithyTimeTask'),
  ...instancesOf('ChallengeCircleTask'),
  ...instancesOf('MysticalShopRefreshTask'),
  ...instancesOf('GuildCollectTask'),
  ...instancesOf('ActivityGashaponTask'),
  A.ConsumeDiamondTask,
  A.MagicalUpGradeTask,
  A.PetUpGradeTask,
  A.TreasureJewelTotalLevelTask,
  A.QuenchceMasterMaxLevelTask,
  A.HeroArtifactTotalBaptizeTask,
  A.TopFarmCollectTime,
  A.TopFarmCoinRewardNum,
  A.GuildTopFarmCoinRewardNum,
  A.TopFarmBuildLevelNum,
  A.HeroStarSubTypeNumTask,
  A.HeroArtifactUpStarTask,
];

/** Their goal is a plain number, however large. */
const plain: readonly number[] = [A.ConsumeDiamondTask, A.TopFarmCoinRewardNum, A.GuildTopFarmCoinRewardNum];
/** The goal's upper digits say what is counted: a star, a level, a crop. */
const packed: readonly number[] = [
  ...instancesOf('GuildCollectTask'),
  A.MagicalUpGradeTask,
  A.PetUpGradeTask,
  A.TopFarmCollectTime,
  A.TopFarmBuildLevelNum,
];
/** What has gone further counts as well. */
const atLeast: readonly number[] = [A.MagicalUpGradeTask, A.PetUpGradeTask];

/** A goal holds its number in the lower four digits. */
export const PACK = 10_000;

interface StarGoals {
  /** The goal's number is what is left of it by this. */
  number: number;
  /** Whether what a record counts helps to reach a goal. */
  helps: (goal: number, record: number) => boolean;
}

const digit = (value: number, place: number): number => Math.floor(value / place) % 10;

/** Goals that ask for stars. */
const starGoals: Partial<Record<number, StarGoals>> = {
  // Kind of hero × 10,000 + star × 100 + number; kind 0 is any.
  [A.HeroStarSubTypeNumTask]: {
    number: 100,
    helps: (goal, record) =>
      Math.floor((record % PACK) / 100) >= Math.floor((goal % PACK) / 100) &&
      (goal < PACK || Math.floor(record / PACK) === Math.floor(goal / PACK)),
  },
  // Star × 10,000 + colour × 1000 + number; colour 0 is any. A higher star does not count.
  [A.HeroArtifactUpStarTask]: {
    number: 10,
    helps: (goal, record) =>
      digit(record, PACK) === digit(goal, PACK) &&
      (!digit(goal, 1000) || digit(record, 1000) === digit(goal, 1000)),
  },
};

export type TaskRow = [
  id: number,
  target: number,
  rewards: Triple[],
  taskType: number,
  jump?: number,
  more?: unknown,
  even?: unknown,
  type?: number,
];

export type TaskActivity = ActivityVO<
  TaskRow[],
  { keyList?: { taskType: number; key?: number }[]; targeted?: number[] }
>;

/** How a list of tasks reads its goals. */
export interface TaskRules {
  needOf: (target: number) => number;
  keyOf: (taskType: number, target: number) => number;
  progressOf: (key: number) => number;
}

export function rulesOf({ code, data }: TaskActivity): TaskRules {
  // A count of zero may be left out.
  const records = (data.keyList ?? []).map(({ taskType, key = 0 }) => ({ taskType, key }));
  const stars = starGoals[code];
  if (stars)
    return {
      needOf: target => target % stars.number,
      keyOf: (_taskType, target) => target,
      progressOf: goal =>
        records.reduce((sum, { taskType, key }) => sum + (stars.helps(goal, taskType) ? key : 0), 0),
    };
  return {
    needOf: target => (plain.includes(code) ? target : target % PACK),
    keyOf: (taskType, target) => (packed.includes(code) ? target - (target % PACK) : taskType),
    progressOf: key =>
      atLeast.includes(code)
        ? records.filter(({ taskType }) => taskType >= key).reduce((sum, record) => sum + record.key, 0)
        : (records.find(({ taskType }) => taskType === key)?.key ?? 0),
  };
}

/** What has been taken; the server may say "nothing" as [0]. */
export const takenTasks = ({ data }: TaskActivity): number[] => (data.targeted?.[0] ? data.targeted : []);

export interface TaskState {
  row: TaskRow;
  need: number;
  progress: number;
  status: typeof S.AVAILABLE | typeof S.RECEIVED | typeof S.CANBUY;
}

/** A task that can still be done counts as something to go for. */
export const taskRows = (activity: TaskActivity, rules = rulesOf(activity)): TaskState[] =>
  activity.content.map(row => {
    const [id, target, , taskType] = row;
    const need = rules.needOf(target);
    const progress = rules.progressOf(rules.keyOf(taskType, target));
    const isReceived = takenTasks(activity).includes(id);
    return {
      row,
      need,
      progress,
      status: isReceived ? S.RECEIVED : progress >= need ? S.AVAILABLE : S.CANBUY,
    };
  });

export const tasks = {
  ...claim,
  checkNotice: (activity: TaskActivity) => hasAvailable(taskRows(activity)),
} as const;
