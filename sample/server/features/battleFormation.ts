/*
 * Keeps saved teams for each player and lets a mode choose one of them in place of the main team.
 * A saved team stores uuids and positions, not heroes; each time it is shown or sent to fight,
 * copies are built from the player's current heroes and gear. Handlers therefore change the stored
 * team first and build the answer from it afterwards. Copies get uuids derived from team and hero,
 * which lets a request naming a copy be led back to its original.
 */
import type { battleFormation as wire, gameDef } from '../../../src/gen/messages.ts';
import type { Stacks } from '../gear.ts';
import type { Handlers } from '../handlers.ts';
import { dress } from '../heroes.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { teamOf as mainTeamOf } from './battle.ts';
import { copiesFor } from './companions.ts';
import { heroOf } from './hero.ts';
import { perPlayer } from '../life.ts';

interface SavedTeam extends wire.BattleFormationTeamInfo {
  teamName: string;
}

/** What a player has saved, and the team that each mode uses. */
class Formations {
  /**
   * Teams 1 and 2 exist from the start and no others are added, so teamOf refuses any other id.
   */
  readonly teams = new Map<number, SavedTeam>(
    [1, 2].map(id => [id, { teamName: '', battleFormationHeroList: [] }]),
  );
  /**
   * From module id to team id, where 0 or no entry means the main team.
   */
  readonly choices = new Map<number, number>();
}

const of = perPlayer(() => new Formations());

/**
 * Returns the stored object itself, so what callers change in it is saved.
 */
function teamOf(player: Player, teamId = 0): SavedTeam {
  const team = of(player).teams.get(teamId);
  if (!team) throw new Refusal(Refused.parameter);
  return team;
}

/** A relic has become another one: teams go on wearing it. */
export function exchangeRelic(player: Player, before: string, after: string): void {
  for (const { battleFormationHeroList } of of(player).teams.values())
    for (const member of battleFormationHeroList)
      if (member.heroArtifactUuid === before) member.heroArtifactUuid = after;
}

type Wearable = gameDef.HeroEquip | gameDef.HeroArtifact;

/**
 * Uuids that match no stack are dropped. With prefix "team1-h5-", a thing "r9" becomes
 * "team1-h5-r9" with originalUuid "r9", and num is 1 however large the stack is.
 */
const copiesOf = <T extends Wearable>(
  stacks: Stacks<T>,
  uuids: readonly (string | undefined)[],
  prefix: string,
  heroUuid: string,
): T[] =>
  uuids
    .flatMap(uuid => stacks.get(uuid ?? '') ?? [])
    .map(thing => ({ ...thing, uuid: prefix + thing.uuid, originalUuid: thing.uuid, heroUuid, num: 1 }));

/** Everything in a saved team is a copy that names its original. */
function copyOf(player: Player, teamId: number): wire.BattleFormationInfo {
  const { gear, heroes } = player;
  const { teamName, battleFormationHeroList, petUuid, magicalUuid } = teamOf(player, teamId);
  const copies = copiesFor(player, teamId);
  const members = battleFormationHeroList.flatMap(
    ({ heroUuid = '', pos = 0, battlePos = 0, heroEquipUuids, heroArtifactUuid }) => {
      // A hero the player no longer has is left out of the result, while the saved team still
      // names it.
      const original = heroes.get(heroUuid);
      if (!original) return [];
      const uuid = `team${teamId}-${heroUuid}`;
      const equipment = copiesOf(gear.equipment, heroEquipUuids, `${uuid}-`, heroUuid);
      const relics = copiesOf(gear.relics, [heroArtifactUuid], `${uuid}-`, heroUuid);
      // Positions come from the saved team and override those the hero has in the main team.
      const copy = { ...original, uuid, originalUuid: heroUuid, pos, battlePos };
      return { hero: dress(copy, gear.attributesFor(heroUuid, equipment, relics)), equipment, relics };
    },
  );
  return {
    teamId,
    teamName,
    heroList: members.map(member => member.hero),
    heroEquipList: members.flatMap(({ equipment }) => equipment),
    heroArtifactList: members.flatMap(({ relics }) => relics),
    pet: copies.pet(petUuid) ?? ({} as gameDef.Pet),
    magical: copies.weapon(magicalUuid) ?? ({} as gameDef.Magical),
    magicalList: battleFormationHeroList.flatMap(
      ({ magicalUuid: worn, heroUuid }) => copies.weapon(worn, heroUuid) ?? [],
    ),
    fightCap: members.reduce((sum, { hero: { fightCap = 0 } }) => sum + fightCap, 0),
  };
}

