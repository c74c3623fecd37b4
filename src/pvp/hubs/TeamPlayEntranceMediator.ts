import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { EntranceHub, type Entrance } from '../../ui/entrances/EntranceHub.ts';
import { contests } from './contests.ts';

/** What players do in teams. */
class TeamPlayEntranceView extends EntranceHub {
  protected override readonly title = 'wfrk_txt_fbtz_png';
  protected override readonly entrances: readonly Entrance[] = [
    contests.teamArena,
    { module: MODULE.TeamExpedition, banner: 'wfrk_img_rukou_zdfb_png' },
  ];
}

export class TeamPlayEntranceMediator extends BaseMediator {
  static readonly N = 'TeamPlayEntranceMediator';
  static readonly SV = { ENTRANCE: 1 } as const;
  static readonly VIEWS = {
    ENTRANCE: TeamPlayEntranceView,
  };

  protected override readonly closesOnJumps = false;
  protected override readonly interests = {
    [CN.HIDE_LOADING]: () => this.hideAllSubView(),
  };

  constructor() {
    super(TeamPlayEntranceMediator.N);
  }
}
