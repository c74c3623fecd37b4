import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { FishingActivityOper } from '../../data/enums/activity.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Triple } from '../../data/tables.ts';
import type { gameDef } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';

export const code = EActivityType.ZoneFishing;

/** An item, and how many of it. */
export type Catch = [item: number, count: number];

type Gear = [code: number, price: Triple[], ...more: number[]];

/** What the activity offers. Gear stands in the order of its levels, from 1. */
export type PondContent = [
  rods: Gear[],
  baits: Gear[],
  /** The third element is how many fish it holds. */
  creels: Gear[],
  /** The item that stands for a fish. */
  fish: [fish: number, item: number][],
  unused: unknown,
  snatchPrice: Triple[],
  unused: unknown,
  mostSnatches: number,
];

export interface Angler {
  creel: Catch[];
  curRodCode: number;
  curBaitCode: number;
  curCreelCode: number;
  /** 0 while nobody fishes. */
  fishingDt: number;
  snatchTimes: number;
  buyCount: number;
  snatchList: [playerId: number, name: string, serverId: number][];
  battleRecord: gameDef.BattleRecord[];
  revengeList: { baseInfo: gameDef.BaseInfo; creel: Catch[] }[];
}

export interface Pond {
  playerInfo: Angler;
  fishingRecords: { fishCode: number; rodCode: number; name: string }[];
}

export type FishingActivity = ActivityVO<PondContent, Pond>;

const beginner: Angler = {
  creel: [],
  curRodCode: 0,
  curBaitCode: 0,
  curCreelCode: 0,
  fishingDt: 0,
  snatchTimes: 0,
  buyCount: 0,
  snatchList: [],
  battleRecord: [],
  revengeList: [],
};

/** The player, as far as the server has told. */
export const anglerOf = (data: FishingActivity['data'] | undefined): Angler => ({
  ...beginner,
  ...data?.playerInfo,
});

/** 0 for a creel that the offers don't know. */
export const capacityOf = ({ content: [, , creels], data }: FishingActivity): number =>
  creels[anglerOf(data).curCreelCode - 1]?.[2] ?? 0;

export const countOf = (creel: readonly Catch[]): number => creel.reduce((sum, [, count]) => sum + count, 0);

/** The item by which a fish is known; 0 if there is none. */
export const itemOfFish = ([, , , fish]: PondContent, fishCode: number | undefined): number =>
  fish.findLast(([known]) => known === fishCode)?.[1] ?? 0;

/** How full the creel looks: its animations are numbered from 1. */
export function fillOf(count: number, capacity: number): 1 | 2 | 3 {
  if (count < Math.floor(capacity / 3)) return 1;
  return count < Math.floor((capacity * 2) / 3) ? 2 : 3;
}

/** Sells chances to take fish from others. */
export function offerSnatches({ content, data }: FishingActivity, bought?: () => void): void {
  const [, , , , , price, , most] = content;
  if (!GameMVC.backpackPy.checkEnough(price)) return tell('您的货币不足');
  const { buyCount, snatchTimes } = anglerOf(data);
  facade().showSubView('CommonMediator', 'BUY_TIMES', {
    moduleId: MODULE.Activity + code,
    hasBuyNum: buyCount,
    curNum: snatchTimes,
    maxNum: most,
    maxBuyNum: most,
    tips: '购买一次抢夺次数？',
    buyCB: async (num: number) => {
      const { events } = GameMVC.activityPy;
      if (await events.FishingOperation({ code, type: FishingActivityOper.BuySnatch, num })) bought?.();
    },
  });
}
