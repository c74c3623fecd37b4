import { wallClock, weekdayOf } from '../../../src/app/calendar.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import type { gameDef, teamArena as wire } from '../../../src/gen/messages.ts';
import { BET } from '../../tables/contests.ts';
import { fight } from '../fight.ts';
import type { Handlers } from '../handlers.ts';
import { everybody } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { now, Refusal, Refused, type Player } from '../World.ts';
import { remember, teamOf } from './battle.ts';

const { EBattleResultWin: WIN, EBattleResultLose: LOSE } = EBattleResult;
const NAMES = ['守灯小队', '三只松鼠', '晚风', '雨天出门', '面包与剑', '北桥', '月亮邮局'];
const SIZE = 3;
const GROUP = 4;
const PAGE = 20;
const MATCHING_DAY = 1;

type Info = wire.TeamInfo & { team: gameDef.Team };

interface Entry {
  own: Info;
  others: readonly Info[];
  voteTeamId: number;
  applicants: wire.ApplyRecord[];
  records: Map<string, gameDef.TeamBattleRecord>;
}
const entries = new WeakMap<Player, Entry>();

const strength = ({ team }: Info): number =>
  team.members.reduce((sum, { baseInfo }) => sum + baseInfo!.fightCap!, 0);

function makeInfo(id: number, name: string, cards: readonly gameDef.BaseInfo[]): Info {
  const members = cards.map(baseInfo => ({ baseInfo }));
  const team = { id, name, leader: cards[0]?.playerId ?? 0, serverId: 1, serverName: '', members };
  return { team, rank: 0, score: 0, enrolled: true, ballot: (id * 37) % 90, winNum: 0, loseNum: 0 };
}

function entryOf(player: Player): Entry {
  let entry = entries.get(player);
  if (!entry) {
    // From the middle of the town.
    const people = everybody.slice(30);
    const others = NAMES.map((name, index) =>
      makeInfo(9001 + index, name, people.slice(index * SIZE, (index + 1) * SIZE)),
    );
    const own = makeInfo(9000, '灯塔访客', [player.card, ...people.slice(-2)]);
    entry = { own, others, voteTeamId: 0, applicants: [], records: new Map() };
    entries.set(player, entry);
  }
  return entry;
}

/** As strong as they are. */
const ranked = ({ own, others }: Entry): Info[] =>
  [...others, ...(own.enrolled ? [own] : [])].sort((a, b) => strength(b) - strength(a));

/** Each meets the one in the same place. */
function battle(player: Player, first: Info, second: Info): gameDef.TeamBattleRecord {
  const { records } = entryOf(player);
  const key = `${first.team.id}:${second.team.id}`;
  const known = records.get(key);
  if (known) return known;
  const heroesOf = (card: gameDef.BaseInfo) =>
    card.playerId === player.id ? teamOf(player) : makeTeam(card.fightCap!, card.playerId!);
  const simple = (heroes: readonly gameDef.Hero[]) =>
    heroes.map(({ code = 0, level = 1 }) => ({ code, level }) as gameDef.SimpleHero);
  const memberRecords = first.team.members.flatMap(({ baseInfo }, place) => {
    const rival = second.team.members[place]?.baseInfo;
    if (!baseInfo || !rival) return [];
    const sides = [baseInfo, rival].map(card => ({ card, heroes: heroesOf(card) }));
    const record = fight(sides[0]!, sides[1]!, EBattleType.EBattleTypeTeamArena);
    return {
      challengerId: baseInfo.playerId!,
      beChallengerId: rival.playerId!,
      battleDt: now(),
      result: record.result!,
      battleUuid: remember(record),
      cHeroList: simple(sides[0]!.heroes),
      bHeroList: simple(sides[1]!.heroes),
    };
  });
  const wins = memberRecords.filter(({ result }) => result === WIN).length;
  const record = {
    challengerTeamId: first.team.id!,
    teamId: second.team.id!,
    battleDt: now(),
    result: wins * 2 > memberRecords.length ? WIN : LOSE,
    challengerTeam: first.team,
    team: second.team,
    memberRecords,
    battleUuids: [],
  };
  records.set(key, record);
  return record;
}

function matches(player: Player): gameDef.TeamBattleRecord[] {
  const teams = ranked(entryOf(player));
  return teams.flatMap((first, index) => teams.slice(index + 1).map(second => battle(player, first, second)));
}

interface Group {
  teams: Info[];
  /** Two semi-finals and the final. */
  battles: gameDef.TeamBattleRecord[];
}

/** Places follow from the battles: 1 for the champion, 2 for the second, 3 and 4 for the others. */
function groupsOf(player: Player): Group[] {
  const all = ranked(entryOf(player));
  const groups = Array.from({ length: Math.floor(all.length / GROUP) }, (_, index) =>
    all.slice(index * GROUP, (index + 1) * GROUP),
  );
  return groups.map(teams => {
    const play = (a: Info, b: Info) => {
      const record = battle(player, a, b);
      return { record, won: record.result === WIN ? a : b, lost: record.result === WIN ? b : a };
    };
    const semis = [play(teams[0]!, teams[1]!), play(teams[2]!, teams[3]!)];
    const final = play(semis[0]!.won, semis[1]!.won);
    const places = [final.won, final.lost, ...semis.map(({ lost }) => lost)];
    return {
      teams: teams.map(info => ({ ...info, rank: places.indexOf(info) + 1 })),
      battles: [...semis, final].map(({ record }) => record),
    };
  });
}

