/*
 * Tells for each activity type what the page shows, what a claim costs and gives, and what a
 * purchase delivers. Small factories build the rules that several activities share, and the table
 * at the end adds the special ones. Progress lives in the visit's `deeds`: `taken` holds claimed
 * rewards, `bought` counts purchases, and `days` is a plain number that each rule uses in its own
 * way. The rows of `content` are read by position, so the column order noted above a rule must
 * match its data.
 */
import type { Triple } from '../../src/data/tables.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { TriggerGiftsTriggerType } from '../../src/data/enums/activity.ts';
import { TaskSubType } from '../../src/data/enums/task.ts';
import {
  count,
  cycleOf,
  listOf,
  once,
  paid,
  refuse,
  renewed,
  rowWith,
  type Rules,
  type Visit,
} from './activityRules.ts';
import { amounts as amountsOfDay } from '../tables/offers.ts';
import { stallGoods } from '../tables/stall.ts';
import { DAY, dayOf, now } from './days.ts';
import type { Player } from './World.ts';

// The rules of what is sold, exchanged, and given for recharging.

const cycleToday = (visit: Visit): number => cycleOf(visit, visit.day);
/**
 * Cycles are numbered from 1, hence the minus one; the second field of a cycle holds its rows.
 */
const rowsOfCycle = (visit: Visit): any[] => visit.content[1][cycleToday(visit) - 1][1];

/** [id, amount, rewards] */
const amounts = (recharged: (visit: Visit) => number, renew: Rules['renew'] = renewed.inCycles): Rules => ({
  isTyped: true,
  renew,
  // The same `recharged` feeds the page and the check in `take`, so the amount shown is the one
  // that decides.
  state: visit => ({
    amount: recharged(visit),
    targeted: JSON.stringify([...visit.deeds.taken]),
    curCycle: cycleToday(visit),
    curDay: visit.day,
  }),
  take(visit, { id }) {
    const [, amount, rewards] = rowWith(rowsOfCycle(visit), id);
    // `once` gets the row's id and whether its amount is reached: with 300 recharged, a row for
    // 300 passes and one for 500 doesn't.
    once(visit, id, recharged(visit) >= amount);
    return rewards;
  },
});

/** [id, rewards, costs, limit] */
const exchanges: Rules = {
  isTyped: true,
  renew: renewed.inCycles,
  state: visit => ({ targeted: listOf(visit.deeds.bought), curCycle: cycleToday(visit) }),
  // Prices in the row are for one piece: a cost of 5 with `num` 3 becomes 15. `take` multiplies
  // the rewards by the same `num`.
  costs: (visit, { id, num }) =>
    rowWith(rowsOfCycle(visit), id)[2].map(([type, code, cost]: number[]) => [type, code, cost! * num]),
  take(visit, { id, num }) {
    const [, rewards, , limit] = rowWith(rowsOfCycle(visit), id);
    // The limit covers earlier purchases and this one together. With 3 bought and a limit of 5,
    // two more pass and three are refused, before anything is counted.
    if ((visit.deeds.bought.get(id) ?? 0) + num > limit) refuse();
    count(visit.deeds.bought, id, num);
    return rewards.map(([type, code, each]: number[]) => [type, code, each! * num]);
  },
};

/** [id, days, rewards] */
const logins = (daysOf: (visit: Visit) => number): Rules => ({
  state: visit => ({
    key: daysOf(visit),
    curCycle: cycleToday(visit),
    targeted: [...visit.deeds.taken].map(id => ({ id, num: 1 })),
  }),
  // The day count comes from the caller: the day of the activity for one, the player's own
  // `daysHere` for another.
  take(visit, { id }) {
    const [, days, rewards] = rowWith(rowsOfCycle(visit), id);
    once(visit, id, daysOf(visit) >= days);
    return rewards;
  },
});

/** [goods, rewards, limit] */
const packs: Rules = {
  isTyped: true,
  renew: renewed.inCycles,
  state: visit => ({ targeted: listOf(visit.deeds.bought), curCycle: cycleToday(visit) }),
  // Bought packs are counted under their goods number, which is also the first column of the row.
  sell(visit, goods) {
    count(visit.deeds.bought, goods);
    return rowWith(rowsOfCycle(visit), goods)[1];
  },
};

