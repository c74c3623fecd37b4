/*
 * Plays a run through a branching map of fights, shops, boxes, camps and riddles. A run moves from
 * choosing heroes, through a starting relic, to the map, where EnterPoint marks a point and
 * TriggerEvent resolves what is there. The Run object holds the fighters, purse, relics and map
 * that the handlers change, and the replies are built from it afterwards. Beating the boss draws
 * the next chapter's map or, in the last chapter, completes the run. Losing every fighter ends it.
 */
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import {
  VestageCreepType,
  VestageEventType,
  VestagePointStatus,
  VestageProcessType,
  VestageResultSubType,
} from '../../../src/data/enums/dungeon.ts';
import type { gameDef, vestage as wire } from '../../../src/gen/messages.ts';
import {
  dungeonGoods,
  dungeonTables,
  EVENT,
  GOLD,
  LIFE_POTION,
  RELICS,
  REVIVAL,
  riddles,
} from '../../tables/dungeon.ts';
import { heroCode } from '../../tables/heroes.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { lifeOf, makeHero } from '../heroes.ts';
import { makeTeam } from '../opponents.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { remember } from './battle.ts';
import { now } from '../days.ts';
import { perPlayer } from '../life.ts';

const S = VestagePointStatus;
const E = VestageEventType;
const R = VestageResultSubType;
const { Normal, Elite, Boss } = VestageCreepType;
const { SelectInitHero, GetStartedBuff, EnterMap } = VestageProcessType;

const ITEM = 16;
const ATTEMPTS = 3;
const CHAPTERS = 3;
const TREASURE = [
  [1, 1, 200],
  [3, 30000001, 20],
] as const;
const ROWS = 7;
const [WIN] = [EBattleResult.EBattleResultWin];
/**
 * Expects a list that is not empty; with an empty one the result would be undefined despite its
 * type.
 */
const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)]!;

/** Gives each of the list before any comes again. */
function dealer<T>(list: readonly T[]): () => T {
  let left: T[] = [];
  return () => {
    if (!left.length) left = [...list];
    return left.splice(Math.floor(Math.random() * left.length), 1)[0]!;
  };
}

/**
 * A hero together with what the run does to it. A pos of 0 means it sits out, and a life of 0
 * means it has fallen.
 */
interface Fighter {
  hero: gameDef.Hero;
  pos: number;
  life: number;
  anger: number;
}

/** Goods of a merchant who has sold nothing yet. */
const shelf = () => dungeonGoods.map(({ id }) => [id, 0]);

/**
 * Details stay an object here, so that events can change them in place; the map getter turns them
 * into a string for the client.
 */
type Point = wire.SPoint & { info: Record<string, any> };