export function teamRanks(player: Player) {
  const entry = entryOf(player);
  const records = matches(player);
  const winsOf = (id?: number) =>
    records.filter(
      ({ result, challengerTeamId, teamId }) => (result === WIN ? challengerTeamId : teamId) === id,
    ).length;
  const ranks = ranked(entry)
    .map(({ team }) => ({ team, key: winsOf(team.id) }))
    .sort((a, b) => b.key - a.key)
    .map((row, index) => ({ ...row, rank: index + 1 }));
  return { ranks, selfRank: ranks.find(({ team }) => team === entry.own.team)! };
}

const infoOf = ({ own, voteTeamId }: Entry): wire.TeamArenaInfo => ({ teamInfo: own, voteTeamId });

/** What only the leader may do. */
function led(player: Player): Entry {
  const entry = entryOf(player);
  if (entry.own.team.leader !== player.id) throw new Refusal(Refused.position);
  return entry;
}

const open = () =>
  everybody.slice(60, 68).map((card, index) => makeInfo(9100 + index, `${card.name}的队伍`, [card]).team);

export const teamArena: Handlers<'teamArena'> = {
  GetTeamArenaInfo: (_body, { player }) => ({ info: infoOf(entryOf(player)) }),
  GetTeamList: () => ({ teams: open() }),
  SearchTeam: ({ id }) => ({ teams: open().filter(team => team.id === id) }),
  CreateTeam({ name = '' }, { player }) {
    const entry = entryOf(player);
    if (entry.own.team.id) throw new Refusal(Refused.condition);
    entry.own = { ...makeInfo(9000, name, [player.card]), enrolled: false };
    entry.applicants = everybody.slice(70, 73).map(baseInfo => ({ member: { baseInfo }, dt: now() - 90 }));
    return { team: entry.own.team };
  },
  ApplyTeam: () => ({}),
  QuitTeam(_body, { player }) {
    Object.assign(entryOf(player), { own: { ...makeInfo(0, '', []), enrolled: false }, applicants: [] });
    return { teams: open() };
  },
  TickMember({ playerId }, { player }) {
    const { team } = led(player).own;
    team.members = team.members.filter(({ baseInfo }) => baseInfo!.playerId !== playerId);
    return { team };
  },
  GetApplyRecord: (_body, { player }) => ({ records: entryOf(player).applicants }),
  AgreeMember({ playerId }, { player }) {
    const entry = led(player);
    const { team } = entry.own;
    const accepted = entry.applicants.find(({ member }) => member!.baseInfo!.playerId === playerId);
    if (!accepted || team.members.length >= SIZE) throw new Refusal(Refused.full);
    team.members.push(accepted.member!);
    entry.applicants = entry.applicants.filter(record => record !== accepted);
    return { team, records: entry.applicants };
  },
  RefuseMember({ playerId }, { player }) {
    const entry = led(player);
    entry.applicants = entry.applicants.filter(
      ({ member }) => playerId && member!.baseInfo!.playerId !== playerId,
    );
    return { team: entry.own.team, records: entry.applicants };
  },
  ChangeFormation({ playerIds = [] }, { player }) {
    const { team } = led(player).own;
    team.members.sort(
      (a, b) => playerIds.indexOf(a.baseInfo!.playerId!) - playerIds.indexOf(b.baseInfo!.playerId!),
    );
    return { team };
  },
  TransferLeader({ playerId = 0 }, { player }) {
    const { team } = led(player).own;
    team.leader = playerId;
    return { team };
  },
  Enroll(_body, { player }) {
    const entry = led(player);
    if (entry.own.team.members.length < 2) throw new Refusal(Refused.condition);
    entry.own.enrolled = true;
    return { info: infoOf(entry) };
  },
  GetGroupInfo: (_body, { player }) => ({
    groups: groupsOf(player).map(({ teams }, index) => ({ id: index + 1, teams, ballot: 0 })),
  }),
  GetBattleRecord({ teamId }, { player }) {
    const all =
      weekdayOf(wallClock(now())) === MATCHING_DAY
        ? matches(player)
        : groupsOf(player).flatMap(({ battles }) => battles);
    return { records: all.filter(record => record.teamId === teamId || record.challengerTeamId === teamId) };
  },
  GetAllBattleRecord({ index = 0 }, { player }) {
    const records = matches(player);
    return { records: records.slice(index * PAGE, (index + 1) * PAGE), total: records.length };
  },
  Vote({ teamId = 0 }, { player }) {
    const entry = entryOf(player);
    const voted = [entry.own, ...entry.others].find(({ team }) => team.id === teamId);
    if (!voted || entry.voteTeamId) throw new Refusal(Refused.condition);
    const clientCost = player.spend(BET);
    entry.voteTeamId = teamId;
    voted.ballot!++;
    return { info: infoOf(entry), clientCost };
  },
};