/**
 * Here `content` is the list of rows itself, without cycles; `renew` alone sets the period.
 */
const packsOfCalendar = (renew: Rules['renew']): Rules => ({
  isTyped: true,
  renew,
  state: ({ deeds }) => ({ targeted: listOf(deeds.bought) }),
  sell({ deeds, content }, goods) {
    count(deeds.bought, goods);
    return rowWith(content, goods)[1];
  },
});

/** Rows that are sold by their own number, which the order names. */
const sellRow =
  (rowsOf: (visit: Visit) => any[], at: { id: number; rewards: number }): NonNullable<Rules['sell']> =>
  (visit, _goods, order) => {
    // The order is turned into a number before it is compared. The row is looked up before the
    // count, so an unknown order is refused without leaving a trace.
    const row = rowsOf(visit).find(one => one[at.id] === Number(order)) ?? refuse();
    count(visit.deeds.bought, Number(order));
    return row[at.rewards];
  };

/** [day, id, goods, rewards] */
const packOfDay: Rules = {
  // Purchases are stored under the id in column 1, not under the day in column 0.
  state: ({ deeds, day }) => ({ day, key: 1, targeted: listOf(deeds.bought) }),
  sell: sellRow(({ content }) => content, { id: 1, rewards: 3 }),
};

const { total, today: paidToday } = paid;

/** Levels for which gifts are offered. */
const milestones = [1, 5, 10, 20, 30];

/** Gifts are named by what unlocked them. */
const giftsOf = ({ player, deeds }: Visit) =>
  milestones
    .filter(level => level <= player.level)
    .map(level => ({
      code: 1,
      uuid: level,
      triggerDt: player.created,
      triggerType: TriggerGiftsTriggerType.TeamLevelUp,
      triggerKey: level,
      buyDt: deeds.bought.get(level) && now(),
    }));

/**
 * Added to the time the player was created, so the sale ends at a moment of its own for each
 * player.
 */
const SALE = 3 * DAY;

/** What others have devoted before. */
const CROWD = 700;
/**
 * For this activity `deeds.days` holds points, not days; `devote` is what adds to them.
 */
const devoted = ({ deeds }: Visit): number => deeds.days;
export const devote = ({ deeds }: Visit, num: number): void => void (deeds.days += num);

/** There are gift bags up to this VIP level. */
const bagLevel = ({ vipLevel }: Player): number => Math.min(vipLevel, 5);

const goodsWith = (id: number) => stallGoods.find(goods => goods.id === id) ?? refuse();

/**
 * Derived from the purchases on each call, so there is no second number to keep in step. Three of
 * the first and one of the second give 50.
 */
const blessed = ({ deeds: { bought } }: Visit): number =>
  10 * (bought.get(1) ?? 0) + 20 * (bought.get(2) ?? 0);

/**
 * An activity type that isn't listed gives undefined, which the type `Partial` makes callers
 * handle. Variants are made by spreading a shared rule and replacing single fields.
 */