/** A run of a player through the ruins. */
class Run {
  process: number = SelectInitHero;
  readonly heroes = new Map<string, Fighter>();
  readonly items = new Map<number, number>([[GOLD, 80]]);
  readonly buffs: wire.SBuff[] = [];
  readonly deeds = new Map<string, { eventType: number; eventSubType?: number; times: number }>();
  chapter = 1;
  points: Point[] = [];
  edges: wire.SEdge[] = [];
  genDt = now();
  hasEnded = false;
  isCompleted = false;
  /**
   * Seven draws bring each entry once, so two of them are riddles: an id of 0 is replaced by one
   * in #event. The dealer belongs to the run, so its round carries on from one chapter to the
   * next.
   */
  readonly #nextKind = dealer<[eventId: number, eventType: number, eventSubType: number]>([
    [EVENT.fight, E.Creep, Normal],
    [EVENT.elite, E.Creep, Elite],
    [EVENT.shop, E.Shop, 0],
    [EVENT.box, E.Box, 0],
    [EVENT.camp, E.Campsite, 0],
    [0, E.Unknown, 0],
    [0, E.Unknown, 0],
  ]);
  readonly #nextRiddle = dealer(EVENT.riddles);

  constructor(readonly id: number) {
    this.draw();
  }

  /** A new map: from the gates at the bottom up to the guardian. */
  draw(): void {
    // Adding the chapter gives successive maps different stamps even when both are drawn at the
    // same moment.
    this.genDt = now() + this.chapter;
    // The boss row has one point, the others two or three.
    const counts = Array.from({ length: ROWS }, (_, row) => (row ? 2 + Math.floor(Math.random() * 2) : 1));
    // Ids encode the place: depth times 100 plus the position from 1, so the third point at depth
    // 5 is 503.
    this.points = counts.flatMap((count, row) =>
      Array.from({ length: count }, (_, index) => this.#event((row + 1) * 100 + index + 1, row + 1)),
    );
    // Because of the slice, count belongs to depth row + 2 while counts[row] is the row next to it
    // on the boss's side. Edges run from the greater depth to the smaller.
    this.edges = counts.slice(1).flatMap((count, row) => {
      const above = counts[row]!;
      const ways = Array.from({ length: count }, (_, index) => {
        // Spreads the ways evenly over the row above. From three points to two, the targets are 1,
        // 2 and 2; from two to three they are 1 and 3.
        const target = Math.min(above, Math.round(((index + 0.5) * above) / count + 0.5));
        const second = Math.random() < 0.4 && target < above ? [target + 1] : [];
        return [target, ...second].map(to => ({
          from: (row + 2) * 100 + index + 1,
          to: (row + 1) * 100 + to,
        }));
      }).flat();
      // Gives a way to points above that none has reached, since they could not be entered along
      // an edge otherwise. With two points below three, 402 may be missed by 501 and 502; it then
      // gets a way from 502, the position being capped at the lower row's count.
      const missed = Array.from({ length: above }, (_, index) => (row + 1) * 100 + index + 1)
        .filter(to => !ways.some(way => way.to === to))
        .map(to => ({ from: (row + 2) * 100 + Math.min(count, to % 100 || 1), to }));
      return [...ways, ...missed];
    });
  }

  /**
   * Both ends are fixed, the boss at depth 1 and plain fights at the deepest row; the rows between
   * are dealt.
   */
  #event(id: number, depth: number): Point {
    const [eventId, eventType, eventSubType] =
      depth === 1
        ? [EVENT.boss, E.Creep, Boss]
        : depth === ROWS
          ? [EVENT.fight, E.Creep, Normal]
          : this.#nextKind();
    const info = eventType === E.Shop ? { buyRecords: shelf() } : {};
    const status = S.UnPassed;
    return { id, depth, eventId: eventId || this.#nextRiddle(), eventType, eventSubType, status, info };
  }

  get map(): wire.SMap {
    const { id, chapter: code, edges, genDt } = this;
    const points = this.points.map(({ info, ...point }) => ({ ...point, eventInfo: JSON.stringify(info) }));
    return { uuid: `run-${id}`, code, edges, genDt, points };
  }

  at(id = 0): Point {
    const point = this.points.find(other => other.id === id);
    if (!point) throw new Refusal(Refused.parameter);
    return point;
  }

  enter(id: number): void {
    for (const point of this.points) {
      // Whoever leaves a merchant has met him.
      if (point.status === S.Just) this.finish(point);
      // Leans on the numeric order of the statuses: whatever ranks after Passed is lowered to it.
      if (point.status! > S.Passed) point.status = S.Passed;
    }
    this.at(id).status = S.Just;
  }

  /**
   * Closes a point and counts it under its type and subtype. A subtype of 0 is left out of the
   * record, as spreading a zero adds no field.
   */
  finish(point: Point): void {
    point.status = S.Success;
    const { eventType = 0, eventSubType = 0 } = point;
    const key = `${eventType}/${eventSubType}`;
    const deed = this.deeds.get(key) ?? { eventType, ...(eventSubType && { eventSubType }), times: 0 };
    deed.times++;
    this.deeds.set(key, deed);
  }

  /** Puts things of the run into the player's hands. */
  give(...things: [code: number, num: number][]): gameDef.SClientReward {
    for (const [code, num] of things) {
      // Relics become buffs and everything else goes into the purse. The growing offset keeps the
      // stamps of relics given at the same moment apart.
      if (RELICS.includes(code)) this.buffs.push({ code, count: num, dt: now() + this.buffs.length });
      else this.items.set(code, (this.items.get(code) ?? 0) + num);
    }
    return { rewards: things.map(([code, num]) => ({ type: ITEM, code, num })) } as gameDef.SClientReward;
  }

  /**
   * A recruit arrives with full life but pos 0, so it does not fight until SelectPutOnHero places
   * it. Taking the last of heroList works because a Map keeps insertion order and a new uuid lands
   * at the end.
   */
  join(hero: gameDef.Hero): gameDef.SClientReward {
    this.heroes.set(hero.uuid!, { hero, pos: 0, life: lifeOf(hero), anger: 40 });
    return { vestageHeros: this.heroList.slice(-1) } as gameDef.SClientReward;
  }

  pay(code: number, num: number): gameDef.SClientCost {
    const held = this.items.get(code) ?? 0;
    // Thrown before the purse changes, so callers can pay first and leave everything untouched on
    // refusal.
    if (held < num) throw new Refusal(Refused.items);
    this.items.set(code, held - num);
    return { costs: [{ type: ITEM, code, num }] } as gameDef.SClientCost;
  }

  /**
   * Adds a share of full life, or takes it when percent is negative. The fallen are skipped, and
   * the rest stay between 1 and their maximum: with 50 of 1,000, a change of -10 percent gives 1,
   * not -50.
   */
  heal(percent: number): void {
    for (const fighter of this.heroes.values())
      if (fighter.life > 0)
        fighter.life = Math.max(
          1,
          Math.min(lifeOf(fighter.hero), fighter.life + (lifeOf(fighter.hero) * percent) / 100),
        );
  }

  get heroList(): gameDef.VestageHero[] {
    // Life may be fractional inside the run and is rounded just for the client.
    return [...this.heroes.values()].map(({ hero, pos, life, anger }) => ({
      uuid: hero.uuid!,
      code: hero.code!,
      level: hero.level!,
      starLevel: hero.starLevel!,
      attr: hero.attr!,
      fightCap: hero.fightCap!,
      skillList: hero.skillList,
      pos,
      anger,
      maxAnger: 100,
      life: Math.round(life),
      maxLife: lifeOf(hero),
    }));
  }
}

