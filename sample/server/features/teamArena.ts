import { isOddWeek, wallClock } from '../../../src/data/calendar.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { gameDef, teamArena as wire } from '../../../src/gen/messages.ts';
import { BET, contestConstants } from '../../tables/contests.ts';
import { crewHandlers, Crews, messageOf, type Crew } from '../crews.ts';
import { midnightOf, now, today, weekdayOf, weekOf } from '../days.ts';
import { fight } from '../fight.ts';
import { online, type Handlers } from '../handlers.ts';
import { perPlayer } from '../life.ts';
import { everybody } from '../neighbours.ts';
import type { Standing } from '../standings.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { heroesOf, remember } from './battle.ts';

// Teams enrol on a Sunday. In the week behind it everybody meets everybody on the Monday; then the teams fight in
// groups of four, day by day, until one group is left. Nothing is known before its battle.

const { EBattleResultWin: WIN, EBattleResultLose: LOSE } = EBattleResult;
const NAMES = ['守灯小队', '三只刺猬', '晚风', '雨天出门', '面包与剑', '北桥', '月亮邮局'];
const SIZE = 3;
const GROUP = 4;
const PAGE = 20;
const [, [, , , [BATTLE_HOUR]]] = contestConstants.EliminateTeamArenaDt;

const crews: Crews = new Crews({
  module: MODULE.TeamArena,
  size: SIZE,
  firstId: 9000,
  tell: (world, id) => online.get(id)?.push('teamArena.TeamArenaInfoP', { info: infoOf(world, id) }),
  tellLeader: (leader, record) => online.get(leader)?.push('teamArena.ApplyRecordP', { record }),
});

/** From the middle of the town. */
const people = everybody.slice(30).map(({ playerId }) => playerId!);
const enrolled = new Set(
  NAMES.map((name, index) => crews.found(name, people.slice(index * SIZE, (index + 1) * SIZE))),
);
/** They look for somebody. */
for (const { playerId, name } of everybody.slice(60, 68)) crews.found(`${name}的队伍`, [playerId!]);

/** Who comes for the first time finds a team, so that there is something to see in any phase. */
const guests = perPlayer(({ id }) => {
  const own = crews.of(id) ?? crews.found('灯塔访客', [id, ...people.splice(-2)]);
  if (own.members.length > 1) enrolled.add(own);
  return { voteTeamId: 0, voteWeek: 0 };
});

// ---- A round

interface Group {
  teams: Crew[];
  /** From the champion down, as soon as it is played. */
  places: Crew[];
  /** Two semi-finals and the final. */
  battles: gameDef.TeamBattleRecord[];
}

class Round {
  readonly week = weekOf(today());
  readonly teams = [...enrolled].filter(({ members }) => members.length);
  #matches: gameDef.TeamBattleRecord[] | undefined;
  /** Of each day of the brackets. */
  readonly #stages: Group[][] = [];
  readonly #votes = new Map<number, number>();

  constructor(private readonly world: World) {}

