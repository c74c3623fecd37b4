import type { team } from '../../gen/messages.ts';

type Team = Partial<team.STeam>;

const membersOf = ({ heros = [], petUuid, magicalUuid }: Team): string[] =>
  [...heros.map(({ uuid }) => uuid), petUuid, magicalUuid].filter((uuid): uuid is string => Boolean(uuid));

/** Whoever changes places within a team stays in it. */
function isChanged(edited: Team, saved: Team): boolean {
  const [after, before] = [membersOf(edited), membersOf(saved)];
  return after.length !== before.length || before.some(uuid => !after.includes(uuid));
}

/**
 * Teams outside of the safe areas stay as they were saved, and so does every team that would take somebody from one
 * that stays.
 */
export function keepTeamsOutside(
  edited: readonly Team[],
  saved: readonly Team[],
  outside: readonly number[],
): { teams: Team[]; refused: number[] } {
  const savedOf = (teamNo = 0): Team =>
    saved.find(one => one.teamNo === teamNo) ?? { teamNo, heros: [], petUuid: '', magicalUuid: '' };
  const refused = edited.flatMap(({ teamNo = 0, ...team }) =>
    outside.includes(teamNo) && isChanged(team, savedOf(teamNo)) ? [teamNo] : [],
  );
  const kept = new Set(refused);
  const isTaking = (team: Team) =>
    !kept.has(team.teamNo!) &&
    membersOf(team).some(uuid => [...kept].some(teamNo => membersOf(savedOf(teamNo)).includes(uuid)));
  for (let taker = edited.find(isTaking); taker; taker = edited.find(isTaking)) kept.add(taker.teamNo!);
  return { teams: edited.map(team => (kept.has(team.teamNo!) ? savedOf(team.teamNo) : team)), refused };
}
