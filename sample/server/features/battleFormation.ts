import type { battleFormation as wire } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { heroOf } from './hero.ts';

interface SavedTeam extends wire.BattleFormationTeamInfo {
  teamName: string;
}

/** What a player has saved, and the team that each mode uses. */
class Formations {
  readonly teams = new Map<number, SavedTeam>(
    [1, 2].map(id => [id, { teamName: '', battleFormationHeroList: [] }]),
  );
  readonly choices = new Map<number, number>();
}

const all = new WeakMap<Player, Formations>();
const of = (player: Player): Formations => {
  let own = all.get(player);
  if (!own) all.set(player, (own = new Formations()));
  return own;
};

function teamOf(player: Player, teamId = 0): SavedTeam {
  const team = of(player).teams.get(teamId);
  if (!team) throw new Refusal(Refused.parameter);
  return team;
}

/** Everything in a saved team is a copy that names its original. */
function copyOf(player: Player, teamId: number): wire.BattleFormationInfo {
  const { teamName, battleFormationHeroList: members } = teamOf(player, teamId);
  const heroList = members
    .filter(({ heroUuid = '' }) => player.heroes.has(heroUuid))
    .map(({ heroUuid, pos = 0, battlePos = 0 }) => ({
      ...heroOf(player, heroUuid),
      uuid: `team${teamId}-${heroUuid}`,
      originalUuid: heroUuid!,
      pos,
      battlePos,
    }));
  return {
    teamId,
    teamName,
    heroList,
    heroEquipList: [],
    heroArtifactList: [],
    magicalList: [],
    fightCap: heroList.reduce((sum, { fightCap = 0 }) => sum + fightCap, 0),
  };
}

const choicesOf = (player: Player) =>
  [...of(player).choices].map(([moduleId, teamId]) => ({ moduleId, teamId }));

export const battleFormation: Handlers<'battleFormation'> = {
  GetBattleFormationInfo: (_body, { player }) => ({
    battleFormationList: [...of(player).teams.keys()].map(teamId => copyOf(player, teamId)),
    battleFormationModuleList: choicesOf(player),
  }),
  ModifyBattleFormationName({ teamId, teamName = '' }, { player }) {
    if (!teamName.trim()) throw new Refusal(Refused.name);
    teamOf(player, teamId).teamName = teamName;
  },
  ModifyBattleFormationTeam({ teamId = 0, battleFormationTeamInfo: info }, { player }) {
    const uuids = info?.battleFormationHeroList?.map(({ heroUuid }) => heroUuid) ?? [];
    if (new Set(uuids).size < uuids.length) throw new Refusal(Refused.parameter);
    Object.assign(teamOf(player, teamId), info);
    return { battleFormationInfo: copyOf(player, teamId) };
  },
  ChooseBattleFormationTeam({ moduleId = 0, teamId = 0 }, { player }) {
    if (teamId) teamOf(player, teamId);
    of(player).choices.set(moduleId, teamId);
    return { battleFormationModuleList: choicesOf(player) };
  },
  PutHeroOnByOneKey: ({ teamId = 0 }, { player }) => ({ battleFormationInfo: copyOf(player, teamId) }),
};
