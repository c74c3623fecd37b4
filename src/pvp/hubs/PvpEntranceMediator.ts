/*
 * Ties the hub window to a mediator that hides its windows on one notification and brings the
 * city's PvP notice up to date on another. Constructing the mediator also sets the arena's notice
 * as a child of the city's, so that link exists only after construction.
 */
import { BaseMediator } from '../../app/BaseMediator.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PvpEntranceView } from './PvpEntranceView.ts';

/** Known by its name; the hub has no state. */
export class PvpEntrancePy extends BaseProxy {
  static readonly N = 'PvpEntrancePy';

  constructor() {
    super(PvpEntrancePy.N);
  }
}

/** Opens the hub of all contests between players. */
export class PvpEntranceMediator extends BaseMediator {
  static readonly N = 'PvpEntranceMediator';
  static readonly SV = { ENTRANCE: 1 } as const;
  static readonly VIEWS = {
    ENTRANCE: PvpEntranceView,
  };

  protected override readonly closesOnJumps = false;
  override readonly interests = {
    [CN.HIDE_LOADING]: () => this.hideAllSubView(),
    // Modes can unlock by level, so a level gained may change the notice.
    [CN.PLAYER_LEVEL_UP]: () => NoticeManager.updateNotice(NT.CITY_PVP_ENTRANCE),
  };

  constructor() {
    super(PvpEntranceMediator.N);
    NoticeManager.setChildType(NT.CITY_PVP_ENTRANCE, NT.ARENA);
  }
}
