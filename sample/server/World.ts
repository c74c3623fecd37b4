import type { Triple } from '../../src/data/tables.ts';
import { TaskSubType } from '../../src/data/enums/task.ts';
import type { gameDef } from '../../src/gen/messages.ts';
import { tables } from '../tables/index.ts';
import { firstSeeds } from '../tables/farm.ts';
import { expOf, maxLevel } from '../tables/player.ts';
import { Gear } from './gear.ts';
import { firstHeroes, makeHero } from './heroes.ts';
import { guildOf } from './guilds.ts';
import { midnightOf, now, today } from './days.ts';
import { everybody } from './neighbours.ts';

/** A request that the server refuses, with the code of the reason. */
export class Refusal extends Error {
  constructor(readonly code: number) {
    super(`Refused: ${code}`);
  }
}

export const Refused = {
  parameter: 2,
  account: 10001,
  nameTaken: 10201,
  name: 10202,
  items: 10301,
  money: 10302,
  unusable: 10303,
  condition: 10304,
  guild: 12001,
  position: 12002,
  full: 12003,
  justLeft: 12004,
  bench: 15001,
} as const;

const [MONEY, EXP, ITEM, HERO, EQUIP, RELIC] = [1, 2, 3, 4, 8, 9];
const DIAMONDS = 1;
const OWN_EXP = 1;
const VIP_EXP = 2;

/** A player of the sample world, as long as the server runs. */
export class Player {
  name = '';
  level = 1;
  exp = 0;
  vipLevel = 0;
  vipExp = 0;
  avatar = '';
  frame = '';
  /** What the player's figure wears. */
  readonly worn = { titleCode: 0, fashionCode: 0, horseCode: 0, magicalCode: 0 };
  /** Power of costumes and mounts, by uuid. */
  readonly collected = new Map<string, number>();
  readonly created = now();
  readonly money = [1280, 86_400, 300, 500, 0, 0, 0, 120, 0, 80, 60, 240, 0, 0, 0, 0, 0, 400, 0];
  readonly items = new Map<number, number>();
  readonly guide: Record<string, number> = {};
  readonly teams = new Map<number, object>();
  readonly heroes = new Map(firstHeroes().map(hero => [hero.uuid!, hero]));
  readonly gear = new Gear();
  /** Every kind of hero that was ever there. */
  readonly heroHistory = new Set([...this.heroes.values()].map(({ code }) => code!));

  /** How much has been decomposed since the last reward, by entity type. */
  readonly decomposed = new Map<number, number>();

  /** What the player has done, by kind of task. */
  readonly counts = new Map<number, number>();
  #day = { day: today(), counts: new Map<number, number>() };

