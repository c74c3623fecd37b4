/*
 * Keeps the shared land where teams of players and of robots walk to mines, work, and fight over
 * places. A team points to its mine, and a mine's workers are found from that, so there is no
 * second list to keep in step. Changes of place go through settle, leave and lead, which also
 * settle the accounts of working time; output is counted lazily, up to the present, whenever a
 * team leaves, claims or time advances. The advance method has to be called from outside for rest,
 * exhausted mines and the robots' moves to happen.
 */
import { EBattleResult, EBattleType } from '../../src/data/enums/battle.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import { ManorPlayerCoordinateChangeType as Change } from '../../src/data/enums/pvp.ts';
import type { gameDef, manor as wire, team as teams } from '../../src/gen/messages.ts';
import { kindsOfMines, lodes, manorConstants, mineLand } from '../tables/manor.ts';
import { remember } from './features/battle.ts';
import { fight } from './fight.ts';
import { guildOf } from './guilds.ts';
import { everybody } from './neighbours.ts';
import { makeTeam } from './opponents.ts';
import { Refusal, Refused, type Player, type World } from './World.ts';
import { now } from './days.ts';

/**
 * Each camp is a square given as left, top and size; RISE is compared with differences of now(),
 * so it is in seconds.
 */
const { ManorBirthPlace: camps, ManorInitBlood: FULL, ManorResurgenceCycle: RISE } = manorConstants;
const MINES = 12;
const ROBOTS = 26;
/** Nobody stronger than this digs for ore. */
const STRONGEST = 22_000;
/** Output is counted in spans of so many seconds. */
const SPAN = 5;
const SCORE_OF_WIN = 20;
/** Whoever helps the player goes back to work with as much stamina. */
const READY = 50;

type Tile = Required<wire.CoordinateInfo>;

/**
 * Gives undefined for an empty list; callers that add an exclamation mark rely on having at least
 * one entry.
 */
const pick = <T>(list: readonly T[]): T | undefined => list[Math.floor(Math.random() * list.length)];
const chance = (share: number) => Math.random() < share;
const stepsBetween = (a: Tile, b: Tile) => Math.abs(a.x - b.x) + Math.abs(a.y - b.y);
/**
 * Cells outside the map read as a blank, which is not in the set, so they count as not walkable.
 */
const isWalkable = ({ x, y }: Tile) => /[gfpsk]/.test(mineLand[y]?.[x] ?? ' ');
/**
 * The far edges are excluded: a camp [10, 20, 5] covers x from 10 to 14 and y from 20 to 24.
 */
const isInCamp = ({ x, y }: Tile) =>
  camps.some(([left, top, size]) => x >= left! && x < left! + size! && y >= top! && y < top! + size!);

/** A free cell of a camp. */
function placeIn(camp: number): Tile {
  // Wraps around, so any whole number from zero up names a camp: with three camps, 7 means camp 1.
  const [left, top, size] = camps[camp % camps.length] as [number, number, number];
  // Tries random cells until one is walkable, so each camp needs at least one such cell or this
  // never ends.
  for (;;) {
    const at = { x: left + Math.floor(Math.random() * size), y: top + Math.floor(Math.random() * size) };
    if (isWalkable(at)) return at;
  }
}

/**
 * Mines are told apart by object identity, both by the teams that work there and in the list of
 * mines, so pass the object on and don't copy it.
 */
interface Mine {
  manorId: number;
  /** Row of the table. */
  id: number;
  /**
   * The very object from lodes; #open compares by reference to see which lodes are taken.
   */
  at: Tile;
  isRich: boolean;
  /** Seconds of work by teams that have left. */
  collected: number;
  initDt: number;
}

/** One of a player's teams, or that of somebody who lives here. */
export class MinerTeam {
  at: Tile;
  blood = FULL;
  status: number = Change.Normal;
  mine: Mine | undefined;
  /** Since when it works, and up to when its work was counted. */
  since = 0;
  /**
   * Moves on in whole spans only, so it may lag behind the present by less than one SPAN.
   */
  counted = 0;
  /**
   * When it fell, or 0 while it is on its feet.
   */
  risesFrom = 0;
  restedAt = now();
  help: wire.AutoCaptureInfo = {};
  /** Where it worked last. */
  last: Mine | undefined;
  /**
   * Keyed by type and code, as in '1-5', so the same kind of reward adds up in one entry.
   */
  readonly rewards = new Map<string, Required<Pick<gameDef.SReward, 'type' | 'code' | 'num'>>>();

