import { EActivityType } from '../../data/enums/EActivityType.ts';
import { operate, type Kinds } from '../ActivityKind.ts';
import { Activity223 } from './Activity223.ts';
import { Activity224 } from './Activity224.ts';
import { isFree } from './worship.ts';

export const newYear: Kinds = [
  { codes: [EActivityType.NewYear2020], View: Activity224, ...operate },
  { codes: [EActivityType.NewYear2020Rank], View: Activity223, ...operate, checkNotice: isFree },
];
