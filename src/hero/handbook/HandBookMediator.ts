import { BaseMediator } from '../../app/BaseMediator.ts';
import { HandBookMainView } from './HandBookMainView.ts';

/** Opens the book of all heroes and relics. */
export class HandBookMediator extends BaseMediator {
  static readonly N = 'HandBookMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: HandBookMainView,
  };

  constructor() {
    super(HandBookMediator.N);
  }
}