  /** The same since midnight. */
  get countsToday(): Map<number, number> {
    if (this.#day.day !== today()) this.#day = { day: today(), counts: new Map() };
    return this.#day.counts;
  }

  /** When the player went away; 0 while they play. */
  leftAt = now();
  #lastDay = 0;
  /** On how many days the player was here. */
  daysHere = 0;

  /** At the login, and when a day begins while they play. */
  arrive(): void {
    this.leftAt = 0;
    if (this.#lastDay !== today()) this.daysHere++;
    this.#lastDay = today();
  }

  /** What was paid for, and when. */
  readonly payments: { dt: number; price: number }[] = [];

  constructor(
    readonly id: number,
    readonly account: string,
    readonly serverId: number,
  ) {
    for (const [code, num] of [
      [1, 860],
      [2, 45],
      [3, 12],
      [6, 10],
      [7, 3],
      [8, 1],
      [13, 5],
      [14, 3],
      [15, 4],
      [16, 2],
      [17, 20],
      [18, 37],
      [19, 1],
      [20, 1],
      [22, 2],
      [23, 12],
      [24, 20],
      [101, 34],
      [104, 12],
      [31, 2],
      [33, 4],
      [4, 80],
      [5, 40],
      [9, 24],
      [10, 24],
      [11, 24],
      [12, 24],
      [61, 40],
      [62, 10],
      [63, 2],
      [701, 42],
      [27, 260],
      [5, 60],
      [711, 240],
      [712, 12],
      [713, 40],
      [714, 45],
      [721, 180],
      [722, 15],
      [702, 48],
      [703, 160],
      [704, 42],
      [705, 160],
      [706, 60],
      [802, 30],
      [804, 12],
      [811, 16],
      [1022, 66],
      [1056, 12],
      [1057, 8],
      [1058, 5],
      [1059, 3],
    ])
      this.items.set(30_000_000 + code!, num!);
    for (const [code, num] of firstSeeds) this.items.set(code, num);
  }

  get fightCap(): number {
    const team = [...this.heroes.values()].filter(({ pos }) => pos);
    const powers = [...team.map(({ fightCap = 0 }) => fightCap), ...this.collected.values()];
    return powers.reduce((sum, power) => sum + power, this.level * 20);
  }

  get isCreated(): boolean {
    return this.name !== '';
  }

  get card(): gameDef.BaseInfo {
    const { id: playerId, name, level, vipLevel, avatar, frame, fightCap, serverId, leftAt, worn } = this;
    return {
      playerId,
      name,
      level,
      vipLevel,
      avatar,
      frame,
      fightCap,
      serverId,
      offlineTime: leftAt,
      ...worn,
    };
  }

  /** Adds what a list of triples names and tells the client so. */
  earn(entries: readonly Readonly<Triple>[], times = 1): gameDef.SClientReward {
    const all = entries.map(([type, code, num]) => ({ type, code, num: num * times }));
    const rewards = all.filter(({ type }) => ![HERO, EQUIP, RELIC].includes(type));
    for (const { type, code, num } of rewards) this.#change(type, code, num);
    const heros = all
      .filter(({ type }) => type === HERO)
      .flatMap(({ code, num }) => Array.from({ length: num }, () => makeHero(code)));
    for (const hero of heros) {
      this.heroes.set(hero.uuid!, hero);
      this.heroHistory.add(hero.code!);
    }
    const { equipment, relics } = this.gear;
    return {
      rewards,
      heros,
      heroEquips: all.filter(({ type }) => type === EQUIP).map(({ code, num }) => equipment.add(code, num)),
      heroArtifacts: all
        .filter(({ type }) => type === RELIC)
        .map(({ code, num }) => relics.add(code, num, { isInit: true })),
    } as gameDef.SClientReward;
  }

  /** Takes it all, or nothing if something is short. */
  spend(entries: readonly Readonly<Triple>[], times = 1): gameDef.SClientCost {
    const costs = entries.map(([type, code, num]) => ({ type, code, num: num * times }));
    for (const { type, code, num } of costs) {
      if (type === MONEY && (this.money[code - 1] ?? 0) < num) throw new Refusal(Refused.money);
      if (type === ITEM && (this.items.get(code) ?? 0) < num) throw new Refusal(Refused.items);
    }
    for (const { type, code, num } of costs) {
      this.#change(type, code, -num);
      if (type === MONEY && code === DIAMONDS) this.count(TaskSubType.ActivityConsumeDiamond, num);
    }
    return { costs } as gameDef.SClientCost;
  }

  /** Tasks count it. */
  count(deed: number, times = 1): void {
    for (const counts of [this.counts, this.countsToday]) counts.set(deed, (counts.get(deed) ?? 0) + times);
  }

  /** True if the experience was enough for at least one level. */
  levelUp(): boolean {
    const before = this.level;
    while (this.level < maxLevel && this.exp >= expOf(this.level)) this.exp -= expOf(this.level++);
    return this.level > before;
  }

  #change(type: number, code: number, num: number): void {
    if (type === MONEY) this.money[code - 1] = (this.money[code - 1] ?? 0) + num;
    else if (type === EXP && code === OWN_EXP) this.exp += num;
    else if (type === EXP && code === VIP_EXP) this.vipExp += num;
    else if (type === ITEM) {
      const left = (this.items.get(code) ?? 0) + num;
      if (left > 0) this.items.set(code, left);
      else this.items.delete(code);
    }
  }
}

interface Account {
  password: string;
  serverId: number;
}

/** Some things are remembered beside the worlds, by the player's id. */
let born = 10_000;

/** Everything that the sample servers remember. */
export class World {
  readonly accounts = new Map<string, Account>();
  readonly players: Player[] = [];
  readonly tables = tables;
  /** A midnight: activities count their days from here. */
  readonly openedAt = midnightOf(today() - 3);
  readonly #tokens = new Map<string, string>();

  /** Of players and of those whom the world has made up. */
  cardOf(playerId: number | undefined): gameDef.BaseInfo | undefined {
    const card =
      this.playerWith(playerId)?.card ?? everybody.find(neighbour => neighbour.playerId === playerId);
    const { id, name, level, avatar } = guildOf(playerId) ?? {};
    return card && { ...card, ...(id && { guild: { id, name, level, avatar } as gameDef.GuildBaseInfo }) };
  }

  playerWith(id: number | undefined): Player | undefined {
    return this.players.find(player => player.id === id);
  }

  /** Everybody who can be met: those who have a name, and the town. */
  get people(): gameDef.BaseInfo[] {
    return [...this.players.filter(({ isCreated }) => isCreated).map(({ card }) => card), ...everybody];
  }

  playerOf(account: string, serverId: number): Player | undefined {
    return this.players.find(player => player.account === account && player.serverId === serverId);
  }

  create(account: string, serverId: number): Player {
    const player = new Player(++born, account, serverId);
    player.avatar = 'head_001_1';
    this.players.push(player);
    return player;
  }

  /** A word that proves a login until the next one. */
  issueToken(account: string): string {
    const token = crypto.randomUUID();
    this.#tokens.set(account, token);
    return token;
  }

  isToken(account: string, token: string | undefined): boolean {
    return token !== undefined && this.#tokens.get(account) === token;
  }
}
