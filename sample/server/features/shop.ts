/*
 * Keeps one record per player and shop type and serves purchases and refreshes from it. The
 * handlers go through shopOf, which creates the record if needed, clears purchase counts whose
 * period is over and gives back the free refresh. Thus limits are checked against current counts,
 * without any timer. Shops with slots draw random goods from the table, while common shops start
 * with an empty list that purchases fill. A refresh replaces the list of goods, and with it the
 * counts of what was bought.
 */
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { EActivityType } from '../../../src/data/enums/EActivityType.ts';
import { ShopType, ShopWorkType } from '../../../src/data/enums/shop.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { shop as wire } from '../../../src/gen/messages.ts';
import { deedsOf } from '../activityRules.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { hasBegun, now, today } from '../days.ts';
import { perPlayer } from '../life.ts';

/** Whose prices a refresh has. */
const modules: Record<number, number> = {
  [ShopType.ShopTypeRefresh]: MODULE.ShopMystical,
  [ShopType.ShopTypeDecompose]: MODULE.ShopDecompose,
  [ShopType.ShopTypeHeroSpirit]: MODULE.ShopHeroSpirit,
  [ShopType.ShopTypeDoubleTwelve]: MODULE.ShopTypeDoubleTwelve,
};

const SLOTS = 9;
/** These bring new goods now and then for nothing. */
const CHANGING: readonly unknown[] = [ShopWorkType.FreeAndBuyRefresh, ShopWorkType.NoneGridRefresh];
/**
 * The day beside the wire fields is the one on which the counts were last brought up to date.
 */
const shops = perPlayer(() => new Map<number, wire.SShopInfo & { day: number }>());

const goodsOf = ({ tables }: World, type: number) =>
  Object.values(tables.t_shop!).filter(goods => goods.type === type);
const workOf = ({ tables }: World, type: number) =>
  Object.values(tables.t_shop_work!).find(({ shopType }) => shopType === type);

/** New goods in all slots; shops with fixed goods have no slots and keep count from the first purchase. */
function stock(world: World, type: number): wire.SBuyRecord[] {
  if (workOf(world, type)?.workType === ShopWorkType.Common) return [];
  return goodsOf(world, type)
    .map(({ id }) => ({ id, order: Math.random() }))
    .sort((a, b) => a.order - b.order)
    .slice(0, SLOTS)
    .map(({ id }, index) => ({ id, num: 0, grid: index + 1 }));
}

const [DAILY, WEEKLY, MONTHLY] = [1, 2, 3];

/** What may be bought so many times a day, a week or a month is there again. */
function restock({ tables }: World, info: wire.SShopInfo & { day: number }): void {
  // Days since the last look. Nothing happens on the same day, so calling this on each request is
  // cheap and repeatable.
  const passed = today() - info.day;
  if (!passed) return;
  // Purchased refreshes count per day, whatever the limits of the goods.
  Object.assign(info, { day: today(), buyCount: 0 });
  for (const record of info.buyRecords) {
    // The first number of the limit is the period. Counts with a period other than these three are
    // not cleared here.
    const [period] = JSON.parse(tables.t_shop![record.id!]!.limit as string);
    const isNew =
      period === DAILY ||
      (period === WEEKLY && hasBegun.week(passed)) ||
      (period === MONTHLY && hasBegun.month(passed));
    if (isNew) record.num = 0;
  }
}

function shopOf(world: World, player: Player, type = 0): wire.SShopInfo {
  const all = shops(player);
  let info = all.get(type);
  const work = workOf(world, type);
  // 1 for changing shops, otherwise 0, also where the table has no row for the type. It serves as
  // the first free refresh and as the sign that one may come back.
  const count = Number(CHANGING.includes(work?.workType));
  if (!info)
    all.set(type, (info = { buyRecords: stock(world, type), count, buyCount: 0, lRCD: now(), day: today() }));
  restock(world, info);
  // The free refresh comes back.
  const wait = work?.reFreeRefreshTimesCD ?? Infinity;
  // Set to 1, not raised, so free refreshes do not pile up during a long absence.
  if (count && now() - info.lRCD! >= wait) info.count = 1;
  return info;
}

/** Shops whose goods change have prices of their own for holders of the card for life. */
function priceOf(
  world: World,
  player: Player,
  { type, costs, wholeLifeCosts }: Record<string, any>,
): [number, number, number][] {
  const isFor = workOf(world, type)?.workType === ShopWorkType.FreeAndBuyRefresh;
  const hasCard = deedsOf(player, EActivityType.WholeLifeCard).boughtAt > 0;
  // The card's price needs the right kind of shop, the card and a filled column; if one is
  // lacking, the usual costs apply.
  return JSON.parse((isFor && hasCard && wholeLifeCosts) || costs);
}

export const shop: Handlers<'shop'> = {
  GetShopInfo: ({ type }, { world, player }) => ({ shopInfo: shopOf(world, player, type) }),
  Buy({ type = 0, id = 0, num = 1, grid = 0 }, { world, player }) {
    const shopInfo = shopOf(world, player, type);
    const goods = world.tables.t_shop![id];
    // Records of fixed goods have no grid and match 0. In shops with slots the number must match
    // too.
    let record = shopInfo.buyRecords.find(one => one.id === id && (one.grid ?? 0) === grid);
    // A slot must already hold the goods, whereas a missing record without a slot passes as a
    // first purchase.
    if (goods?.type !== type || num < 1 || (!record && grid)) throw new Refusal(Refused.parameter);
    const [period, times] = JSON.parse(goods.limit as string);
    // A period of 0 means no limit. With 5 allowed and 3 bought, another 3 would make 6 and is
    // refused.
    if (period && (record?.num ?? 0) + num > times) throw new Refusal(Refused.unusable);
    const clientCost = player.spend(priceOf(world, player, goods), num);
    const clientReward = player.earn(JSON.parse(goods.reward as string), num);
    // Added only after paying and earning, so a purchase that throws there leaves no record
    // behind.
    if (!record) shopInfo.buyRecords.push((record = { id, num: 0 }));
    record.num! += num;
    player.count(TaskSubType.ShopBuyTimes, num);
    return { shopInfo, clientCost, clientReward };
  },
  RefreshShop({ type = 0 }, { world, player }) {
    const shopInfo = shopOf(world, player, type);
    if (!shopInfo.count) throw new Refusal(Refused.unusable);
    // Uses up the free refresh and starts the wait for the next one from now.
    Object.assign(shopInfo, { count: shopInfo.count - 1, lRCD: now(), buyRecords: stock(world, type) });
    return { shopInfo };
  },
  BuyRefreshCount({ type = 0 }, { world, player }) {
    const shopInfo = shopOf(world, player, type);
    const module = modules[type];
    const prices = Object.values(world.tables.t_public_buy_cost!).filter(row => row.type === module);
    // The maximum applies to refreshes bought today, as restock sets buyCount back on a new day.
    if (shopInfo.buyCount! >= workOf(world, type)!.maxFreeRefreshTimes!) throw new Refusal(Refused.unusable);
    // The last price holds for all later purchases: with three prices, the sixth costs as much as
    // the third. An empty list gives index -1 and no price, hence the refusal below.
    const price = prices[Math.min(shopInfo.buyCount!, prices.length - 1)];
    if (!price) throw new Refusal(Refused.parameter);
    const clientCost = player.spend(JSON.parse(price.costs as string));
    // The new goods come at once; the free refresh and its waiting time stay as they are.
    Object.assign(shopInfo, { buyCount: shopInfo.buyCount! + 1, buyRecords: stock(world, type) });
    return { shopInfo, clientCost };
  },
};
