/*
 * Ties the two suit events to their views; `checkNotice` stands after the spread `claim` so that
 * it replaces any check from there, and the exchange shows no notice.
 */
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { claim, never, state, type Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { ActivityChangeEqui } from './ActivityChangeEqui.ts';
import { ActivityProfessionSuitView } from './ActivityProfessionSuitView.ts';

export const suits: Kinds = [
  { codes: instancesOf('ProfessionSuit'), View: ActivityProfessionSuitView, ...state },
  {
    codes: [EActivityType.ProfessionSuitReplacement],
    View: ActivityChangeEqui,
    ...claim,
    checkNotice: never,
  },
];