  /**
   * Heroes and card come as functions, so each use sees the present state and not that of the
   * team's making.
   */
  constructor(
    readonly playerId: number,
    readonly index: number,
    readonly heroes: () => gameDef.Hero[],
    readonly card: () => gameDef.BaseInfo,
  ) {
    // A player's teams spread over neighbouring camps: with three camps, teams 1 to 3 of player 10
    // start in camps 1, 2 and 0.
    this.at = placeIn(index - 1 + playerId);
  }

  get power(): number {
    return this.heroes().reduce((sum, { fightCap = 0 }) => sum + fightCap, 0);
  }

  get guild(): number | undefined {
    return guildOf(this.playerId)?.id;
  }
}

/**
 * Whoever is listed in everybody counts as a robot; #live moves only these teams.
 */
const isRobot = ({ playerId }: MinerTeam): boolean => everybody.some(card => card.playerId === playerId);

/** The land of the mines, with all who work there. */
export class MineLand {
  readonly teams: MinerTeam[] = [];
  mines: Mine[] = [];
  readonly records: wire.BattleRecordEntityInfo[] = [];
  readonly scores = new Map<number, number>();
  /** The team that each player led last. */
  readonly led = new Map<number, number>();
  #found = 0;

  constructor(private readonly world: World) {
    // The mines must exist before the robots, who may be settled in them right away.
    while (this.mines.length < MINES) this.#open();
    const folk = everybody.filter(({ fightCap = 0 }) => fightCap < STRONGEST);
    for (let i = 0; i < ROBOTS; i++) {
      const card = folk[(i * 3) % folk.length]!;
      const heroes = makeTeam(card.fightCap!, card.playerId!);
      const robot = new MinerTeam(
        card.playerId!,
        1,
        () => heroes,
        () => world.cardOf(card.playerId)!,
      );
      this.teams.push(robot);
      // Starting scores spread between 40 and 439: robot 11 gets 40 + 407 % 400 = 47.
      this.scores.set(card.playerId!, 40 + ((i * 37) % 400));
      const mine = chance(0.7) && pick(this.mines.filter(one => this.#hasRoom(one)));
      // Begun up to 299 seconds ago, so the first count already finds output and the mines don't
      // all wear out in step.
      if (mine) this.settle(robot, mine, now() - Math.floor(Math.random() * 300));
    }
  }

  /** A player's three teams, as they are set up at the moment. */
  teamsOf(player: Player): MinerTeam[] {
    // Teams are made at the first request and kept in the shared list; later calls return the same
    // objects, with their blood, mine and rewards.
    const own = this.teams.filter(({ playerId }) => playerId === player.id);
    if (own.length) return own;
    const made = [1, 2, 3].map(index => {
      // Reads the saved formation at each call, so a change of line-up counts at once. Places
      // whose hero the player no longer has are left out, and without a saved formation the team
      // is empty.
      const heroes = () => {
        const saved = player.teams.get(MODULE.Manor) as teams.SModuleTeam | undefined;
        const places = saved?.teams.find(({ teamNo }) => teamNo === index)?.heros ?? [];
        return places.flatMap(({ uuid = '', battlePos = 1 }) => {
          const hero = player.heroes.get(uuid);
          return hero ? [{ ...hero, battlePos }] : [];
        });
      };
      return new MinerTeam(player.id, index, heroes, () => this.world.cardOf(player.id)!);
    });
    this.teams.push(...made);
    return made;
  }

  teamOf(playerId: number | undefined, index: number | undefined): MinerTeam {
    const found = this.teams.find(one => one.playerId === playerId && one.index === index);
    if (!found) throw new Refusal(Refused.parameter);
    return found;
  }

  /**
   * Refuses an id that is not open, such as that of a mine that has run dry since the client last
   * looked.
   */
  mineOf(manorId: number | undefined): Mine {
    const found = this.mines.find(one => one.manorId === manorId);
    if (!found) throw new Refusal(Refused.parameter);
    return found;
  }

  // ---- As the client sees it

  teamInfo(team: MinerTeam): wire.PlayerEntityInfo {
    const { index, at, blood, status, mine, since, rewards, help, risesFrom } = team;
    const heroes = team.heroes();
    return {
      baseInfo: team.card(),
      blood,
      coordinateInfo: at,
      isInSafeArea: isInCamp(at),
      manorId: mine?.manorId ?? 0,
      captureDt: since,
      coordinateStatus: status,
      rewards: [...rewards.values()] as gameDef.SReward[],
      entityIndex: index,
      teamInfo: {
        heroBaseInfoList: heroes.map(({ code, dermaCode, battlePos }) => ({ code, dermaCode, battlePos })),
        petList: [],
        magicalList: [],
        fightCap: team.power,
      } as wire.TeamInfo,
      autoCaptureInfo: help,
      revivalBeginDt: risesFrom,
    };
  }

  /** `viewer`: whose guild's flag it may carry. */
  mineInfo(mine: Mine, viewer: number): wire.ManorEntityInfo {
    const { manorId, id, at, isRich, collected, initDt } = mine;
    const workers = this.workersOf(mine);
    const guild = this.#ownerOf(mine);
    // For isBattleStatus, having no guild counts as a group of its own: a guildless worker beside
    // a guild's member makes it true, two guildless workers alone don't.
    return {
      manorId,
      id,
      coordinateInfo: at,
      isSpecial: isRich,
      playerManorList: workers.map(team => this.teamInfo(team)),
      initDt,
      isSameGuild: Boolean(guild) && guild === guildOf(viewer),
      isBattleStatus: new Set(workers.map(worker => worker.guild)).size > 1,
      collectedTime: collected,
      guildName: guild?.name ?? '',
      guildId: guild?.id ?? 0,
      num: workers.length,
    };
  }

  recordOf(player: Player): wire.PlayerProxyInfo {
    return {
      baseInfo: this.world.cardOf(player.id)!,
      playerEntityList: this.teamsOf(player).map(team => this.teamInfo(team)),
      lastEntityIndex: this.led.get(player.id) ?? 1,
      integral: this.scores.get(player.id) ?? 0,
    };
  }

  // ---- What teams do

  workersOf(mine: Mine): MinerTeam[] {
    // Longest at work first. The filter makes a new array, so sorting leaves the order of teams
    // untouched.
    return this.teams.filter(team => team.mine === mine).sort((a, b) => a.since - b.since);
  }

  /**
   * A team that still works elsewhere must leave first: this overwrites since and counted, and the
   * time at the old mine would be lost.
   */
  settle(team: MinerTeam, mine: Mine, since = now()): void {
    if (!this.#hasRoom(mine)) throw new Refusal(Refused.full);
    Object.assign(team, { mine, last: mine, since, counted: since, status: Change.Normal });
    team.at = this.#beside(mine);
  }

  leave(team: MinerTeam): void {
    const { mine } = team;
    if (!mine) return;
    // Counting needs team.mine and team.since, so both are cleared last. The mine keeps the full
    // time: work from 1000 to 1130 adds 130 seconds to collected.
    this.#count(team);
    mine.collected += now() - team.since;
    Object.assign(team, { mine: undefined, since: 0 });
  }

  /** Back to its camp. */
  lead(team: MinerTeam, status: number): void {
    this.leave(team);
    // The same sum as in the constructor, so the team returns to its own camp, though to another
    // random cell.
    Object.assign(team, { status, at: placeIn(team.index - 1 + team.playerId) });
  }

  /** They fight until one side can't go on; whoever drives out a worker takes the place. */
  challenge(attacker: MinerTeam, defender: MinerTeam): wire.BattleRecordEntityInfo[] {
    // Noted before the fight, because lead takes the mine away from a beaten defender.
    const { mine } = defender;
    const battles: wire.BattleRecordEntityInfo[] = [];
    // Each battle costs both sides blood, so this ends; both may reach zero in the same battle,
    // and then both are led back.
    while (attacker.blood && defender.blood) battles.push(this.#battle(attacker, defender));
    for (const loser of [attacker, defender])
      if (!loser.blood) {
        this.lead(loser, Change.Battle);
        loser.risesFrom = now();
      }
    // Comes after the loser has left, which frees the place. An attacker that already works
    // somewhere, such as a guard, stays where it is.
    if (attacker.blood && mine && !attacker.mine) this.settle(attacker, mine);
    return battles;
  }

  /** Time goes on: work is counted, teams rest, mines run dry, and those who live here do something. */
  advance(): void {
    for (const team of this.teams) {
      this.#count(team);
      this.#rest(team);
      if (team.help.isOpen) this.#help(team);
    }
    // The loop walks the old array while this.mines is replaced below, so a mine opened here is
    // not looked at until the next call.
    for (const mine of this.mines) {
      const workers = this.workersOf(mine);
      // Past work plus the running time of those present: 100 collected and two workers at 30 and
      // 50 seconds make 180.
      const taken = workers.reduce((sum, { since }) => sum + now() - since, mine.collected);
      if (taken < this.#row(mine).maxCollectTime!) continue;
      for (const worker of workers) this.lead(worker, Change.ManorDisapper);
      // Removed before #open, so that its lode is free again and may be drawn for the new mine.
      this.mines = this.mines.filter(other => other !== mine);
      this.#open();
    }
    const robots = this.teams.filter(isRobot);
    for (let turn = 0; turn < 2; turn++) this.#live(pick(robots)!);
  }

  /** What a team has brought together; it is the player's from now on. */
  claim(team: MinerTeam): [type: number, code: number, num: number][] {
    // Brings the rewards up to the last full span before they are handed over and cleared.
    this.#count(team);
    const brought = [...team.rewards.values()].map(
      ({ type, code, num }) => [type, code, num] as [number, number, number],
    );
    team.rewards.clear();
    if (!team.mine) team.status = Change.Normal;
    return brought;
  }

  #row({ id }: Mine) {
    return this.world.tables.t_manor![id]!;
  }

  #hasRoom(mine: Mine): boolean {
    return this.workersOf(mine).length < this.#row(mine).num!;
  }

  /** The guild that most workers belong to. */
  #ownerOf(mine: Mine) {
    const guilds = this.workersOf(mine).flatMap(({ playerId }) => guildOf(playerId) ?? []);
    const count = (id: number) => guilds.filter(guild => guild.id === id).length;
    // Most members first, and on a tie the lower id: workers of guilds 9, 5, 9 give 9, those of 9
    // and 5 give 5. Without any guild the result is undefined.
    return guilds.sort((a, b) => count(b.id) - count(a.id) || a.id - b.id)[0];
  }

  #open(): void {
    const free = lodes.filter(at => !this.mines.some(mine => mine.at === at));
    this.mines.push({
      manorId: ++this.#found,
      id: pick(kindsOfMines)!,
      at: pick(free)!,
      isRich: chance(0.2),
      collected: 0,
      initDt: now(),
    });
  }

  #beside({ at: { x, y } }: Mine): Tile {
    const around = [
      { x: x + 1, y },
      { x, y: y + 1 },
      { x: x - 1, y },
      { x, y: y - 1 },
    ];
    return pick(around.filter(isWalkable))!;
  }

