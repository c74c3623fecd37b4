import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';

/** Opens the list of saved teams: to look after them, or to choose the one that a mode of battle uses. */
export async function showSavedTeams(moduleId?: number): Promise<void> {
  if (await GameMVC.heroMutiTeamPy.server_GetBattleFormationInfo())
    facade().showSubView('HeroMutiTeamMediator', 'MAIN', moduleId ? { type: 2, moduleId } : { type: 1 });
}
