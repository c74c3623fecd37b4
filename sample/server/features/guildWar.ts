import { isOddWeek, wallClock, weekdayOf } from '../../../src/data/calendar.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { EGuildPositionType } from '../../../src/data/enums/guild.ts';
import { EMailType } from '../../../src/data/enums/mail.ts';
import type { gameDef, guildWar as wire } from '../../../src/gen/messages.ts';
import { guildWarConstants } from '../../tables/guildWar.ts';
import { tables } from '../../tables/index.ts';
import { fight } from '../fight.ts';
import { guildOf, guilds, type Guild } from '../guilds.ts';
import { online, type Context, type Handlers } from '../handlers.ts';
import { everybody } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { remember, teamOf } from './battle.ts';
import { baseOf } from './guild.ts';
import { sendMail } from './mail.ts';
import { now, today } from '../days.ts';
import { inOrder, type Standing } from '../standings.ts';
import { every, perPlayer } from '../life.ts';

// Wars are short here, and as soon as one is over the guild meets its next opponent.

const { GuildWarRouteLimit: ROUTE_LIMIT, GuildWarDailyRewards } = guildWarConstants;
/** Made-up members of a larger guild go to war without being told. */
const LARGE = 5;
/** Seconds for which the client shows a round. */
const ROUND = 4;
/** Seconds between two wars. */
const REST = 30;
/** The armies have already met when somebody comes to look. */
const HEAD_START = 8;
const POINTS = 10;
const SUNDAY = 7;

/** Ids of those who stand on the left, the middle and the right route, in their order. */
type Routes = readonly [number[], number[], number[]];

interface War {
  day: number;
  records: wire.RouteBattleRecord[];
  isWon: boolean;
  endDt: number;
}

interface Army {
  routes: Routes;
  score: number;
  /** Wars so far. */
  count: number;
  opponent: Guild;
  rivals: Routes;
  war?: War | undefined;
}

const armies = new Map<Guild, Army>();
const enrolled = new WeakSet<Player>();
/** What players know of their guild's war. */
const watchers = perPlayer(
  () => ({ known: '', settled: undefined as War | undefined }),
  () => ({ hasWon: false, hasLost: false }),
);

// ---- The day

const secondsOf = ([hour = 0, minute = 0]: readonly number[]) => hour * 3600 + minute * 60;
const timeOfDay = () => wallClock(now()) % 86_400;

/** Seconds of the day. */
function times(): { linedUp: number; begin: number; isOff: boolean } {
  const [, [, , adjustEnd, battleBegin], oddWeeks] = JSON.parse(
    String(tables.t_const!.GuildWarDt!.constValue),
  );
  const isOff = Number(isOddWeek(wallClock(now()))) !== oddWeeks;
  return { linedUp: secondsOf(adjustEnd), begin: secondsOf(battleBegin), isOff };
}

/** Every second week the guilds rest. */
function phase(): 'line-up' | 'wait' | 'battle' {
  const { linedUp, begin, isOff } = times();
  if (isOff || timeOfDay() < linedUp) return 'line-up';
  return timeOfDay() < begin ? 'wait' : 'battle';
}

// ---- Armies

const spread = (ids: readonly number[]): Routes => {
  const on = (route: number) => ids.filter((_, index) => index % 3 === route).slice(0, ROUTE_LIMIT);
  return [on(0), on(1), on(2)];
};

/** The made-up members of a guild always take part. */
const volunteers = ({ members }: Guild) =>
  [...members.keys()].filter(id => everybody.some(({ playerId }) => playerId === id));

const powerOf = (guild: Guild) => {
  const powers = volunteers(guild).map(id => everybody.find(({ playerId }) => playerId === id)!.fightCap!);
  return powers.reduce((sum, power) => sum + power, 0) / (powers.length || 1);
};

/** Guilds meet others that are about as strong, one after the other. */
function meet(guild: Guild, army: Pick<Army, 'routes' | 'count'>): Pick<Army, 'opponent' | 'rivals'> {
  const own = powerOf(guild) || 12_000;
  const distance = (other: Guild) => Math.abs(Math.log((powerOf(other) || 1) / own));
  const others = guilds
    .filter(other => other !== guild && volunteers(other).length)
    .sort((a, b) => distance(a) - distance(b));
  const opponent = others[army.count % Math.min(4, others.length)]!;
  return { opponent, rivals: spread(volunteers(opponent).slice(0, army.routes.flat().length)) };
}

function meetNext(guild: Guild, army: Army): void {
  const count = army.count + 1;
  Object.assign(army, { count, war: undefined }, meet(guild, { ...army, count }));
}

