import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { HeroMutiTeamDetailView } from './HeroMutiTeamDetailView.ts';
import { HeroMutiTeamView } from './HeroMutiTeamView.ts';

/** Teams that are kept beside the main one. */
export class HeroMutiTeamMediator extends BaseMediator {
  static readonly N = 'HeroMutiTeamMediator';
  static readonly SV = { MAIN: 1, DETAIL: 2 } as const;
  static readonly VIEWS = {
    MAIN: HeroMutiTeamView,
    DETAIL: HeroMutiTeamDetailView,
  };

  override readonly interests = {
    // Places open with the level.
    [CN.PLAYER_LEVEL_UP]: () => this.updateView(HeroMutiTeamMediator.SV.DETAIL),
    // A relic can rise from within a team, and what a team wears are copies.
    [CN.HERO_ARTIFACT_UPDATE]: () => {
      if (this.getSubView(HeroMutiTeamMediator.SV.DETAIL))
        void GameMVC.heroMutiTeamPy.server_GetBattleFormationInfo();
    },
    [CN.SAVED_TEAMS_UPDATE]: () => {
      this.updateView(HeroMutiTeamMediator.SV.DETAIL);
      this.updateView(HeroMutiTeamMediator.SV.MAIN);
    },
  };

  constructor() {
    super(HeroMutiTeamMediator.N);
  }
}
