/*
 * Runs the exploration maps: walking, triggering what lies on a tile, shops, questions, mines and
 * quick battles. A request finds the player's visit for its map type, and the event at a position
 * is bundled with its context into a deed. The table of deeds then handles it by event type, with
 * settle as the fallback that pays, completes and rewards. State lives in the player's journey and
 * its visits, which the deeds change in place. Changes are pushed after a timer, so that the
 * direct reply reaches the client first.
 */
import { clock } from '../../../src/engine/clock.ts';
import { EBattleResult, EBattleType } from '../../../src/data/enums/battle.ts';
import { RiskEventType, RiskTaskStatus } from '../../../src/data/enums/map.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { gameDef, risk as wire } from '../../../src/gen/messages.ts';
import { heroCode } from '../../tables/heroes.ts';
import { layerPlans } from '../../tables/layers.ts';
import { fight } from '../fight.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeHero } from '../heroes.ts';
import { happeningOf, journeyOf, keyOf, type Visit } from '../journeys.ts';
import type { TableName, Triple } from '../../../src/data/tables.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { teamOf } from './battle.ts';
import { now } from '../days.ts';

const T = RiskEventType;
/**
 * Spreads layer ids by type: number 3 is layer 3 for type 0 and layer 20,003 for type 1.
 */
const HARD = 20_000;
const REST = 7200;
const MYSTICAL = 1800;

/** What is being triggered. */
interface Deed extends Context {
  type: number;
  visit: Visit;
  /**
   * Event and info are the very objects held by the visit, so changing them changes the map.
   */
  event: wire.Event;
  /** Kept, and told with the event. */
  info: Record<string, any>;
  /**
   * The player's choice as text; each deed reads its own meaning into it.
   */
  key: string;
}

/**
 * Both ends are included: pick(1, 6) gives 1 to 6.
 */
const pick = (from: number, to: number) => from + Math.floor(Math.random() * (to - from + 1));

const rowOf = ({ tables }: World, name: TableName, id = 0): Record<string, any> => tables[name]![id]!;

/** After the reply: the client must know what it asked for before it hears of changes. */
const later = (run: () => void) => void clock.setTimeout(run);

/**
 * The event is read from the visit when the push runs, not when it is queued, so the client gets
 * what then lies at that position.
 */
function tellEvent({ push, visit, event }: Deed): void {
  later(() => push('risk.EventInfoP', { uuid: visit.uuid, event: visit.at(event.position!)! }));
}

function tellLayer({ push, player }: Context, type: number): void {
  later(() => push('risk.LayerInfoP', { info: journeyOf(player).layerOf(type) }));
}

/**
 * Marks the event as done and counts it. Unless it stays, it is also taken off the map, and the
 * client gets an event of type None for the tile.
 */
function complete(deed: Deed, stays = false): void {
  const { player, push, visit, event } = deed;
  visit.complete(event);
  if (!stays) {
    visit.events.delete(keyOf(event.position!));
    const gone = { type: T.None, position: event.position! };
    later(() => push('risk.EventInfoP', { uuid: visit.uuid, event: gone }));
  }
  later(() => push('risk.LayerProgressP', { riskProgress: visit.progress }));
  player.count(TaskSubType.RiskEventFinish);
}

/** Pays, takes what it brings, and is done. */
function settle(deed: Deed, rewards = happeningOf(deed.event).rewards ?? []): Partial<wire.TriggerEventR> {
  const { player } = deed;
  const { costs } = happeningOf(deed.event);
  const clientCost = costs && player.spend(costs);
  complete(deed);
  const clientReward = player.earn(rewards);
  return { clientReward, ...(clientCost && { clientCost }) };
}

/** True if the player has won. */
function battle(
  { player, push }: Context,
  enemies: readonly gameDef.Hero[],
  name: string,
  rewards: readonly Triple[],
) {
  const card = { playerId: 0, name, level: player.level, avatar: 'head_004_1' };
  const sides = [
    { card: player.card, heroes: teamOf(player) },
    { card, heroes: enemies },
  ] as const;
  // Spoils are earned here and travel inside the battle record, which is why the deeds that fight
  // do not return them again.
  const record = fight(...sides, EBattleType.EBattleTypeRisk);
  const hasWon = record.result === EBattleResult.EBattleResultWin;
  // A battle tells its spoils at its end.
  if (hasWon) record.clientReward = player.earn(rewards);
  later(() => push('battle.SBattleResultP', record));
  return hasWon;
}

/**
 * Battle positions follow the order of the arguments, starting at 1: enemies(4, 5, 8) fills
 * positions 1, 2 and 3.
 */
