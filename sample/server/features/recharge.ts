/*
 * Sells diamonds, gift packs and cards, and keeps the VIP level that grows with payments. A
 * purchase takes two calls: getOrder notes an order in the player's purse, and test_pay uses it
 * up, books the payment, raises VIP experience and grants the goods. The purse also remembers how
 * often each item was bought and which VIP gifts were taken. An online player is told of the
 * result by a push, besides the plain reply to the payment call.
 */
import type { playerInfo } from '../../../src/gen/messages.ts';
import { online, type Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { sell, tellActivities } from './activity.ts';
import { now } from '../days.ts';
import { perPlayer } from '../life.ts';

/** Price and diamonds, bonus included. */
const prices = [
  [6, 60, 0],
  [30, 300, 0],
  [68, 720, 40],
  [128, 1380, 100],
  [328, 3580, 300],
  [648, 7180, 700],
] as const;

/**
 * Ids run from 101 to 106 in the order of the prices. The diamond figure already contains the
 * bonus: the 68 pack gives 720, of which 40 are the bonus.
 */
const diamonds = prices.map(([price, diamond, give], index) => ({
  id: 101 + index,
  productid: `diamond_${price}`,
  productname: `${diamond}钻石`,
  price,
  diamond,
  give,
  is_show: 1,
}));
/** Not in the list of diamonds: activities sell it. */
const special = (id: number, productname: string, price: number) => ({
  id,
  productid: `special_${id}`,
  productname,
  price,
  diamond: price * 10,
  give: 0,
  is_show: 0,
});
const goods = [
  ...diamonds,
  special(301, '新手礼包', 6),
  special(302, '冒险礼包', 30),
  special(303, '王城礼包', 68),
  special(304, '小小心意', 1),
  special(305, '远征礼包', 128),
  special(306, '星辉礼包', 328),
  special(307, '传说礼包', 648),
  special(401, '成长基金', 98),
  special(402, '勇士令状', 68),
  special(403, '新勇士令状', 1),
];
const cards = [
  special(201, '月卡', 30),
  special(202, '特权卡', 68),
  special(203, '终身卡', 98),
  special(204, '新年卡', 30),
];
/**
 * Orders are looked up here by id, so ids must stay unique across goods and cards.
 */
const allGoods = [...goods, ...cards];

class Purse {
  readonly gifts: Record<number, 1> = {};
  /**
   * Purchases by goods id. A missing entry means never bought, which decides the doubling of the
   * first purchase.
   */
  readonly bought = new Map<number, number>();
  /**
   * Open orders by order id. An order leaves the map when it is paid.
   */
  readonly orders = new Map<string, { goods: number; activityType: number | undefined }>();
}

const purseOf = perPlayer(() => new Purse());

/**
 * The count adds up purchases of all goods, while totalMoney comes from the player's payments.
 * Gifts travel as JSON text, keyed by VIP level.
 */
export function vipOf(player: Player): playerInfo.PlayerVip {
  const { gifts, bought } = purseOf(player);
  const totalMoney = player.payments.reduce((sum, { price }) => sum + price, 0);
  const count = [...bought.values()].reduce((sum, times) => sum + times, 0);
  return {
    vipLevel: player.vipLevel,
    exp: player.vipExp,
    vipGiftGot: JSON.stringify(gifts),
    rechargeInfo: { count, record: '{}', totalMoney, trueRechargeTimes: count },
  };
}

export const vipHandlers: Handlers<'playerInfo'> = {
  GetVipLevelGift({ vipLevel = 0 }, { player, world }) {
    const { gifts } = purseOf(player);
    const row = world.tables.t_vip_upgrade![vipLevel];
    // Refuses a level without a table row, below 1, above the player's own, or whose gift was
    // taken before.
    if (!row || vipLevel < 1 || vipLevel > player.vipLevel || gifts[vipLevel])
      throw new Refusal(Refused.parameter);
    // Spending comes before the mark, so a spend that throws leaves the gift open.
    const clientCost = player.spend(JSON.parse(row.costs as string));
    gifts[vipLevel] = 1;
    const clientReward = player.earn(JSON.parse(row.gifts as string));
    return { clientReward, clientCost, playerVip: vipOf(player) };
  },
};

type Query = Record<string, string | undefined>;

/**
 * A missing id becomes NaN, which equals nothing, so no player is found.
 */
const findPlayer = (world: World, id: string | undefined) => world.players.find(one => one.id === Number(id));

/** Pays at once and for nothing. */
export const payments = {
  // For an unknown player the lists are still returned, with buy_num 0 throughout.
  pay_goods_list(world: World, { playerId }: Query) {
    const player = findPlayer(world, playerId);
    const bought = player && purseOf(player).bought;
    const count = (one: { id: number }) => ({ ...one, buy_num: bought?.get(one.id) ?? 0 });
    return { recharge: goods.map(count), vip_month: cards.map(count) };
  },
  getOrder(world: World, { player_id, product_id, modulePayExt = '{}' }: Query) {
    const player = findPlayer(world, player_id);
    const ordered = allGoods.find(({ id }) => id === Number(product_id));
    if (!player || !ordered) return { status: 'error' };
    const order_id = crypto.randomUUID();
    // The default of '{}' keeps the parse valid when no extra data is sent; activityType is then
    // undefined.
    const { activityType } = JSON.parse(modulePayExt);
    purseOf(player).orders.set(order_id, { goods: ordered.id, activityType });
    return { status: 'ok', data: { order_id, order_time: now() } };
  },
  test_pay(world: World, { playerID, order_id = '', code = '' }: Query) {
    const player = findPlayer(world, playerID);
    const purse = player && purseOf(player);
    // Orders are sought in this player's own purse, so an order id works only together with the
    // player who placed it.
    const order = purse?.orders.get(order_id);
    const ordered = allGoods.find(({ id }) => id === order?.goods);
    if (!player || !purse || !ordered) return { msg: 'error' };
    const { id, price, diamond, give } = ordered;
    // Read before the counter goes up, since zero marks a first purchase. When no activity sets
    // the rewards, the first 68 pack yields 2 * 720 - 40 = 1400 diamonds, doubling all but the
    // bonus; later ones yield 720.
    const times = purse.bought.get(id) ?? 0;
    // Removing the order makes it good for one payment: a repeated call with the same id ends in
    // the error above.
    purse.orders.delete(order_id);
    purse.bought.set(id, times + 1);
    player.payments.push({ dt: now(), price });
    player.vipExp += price * 10;
    const levels = world.tables.t_vip_upgrade!;
    // One payment may lift the player by several levels. Past the last row the threshold is
    // Infinity, which ends the loop.
    while (player.vipExp >= (levels[player.vipLevel + 1]?.exp ?? Infinity)) player.vipLevel++;
    // The first time counts double. What an activity sells is what it says.
    const rewards = sell(world, player, id, order!.activityType, code) ?? [
      [1, 1, times ? diamond : 2 * diamond - give],
    ];
    const clientReward = player.earn(rewards);
    // Goods are granted whether or not the player is connected; just the messages depend on it.
    const context = online.get(player.id);
    context?.push('playerInfo.PushRechargeP', { playerVipInfo: vipOf(player), clientReward });
    if (context) tellActivities(context);
    return { msg: 'success' };
  },
};