export const offerRules: Partial<Record<number, Rules>> = {
  [A.SecondOpenServerRecharge]: amounts(({ player }) => total(player)),
  [A.ThirdOpenServerRecharge]: amounts(({ player }) => total(player)),
  [A.FourthOpenServerRecharge]: amounts(({ player }) => paidToday(player), renewed.daily),
  [A.QqzoneOpenServerRecharge]: amounts(({ player }) => total(player)),
  [A.SeventhOpenServerRecharge]: amounts(({ player }) => total(player)),
  [A.FifthOpenServerRecharge]: amounts(({ player }) => paidToday(player), renewed.daily),
  [A.SingleRecharge]: {
    isTyped: true,
    // Amounts are matched by position: the first id of the day belongs to the first entry of
    // `amountsOfDay`, so both lists must keep the same order. A payment counts if it was made
    // today at exactly that price.
    state: ({ player, deeds, content, day }) => ({
      day,
      rechargeInfo: rowWith(content, day)[1].map(([id]: number[], index: number) => ({
        id,
        num: player.payments.filter(
          ({ dt, price }) => dayOf(dt) === dayOf(now()) && price === amountsOfDay[index],
        ).length,
      })),
      targetedInfo: [...deeds.taken].map(id => ({ id, num: 1 })),
    }),
    take(visit, { id }) {
      const [, , rewards] = rowWith(rowWith(visit.content, visit.day)[1], id);
      once(visit, id, true);
      return rewards;
    },
  },
  [A.DiamondRebate]: {
    state({ player, content }) {
      const spent = player.counts.get(TaskSubType.ActivityConsumeDiamond) ?? 0;
      // Takes the last step that is reached, so the rows must rise. With steps at 100, 400 and
      // 1000, somebody who spent 500 gets the rate of 400; below 100 the rate is 0.
      const rate = content.findLast(([from]: number[]) => from! <= spent)?.[2] ?? 0;
      return { total: spent, rebate: Math.floor(spent * rate) };
    },
  },
  [A.ItemGifts]: exchanges,
  [A.NewItemGifts]: exchanges,
  [A.NewNewItemGifts]: exchanges,
  [A.SecondExchangeGifts]: exchanges,
  [A.DailyLogin]: { ...logins(({ day }) => day), isTyped: true },
  [A.DailyLoginWeal]: logins(({ player }) => player.daysHere),
  [A.NewYear2020ItemGift]: exchanges,
  [A.NewYear2020ItemGift1]: exchanges,
  [A.NewYear2020Recharge]: packs,
  [A.SF2020Recharge]: packs,
  [A.SF2020JuBaoPen]: amounts(({ player }) => total(player)),
  [A.CollectWords]: { ...exchanges, isTyped: false },
  [A.DiscountGiftBagDaily]: { ...packs, renew: renewed.daily },
  [A.WeekGift]: packsOfCalendar(renewed.weekly),
  [A.MonthGift]: packsOfCalendar(renewed.monthly),
  [A.DiamondGifts]: exchanges,
  [A.SecondDiamondGifts]: exchanges,
  [A.ThirdDiamondGifts]: exchanges,
  [A.AwakenGiftBag]: packs,
  [A.OneYuanGifts]: packOfDay,
  [A.SixtyEightYuanGifts]: packOfDay,
  [A.SecondDailyGifts]: packOfDay,
  [A.NewOneYuanGifts]: {
    ...packOfDay,
    // The first of its contents.
    sell: (visit, goods, order) => (packOfDay.sell!(visit, goods, order) as any)[0][0],
  },
  [A.DailyLuxuryGifts]: {
    isTyped: true,
    // Purchases and claims are merged into one list for the page, a claim counting as 1.
    state: ({ player, deeds, day }) => ({
      day,
      key: paidToday(player),
      targeted: [...listOf(deeds.bought), ...[...deeds.taken].map(id => ({ id, num: 1 }))],
    }),
    take(visit, { id }) {
      const [, , amount, rewards, isPack] =
        visit.content.find((row: any[]) => row[0] === visit.day && row[1] === id) ?? refuse();
      // A pack can be claimed here only if its amount is 0; packs with a price come through
      // `sell`. For other rows today's payments must reach the amount.
      once(visit, id, isPack ? amount === 0 : paidToday(visit.player) >= amount);
      return rewards;
    },
    sell: sellRow(({ content }) => content, { id: 1, rewards: 3 }),
  },
  [A.OtherDiamondGifts]: {
    state: ({ player, deeds, day }) => ({
      day: Math.min(day, 7),
      amounts: total(player),
      giftTargeted: JSON.stringify([...deeds.bought]),
    }),
    costs: ({ content }, { id }) => rowWith(content, id)[4],
    // Two conditions apart from the price: enough recharged in total, and fewer purchases than the
    // limit. A limit of 2 lets the second through and refuses the third.
    take({ player, deeds, content }, { id }) {
      const [, , , recharge, , limit, rewards] = rowWith(content, id);
      if (total(player) < recharge || (deeds.bought.get(id) ?? 0) >= limit) refuse();
      count(deeds.bought, id);
      return rewards;
    },
  },
  [A.WishGifts]: {
    // Sold rows are recorded in `bought` and claimed ones in `taken`, so equal ids in the two
    // parts of `content` don't collide.
    state: ({ player, deeds }) => ({
      amounts: total(player),
      giftTargeted: [...deeds.bought],
      rechargeTargeted: [...deeds.taken],
    }),
    take(visit, { id }) {
      const [amount, rewards] = rowWith(visit.content[1], id);
      once(visit, id, total(visit.player) >= amount);
      return rewards;
    },
    sell: sellRow(({ content }) => content[0], { id: 0, rewards: 2 }),
  },
  [A.TriggerGifts]: {
    isTyped: true,
    push: 'activity.TriggerGiftNewP',
    // At level 12 the gifts are those of levels 1, 5 and 10. `buyDt` stays undefined until a gift
    // is bought.
    state: visit => ({ gifts: JSON.stringify(giftsOf(visit)) }),
    sell({ deeds, content }, goods, order) {
      // The order carries the gift's uuid, which is the level; the goods number only picks the
      // contents. Counting by goods would leave `buyDt` unset, because `giftsOf` looks up levels.
      count(deeds.bought, Number(order));
      return content[0].find((row: any[]) => row[1] === goods)[2];
    },
  },
  [A.BasicHeroGifts]: {
    state: ({ deeds }) => ({ gifts: [{ code: 1, uuid: 1, buyDt: deeds.bought.get(1) && now() }] }),
    sell({ deeds, content }) {
      count(deeds.bought, 1);
      return content[0][0][2];
    },
  },
  [A.SecondLevelReward]: {
    state({ player, deeds, content }) {
      const open = (part: number) =>
        content[part]
          .filter(([, level]: number[]) => level! <= player.level)
          .map(([id]: number[]) => [id, player.created + SALE]);
      // Both parts of `content` record their sales in the same map, so the page gets one list for
      // both.
      const sold = [...deeds.bought];
      return {
        diamondTargeted: sold,
        rechargeTargeted: sold,
        diamondGifts: open(0),
        rechargeGifts: open(1),
      };
    },
    costs: ({ content }, { num }) => rowWith(content[0], num)[2],
    take({ player, deeds, content }, { num }) {
      const [, level, , rewards] = rowWith(content[0], num);
      // `num` is the row's id here, not an amount; each row can be taken once.
      if (player.level < level || deeds.bought.has(num)) refuse();
      count(deeds.bought, num);
      return rewards;
    },
    sell: sellRow(({ content }) => content[1], { id: 0, rewards: 3 }),
  },
  // The zone's chests are told by `num`.
  [A.ZoneDevoteGoods]: {
    // Zone chests are stored with a minus sign, so a personal chest at 500 and a zone chest at 500
    // remain two entries in one set. The page gets them apart, with the sign removed.
    state: visit => ({
      grade: devoted(visit),
      totalGrade: CROWD + devoted(visit),
      targeted: [...visit.deeds.taken].filter(at => at > 0),
      zoneTargeted: [...visit.deeds.taken].filter(at => at < 0).map(at => -at),
    }),
    take(visit, { id, num }) {
      const [at, rewards] = rowWith(visit.content[num], id);
      const isZone = num === 2;
      // The threshold itself serves as the key. With 50 points of one's own the zone stands at
      // 750, so a zone chest at 700 opens while a personal one at 100 stays shut.
      once(visit, isZone ? -at : at, devoted(visit) + (isZone ? CROWD : 0) >= at);
      return rewards;
    },
  },
  [A.BlessingBox]: {
    state: visit => ({
      blessGrade: blessed(visit),
      zoneGrade: 300 + blessed(visit),
      targeted: [...visit.deeds.taken],
      recharged: [...visit.deeds.bought],
    }),
    take(visit, { id }) {
      // Personal and zone rewards are searched as one list, so their ids must not overlap. Ids
      // above 10 are measured with the zone's 300 on top, the same 300 that `state` shows.
      const [, rewards, at] = rowWith([...visit.content[1], ...visit.content[2]], id);
      once(visit, id, blessed(visit) + (id > 10 ? 300 : 0) >= at);
      return rewards;
    },
    sell: sellRow(({ content }) => content[0], { id: 0, rewards: 2 }),
  },
  [A.PushGiftBag]: {
    // The time of purchase is shown on its own day only; from the next day on it reads 0, and no
    // reset is needed.
    state: ({ player, deeds }) => ({
      vipLevel: bagLevel(player),
      purchaseTime: dayOf(deeds.boughtAt) === dayOf(now()) ? deeds.boughtAt : 0,
    }),
    sell({ player, deeds, content, day }) {
      deeds.boughtAt = now();
      return rowWith(content, day)[1].find(([, vip]: number[]) => vip === bagLevel(player))[2];
    },
  },
  [A.VipPreferentialGift]: {
    state: ({ deeds }) => [{ times: deeds.days }],
    costs: ({ content }, { num }) => rowWith(content[0][2], num)[1],
    take({ deeds, content }, { num }) {
      // Claims must come in order: after two of them `num` has to be 3. This refuses repeats as
      // well as jumps.
      if (num !== deeds.days + 1) refuse();
      deeds.days = num;
      return content[0][3];
    },
  },
  [A.TimerLuckyMoney]: {
    state: ({ deeds }) => ({
      targeted: [...deeds.taken],
      records: ['云上客', '铁砧老陆', '阿绯', '千灯', '林间信使', '半盏茶', '赤狐', '洛岚'].map(
        (name, index) => ({
          name,
          rewards: [{ code: index % 3 ? 1 : 30_000_007, num: index % 3 ? 20 + 8 * index : 1 }],
          dt: now() - 600 * index,
        }),
      ),
    }),
    take({ deeds }) {
      // Gives the number of the half-day a time falls in; the eight hours shift where the halves
      // begin. Two claims in the same half get the same number, and the second is refused.
      const half = (time: number) => Math.floor((time + 8 * 3600) / (DAY / 2));
      if ([...deeds.taken].some(time => half(time) === half(now()))) refuse();
      deeds.taken.add(now());
      return [[1, 1, 20 + Math.floor(Math.random() * 80)]];
    },
  },
  // Goods of a shop, sold for a while.
  [A.CommonShopSpecialItem]: {
    state: ({ deeds }) => ({ buyRecords: JSON.stringify(listOf(deeds.bought)) }),
    costs: (_visit, { id, num }) => {
      // Costs, reward and limit of the goods are JSON text. Only the first cost is charged,
      // multiplied by the number bought.
      const [[type, code, each]] = JSON.parse(goodsWith(id).costs);
      return [[type, code, each * num]];
    },
    take({ deeds }, { id, num }) {
      const { reward, limit } = goodsWith(id);
      // The second number of the limit is the highest total, counting earlier purchases.
      if ((deeds.bought.get(id) ?? 0) + num > JSON.parse(limit)[1]) refuse();
      count(deeds.bought, id, num);
      return JSON.parse(reward).map(([type, code, each]: Triple) => [type, code, each * num]);
    },
  },
  [A.NewZoneGroupPurchase]: {
    state: ({ deeds, content }) => ({
      itemList: content.map(([code]: number[]) => ({
        code,
        num: 900 * code! * code! + (deeds.bought.get(code!) ?? 0),
        times: deeds.bought.get(code!) ?? 0,
      })),
    }),
    costs({ content, deeds }, { id }) {
      const [, , , price, tiers] = rowWith(content, id);
      const buyers = 900 * id * id + (deeds.bought.get(id) ?? 0);
      // The last tier reached wins, so tiers must rise by number of buyers; below the first one
      // the full price holds. Rounding goes up: 85 percent of 50 is 42.5 and costs 43.
      const percent = tiers.findLast(([least]: number[]) => least! <= buyers)?.[1] ?? 100;
      return [[1, 1, Math.ceil((price * percent) / 100)]];
    },
    take({ content, deeds }, { id }) {
      const [, rewards, limit] = rowWith(content, id);
      if ((deeds.bought.get(id) ?? 0) >= limit) refuse();
      count(deeds.bought, id);
      return rewards;
    },
  },
};
