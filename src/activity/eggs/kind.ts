/*
 * Ties the egg panel to its activity; `never` follows `operate` and so decides about notices.
 */
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { never, operate, type Kinds } from '../ActivityKind.ts';
import { Activity222 } from './Activity222.ts';

export const eggs: Kinds = [
  { codes: [EActivityType.BreakEggs], View: Activity222, ...operate, checkNotice: never },
];