const enemies = (...heroes: readonly number[]): gameDef.Hero[] =>
  heroes.map((hero, index) => makeHero(heroCode(hero, 3), { battlePos: index + 1 }));

/**
 * A draw costs nothing and keeps the event, so the player can try again. A loss pays the cost and
 * uses the event up without a reward.
 */
function shoot(deed: Deed, opponent: number, hasWon: boolean, isDraw = false) {
  const key = String(opponent);
  if (isDraw) return { key };
  const { costs = [], rewards = [] } = happeningOf(deed.event);
  const clientCost = deed.player.spend(costs);
  complete(deed);
  return { key, clientCost, ...(hasWon && { clientReward: deed.player.earn(rewards) }) };
}

/** What happens when a player chooses to do it. */
const deeds: Record<number, (deed: Deed) => Partial<wire.TriggerEventR>> = {
  [T.Gate](deed) {
    const number = Number(deed.key);
    goTo(deed, number + HARD * deed.type, deed.type);
    return {};
  },
  [T.Creep](deed) {
    const { title, rewards = [] } = happeningOf(deed.event);
    const isStrong = deed.info.id === 2;
    // A lost battle returns before the event is completed, so the robbers stay and can be fought
    // again.
    if (!battle(deed, isStrong ? enemies(4, 5, 8) : enemies(4, 4), title, rewards)) return {};
    deed.player.count(TaskSubType.RiskCreeep);
    complete(deed);
    // A merchant was hidden behind the robbers.
    if (isStrong) {
      // Must follow complete, which empties this tile and would otherwise delete the merchant. The
      // pushes keep that order too: first the tile is cleared, then the new event is shown.
      deed.visit.put('*', deed.event.position!, now() + MYSTICAL);
      tellEvent(deed);
    }
    return {};
  },
  [T.Mine](deed) {
    const { info, player, event } = deed;
    // A captured mine does nothing more, so it cannot enter the list of mines twice.
    if (info.captured) return {};
    // The battle itself pays nothing, because the mine yields over time.
    if (!battle(deed, enemies(13, 19), happeningOf(event).title, [])) return {};
    info.captured = true;
    const uuid = crypto.randomUUID();
    journeyOf(player).mines.push({
      id: event.eventId!,
      captured: true,
      uuid,
      lastGiveDt: now(),
      rewards: [],
    });
    // The mine stays on the map as captured, so the event that is told next still exists.
    complete(deed, true);
    tellEvent(deed);
    return {};
  },
  [T.Fortress](deed) {
    journeyOf(deed.player).isInCave = true;
    // Counts as finished on the first entry only; the entrance stays and can be used again.
    if (!deed.info.clear) complete(deed, true);
    deed.info.clear = true;
    tellLayer(deed, deed.type);
    return {};
  },
  // Choices are numbered from 1, so key "1" takes the first entry of the detail.
  [T.Select]: deed => settle(deed, rewardsAt(deed, Number(deed.key) - 1)),
  [T.Trigger2](deed) {
    const { rewards } = happeningOf(deed.event);
    // Without rewards of its own the event uses the third detail entry, a list indexed by the
    // choice.
    return settle(deed, rewards ?? rewardsAt(deed, 2)[Number(deed.key) - 1]);
  },
  [T.Box](deed) {
    deed.player.count(TaskSubType.RiskCollectItem);
    return settle(deed);
  },
  [T.BoxCreep](deed) {
    const { title, rewards = [] } = happeningOf(deed.event);
    // The battle has paid the rewards already, so this completes the event without settle, which
    // would pay them again.
    if (battle(deed, enemies(12), title, rewards)) complete(deed);
    return {};
  },
  [T.FingerGame](deed) {
    const [own, other] = [Number(deed.key), pick(1, 3)];
    // Each hand beats the next one.
    return shoot(deed, other, other === (own % 3) + 1, other === own);
  },
  [T.GuessSize](deed) {
    const die = pick(1, 6);
    // Choice 1 bets on 4 to 6 and choice 2 on 1 to 3: a 5 wins for key "1".
    return shoot(deed, die, (die > 3 ? 1 : 2) === Number(deed.key));
  },
  [T.Task](deed) {
    const { info, world, player } = deed;
    const task = rowOf(world, 't_risk_task', 1);
    // The first trigger accepts the task, later ones try to hand it in. The info's key holds the
    // player's whole count of beaten robbers, which is compared with the goal.
    if (info.status === RiskTaskStatus.UnGot) {
      Object.assign(info, {
        status: RiskTaskStatus.Got,
        key: player.counts.get(TaskSubType.RiskCreeep) ?? 0,
      });
      tellEvent(deed);
      return {};
    }
    if (info.key < task.progress) throw new Refusal(Refused.unusable);
    return settle(deed, JSON.parse(task.rewards));
  },
  // These need entries of their own: without them the fallback would settle the event and remove
  // the shop on the first visit.
  [T.Shop]: () => ({}),
  [T.MysticalShop]: () => ({}),
  [T.Tavern]: () => ({}),
};
// A maze is entered exactly like a fortress; the deed's type tells which layer to report.
deeds[T.Maze] = deeds[T.Fortress]!;

