import { EActivityType } from '../../data/enums/EActivityType.ts';
import { never, type Kinds } from '../ActivityKind.ts';
import { ActivityExtremeChallengeView } from './ActivityExtremeChallengeView.ts';

export const extreme: Kinds = [
  {
    codes: [EActivityType.ExtremeBattle],
    View: ActivityExtremeChallengeView,
    resPack: 'group_extreme_challenge',
    protoName: 'GetExtremeBattleInfo',
    checkNotice: never,
  },
];