function armyOf(guild: Guild | undefined): Army | undefined {
  if (!guild) throw new Refusal(Refused.guild);
  const army = armies.get(guild);
  // Whoever comes next is announced before the day's line-up.
  if (army?.war && army.war.day !== today()) meetNext(guild, army);
  return army ?? (volunteers(guild).length < LARGE ? undefined : raise(guild, []));
}

/** Players stand in front. */
function raise(guild: Guild, players: readonly number[]): Army {
  const { score = 0, count = 0 } = armies.get(guild) ?? {};
  const routes = spread([...players, ...volunteers(guild)]);
  const army = { routes, score, count, ...meet(guild, { routes, count }) };
  armies.set(guild, army);
  return army;
}

// ---- Battles

const teams = new Map<number, gameDef.Hero[]>();

function heroesOf(world: World, id: number): gameDef.Hero[] {
  const player = world.players.find(other => other.id === id);
  if (player) return teamOf(player);
  let team = teams.get(id);
  if (!team) teams.set(id, (team = makeTeam(world.cardOf(id)!.fightCap!, id)));
  return team;
}

/** Whoever wins goes on with what is left of their heroes, until one side has nobody any more. */
function fightRoute(world: World, ...armiesOfRoute: readonly (readonly number[])[]): wire.BattleRecord[] {
  const queues = armiesOfRoute.map(ids =>
    ids.map((id): Parameters<typeof fight>[0] => ({ card: world.cardOf(id)!, heroes: heroesOf(world, id) })),
  );
  const records: wire.BattleRecord[] = [];
  while (queues.every(({ length }) => length)) {
    const [challenger, defender] = queues.map(([first]) => first!) as [
      Parameters<typeof fight>[0],
      Parameters<typeof fight>[0],
    ];
    const record = fight(challenger, defender, EBattleType.EBattleTypeGuildWar);
    const winner = record.result === EBattleResult.EBattleResultWin ? 0 : 1;
    queues[winner]![0]!.lives = record.entityResults
      .filter(({ entityId = 0 }) => Math.floor(entityId / 100) === winner + 1 && entityId % 100 > 10)
      .map(({ life = 0 }) => life);
    queues[1 - winner]!.shift();
    records.push({
      challenger: challenger.card.playerId!,
      beChallenger: defender.card.playerId!,
      battleDt: now(),
      result: record.result!,
      battleUuid: remember(record),
      round: record.battleInfo!.rounds.length,
    });
  }
  return records;
}

/** The war of the hour. The client counts from the beginning of the day's battle: a long first battle fills that time. */
function warOf(world: World, guild: Guild, army: Army): War {
  const { war } = army;
  if (war && timeOfDay() < war.endDt + REST) return war;
  if (war) meetNext(guild, army);
  const isChallenged = army.count % 2 === 1;
  const { begin } = times();
  const waited = Math.floor(Math.max(0, timeOfDay() - HEAD_START - begin) / ROUND);
  const records = army.routes.map((own, route) => {
    const sides = [own, army.rivals[route]!];
    const battles = fightRoute(world, ...(isChallenged ? sides.reverse() : sides));
    if (battles[0]) battles[0].round! += waited;
    return { index: route + 1, records: battles, result: 0 };
  });
  const crowns = records.filter(({ records: battles }) => {
    const last = battles.at(-1);
    return last && (last.result === EBattleResult.EBattleResultWin) !== isChallenged;
  }).length;
  const roundsOf = (battles: readonly wire.BattleRecord[]) =>
    battles.reduce((sum, { round = 0 }) => sum + round, 0);
  const endDt = begin + ROUND * Math.max(...records.map(route => roundsOf(route.records)));
  const fought = records.filter(route => route.records.length).length;
  army.score += POINTS * crowns;
  return (army.war = { day: today(), records, isWon: crowns * 2 > fought, endDt });
}

// ---- What messages tell

function entityOf(world: World, guild: Guild, routes: Routes, more: Partial<wire.WarGuildEntity> = {}) {
  const members = (ids: readonly number[]) =>
    ids.map(id => ({
      baseInfo: world.cardOf(id)!,
      heroList: heroesOf(world, id).map(({ code = 0, level = 1 }) => ({ code, level })),
    }));
  const entities = routes.map((ids, index) => ({ index: index + 1, entities: members(ids) }));
  return { guild: baseOf(world, guild), routes: entities, enrolled: true, ...more };
}

