/*
 * Shows a second hub with two rows: the team arena, taken from the shared `contests`, and the team
 * expedition, described here by just a module and a banner. Its mediator hides the window on the
 * loading notification.
 */
import { BaseMediator } from '../../app/BaseMediator.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EntranceHub, type Entrance } from '../../ui/entrances/EntranceHub.ts';
import { contests } from './contests.ts';

/** What players do in teams. */
class TeamPlayEntranceView extends EntranceHub {
  protected override readonly title = 'wfrk_txt_fbtz_png';
  /**
   * Sharing the entry keeps the team arena's notice and countdown the same in both hubs.
   */
  protected override readonly entrances: readonly Entrance[] = [
    contests.teamArena,
    { module: MODULE.TeamExpedition, banner: 'wfrk_img_rukou_zdfb_png' },
  ];
}

/** Known by its name; the hub has no state. */
export class TeamPlayEntrancePy extends BaseProxy {
  static readonly N = 'TeamPlayEntrancePy';

  constructor() {
    super(TeamPlayEntrancePy.N);
  }
}

export class TeamPlayEntranceMediator extends BaseMediator {
  static readonly N = 'TeamPlayEntranceMediator';
  /**
   * The keys match those of `VIEWS`: one name leads to both the number and the class.
   */
  static readonly SV = { ENTRANCE: 1 } as const;
  static readonly VIEWS = {
    ENTRANCE: TeamPlayEntranceView,
  };

  protected override readonly closesOnJumps = false;
  override readonly interests = {
    [CN.HIDE_LOADING]: () => this.hideAllSubView(),
  };

  constructor() {
    super(TeamPlayEntranceMediator.N);
  }
}