/**
 * Shared by all players, so each run gets its own number; it also feeds the choice of opponents in
 * battle.
 */
let count = 0;

const stateOf = perPlayer(
  () => ({ run: new Run(++count) }),
  () => ({ attempts: ATTEMPTS }),
);

function baseOf(player: Player): wire.SVestageBase {
  const { run, attempts } = stateOf(player);
  const { process: processStatus, hasEnded, isCompleted, deeds } = run;
  // The deeds are told only once the run has ended.
  const records = hasEnded ? JSON.stringify([...deeds.values()]) : '';
  return { challengeTimes: attempts, processStatus, isCompleted, records };
}

const replyOf = (player: Player) => {
  const { run } = stateOf(player);
  return { map: run.map, base: baseOf(player), buffs: run.buffs };
};

function battle({ player, push }: Context, point: Point): gameDef.SClientReward | undefined {
  const { run } = stateOf(player);
  // Heroes without a position and those who have fallen stay out; with nobody left the fight is
  // refused.
  const fighters = [...run.heroes.values()].filter(({ pos, life }) => pos && life > 0);
  if (!fighters.length) throw new Refusal(Refused.condition);
  const heroes = fighters.map(({ hero, pos }) => ({ ...hero, battlePos: pos }));
  const strength = heroes.reduce((sum, { fightCap = 0 }) => sum + fightCap, 0);
  // The enemy's share of the team's strength, to which each chapter adds 0.05: a plain fight in
  // chapter 1 gets 0.40, the boss of chapter 3 gets 0.75.
  const scale = { [Normal]: 0.35, [Elite]: 0.5, [Boss]: 0.6 }[point.eventSubType ?? 0] ?? 0.35;
  const name = point.eventSubType === Boss ? '遗迹守护者' : '遗迹守卫';
  const record = fight(
    { card: player.card, heroes, lives: fighters.map(({ life }) => life) },
    {
      card: { playerId: 0, name, level: 10 * run.chapter, avatar: 'head_008_1' },
      heroes: makeTeam(strength * (scale + run.chapter * 0.05), point.id! + run.id),
    },
    EBattleType.EBattleTypeVestage,
  );
  remember(record);
  // Carries the remaining life over to the next fight. The player's side is found by entity id 110
  // plus position, and a fighter without a result counts as fallen.
  for (const fighter of fighters)
    fighter.life = record.entityResults.find(({ entityId }) => entityId === 110 + fighter.pos)?.life ?? 0;
  // Read before the chapter advances: a plain fight in chapter 1 pays 40, an elite or boss in
  // chapter 3 pays 90.
  const gold = (point.eventSubType === Normal ? 30 : 60) + 10 * run.chapter;
  const reward = record.result === WIN ? run.give([GOLD, gold]) : undefined;
  // A failed point can be triggered again, since trigger accepts Fail as well as Just.
  if (reward) run.finish(point);
  else point.status = S.Fail;
  if (reward && point.eventSubType === Boss) {
    if (run.chapter === CHAPTERS) run.hasEnded = run.isCompleted = true;
    else {
      run.chapter++;
      run.draw();
    }
  }
  // Survivors who sat out keep the run going, because every hero of the run is looked at, not just
  // the fighters.
  if (![...run.heroes.values()].some(({ life }) => life > 0)) run.hasEnded = true;
  // Only who comes through to the end takes something home.
  if (run.isCompleted) reward!.rewards = player.earn(TREASURE).rewards;
  // Has to follow the lines that settle hasEnded, as baseOf leaves the records empty until then.
  Object.assign(record, { clientReward: reward, vestageRecords: baseOf(player).records });
  push('battle.SBattleResultP', record);
  push('vestageHero.VestageHeroInfoP', { heroList: run.heroList });
  return reward;
}