const rewardsAt = ({ event }: Deed, index: number): any => (happeningOf(event).detail as any[])[index];

function goTo(context: Context, layer: number, type: number): void {
  const journey = journeyOf(context.player);
  if (!layerPlans[layer]) throw new Refusal(Refused.parameter);
  // Has to be known before journey.visit runs below, as the answer decides whether the counter of
  // layers entered is renewed.
  const isNew = !journey.visits.has(layer);
  journey.isInCave = false;
  // Set before the visit is asked for, because journey.visit gets the type and not the layer.
  journey.layers[type] = layer;
  journey.visit(type);
  if (isNew) context.player.counts.set(TaskSubType.RiskLayerNewEnter, journey.reached(0).length);
  tellLayer(context, type);
}

function find(context: Context, position: wire.SPosition, type: number, key = ''): Deed {
  const visit = journeyOf(context.player).visit(type);
  const held = visit.events.get(keyOf(position));
  if (!held) throw new Refusal(Refused.parameter);
  return { ...context, player: context.player, type, visit, event: held.event, info: held.info, key };
}

/** The tasks of people on the way go on by themselves. */
function countTasks(context: Context, type: number): void {
  const visit = journeyOf(context.player).visit(type);
  const done = context.player.counts.get(TaskSubType.RiskCreeep) ?? 0;
  // Only accepted tasks whose stored count is out of date are changed and told, so calling this
  // after every trigger sends no needless pushes.
  for (const { event, info } of visit.events.values())
    if (event.type === T.Task && info.status === RiskTaskStatus.Got && info.key !== done) {
      info.key = done;
      tellEvent(find(context, event.position!, type));
    }
}

function pay(context: Context): wire.SMine[] {
  const journey = journeyOf(context.player);
  // Brings all mines up to date. The callback supplies each mine's interval, limit and output, the
  // output being the first entry of its rewards.
  journey.payMines(id => {
    const { interval, upLimit, rewards } = rowOf(context.world, 't_risk_mine', id);
    return { interval, upLimit, output: JSON.parse(rewards)[0] };
  });
  return journey.mines;
}

/** Two hours of all mines. */
function earnHours({ player, world }: Context): gameDef.SClientReward {
  const outputs = journeyOf(player).mines.map(({ id }) => {
    const { interval, rewards } = rowOf(world, 't_risk_mine', id);
    const [type, code, num] = JSON.parse(rewards)[0];
    return [type, code, Math.floor(REST / interval) * num] as const;
  });
  return player.earn(outputs);
}

/**
 * A copy, so a reply does not change along with the journey's counters.
 */
const countsOf = (player: Player) => ({ ...journeyOf(player).quick });