/** Who fights for a player in a mode. */
export function teamFor(player: Player, moduleId: number): readonly gameDef.Hero[] {
  // Falls back to the main team when nothing is chosen, and also when none of the chosen team's
  // heroes is left.
  const teamId = of(player).choices.get(moduleId);
  const saved = teamId ? copyOf(player, teamId).heroList : [];
  return saved.length ? saved : mainTeamOf(player);
}

/** The best that the rest of the team leaves, whoever of the player's heroes wears it. */
function dressBest({ tables }: World, { gear }: Player, team: SavedTeam, heroUuid: string): void {
  const { battleFormationHeroList: members } = team;
  const member = members.find(other => other.heroUuid === heroUuid);
  if (!member) throw new Refusal(Refused.parameter);
  // What the member wears now is not counted as taken, so it can be picked again.
  const taken = members
    .filter(other => other !== member)
    .flatMap(({ heroEquipUuids, heroArtifactUuid }) => [...heroEquipUuids, heroArtifactUuid]);
  // A stack is free while fewer teammates wear it than it holds: with num 2 and one wearer, one is
  // left. Of the free things of the wanted type, the one with the highest fightCap wins.
  const best = (things: Iterable<Wearable>, rows: Record<number, { type?: number }>, type: number) =>
    [...things]
      .filter(({ uuid, num = 1 }) => taken.filter(other => other === uuid).length < num)
      .filter(({ code = 0 }) => rows[code]?.type === type)
      .sort((a, b) => b.fightCap! - a.fightCap!)[0]?.uuid ?? '';
  // Each slot asks for its own type, so one piece cannot fill two slots; slots with nothing
  // suitable are left out.
  member.heroEquipUuids = [1, 2, 3, 4]
    .map(slot => best(gear.equipment.values(), tables.t_hero_equip!, slot))
    .filter(Boolean);
  member.heroArtifactUuid = best(gear.relics.values(), tables.t_hero_artifact!, 1);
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
    // A hero may stand in a team once: three uuids with two distinct values are refused.
    if (new Set(uuids).size < uuids.length) throw new Refusal(Refused.parameter);
    // Merges into the stored team, so fields absent from the request, such as the name, keep their
    // values.
    Object.assign(teamOf(player, teamId), info);
    return { battleFormationInfo: copyOf(player, teamId) };
  },
  ChooseBattleFormationTeam({ moduleId = 0, teamId = 0 }, { player }) {
    // Called for its refusal of unknown ids; 0 skips it and returns the mode to the main team.
    if (teamId) teamOf(player, teamId);
    of(player).choices.set(moduleId, teamId);
    return { battleFormationModuleList: choicesOf(player) };
  },
  /** The client names the copy. */
  PutHeroOnByOneKey({ teamId = 0, uuid = '' }, { player, world }) {
    // Strips the prefix that copyOf adds, so "team1-h5" leads to hero "h5"; a uuid without it
    // passes unchanged.
    const heroUuid = heroOf(player, uuid.replace(`team${teamId}-`, '')).uuid!;
    dressBest(world, player, teamOf(player, teamId), heroUuid);
    return { battleFormationInfo: copyOf(player, teamId) };
  },
};