function infoOf({ player, world }: Pick<Context, 'player' | 'world'>): wire.WarGuildInfoP {
  const guild = guildOf(player.id)!;
  const army = armyOf(guild);
  if (!army)
    return { self: { guild: baseOf(world, guild), routes: [], enrolled: false, selfEnrolled: false } };
  if (phase() === 'battle') warOf(world, guild, army);
  return {
    self: entityOf(world, guild, army.routes, { score: army.score, selfEnrolled: enrolled.has(player) }),
    opponent: entityOf(world, army.opponent, army.rivals),
  };
}

function tell(context: Context): void {
  const { player, world, push } = context;
  const guild = guildOf(player.id)!;
  push('guildWar.WarGuildInfoP', infoOf(context));
  if (phase() === 'battle')
    push('guildWar.BattleRecordP', { records: warOf(world, guild, armyOf(guild)!).records });
}

/** The first victory of a day brings a mail with rewards; the first defeat comforts. */
function reward(player: Player, war: War): void {
  const own = watchers(player);
  if (own.settled === war) return;
  own.settled = war;
  const [attachs] = GuildWarDailyRewards as [[number, number, number][]];
  if (war.isWon && !own.hasWon) sendMail(player, EMailType.EMailTypeGuildWarWin, { attachs });
  if (!war.isWon && !own.hasLost) sendMail(player, EMailType.EMailTypeGuildWarLose);
  own[war.isWon ? 'hasWon' : 'hasLost'] = true;
}

every(1, world => {
  for (const player of world.players) {
    const guild = enrolled.has(player) ? guildOf(player.id) : undefined;
    const army = guild && armyOf(guild);
    if (!army) continue;
    const war = phase() === 'battle' ? warOf(world, guild, army) : undefined;
    if (war && timeOfDay() >= war.endDt) reward(player, war);
    const own = watchers(player);
    const known = `${phase()} ${army.count}`;
    const context = online.get(player.id);
    if (context && own.known !== known) tell(context);
    own.known = known;
  }
});

export const warStanding = (): Standing =>
  inOrder(guilds.map(guild => [guild.id, armies.get(guild)?.score ?? guild.level * POINTS]));

// ---- What players do

/** Where somebody stands, for those who may move them before the battle. */
function moved(player: Player, playerId: number): { army: Army; route: number[] } {
  const guild = guildOf(player.id);
  const army = armyOf(guild);
  const isManager =
    guild!.members.get(player.id)!.position >= EGuildPositionType.EGuildPositionTypeVicePresident;
  if (playerId !== player.id && !isManager) throw new Refusal(Refused.position);
  const route = army?.routes.find(ids => ids.includes(playerId));
  if (!army || !route || phase() !== 'line-up') throw new Refusal(Refused.condition);
  return { army, route };
}

function join({ player, world }: Context, guild: Guild): void {
  enrolled.add(player);
  const players = world.players.filter(other => guild.members.has(other.id) && enrolled.has(other));
  raise(
    guild,
    players.map(({ id }) => id),
  );
}

export const guildWar: Handlers<'guildWar'> = {
  GetGuildWarInfo(_body, context) {
    const { player } = context;
    const guild = guildOf(player.id);
    if (!guild) throw new Refusal(Refused.guild);
    // Then the client lets nobody enrol any more: everybody takes part.
    if (weekdayOf(wallClock(now())) === SUNDAY && !enrolled.has(player)) join(context, guild);
    return infoOf(context);
  },
  Enroll(_body, context) {
    const { player } = context;
    const guild = guildOf(player.id);
    if (!guild) throw new Refusal(Refused.guild);
    if (enrolled.has(player)) throw new Refusal(Refused.condition);
    join(context, guild);
    tell(context);
    return { self: infoOf(context).self! };
  },
  ChangeRoute({ playerId = 0, index = 0 }, context) {
    const { army, route } = moved(context.player, playerId);
    const target = army.routes[index - 1];
    if (!target || target === route || route.length < 2) throw new Refusal(Refused.parameter);
    if (target.length >= ROUTE_LIMIT) throw new Refusal(Refused.full);
    route.splice(route.indexOf(playerId), 1);
    target.push(playerId);
    return { self: infoOf(context).self! };
  },
  ChangePosition({ playerId = 0, position = 0 }, context) {
    const { route } = moved(context.player, playerId);
    if (position < 1 || position > route.length) throw new Refusal(Refused.parameter);
    route.splice(route.indexOf(playerId), 1);
    route.splice(position - 1, 0, playerId);
    return { self: infoOf(context).self! };
  },
  GetBattleRecord(_body, { player, world }) {
    const guild = guildOf(player.id);
    const army = armyOf(guild);
    return { records: army && phase() === 'battle' ? warOf(world, guild!, army).records : [] };
  },
};