  #count(team: MinerTeam): void {
    const { mine } = team;
    if (!mine) return;
    // After 23 seconds this is 4; counted moves on by 20, and the other 3 seconds stay for the
    // next count.
    const spans = Math.floor((now() - team.counted) / SPAN);
    if (spans <= 0) return;
    team.counted += spans * SPAN;
    const row = this.#row(mine);
    const [owner, alone, rich] = JSON.parse(String(row.improveRatio)) as [number, number, number];
    // The first check keeps guildless teams out: with no owner either, undefined would equal
    // undefined.
    const isOwner = team.guild !== undefined && team.guild === this.#ownerOf(mine)?.id;
    const isAlone = isOwner && this.workersOf(mine).every(({ guild }) => guild === team.guild);
    // The ratios are thousandths: 100 for the owner, 50 for being alone and 200 for a rich mine
    // make 1.35.
    const share = 1 + ((isOwner ? owner : 0) + (isAlone ? alone : 0) + (mine.isRich ? rich : 0)) / 1000;
    for (const [type, code, num] of JSON.parse(String(row.oneDayRewards)) as [number, number, number][]) {
      const held = team.rewards.get(`${type}-${code}`)?.num ?? 0;
      // Rounded up per count: 3 a span at 1.35 for 4 spans is 16.2, so 17 are added.
      team.rewards.set(`${type}-${code}`, { type, code, num: held + Math.ceil(num * share * spans) });
    }
    this.#score(team.playerId, spans);
  }

  #score(playerId: number, more: number): { oldIntegral: number; newIntegral: number } {
    const oldIntegral = this.scores.get(playerId) ?? 0;
    this.scores.set(playerId, oldIntegral + more);
    return { oldIntegral, newIntegral: oldIntegral + more };
  }

  /** Whoever fell rises after a while; in the camps everybody gets their breath back. */
  #rest(team: MinerTeam): void {
    const seconds = now() - team.restedAt;
    // Moves on wherever the team is, so time spent outside a camp can't be made up as rest later.
    team.restedAt += seconds;
    // A fallen team gains nothing until RISE seconds have passed, then gets everything at once;
    // one on its feet in a camp gains a point a second up to FULL.
    if (team.risesFrom && now() - team.risesFrom >= RISE) Object.assign(team, { blood: FULL, risesFrom: 0 });
    else if (!team.risesFrom && isInCamp(team.at)) team.blood = Math.min(FULL, team.blood + seconds);
  }

  #battle(attacker: MinerTeam, defender: MinerTeam): wire.BattleRecordEntityInfo {
    const sides = [attacker, defender] as const;
    const record = fight(
      { card: attacker.card(), heroes: attacker.heroes() },
      { card: defender.card(), heroes: defender.heroes() },
      EBattleType.EBattleTypeManor,
    );
    const hasWon = record.result === EBattleResult.EBattleResultWin;
    const entities = sides.map((side, index) => {
      // Index 0 is the attacker, so !index is true for it: it wins when hasWon is true, the
      // defender when it is false.
      const isWinner = hasWon === !index;
      // The winner loses 8 to 17, the loser 36 to 45, but never more than is left, so blood
      // doesn't fall below zero.
      const decreaseBlood = Math.min(side.blood, (isWinner ? 8 : 36) + Math.floor(Math.random() * 10));
      side.blood -= decreaseBlood;
      return {
        baseInfo: { ...side.card(), fightCap: side.power },
        blood: side.blood,
        decreaseBlood,
        entityIndex: side.index,
      };
    });
    // The loser is scored with 0, which changes nothing but still yields the old and new score for
    // the record.
    const [own, other] = sides.map(({ playerId }, index) =>
      JSON.stringify(this.#score(playerId, hasWon === !index ? SCORE_OF_WIN : 0)),
    );
    // Nobody asks for the battles among those who live here.
    const isSeen = !sides.every(isRobot);
    const battle: wire.BattleRecordEntityInfo = {
      uuid: isSeen ? remember(record) : '',
      dt: now(),
      attackEntity: entities[0]!,
      defenceEntity: entities[1]!,
      win: record.result!,
      battleRecord: { keyStr: own!, tKeyStr: other! } as gameDef.BattleRecord,
    };
    if (isSeen) this.records.unshift(battle);
    return battle;
  }

  /** One of those who live here makes up their mind. */
  #live(team: MinerTeam): void {
    if (team.risesFrom) return;
    if (team.mine) {
      if (chance(0.04)) this.lead(team, Change.Normal);
      return;
    }
    // One step away is where #beside puts a team, so this finds the mine it walked to on an
    // earlier turn.
    const near = this.mines.find(({ at }) => stepsBetween(at, team.at) === 1);
    // Members of the same guild are spared; guildless workers are fair game even for a guildless
    // team.
    const rival = near && pick(this.workersOf(near).filter(({ guild }) => !guild || guild !== team.guild));
    if (rival && rival.power < team.power * 1.2 && chance(0.3)) this.challenge(team, rival);
    else if (near && this.#hasRoom(near)) {
      this.settle(team, near);
      this.#defend(near, team);
    } else if (!near && team.blood >= READY) team.at = this.#beside(pick(this.mines)!);
    else this.lead(team, Change.Normal);
  }

  /** Teams whose players want it drive strangers out. */
  #defend(mine: Mine, stranger: MinerTeam): void {
    // Takes the one longest at work that fits. Unless isChallengePowerHouse is set, the guard must
    // be stronger than the stranger.
    const guard = this.workersOf(mine).find(
      ({ help, guild, power, blood }) =>
        help.isOpen &&
        help.isAutoChallenge &&
        blood >= READY &&
        (!guild || guild !== stranger.guild) &&
        (help.isChallengePowerHouse || power > stranger.power),
    );
    if (guard) this.challenge(guard, stranger);
  }

  /** A team that was led back returns to its mine. */
  #help(team: MinerTeam): void {
    const { help, last } = team;
    if (!help.isAutoCapture || team.mine || team.blood < READY || !team.heroes().length) return;
    // The last mine may have run dry or filled up in the meantime; then the team stays and is
    // looked at again on the next advance.
    if (last && this.mines.includes(last) && this.#hasRoom(last)) this.settle(team, last);
  }
}