/** What comes of an answer: a gain, a loss, or another event that has to be finished here. */
function answer(context: Context, point: Point, optionNum: number) {
  const { run } = stateOf(context.player);
  const { answers } = riddles[EVENT.riddles.indexOf(point.eventId!)]!;
  // Options are numbered from 1. The price may be absent, and then nothing is paid.
  const [, [price], result] = answers[optionNum - 1]!;
  // The result is stored with the first answer, so its presence bars a second one.
  if (point.info.result) throw new Refusal(Refused.condition);
  const clientCost = price && run.pay(price[1], price[2]);
  const { subType, detail } = dungeonTables['t_vestage_result']![result] as {
    subType: number;
    detail: string;
  };
  const [event] = JSON.parse(detail) as number[];
  point.info.result = answers.map(([, , of]) => of);
  // A first number other than zero names a follow-up event. The point is then left unfinished, and
  // the next trigger goes by actualEventId.
  if (event) {
    point.info.actualEventId = event;
    if (event === EVENT.shop) point.info.buyRecords = shelf();
    return { clientCost };
  }
  run.finish(point);
  switch (subType) {
    case R.AddLife:
      run.heal(20);
      break;
    case R.MinusLife:
      run.heal(-10);
      context.push('vestageHero.VestageHeroStatusModifyP', { modifyAttr: '{"2":10}', isAdd: false });
      break;
    case R.MinusGold:
      // Takes 20 or whatever is left, so pay has no reason to refuse: with 12 in the purse it
      // takes 12.
      return { clientCost: run.pay(GOLD, Math.min(20, run.items.get(GOLD) ?? 0)) };
    case R.GetGold:
      return { clientReward: run.give([GOLD, 45]) };
    case R.GetPotion:
      return { clientCost, clientReward: run.give([LIFE_POTION, 1]) };
    case R.GetBuff:
      return { clientCost, clientReward: run.give([pick(RELICS), 1]) };
    case R.GetHero:
      return {
        clientReward: run.join(makeHero(heroCode(1 + Math.floor(Math.random() * 16)), { level: 20 })),
      };
  }
  // Reached after gains or losses of life and by subtypes without a case; the other cases have
  // returned already.
  context.push('vestageHero.VestageHeroInfoP', { heroList: run.heroList });
  return { clientCost };
}

function buy(run: Run, { info }: Point, shopId: number) {
  const goods = dungeonGoods.find(({ id }) => id === shopId);
  const bought = info.buyRecords?.find(([id]: [number]) => id === shopId);
  // Each record is a pair of id and number sold, so anything sold once is refused afterwards.
  if (!goods || !bought || bought[1]) throw new Refusal(Refused.parameter);
  const [, code, price] = JSON.parse(goods.costs)[0];
  // Holding this relic takes a fifth off, rounded up: 33 becomes 27.
  const percent = run.buffs.some(buff => buff.code === RELICS[1]) ? 80 : 100;
  const clientCost = run.pay(code, Math.ceil((price * percent) / 100));
  bought[1]++;
  return { clientCost, clientReward: run.give([JSON.parse(goods.reward)[0][1], 1]) };
}

