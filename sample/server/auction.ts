import type { Triple } from '../../src/data/tables.ts';
import { AuctionItemStatus as Status, ZoneAuctionInfoPType as Kind } from '../../src/data/enums/activity.ts';
import { EActivityType } from '../../src/data/enums/EActivityType.ts';
import { PushRewardSource } from '../../src/data/enums/social.ts';
import { contentOf, refuse, rowWith, type Rules } from './activityRules.ts';
import type { Context } from './handlers.ts';
import { everybody } from './neighbours.ts';
import { type Player } from './World.ts';
import { midnightOf, now, today } from './days.ts';

// The auction of the zone: everybody bids for the same things, the town as well.

/** Seconds without a higher bid after which a thing is sold. */
const PATIENCE = 90;
/** Seconds of a day after which everything is open. */
const OPENS = 12 * 3600;
/** How likely it is that somebody of the town bids when time goes on. */
const EAGERNESS = 0.15;

interface Bidder {
  playerId: number;
  username: string;
  serverId: number;
}

interface Item {
  confId: number;
  diamonds: number;
  status: number;
  accountDt: number;
  buyerInfo: Partial<Bidder>;
  players: number[];
}
/** What the leader has paid. */
const paid = new WeakMap<Item, number>();

/** What is due to players, until they can be told. */
const due: { playerId: number; rewardSource: number; reward: Triple }[] = [];

const offers = (): any[] => contentOf(EActivityType.ZoneAuction)[1];
const fresh = (): Item[] =>
  offers().map(([confId, , , [diamonds]]) => ({
    confId,
    diamonds,
    status: Status.Bidding,
    accountDt: 0,
    buyerInfo: {},
    players: [],
  }));

let items: Item[] = [];
let day = 0;
const record = { bidRecords: [] as object[], buyRecords: [] as object[] };

/** Every day has its own; what is still bidden for is sold first. */
const stateOf = () => {
  if (day !== today()) {
    for (const item of items) if (item.status === Status.Bidding && item.accountDt) close(item);
    [day, items] = [today(), fresh()];
  }
  return { items, record };
};

const note = (list: object[], { confId }: Item, { username }: Partial<Bidder>) => {
  list.unshift({ itemId: confId, username, timestamp: now() });
  list.length = Math.min(list.length, 12);
};

function close(item: Item): void {
  const [, , [reward]] = rowWith(offers(), item.confId);
  const { playerId = 0 } = item.buyerInfo;
  item.status = Status.Bid;
  note(record.buyRecords, item, item.buyerInfo);
  due.push({ playerId, rewardSource: PushRewardSource.ZoneAuctionBid, reward });
}

/** The one who led before gets the diamonds back; the next bid has to be higher. */
function lead(item: Item, bidder: Bidder, diamonds: number): void {
  const [, , , [, step]] = rowWith(offers(), item.confId);
  const { playerId } = item.buyerInfo;
  if (playerId)
    due.push({
      playerId,
      rewardSource: PushRewardSource.ZoneAuctionCostReturn,
      reward: [1, 1, paid.get(item)!],
    });
  Object.assign(item, {
    buyerInfo: bidder,
    diamonds: diamonds + step,
    accountDt: now() + PATIENCE,
  });
  paid.set(item, diamonds);
  if (!item.players.includes(bidder.playerId)) item.players.push(bidder.playerId);
}

const isOpen = (): boolean => now() - midnightOf(today()) >= OPENS;

/** Time goes on: things are sold, and the town bids. */
export function goOnBidding(): void {
  for (const item of stateOf().items)
    if (item.status === Status.Bidding && item.accountDt && item.accountDt <= now()) close(item);
  if (!isOpen()) return;
  const open = items.filter(({ status }) => status === Status.Bidding);
  const item = open[Math.floor(Math.random() * open.length)];
  const card = everybody[Math.floor(Math.random() * everybody.length)]!;
  const [, , , [, , onePrice]] = item ? rowWith(offers(), item.confId) : [0, 0, 0, [0, 0, 0]];
  if (!item || item.diamonds > onePrice * 0.7 || Math.random() > EAGERNESS) return;
  lead(item, { playerId: card.playerId!, username: card.name!, serverId: 1 }, item.diamonds);
  note(record.bidRecords, item, item.buyerInfo);
}

/** Hands out what a player has won or gets back. */
export function payBidder({ player, push }: Context): void {
  for (const entry of due.filter(({ playerId }) => playerId === player.id)) {
    due.splice(due.indexOf(entry), 1);
    const { rewardSource, reward } = entry;
    push('playerInfo.PushRewardP', { rewardSource, clientReward: player.earn([reward]) });
  }
}

const cardOf = ({ id, name, serverId }: Player): Bidder => ({ playerId: id, username: name, serverId });

export const auctionRules: Rules = {
  isLive: true,
  state: stateOf,
  wrap: state => ({ type: Kind.Bidding, info: state }),
  costs: (_visit, { num }) => [[1, 1, num]],
  take({ player }, { id, num }) {
    const item = items.find(({ confId }) => confId === id) ?? refuse();
    const [, , [reward], [, , onePrice]] = rowWith(offers(), id);
    if (!isOpen() || item.status !== Status.Bidding || (num !== item.diamonds && num !== onePrice)) refuse();
    if (num !== onePrice && item.buyerInfo.playerId === player.id) refuse();
    lead(item, cardOf(player), num);
    const isBought = num === onePrice;
    note(isBought ? record.buyRecords : record.bidRecords, item, item.buyerInfo);
    if (!isBought) return [];
    item.status = Status.Bid;
    return [reward];
  },
};
