/*
 * Lists the task events with their views and shared behaviour. In the last two entries `getEndDt`
 * comes after the spread `tasks`, so `ends.day` replaces an end given there; before it, it would
 * be lost.
 */
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import type { Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { ends } from '../times.ts';
import { ActivityCommonTaskListPanel } from './ActivityCommonTaskListPanel.ts';
import { ActivityCommonTaskView } from './ActivityCommonTaskView.ts';
import { taskCodes, tasks } from './taskRows.ts';

export const taskLists: Kinds = [
  { codes: taskCodes, View: ActivityCommonTaskView, ...tasks },
  { codes: instancesOf('CommonTask', 9), View: ActivityCommonTaskView, ...tasks, getEndDt: ends.day },
  { codes: [A.SF2020Task], View: ActivityCommonTaskListPanel, ...tasks, getEndDt: ends.day },
];
