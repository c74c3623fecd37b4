import { GameMVC } from '../../app/GameMVC.ts';
import type { TimeWindow } from '../../data/calendar.ts';
import { Utils } from '../../app/Utils.ts';
import { AuctionItemStatus } from '../../data/enums/activity.ts';
import type { Triple } from '../../data/tables.ts';
import { readList } from '../../engine/json.ts';
import type { ActivityVO } from '../ActivityVO.ts';

/** Who leads, or has bought. */
interface Bidder {
  playerId?: number;
  username?: string;
  serverId?: number;
}

/** Something that is sold today. */
export interface Lot {
  id: number;
  rewards: readonly Triple[];
  isRare: boolean;
  priority: number;
  status: AuctionItemStatus;
  /** What a bid offers, and what ends the bidding at once. */
  price: number;
  onePrice: number;
  /** Server seconds at which it is settled; 0 while nobody has bid. */
  endDt: number;
  leader: Bidder;
  /** The player has bid for it. */
  hasBid: boolean;
}

type Offer = [
  id: number,
  bidTime: number,
  rewards: Triple[],
  prices: [begin: number, step: number, one: number],
  group: number,
  priority: number,
];

export interface Item {
  confId: number;
  diamonds: number;
  status: AuctionItemStatus;
  accountDt: number;
  buyerInfo: Bidder;
  /** Who has bid. Nobody is an empty object. */
  players: number[] | object;
}

interface Deal {
  itemId: number;
  username: string;
  timestamp: number;
}

export interface AuctionState {
  items: Item[];
  record?: { bidRecords?: Deal[]; buyRecords?: Deal[] };
}

export type AuctionActivity = ActivityVO<[[window: TimeWindow], Offer[]], AuctionState>;

/** What is open comes first, then what the player has bid for, then what is rare. */
export function lotsOf(activity: AuctionActivity): Lot[] {
  const items = readList<Item>(activity.data.items);
  return activity.content[1]
    .flatMap(([id, , rewards, [, , onePrice], group, priority]): Lot[] => {
      const item = items.find(({ confId }) => confId === id);
      if (!item) return [];
      const { diamonds: price, status, accountDt: endDt, buyerInfo: leader = {}, players } = item;
      const hasBid =
        status === AuctionItemStatus.Bidding &&
        readList<number>(players).some(player => GameMVC.loginPy.isSelf(player));
      return [{ id, rewards, isRare: group > 0, priority, status, price, onePrice, endDt, leader, hasBid }];
    })
    .sort(
      (a, b) =>
        a.status - b.status ||
        Number(b.hasBid) - Number(a.hasBid) ||
        Number(b.isRare) - Number(a.isRare) ||
        a.priority - b.priority ||
        a.id - b.id,
    );
}

/** Bids and purchases of the whole zone, the newest first, with what they were for. */
export function dealsOf({ content, data }: AuctionActivity, kind: 'bidRecords' | 'buyRecords') {
  return readList<Deal>(data.record?.[kind])
    .map(({ itemId, username, timestamp }) => ({
      name: username,
      reward: content[1].find(([id]) => id === itemId)?.[2][0],
      dt: timestamp,
    }))
    .sort((a, b) => b.dt - a.dt);
}

/** When bids are taken. */
export const openingOf = ({ content }: AuctionActivity): TimeWindow => content[0][0];

export const isBiddingOpen = (activity: AuctionActivity): boolean =>
  Utils.TimerManager.checkIsOpen_FormatA(openingOf(activity)).isOpen;
