import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask } from '../app/messages.ts';
import { MULTI_TEAM_MODULE_NAME } from '../data/display/screens.ts';
import type { team } from '../gen/messages.ts';

type Teams = team.SModuleTeam;

/** Line-ups that some modes keep on the server, by module. */
export class ModuleTeams {
  readonly #teams = new Map<number, Teams>();
  /** The module in which a hero was found. */
  readonly #found = new Map<string, number>();

  /** Without a module: those of all. */
  GetTeamInfo = async (type = 0): Promise<void> => {
    const reply = await ask('team', 'GetTeamInfo', { type });
    if (reply) this.updateModuleTeam(reply.moduleTeams);
  };

  /** False if it was not saved. */
  ChangeFormation = async (moduleTeams: Teams): Promise<boolean> => {
    const reply = await ask('team', 'ChangeFormation', { moduleTeams });
    if (reply) this.updateModuleTeam(reply.moduleTeams);
    return Boolean(reply);
  };

  /** A list replaces all, a single team its module's. */
  updateModuleTeam = (teams: Teams | readonly Teams[] | undefined): void => {
    if (!teams) return;
    if (Array.isArray(teams)) this.#teams.clear();
    for (const one of [teams].flat() as Teams[]) this.#teams.set(one.type ?? 0, one);
    notify(CN.BACKPACK_MULTI_TEAM_UPDATE);
  };

  getModuleTeam = (type: number): Teams | undefined => this.#teams.get(type);

  /** The module in whose saved line-up a hero stands. */
  checkHeroInTeam = (uuid: string, type?: number): number | undefined => {
    const known = this.#found.get(uuid);
    if (known) return known;
    if (GameMVC.heroPy.heroUuid22Pos.has(uuid)) return undefined;
    const only = type === undefined ? undefined : this.#teams.get(type);
    const searched = only ? [only] : [...this.#teams.values()].sort((a, b) => (a.type ?? 0) - (b.type ?? 0));
    const found = searched.find(({ teams }) =>
      teams.some(({ heros }) => heros.some(hero => hero.uuid === uuid)),
    )?.type;
    if (found) this.#found.set(uuid, found);
    return found;
  };

  /** The first of these heroes who stands in a saved line-up, and where. */
  checkMultiTeamTips = (
    uuids: string | readonly string[],
  ): { name: string; teamModuleName: string } | undefined => {
    for (const uuid of [uuids].flat()) {
      const type = this.checkHeroInTeam(uuid);
      if (!type) continue;
      const name = GameMVC.heroPy.allHeroByUuid.get(uuid)?.config?.name ?? '';
      return { name, teamModuleName: MULTI_TEAM_MODULE_NAME[type] ?? '玩法' };
    }
    return undefined;
  };

  resetHeroUuid2ModuleTeamCache = (): void => this.#found.clear();
}
