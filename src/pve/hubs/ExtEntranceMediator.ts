import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { Ext2EntranceView } from './Ext2EntranceView.ts';
import { ExtEntranceView } from './ExtEntranceView.ts';

/** The gates at the edge of the city: further modes, and contests between servers. */
export class ExtEntranceMediator extends BaseMediator {
  static readonly N = 'ExtEntranceMediator';
  static readonly SV = { ENTRANCE: 1, ENTRANCE2: 2 } as const;
  static readonly VIEWS = {
    ENTRANCE: ExtEntranceView,
    ENTRANCE2: Ext2EntranceView,
  };

  protected override readonly closesOnJumps = false;
  override readonly interests = {
    [CN.HIDE_LOADING]: () => this.hideAllSubView(),
  };

  constructor() {
    super(ExtEntranceMediator.N);
  }
}