  /** Only every second week has battles. */
  #beginOf(weekday: number): number {
    const begin = midnightOf(this.week * 7 - 3 + weekday - 1) + BATTLE_HOUR * 3600;
    return isOddWeek(wallClock(begin)) ? Infinity : begin;
  }

  #isPlayed(weekday: number): boolean {
    return now() >= this.#beginOf(weekday);
  }

  get matches(): readonly gameDef.TeamBattleRecord[] {
    if (!this.#isPlayed(1)) return [];
    return (this.#matches ??= this.teams.flatMap((first, index) =>
      this.teams.slice(index + 1).map(second => battle(this.world, first, second)),
    ));
  }

  /** Wins of each team, the most first. */
  get standing(): readonly (readonly [Crew, number])[] {
    const winsOf = ({ id }: Crew) => this.matches.filter(record => winnerOf(record) === id).length;
    return this.teams.map(team => [team, winsOf(team)] as const).sort(([, a], [, b]) => b - a);
  }

  /** The groups of a weekday; the two best of each go on. */
  groupsOn(weekday: number): readonly Group[] {
    const day = weekday - 2;
    if (day < 0 || this.#beginOf(weekday) === Infinity) return [];
    if (!this.#stages[day]) {
      const before = day ? this.groupsOn(weekday - 1) : [];
      if (before.length === 1) return before;
      const seeds = day
        ? before.flatMap(({ places }) => places.slice(0, 2))
        : this.standing.map(([team]) => team);
      this.#stages[day] = Array.from({ length: Math.floor(seeds.length / GROUP) }, (_, index) => ({
        teams: seeds.slice(index * GROUP, (index + 1) * GROUP),
        places: [],
        battles: [],
      }));
    }
    const groups = this.#stages[day];
    if (this.#isPlayed(day + 2)) for (const group of groups) if (!group.places.length) this.#play(group);
    return groups;
  }

  #play(group: Group): void {
    const meet = (a: Crew, b: Crew) => {
      const record = battle(this.world, a, b);
      group.battles.push(record);
      return winnerOf(record) === a.id ? [a, b] : [b, a];
    };
    const [first, second, third, fourth] = group.teams as [Crew, Crew, Crew, Crew];
    const semis = [meet(first, second), meet(third, fourth)];
    group.places = [...meet(semis[0]![0]!, semis[1]![0]!), semis[0]![1]!, semis[1]![1]!];
  }

  /** The last group first, then whoever went out before. */
  places(weekday: number): Crew[] {
    const days = Array.from({ length: Math.max(0, weekday - 1) }, (_, index) => weekday - index);
    const brackets = days.flatMap(day => this.groupsOn(day).flatMap(({ places }) => places));
    return [...new Set([...brackets, ...this.standing.map(([team]) => team)])];
  }

  vote(teamId: number): void {
    this.#votes.set(teamId, this.ballotOf(teamId) + 1);
  }

  ballotOf(teamId: number): number {
    return this.#votes.get(teamId) ?? (teamId * 37) % 90;
  }
}

let round: Round | undefined;
const roundOf = (world: World): Round =>
  round?.week === weekOf(today()) ? round : (round = new Round(world));

const winnerOf = ({ result, challengerTeamId, teamId }: gameDef.TeamBattleRecord) =>
  result === WIN ? challengerTeamId : teamId;

/** Each meets the one in the same place. */
function battle(world: World, first: Crew, second: Crew): gameDef.TeamBattleRecord {
  const simple = (heroes: readonly gameDef.Hero[]) =>
    heroes.map(({ code = 0, level = 1 }) => ({ code, level }) as gameDef.SimpleHero);
  const memberRecords = first.members.flatMap((id, place) => {
    const cards = [id, second.members[place]].map(member => world.cardOf(member));
    const [own, rival] = cards.map(card => card && { card, heroes: heroesOf(world, card) });
    if (!own?.heroes.length || !rival?.heroes.length) return [];
    const record = fight(own, rival, EBattleType.EBattleTypeTeamArena);
    return {
      challengerId: own.card.playerId!,
      beChallengerId: rival.card.playerId!,
      battleDt: now(),
      result: record.result!,
      battleUuid: remember(record),
      cHeroList: simple(own.heroes),
      bHeroList: simple(rival.heroes),
    };
  });
  const wins = memberRecords.filter(({ result }) => result === WIN).length;
  return {
    challengerTeamId: first.id,
    teamId: second.id,
    battleDt: now(),
    result: wins * 2 > memberRecords.length ? WIN : LOSE,
    challengerTeam: messageOf(world, first),
    team: messageOf(world, second),
    memberRecords,
    battleUuids: [],
  };
}

// ---- What messages tell

