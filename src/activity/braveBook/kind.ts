import { EActivityType } from '../../data/enums/EActivityType.ts';
import { never, state, type Kinds } from '../ActivityKind.ts';
import { ActivityBraveBookViewNew } from './ActivityBraveBookViewNew.ts';

export const braveBook: Kinds = [
  // The first edition's screen is its mediator's.
  { codes: [EActivityType.BraveBook], protoName: 'GetBraveBookInfo', checkNotice: never },
  { codes: [EActivityType.NewBraveBook], View: ActivityBraveBookViewNew, ...state, checkNotice: never },
];
