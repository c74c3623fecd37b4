/*
 * Sells touches of the golden hand for rewards. One request reads the player's counters from
 * chestOf; the other takes payment, moves those counters, reports the touches to player.count and
 * pays out by player level. Prices and rewards both come from world tables.
 */
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { touchGoldHand } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused } from '../World.ts';
import { perDay } from '../life.ts';

const FREE = 3;
const chestOf = perDay((): Required<touchGoldHand.TouchGoldHandInfo> => ({ freeTimes: FREE, hBuyTimes: 0 }));

export const gold: Handlers<'touchGoldHand'> = {
  GetTouchGoldHandInfo: (_body, { player }) => ({ info: chestOf(player) }),
  TouchGold({ times = 1 }, { player, world }) {
    if (times !== 1 && times !== 10) throw new Refusal(Refused.parameter);
    const info = chestOf(player);
    // Only a single touch can be free. A batch of ten is paid in full even while free touches
    // remain.
    const isFree = times === 1 && info.freeTimes > 0;
    const prices = Object.values(world.tables.t_public_buy_cost!).filter(
      ({ type }) => type === MODULE.TouchGoldHand,
    );
    // The row follows the paid touches so far and stops at the last one: with 4 rows, 0 picks the
    // first and 9 picks the fourth. One row prices the whole batch.
    const price = prices[Math.min(info.hBuyTimes, prices.length - 1)]!;
    const clientCost = player.spend(isFree ? [] : JSON.parse(price.costs as string), times);
    if (isFree) info.freeTimes--;
    else info.hBuyTimes += times;
    // The first row whose upper level limit reaches the player wins, so the rows must stand in
    // ascending order.
    const row = Object.values(world.tables.t_touchGoldHand_rewards!).find(
      ({ levelLimit }) => player.level <= JSON.parse(levelLimit as string)[1],
    )!;
    player.count(TaskSubType.TouchGoldHand, times);
    return { clientReward: player.earn(JSON.parse(row.rewards as string), times), clientCost };
  },
};
