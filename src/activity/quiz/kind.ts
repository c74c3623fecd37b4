import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { operate, state, type Kinds } from '../ActivityKind.ts';
import { tasks } from '../tasks/taskRows.ts';
import { Activity1188 } from './ActivitySFQuora.ts';
import { Activity1184, Activity184, type DailyQuizActivity } from './daily.ts';
import { isQuizOpen } from './phases.ts';
import { Activity1186, Activity186 } from './timed.ts';

const daily = { ...operate, checkNotice: ({ data }: DailyQuizActivity) => !data.isTargeted };
const timed = {
  ...state,
  getRewardName: 'GetZoneQuoraReward',
  checkNotice: isQuizOpen,
  hasOffer: isQuizOpen,
} as const;

/** The second of each stands in the hub of an event. */
export const quizzes: Kinds = [
  { codes: [A.Quora], View: Activity184, ...daily },
  { codes: [A.Quora1], View: Activity1184, ...daily },
  { codes: [A.NewZoneQuora], View: Activity186, ...timed },
  { codes: [A.NewZoneQuora1], View: Activity1186, ...timed },
  { codes: [A.QuoraNumTask], ...tasks },
  { codes: [A.QuoraNumTask1], View: Activity1188, ...tasks },
];