export const risk: Handlers<'risk'> = {
  GetLayerInfo: ({ type = 0 }, { player }) => ({ info: journeyOf(player).layerOf(type) }),
  GetRiskLayers: ({ type = 0 }, { player }) => ({ list: journeyOf(player).reached(type) }),
  SwitchRisk({ num = 1, type = 0 }, context) {
    goTo(context, num + HARD * type, type);
  },
  Quit({ type = 0 }, context) {
    journeyOf(context.player).isInCave = false;
    tellLayer(context, type);
  },
  Walk({ positions = [], type = 0 }, context) {
    const visit = journeyOf(context.player).visit(type);
    for (const position of positions) visit.seen.add(keyOf(position));
    const last = positions.at(-1);
    // An empty walk leaves the position as it was; a missing coordinate counts as 0.
    if (last) visit.position = { x: last.x ?? 0, y: last.y ?? 0 };
  },
  TriggerEvent({ position = {}, key, type = 0 }, context) {
    const deed = find(context, position, type, key);
    const reply = (deeds[deed.event.type!] ?? settle)(deed);
    // Runs after the deed, which may have beaten robbers. After a gate it looks at the new layer,
    // since the gate has switched it.
    countTasks(context, type);
    return reply;
  },
  Answer({ order = 1, position = {}, type = 0 }, context) {
    const deed = find(context, position, type);
    const ids: number[] = JSON.parse(rowOf(context.world, 't_risk_quora', deed.info.id).questions);
    const question = rowOf(context.world, 't_question', ids[deed.info.count]);
    const rewards: Triple[][] = JSON.parse(question.rewards);
    // Answers are numbered from 1; one without an entry earns nothing but still moves on.
    const clientReward = context.player.earn(rewards[order - 1] ?? []);
    // The count is the index of the current question. With three questions it goes from 0 to 2,
    // and the answer that makes it 3 completes the event.
    if (++deed.info.count < ids.length) tellEvent(deed);
    else complete(deed);
    return { clientReward };
  },
  ShopBuy({ grid, num = 1, position = {}, type = 0 }, context) {
    const deed = find(context, position, type);
    const item = (deed.info.items as wire.SShopItem[]).find(one => one.grid === grid);
    const goods = item && rowOf(context.world, 't_shop', item.id);
    // The item's num is what has been bought so far. With a limit of 5 and 3 bought, 2 more pass
    // and 3 more are refused.
    if (!goods || (item.num ?? 0) + num > JSON.parse(goods.limit)[1]) throw new Refusal(Refused.unusable);
    const clientCost = context.player.spend(JSON.parse(goods.costs), num);
    item.num = (item.num ?? 0) + num;
    tellEvent(deed);
    return { clientCost, clientReward: context.player.earn(JSON.parse(goods.reward), num) };
  },
  GetLayerProgress: ({ type = 0 }, { player }) => ({ riskProgress: journeyOf(player).visit(type).progress }),
  GetProgressReward({ uuid, type = 0 }, { player, world }) {
    const journey = journeyOf(player);
    // A uuid can name any visit of the journey, also on a layer the player has left; without one
    // the current visit counts.
    const visit = uuid ? [...journey.visits.values()].find(one => one.uuid === uuid) : journey.visit(type);
    if (!visit || visit.isGot || visit.percent < 100) throw new Refusal(Refused.unusable);
    // Set before the progress is read for the reply, which thus comes from the visit after the
    // claim.
    visit.isGot = true;
    const { rewards } = rowOf(world, 't_risk_layer', visit.layer);
    return { riskProgress: visit.progress, clientReward: player.earn(JSON.parse(rewards)) };
  },
  GetMineInfo: (_body, context) => ({ infos: pay(context) }),
  GetMineRewards(_body, context) {
    const { player } = context;
    // The mines are paid up to now before their stores are collected; below, the stores are
    // emptied and their time restarts. Doing it the other way round would lose the output since
    // the last payment.
    const triples = pay(context).flatMap(({ rewards }) =>
      rewards.map(({ type = 0, code = 0, num = 0 }): Triple => [type, code, num]),
    );
    const journey = journeyOf(player);
    journey.mines = journey.mines.map(mine => ({ ...mine, lastGiveDt: now(), rewards: [] }));
    if (triples.length) player.count(TaskSubType.ReceiveRiksMineRewards);
    return { infos: journey.mines, clientReward: player.earn(triples) };
  },
  GetQuickBattleInfo: (_body, { player }) => ({ info: countsOf(player) }),
  QuickBattle(_body, context) {
    const { quick } = journeyOf(context.player);
    if (!quick.count) throw new Refusal(Refused.unusable);
    // Uses up one quick battle for the two hours of output; the reply's counts are copied after
    // this.
    quick.count--;
    return { info: countsOf(context.player), clientReward: earnHours(context) };
  },
  BuyQuickBattleTimes({ num = 1 }, { player }) {
    const { quick } = journeyOf(player);
    const clientCost = player.spend([[1, 1, 20 * (quick.buyCount + 1)]]);
    quick.count += num;
    quick.buyCount += num;
    return { info: countsOf(player), clientCost };
  },
  GetRiskMapInfo: (_body, { player }) => ({ mapList: journeyOf(player).maps }),
  OpenRiskMap({ uuid }, { player }) {
    const journey = journeyOf(player);
    if (!journey.maps.some(map => map.uuid === uuid)) throw new Refusal(Refused.parameter);
    // The map is removed before it pays, so each uuid can be opened once.
    journey.maps = journey.maps.filter(map => map.uuid !== uuid);
    return {
      rewardCode: 1,
      clientReward: player.earn([
        [1, 1, 66],
        [1, 2, 12_000],
      ]),
    };
  },
};
