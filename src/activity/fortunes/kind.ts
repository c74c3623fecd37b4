import { EActivityType } from '../../data/enums/EActivityType.ts';
import { operate, type Kinds } from '../ActivityKind.ts';
import { Activity221 } from './Activity221.ts';
import { hasUnsignedDay } from './fortunes.ts';

export const fortunes: Kinds = [
  { codes: [EActivityType.DailySignIn], View: Activity221, ...operate, checkNotice: hasUnsignedDay },
];