function teamInfo(world: World, crew: Crew, rank?: number): wire.TeamInfo {
  const { standing, matches } = roundOf(world);
  const winNum = standing.find(([team]) => team === crew)?.[1] ?? 0;
  const played = matches.filter(({ challengerTeamId, teamId }) =>
    [challengerTeamId, teamId].includes(crew.id),
  );
  return {
    team: messageOf(world, crew),
    rank: rank ?? (matches.length ? roundOf(world).places(weekdayOf(today())).indexOf(crew) + 1 : 0),
    score: winNum,
    enrolled: enrolled.has(crew),
    ballot: roundOf(world).ballotOf(crew.id),
    winNum,
    loseNum: played.length - winNum,
  };
}

function infoOf(world: World, id: number): wire.TeamArenaInfo {
  const crew = crews.of(id);
  const player = world.playerWith(id);
  const { voteTeamId = 0, voteWeek = 0 } = player ? guests(player) : {};
  return {
    voteTeamId: voteWeek === weekOf(today()) ? voteTeamId : 0,
    ...(crew && { teamInfo: teamInfo(world, crew) }),
  };
}

export function teamRanks({ id }: Player, world: World) {
  const ranks = roundOf(world).standing.map(([crew, key], index) => ({
    team: messageOf(world, crew),
    key,
    rank: index + 1,
  }));
  const own = crews.of(id)?.id;
  return { ranks, selfRank: ranks.find(({ team }) => team.id === own)! };
}

// ---- What it brings

const withMembers = (teams: readonly Crew[]): Standing =>
  teams.flatMap(({ members }, index) => members.map(id => [id, index + 1] as const));

export const matchPlaces = (world: World): Standing =>
  round?.matches.length ? withMembers(roundOf(world).standing.map(([team]) => team)) : [];
export const bracketPlaces = (): Standing => (round?.matches.length ? withMembers(round.places(6)) : []);

/** Who has bet, and whether their team became the champion of its group. */
export function bets({ players }: World): { player: Player; hasWon: boolean }[] {
  const champions = round?.groupsOn(2).map(({ places }) => places[0]?.id) ?? [];
  return players
    .filter(player => guests(player).voteTeamId && guests(player).voteWeek === round?.week)
    .map(player => ({ player, hasWon: champions.includes(guests(player).voteTeamId) }));
}

export const teamArena: Handlers<'teamArena'> = {
  ...crewHandlers(crews, messageOf),
  GetTeamArenaInfo(_body, { player, world }) {
    guests(player);
    return { info: infoOf(world, player.id) };
  },
  Enroll(_body, { player, world }) {
    const crew = crews.ledBy(player);
    if (crew.members.length < 2) throw new Refusal(Refused.condition);
    enrolled.add(crew);
    crews.tell(world, crew, player.id);
    return { info: infoOf(world, player.id) };
  },
  GetGroupInfo: (_body, { world }) => ({
    groups: roundOf(world)
      .groupsOn(weekdayOf(today()))
      .map(({ teams, places }, index) => ({
        id: index + 1,
        teams: teams.map(team => teamInfo(world, team, places.indexOf(team) + 1)),
        ballot: 0,
      })),
  }),
  GetBattleRecord({ teamId }, { world }) {
    const weekday = weekdayOf(today());
    const records =
      weekday === 1
        ? roundOf(world).matches
        : roundOf(world)
            .groupsOn(weekday)
            .flatMap(({ battles }) => battles);
    return {
      records: records.filter(record => record.teamId === teamId || record.challengerTeamId === teamId),
    };
  },
  GetAllBattleRecord({ index = 0 }, { world }) {
    const { matches } = roundOf(world);
    return { records: matches.slice(index * PAGE, (index + 1) * PAGE), total: matches.length };
  },
  Vote({ teamId = 0 }, { player, world }) {
    const own = guests(player);
    const week = weekOf(today());
    const groups = roundOf(world).groupsOn(weekdayOf(today()));
    const group = groups.find(({ teams }) => teams.some(({ id }) => id === teamId));
    if (!group || group.places.length || own.voteWeek === week) throw new Refusal(Refused.condition);
    const clientCost = player.spend(BET);
    Object.assign(own, { voteTeamId: teamId, voteWeek: week });
    roundOf(world).vote(teamId);
    return { info: infoOf(world, player.id), clientCost };
  },
};
