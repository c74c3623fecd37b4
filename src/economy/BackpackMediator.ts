import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { pushGroup } from '../app/pushGroup.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    backpackMed: BackpackMediator;
  }
}

export const BackpackProcessor = pushGroup({
  'team.TeamInfoP': ({ moduleTeam }) => GameMVC.backpackPy.updateModuleTeam(moduleTeam),
});

/** Keeps the backpack loaded. */
export class BackpackMediator extends BaseMediator {
  static readonly N = 'BackpackMediator';
  static readonly SV = {
    MAIN: 1,
    DECOMPOSE: 2,
    HEROROLLBACKVIEW: 3,
    BACKPACK_PANEL: 4,
    DECOMPOSE_PANEL: 5,
  } as const;

  protected override readonly interests = {
    [CN.HIDE_ALL_SUBVIEW]: () => this.hideAllSubView(),
    [CN.LOGIN_FINAL_DONE]: () => this.#load(),
    [CN.GENERAL_PASS_DAY]: () => this.#load(),
    [CN.BACKPACK_UPDATE]: () => this.getSubView(BackpackMediator.SV.MAIN)?.updateView(),
    [CN.BACKPACK_MULTI_TEAM_UPDATE]: () => GameMVC.backpackPy.resetHeroUuid2ModuleTeamCache(),
  };

  constructor() {
    super(BackpackMediator.N);
  }

  #load(): void {
    void GameMVC.backpackPy.GetPlayerItem();
    void GameMVC.backpackPy.GetTeamInfo();
  }
}