function trigger(context: Context, point: Point, key: Record<string, any>) {
  const { run } = stateOf(context.player);
  // Only the point entered last or one where a fight was lost can be triggered.
  if (point.status !== S.Just && point.status !== S.Fail) throw new Refusal(Refused.condition);
  // A purchase leaves the point open, so more can be bought; enter finishes it when the player
  // moves on.
  if (key.shopId) return buy(run, point, key.shopId);
  if (key.optionNum) return answer(context, point, key.optionNum);
  const event = point.info.actualEventId ?? point.eventId;
  if ([EVENT.fight, EVENT.elite, EVENT.boss].includes(event)) {
    battle(context, point);
    return {};
  }
  if (event === EVENT.box) {
    run.finish(point);
    return { clientReward: run.give([pick([LIFE_POTION, REVIVAL, ...RELICS]), 1], [GOLD, 25]) };
  }
  if (key.eventId === EVENT.rise) {
    const fighter = run.heroes.get(key.heroUuid);
    if (!fighter) throw new Refusal(Refused.parameter);
    const { uuid, level = 1, code = 0 } = fighter.hero;
    // The hero is replaced by the next code at the same level. Keeping the uuid lets it still
    // match its key in the map, and making a new object leaves the player's own hero, shared since
    // SelectInitHero, as it was.
    fighter.hero = { ...makeHero(code + 1, { level }), uuid: uuid! };
  } else if (key.eventId === EVENT.rest) run.heal(30);
  else throw new Refusal(Refused.parameter);
  run.finish(point);
  context.push('vestageHero.VestageHeroInfoP', { heroList: run.heroList });
  return {};
}

export const vestage: Handlers<'vestage'> = {
  GetVestageMapInfo(_body, { player }) {
    const { run } = stateOf(player);
    const items = [...run.items].map(([code, num]) => ({ code, num }));
    return { info: run.map, items, base: baseOf(player), buffs: run.buffs };
  },
  GetStartedBuff(_body, { player }) {
    const { run } = stateOf(player);
    if (run.process !== GetStartedBuff) throw new Refusal(Refused.condition);
    const diceNum = 1 + Math.floor(Math.random() * 6);
    // The remainder keeps the index within the list for any throw of the dice.
    run.give([RELICS[diceNum % RELICS.length]!, 1]);
    run.process = EnterMap;
    return { key: JSON.stringify({ diceNum }), buffs: run.buffs, base: baseOf(player) };
  },
  EnterPoint({ pointId = 0 }, { player }) {
    const { run } = stateOf(player);
    run.enter(pointId);
    return { map: run.map };
  },
  TriggerEvent({ pointId, key }, context) {
    const point = stateOf(context.player).run.at(pointId);
    // Resolved before the reply is built, so the reply already shows the new status, or the next
    // chapter's map after a boss.
    const outcome = trigger(context, point, JSON.parse(key || '{}'));
    return { ...outcome, ...replyOf(context.player) } as wire.TriggerEventR;
  },
  Restart(_body, { player }) {
    const state = stateOf(player);
    // The new run starts at choosing heroes; the attempt is charged there, not here.
    state.run = new Run(++count);
    return { info: state.run.map };
  },
  UseItem({ code = 0 }, { player, push }) {
    const { run } = stateOf(player);
    const clientCost = run.pay(code, 1);
    if (code === LIFE_POTION) run.heal(40);
    // The first in order of joining is raised, with half of its full life.
    const fallen = [...run.heroes.values()].find(({ life }) => life <= 0);
    if (code === REVIVAL && fallen) fallen.life = lifeOf(fallen.hero) / 2;
    push('vestageHero.VestageHeroInfoP', { heroList: run.heroList });
    return { clientCost, buffs: run.buffs };
  },
  DiscardItem: ({ code = 0, num = 1 }, { player }) => ({ clientCost: stateOf(player).run.pay(code, num) }),
};

export const vestageHero: Handlers<'vestageHero'> = {
  GetVestageHeroInfo: (_body, { player }) => ({ heroList: stateOf(player).run.heroList }),
  SelectInitHero({ heroUuids = [] }, { player, push }) {
    const state = stateOf(player);
    if (!state.attempts || state.run.process !== SelectInitHero) throw new Refusal(Refused.condition);
    heroUuids.forEach((uuid, index) => {
      const hero = player.heroes.get(uuid);
      // Positions follow the order of the request. An unknown uuid is skipped and leaves its
      // position empty.
      if (hero) state.run.heroes.set(uuid, { hero, pos: index + 1, life: lifeOf(hero), anger: 40 });
    });
    state.attempts--;
    state.run.process = GetStartedBuff;
    push('vestage.VestageBaseInfoP', { base: baseOf(player) });
    return { heroList: state.run.heroList };
  },
  SelectPutOnHero({ heroUuids = [] }, { player }) {
    const { run } = stateOf(player);
    // A hero not named gives -1 + 1 = 0 and so leaves the field.
    for (const [uuid, fighter] of run.heroes) fighter.pos = heroUuids.indexOf(uuid) + 1;
    return { heroList: run.heroList };
  },
};
