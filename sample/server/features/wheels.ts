/*
 * Two prize wheels that share the eight slots but keep their state apart. The wishing wheel marks
 * a won cell with a time, so a cell can be won once per filling. The other draws from eight pools,
 * once or ten times a turn, and remembers the pools already hit. In both, a refill or a turn takes
 * its price before the wheel changes.
 */
import { EActivityType as A } from '../../../src/data/enums/EActivityType.ts';
import type { activity, luckyTurntable } from '../../../src/gen/messages.ts';
import { contentOf } from '../activityRules.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { DAY, midnightOf, now, today } from '../days.ts';
import { perDay } from '../life.ts';

const SLOTS = [1, 2, 3, 4, 5, 6, 7, 8];
const pick = <T>(things: readonly T[]): T => things[Math.floor(Math.random() * things.length)]!;

// ---- The wishing wheel: what was won stays grey until it is filled anew.

const filled = () => ({
  itemList: [...SLOTS]
    .sort(() => Math.random() - 0.5)
    .map((itemCode, index) => ({ code: index + 1, itemCode, dt: 0 })),
  nAutoRefreshDt: midnightOf(today() + 1),
});

/**
 * A new table has one refill without cost, counted in times. In a cell, code is the place on the
 * wheel and itemCode the row in the pool table, mixed anew at a filling.
 */
const tableOf = perDay((): luckyTurntable.SLuckyTurntable => ({ ...filled(), times: 1 }));

const cellOf = (world: { tables: any }, name: string) => JSON.parse(world.tables.t_const[name].constValue);

export const luckyTable: Handlers<'luckyTurntable'> = {
  GetLuckyTurntable: (_body, { player }) => ({ info: tableOf(player) }),
  Refresh(_body, { player, world }) {
    const table = tableOf(player);
    const { times = 0 } = table;
    // With times at 1 nothing is paid and it falls to 0; from then on the price is due and times
    // stays 0.
    const clientCost = player.spend(times ? [] : cellOf(world, 'LuckyTurntableRefreshCosts'));
    const info = Object.assign(table, filled(), { times: Math.max(0, times - 1) });
    return { info, clientCost };
  },
  Turn(_body, { player, world }) {
    const table = tableOf(player);
    const left = table.itemList.filter(({ dt }) => !dt);
    if (!left.length) throw new Refusal(Refused.condition);
    const clientCost = player.spend(cellOf(world, 'LuckyTurntableCosts'));
    const won = pick(left);
    // This is the cell in the table itself, so the mark keeps it out of later draws and also shows
    // in the copy sent back.
    won.dt = now();
    const { rewards } = world.tables.t_lucky_turntable_pool![won.itemCode!]!;
    return {
      info: { ...table, resultCode: table.itemList.indexOf(won) + 1 },
      clientCost,
      clientReward: player.earn(JSON.parse(rewards as string)),
    };
  },
};

// ---- The wheel over eight pools

const wheels = new WeakMap<Player, activity.LuckyRotateInfo>();

/**
 * Pairs of pool and prize number as text, the prize being 1 or 2: [[1,2],[2,1]] and so on up to
 * pool 8.
 */
const drawn = () => JSON.stringify(SLOTS.map(pool => [pool, 1 + Math.floor(Math.random() * 2)]));

function wheelOf(player: Player): activity.LuckyRotateInfo {
  let wheel = wheels.get(player);
  if (!wheel)
    wheels.set(
      player,
      (wheel = {
        cFreeRefreshTimes: 1,
        nFreeRefreshDt: 0,
        targeted: [],
        itemList: drawn(),
        code: A.LuckyRotate,
      }),
    );
  // The free refill comes back when the wheel is next looked at after its time. A time of 0 means
  // that none is pending.
  if (wheel.nFreeRefreshDt && wheel.nFreeRefreshDt <= now())
    Object.assign(wheel, { cFreeRefreshTimes: 1, nFreeRefreshDt: 0 });
  return wheel;
}

export const luckyRotate: Handlers<'activity'> = {
  GetLuckyRotateInfo: (_body, { player }) => ({ info: wheelOf(player) }),
  LuckyRotateRefresh(_body, { player }) {
    const wheel = wheelOf(player);
    const isFree = Boolean(wheel.cFreeRefreshTimes);
    // A paid refill leaves the waiting time as it was; a free one starts it at half a DAY.
    const clientCost = player.spend(isFree ? [] : contentOf(A.LuckyRotate)[1][1]);
    const info = {
      ...wheel,
      targeted: [],
      itemList: drawn(),
      cFreeRefreshTimes: 0,
      nFreeRefreshDt: isFree ? now() + DAY / 2 : wheel.nFreeRefreshDt!,
    };
    wheels.set(player, info);
    return { info, clientCost };
  },
  LuckyRotateRotate({ index = 1 }, { player }) {
    const wheel = wheelOf(player);
    const [costs, , pools] = contentOf(A.LuckyRotate);
    const clientCost = player.spend(costs[index - 1]);
    // A pool whose second cell is set stays open after a hit; the others drop out once they are in
    // targeted.
    const open = SLOTS.filter(pool => pools[pool - 1][1] || !wheel.targeted.includes(pool));
    const poolCodes = Array.from({ length: index === 1 ? 1 : 10 }, () => pick(open));
    // An entry [3,2] leads to the second prize of the third pool.
    const items = new Map<number, number>(JSON.parse(wheel.itemList as string));
    const clientReward = player.earn(poolCodes.flatMap(pool => pools[pool - 1][3][items.get(pool)! - 1][1]));
    const info = { ...wheel, targeted: [...new Set([...wheel.targeted, ...poolCodes])] };
    wheels.set(player, info);
    return { info, clientCost, clientReward, poolCodes, showRewards: clientReward.rewards };
  },
};
