import { showing } from '../../app/AppFacade.ts';
import { asking } from '../../app/asking.ts';
import { GameMVC } from '../../app/GameMVC.ts';

/** Opens the list of saved teams: to look after them, or to choose one for a mode of battle. */
export const showSavedTeams = (moduleId?: number): Promise<void> =>
  asking(
    () => GameMVC.heroMutiTeamPy.server_GetBattleFormationInfo(),
    showing('HeroMutiTeamMediator', 'MAIN', moduleId ? { type: 2, moduleId } : { type: 1 }),
  )();
