import { readFileSync } from 'node:fs';
import { wallClock, weekdayOf } from '../../../src/app/calendar.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { EGuildPositionType } from '../../../src/data/enums/guild.ts';
import { EMailType } from '../../../src/data/enums/mail.ts';
import type { gameDef, guildWar as wire } from '../../../src/gen/messages.ts';
import { guildWarConstants } from '../../tables/guildWar.ts';
import { fight } from '../fight.ts';
import { guildOf, guilds, today, type Guild } from '../guilds.ts';
import type { Context, Handlers } from '../handlers.ts';
import { everybody } from '../neighbours.ts';
import { makeTeam } from '../opponents.ts';
import { now, Refusal, Refused, type Player, type World } from '../World.ts';
import { remember, teamOf } from './battle.ts';
import { baseOf } from './guild.ts';
import { mailsOf, makeMail } from './mail.ts';

// Wars are short here, and as soon as one is over the guild meets its next opponent.

const { GuildWarRouteLimit: ROUTE_LIMIT, GuildWarDailyRewards } = guildWarConstants;
/** Small guilds fill their routes with people from the town who have none. */
const SMALL_ARMY = 15;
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

interface Army {
  routes: Routes;
  score: number;
  /** Wars so far. */
  count: number;
  opponent: Guild;
  rivals: Routes;
  war?: { day: number; records: wire.RouteBattleRecord[]; crowns: number; endDt: number } | undefined;
}

const armies = new Map<Guild, Army>();
const enrolled = new WeakSet<Player>();
/** Who plays, by the connection that they came with last, and what they know. */
const watchers = new Map<Player, { context: Context; known: string; rewarded: number }>();

// ---- The day

const secondsOf = ([hour = 0, minute = 0]: readonly number[]) => hour * 3600 + minute * 60;
const timeOfDay = () => wallClock(now()) % 86_400;

/** Seconds of the day, as the client reads them: every build of the world sets them anew. */
function times(): { linedUp: number; begin: number } {
  const { GuildWarDt } = JSON.parse(readFileSync('.build/world/json/t_const_json.json', 'utf8'));
  const [, [, , adjustEnd, battleBegin]] = JSON.parse(GuildWarDt.constValue);
  return { linedUp: secondsOf(adjustEnd), begin: secondsOf(battleBegin) };
}

function phase(): 'line-up' | 'wait' | 'battle' {
  const { linedUp, begin } = times();
  if (timeOfDay() < linedUp) return 'line-up';
  return timeOfDay() < begin ? 'wait' : 'battle';
}

// ---- Armies

const spread = (ids: readonly number[]): Routes => {
  const on = (route: number) => ids.filter((_, index) => index % 3 === route).slice(0, ROUTE_LIMIT);
  return [on(0), on(1), on(2)];
};

const townsfolk = () => everybody.map(({ playerId }) => playerId!).filter(id => !guildOf(id));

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
  const size = army.routes.flat().length;
  const hired = townsfolk().filter(id => !army.routes.flat().includes(id));
  return { opponent, rivals: spread([...volunteers(opponent), ...hired].slice(0, size)) };
}

function armyOf(guild: Guild | undefined): Army | undefined {
  if (!guild) throw new Refusal(Refused.guild);
  const army = armies.get(guild);
  if (army || volunteers(guild).length < SMALL_ARMY / 3) return army;
  return raise(guild, []);
}

/** Players stand in front. */
function raise(guild: Guild, players: readonly number[]): Army {
  const { score = 0, count = 0 } = armies.get(guild) ?? {};
  const all = [...players, ...volunteers(guild)];
  const routes = spread([...all, ...townsfolk().slice(0, Math.max(0, SMALL_ARMY - all.length))]);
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
function warOf(world: World, guild: Guild, army: Army): NonNullable<Army['war']> {
  const { war } = army;
  if (war?.day === today() && timeOfDay() < war.endDt + REST) return war;
  if (war) Object.assign(army, { count: army.count + 1 }, meet(guild, { ...army, count: army.count + 1 }));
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
  army.score += POINTS * crowns;
  return (army.war = { day: today(), records, crowns, endDt });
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

/** The first victory of a day brings a mail. */
function reward({ player, push }: Context, isWon: boolean): void {
  const [attachs] = GuildWarDailyRewards as [[number, number, number][]];
  const { EMailTypeGuildWarWin, EMailTypeGuildWarLose } = EMailType;
  const newMail = makeMail(isWon ? EMailTypeGuildWarWin : EMailTypeGuildWarLose, isWon ? { attachs } : {});
  mailsOf(player).set(newMail.uuid!, newMail);
  push('mail.NewMailP', { newMail });
}

setInterval(() => {
  for (const [player, watcher] of watchers) {
    const { context, known } = watcher;
    const guild = guildOf(player.id);
    const army = guild && armies.get(guild);
    if (!army || !enrolled.has(player)) continue;
    const war = phase() === 'battle' ? warOf(context.world, guild, army) : undefined;
    if (war && timeOfDay() >= war.endDt && watcher.rewarded !== today()) {
      watcher.rewarded = today();
      reward(context, war.crowns > 1);
    }
    watcher.known = `${phase()} ${army.count}`;
    if (watcher.known !== known) tell(context);
  }
}, 1000).unref();

export function warRanks({ world }: Pick<Context, 'world'>): gameDef.CommonRankItem[] {
  return guilds
    .map(guild => ({
      guildBaseInfo: baseOf(world, guild),
      key: armies.get(guild)?.score ?? guild.level * POINTS,
    }))
    .sort((a, b) => b.key - a.key)
    .map((row, index) => ({ ...row, rank: index + 1 }));
}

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
    const { known = '', rewarded = 0 } = watchers.get(player) ?? {};
    watchers.set(player, { context, known, rewarded });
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
