import type { Triple } from '../../../src/data/tables.ts';
import { EActivityType as A } from '../../../src/data/enums/EActivityType.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import { activities } from '../../tables/activities.ts';
import { ALWAYS, type Activity } from '../../tables/activityRows.ts';
import { quizRuns } from '../../tables/quizzes.ts';
import {
  contentOf,
  count,
  cycleOf,
  daily,
  deedsOf,
  listOf,
  once,
  paid,
  refuse,
  renewed,
  rowWith,
  since,
  tookToday,
  type Rules,
  type Visit,
} from '../activityRules.ts';
import { auctionRules, goOnBidding, payBidder } from '../auction.ts';
import { drawRules } from '../drawRules.ts';
import { fishingRules, goOnFishing, operate, rivalInfo } from '../fishing.ts';
import { online, type Context, type Handlers } from '../handlers.ts';
import { every, guarded } from '../life.ts';
import { convertRow, heroRules } from '../heroRules.ts';
import { devote, offerRules } from '../offerRules.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { seasonRules } from './seasons.ts';
import { announceQuiz, answerQuiz, quizRules, tellRound } from './quiz.ts';
import { sharingRules } from '../sharingRules.ts';
import { invitations } from './platform.ts';
import { consume } from './hero.ts';
import { extremeBattle, ladderRules } from './extremeBattle.ts';
import { festivalRules } from './festival.ts';
import { ranking } from './ranking.ts';
import { luckyRotate } from './wheels.ts';
import { DAY, dayOf, monthEnd, now, today } from '../days.ts';

/** [id, goal, rewards]: one number of the player's has to reach the goal. */
const targets = (progress: (player: Player) => number): Rules => ({
  isTyped: true,
  push: 'activity.ActivityBaseInfoP',
  state: ({ player, deeds }) => ({
    key: progress(player),
    targeted: [...deeds.taken].map(id => ({ id, num: 1 })),
  }),
  take(visit, { id }) {
    const [, goal, rewards] = rowWith(visit.content, id);
    once(visit, id, progress(visit.player) >= goal);
    return rewards;
  },
});

/** [id, goal, rewards, kind of task] */
const tasks = (countsOf = ({ counts }: Player) => counts): Rules => ({
  state: ({ player, deeds, content }) => ({
    keyList: [...new Set<number>(content.map((row: any[]) => row[3]))].map(taskType => ({
      taskType,
      key: countsOf(player).get(taskType) ?? 0,
    })),
    targeted: [...deeds.taken],
  }),
  take(visit, { id }) {
    const [, goal, rewards, kind] = rowWith(visit.content, id);
    once(visit, id, (countsOf(visit.player).get(kind) ?? 0) >= goal);
    return rewards;
  },
});

const counted =
  (deed: number) =>
  ({ counts }: Player): number =>
    counts.get(deed) ?? 0;

/** How long the privilege card lasts. */
const CARD_DAYS = 7;

const rules: Partial<Record<number, Rules>> = {
  ...offerRules,
  ...drawRules,
  ...quizRules,
  ...sharingRules,
  ...festivalRules,
  ...heroRules,
  [A.ZoneAuction]: auctionRules,
  [A.ZoneFishing]: fishingRules,
  [A.ExtremeBattle]: ladderRules,
  ...seasonRules,
  [A.SignIn]: {
    isTyped: true,
    state: visit => ({ dayIndex: visit.deeds.days, count: tookToday(visit) }),
    take(visit) {
      daily(visit);
      return visit.content[visit.deeds.days - 1][2];
    },
  },
  [A.MonthCard]: {
    isTyped: true,
    push: 'activity.MonthCardRewardP',
    state: visit => ({ day: since(visit) ? 31 - since(visit) : 0, giftFlag: tookToday(visit) }),
    take(visit) {
      if (!since(visit)) refuse();
      daily(visit);
      return visit.content[3];
    },
  },
  [A.WholeLifeCard]: {
    isTyped: true,
    push: 'activity.PurchaseWholeLifeCardP',
    state: visit => ({ hasPurchased: since(visit) > 0, giftFlag: tookToday(visit) }),
    take(visit) {
      if (!since(visit)) refuse();
      daily(visit);
      return [[1, 1, 20 + 10 * visit.player.vipLevel]];
    },
  },
  [A.EnjoyCard]: {
    isTyped: true,
    push: 'activity.EnjoyCardRewardP',
    // It can be bought again.
    renew(visit) {
      if (since(visit) <= CARD_DAYS) return;
      visit.deeds.boughtAt = 0;
      visit.deeds.clear();
    },
    state: ({ deeds }) => ({
      startEffectDt: deeds.boughtAt,
      endEffectDt: deeds.boughtAt && deeds.boughtAt + CARD_DAYS * DAY,
      targeted: [...deeds.taken],
    }),
    take(visit, { id }) {
      const [, rewards] = rowWith(visit.content[1], id);
      once(visit, id, since(visit) >= id);
      return rewards;
    },
  },
  // A present to all who come to the sample world.
  [A.NewGrowFund]: {
    state: ({ deeds }) => ({ buy: true, targeted: [...deeds.taken] }),
    take(visit, { id }) {
      const [, rewards] = rowWith(visit.content[1], id);
      once(visit, id, visit.player.level >= id);
      return rewards;
    },
  },
  [A.WeekFund]: {
    state: ({ player, deeds, day }) => ({ amounts: paid.most(player), day, targeted: [...deeds.taken] }),
    take(visit, { id }) {
      const [, rewards] = rowWith(visit.content[1], id);
      once(visit, id, paid.most(visit.player) >= visit.content[0] && visit.day >= id);
      return rewards;
    },
  },
  [A.NewYearWeekCrad]: { state: visit => ({ day: since(visit) }) },
  // Sections are told by `num`: gifts of the day, for recharging today, of the week.
  [A.VipWelfare]: {
    renew(visit, passed) {
      visit.deeds.taken.clear();
      renewed.weekly(visit, passed);
    },
    costs: ({ content }, { id, num }) => (num === 3 ? rowWith(content[2], id)[4] : []),
    state: ({ player, deeds: { taken, bought } }) => ({
      amounts: paid.today(player),
      vip: 0,
      dailyTargeted: JSON.stringify([...taken].filter(id => id < 100)),
      dailyAmountsTargeted: JSON.stringify([...taken].filter(id => id > 100).map(id => id - 100)),
      weekTargeted: JSON.stringify([...bought]),
    }),
    take(visit, { id, num }) {
      const { player, deeds, content } = visit;
      const row = rowWith(content[num - 1], id);
      if (num === 1) {
        once(visit, id, deedsOf(player, A.WholeLifeCard).boughtAt > 0 && player.vipLevel >= row[1]);
        return row[2];
      }
      if (num === 2) {
        once(visit, 100 + id, player.vipLevel >= row[1] && paid.today(player) >= row[2]);
        return row[3];
      }
      const times = deeds.bought.get(id) ?? 0;
      if (player.vipLevel < row[2] || times >= row[3]) refuse();
      deeds.bought.set(id, times + 1);
      return row[5];
    },
  },
  [A.CommonTask]: { ...tasks(({ countsToday }) => countsToday), renew: renewed.daily },
  [A.TouchGoldHandTask]: tasks(),
  [A.ConsumeDiamondTask]: tasks(),
  [A.SF2020Task]: tasks(),
  [A.QuoraNumTask1]: tasks(),
  [A.FlashCapsuleHigh]: targets(counted(TaskSubType.HighGashaponTimes)),
  [A.FlashCapsuleRace]: targets(counted(TaskSubType.RaceGashaponTimes)),
  [A.DiamondReward]: targets(counted(TaskSubType.ActivityConsumeDiamond)),
  [A.RiskLayer]: targets(() => 2),
  [A.ActivityShop]: {
    isTyped: true,
    state: ({ deeds, day }) => ({
      purchaseList: [...deeds.bought].map(([code, num]) => ({ code, num })),
      curDay: Math.min(day, 7),
      curCycle: 1,
    }),
  },
  [A.DiscountGiftBag]: {
    isTyped: true,
    push: 'activity.PurchaseDiscountGiftBagP',
    renew: renewed.inCycles,
    state: visit => ({ targeted: listOf(visit.deeds.bought), curCycle: cycleOf(visit, visit.day) }),
    sell({ deeds, content }, goods) {
      const [, rewards] = rowWith(content[1][0][1], goods);
      count(deeds.bought, goods);
      return rewards;
    },
  },
  [A.ContinueRechargeReward]: {
    state: ({ player, deeds, content: [amount] }) => ({
      amounts: paid.today(player),
      rechargeDays: paid.days(player, amount),
      targeted: JSON.stringify([...deeds.taken].map(id => [id])),
    }),
    take(visit, { id }) {
      const { player, content, day } = visit;
      const [amount, days, chests] = content;
      const chest = chests.find((row: any[]) => row[0] === id);
      if (chest) once(visit, id, paid.days(player, amount) >= chest[1]);
      else once(visit, id, id === day && paid.today(player) >= amount);
      return chest ? chest[2] : rowWith(days, id)[1];
    },
  },
  [A.SecondContinueRechargeReward]: {
    state: ({ player, deeds, content }) => ({
      amounts: paid.today(player),
      rechargeDays: JSON.stringify(content.map(([amount]: number[]) => [amount, paid.days(player, amount!)])),
      targeted: JSON.stringify([...deeds.taken].map(id => [id])),
    }),
    take(visit, { id }) {
      const [amount, rows] =
        visit.content.find(([, own]: any[]) => own.some((row: any[]) => row[0] === id)) ?? refuse();
      const [, days, rewards] = rowWith(rows, id);
      once(visit, id, paid.days(visit.player, amount) >= days);
      return rewards;
    },
  },
  [A.FirstRecharge1]: {
    isTyped: true,
    push: 'activity.FirstRechargeInfoP',
    state: ({ player, deeds, content }) => ({
      key: paid.total(player),
      rewardTargeted: [...deeds.taken],
      rechargeTargeted: JSON.stringify(
        [...new Set<number>(content.map((row: any[]) => row[2]))].map(amount => [
          amount,
          // Days go on by themselves once the amount is reached.
          paid.total(player) >= amount ? dayOf(now()) - dayOf(player.payments[0]!.dt) + 1 : 0,
        ]),
      ),
    }),
    take(visit, { id }) {
      const [, rewards, amount] = rowWith(visit.content, id);
      once(visit, id, paid.total(visit.player) >= amount);
      return rewards;
    },
  },
};

function visitOf({ player, world }: { player: Player; world: World }, code: number): Visit {
  const deeds = deedsOf(player, code);
  const visit = { player, deeds, content: contentOf(code), day: today() - dayOf(world.openedAt) + 1 };
  const passed = today() - deeds.seenOn;
  deeds.seenOn = today();
  if (passed) rules[code]?.renew?.(visit, passed);
  return visit;
}

/** Whatever has no end is announced month by month. */
const endOf = ({ openedAt }: World, { days }: Activity): number =>
  days < ALWAYS ? openedAt + days * DAY : monthEnd(today());

export const lastDayOf = (world: World, code: number): number =>
  dayOf(
    endOf(
      world,
      activities.find(activity => activity.code === code)!,
    ),
  ) - 1;

const isRunning = (world: World, activity: Activity): boolean => endOf(world, activity) > now();

/** What the client has been told last, as text. */
const told = new WeakMap<Player, Map<number, string>>();

function stateOf(context: Context, code: number): object {
  if (!rules[code]) throw new Refusal(Refused.parameter);
  const state = rules[code].state(visitOf(context, code));
  let own = told.get(context.player);
  if (!own) told.set(context.player, (own = new Map()));
  own.set(code, JSON.stringify(state));
  return state;
}

const news = (context: Context, code: number, isTyped = rules[code]?.isTyped): any => {
  const state = stateOf(context, code);
  return isTyped ? state : JSON.stringify(state);
};

/** Whatever the player did may have brought an activity on. */
export function tellActivities(context: Context, isTimeOnly = false): void {
  payBidder(context);
  for (const [code, before] of told.get(context.player) ?? [])
    if ((!isTimeOnly || rules[code]!.isLive) && lastDayOf(context.world, code) >= today())
      guarded(() => tellIfChanged(context, code, before));
}

function tellIfChanged(context: Context, code: number, before: string): void {
  const { state, push, wrap } = rules[code]!;
  if (JSON.stringify(state(visitOf(context, code))) === before) return;
  // The common push holds text, whatever the activity's own messages hold.
  const info = wrap ? JSON.stringify(wrap(stateOf(context, code))) : news(context, code, Boolean(push));
  context.push((push ?? 'activity.CommonActivityInfoP') as 'activity.CommonActivityInfoP', { code, info });
}

every(1, () => {
  for (const context of online.values()) {
    for (const rankType of tellRound(context))
      context.push('ranking.CommonRankP', { rankType, ...ranking.GetCommonRank!({ rankType }, context) });
    tellActivities(context, true);
  }
});

// Somebody of the town bids or fishes.
every(6, () => {
  goOnBidding();
  goOnFishing([...online.values()].map(({ player }) => player));
});

/** What runs from its purchase on, by its goods. */
const cards: Record<number, number> = {
  201: A.MonthCard,
  202: A.EnjoyCard,
  203: A.WholeLifeCard,
  204: A.NewYearWeekCrad,
  402: A.BraveBook,
  403: A.NewBraveBook,
};

/** What money has bought beside diamonds; nothing if it was just diamonds. */
export function sell(
  world: World,
  player: Player,
  goods: number,
  activityType: number | undefined,
  order: string,
): readonly Triple[] | undefined {
  const card = cards[goods];
  if (card) {
    deedsOf(player, card).boughtAt = now();
    return card === A.MonthCard ? contentOf(card)[2] : card === A.WholeLifeCard ? contentOf(card)[1] : [];
  }
  const visit = visitOf({ player, world }, activityType ?? 0);
  return rules[activityType ?? 0]?.sell?.(visit, goods, order);
}

const ask =
  (code?: number) =>
  (body: { code?: number }, context: Context): any => ({ info: news(context, code ?? body.code!) });

/** Messages call the row that they mean differently. */
interface Named {
  code?: number;
  id?: number;
  num?: number;
  day?: number;
  giftCode?: number;
  grade?: number;
  info?: string;
}

/** An operation on the activity as a whole. */
const NO_ROW = -1;

/** Claims of some activities don't say which it is. */
const claim =
  (code?: number) =>
  (body: Named, context: Context): any => {
    const target = code ?? body.code ?? 0;
    const { take, costs } = rules[target] ?? {};
    if (!take) throw new Refusal(Refused.parameter);
    const visit = visitOf(context, target);
    const { id = body.day ?? body.giftCode ?? body.grade ?? 0, num = 1 } = body;
    const row = { id, num, info: body.info };
    const price = costs?.(visit, row) ?? [];
    const clientCost = context.player.spend(price);
    let won;
    try {
      won = take(visit, row);
    } catch (refusal) {
      // Somebody was faster: what is refused costs nothing.
      context.player.earn(price);
      throw refusal;
    }
    return { clientReward: context.player.earn(won), clientCost, info: news(context, target) };
  };

/** The common messages hold text, whatever the activity's own ones hold. */
const claimCommon = (body: Named, context: Context): any => ({
  ...claim()(body, context),
  info: news(context, body.code!, false),
});

const contentFor = (player: Player, code: number): any =>
  quizRuns[code] ? contentOf(code).with(0, [announceQuiz(player, code)]) : contentOf(code);

export const activity: Handlers<'activity'> = {
  ...luckyRotate,
  ...invitations,
  ...extremeBattle,
  GetExtremeBattleInfo: ask(A.ExtremeBattle),
  GetActivityList(_body, { player, world }) {
    // The client asks anew for each of them.
    told.delete(player);
    const running = activities.filter(activity => isRunning(world, activity));
    return {
      activityList: running.map(activity => ({
        code: activity.code,
        startDt: world.openedAt,
        endDt: endOf(world, activity),
        content: JSON.stringify(contentFor(player, activity.code)),
        skinId: 0,
      })),
    };
  },
  GetCommonActivityInfo: ask(),
  GetBraveBookInfo: ask(A.BraveBook),
  BraveBookHuntTreasure({ costIndex = 0 }, context) {
    const { clientReward, clientCost, info } = claim(A.BraveBook)({ num: costIndex }, context);
    return { clientReward, clientCost, info, rewardShow: clientReward.rewards };
  },
  FishingOperation: (body, context) => ({ ...operate(body, context), info: news(context, A.ZoneFishing) }),
  FishingGetEnemyInfo: ({ targetId }, { world }) => rivalInfo(world, targetId),
  GetSignInInfo: ask(A.SignIn),
  GetMonthCardInfo: ask(A.MonthCard),
  GetWholeLifeCardInfo: ask(A.WholeLifeCard),
  GetEnjoyCardInfo: ask(),
  GetFlashCapsuleHighInfo: ask(),
  GetFlashCapsuleRaceInfo: ask(),
  GetDiamondRewardInfo: ask(A.DiamondReward),
  GetRiskLayerInfo: ask(A.RiskLayer),
  GetCycleGiftInfo: ask(),
  GetActivityShopInfo: ask(A.ActivityShop),
  GetDiscountGiftBagInfo: ask(),
  GetSecondOpenServerRechargeInfo: ask(),
  GetSingleRechargeInfo: ask(A.SingleRecharge),
  GetExchangeGiftsInfo: ask(),
  GetDailyLuxuryGiftsInfo: ask(),
  GetFirstRechargeInfo: ask(A.FirstRecharge1),
  GetCommonReward: claimCommon,
  GetLevelRewardInfo: ask(A.LevelReward),
  LevelReward: ({ targetLevel = 0 }, context) => claim(A.LevelReward)({ id: targetLevel }, context),
  GetCollectHeroInfo: ask(A.CollectHero),
  GetCollectHeroReward: claim(A.CollectHero),
  HeroConvert({ id = 0, uuidInfos = [] }, context) {
    const { player } = context;
    const visit = visitOf(context, A.HeroConvert);
    const { costs, rewards } = convertRow(visit, id);
    const clientCost = player.spend(costs);
    clientCost.heroUuids = consume(
      player,
      uuidInfos.map(({ uuid = '' }) => uuid),
    );
    count(visit.deeds.bought, id);
    return { clientCost, clientReward: player.earn(rewards), info: news(context, A.HeroConvert, false) };
  },
  DoCommonOperation: (body, context) => claimCommon({ ...body, id: body.id ?? NO_ROW }, context),
  SignIn: claim(A.SignIn),
  GetMonthCardReward: claim(A.MonthCard),
  GetEnjoyCardReward: claim(),
  FlashCapsuleHigh: claim(),
  FlashCapsuleRace: claim(),
  DiamondReward: claim(A.DiamondReward),
  GetRiskLayerReward: claim(A.RiskLayer),
  SecondOpenServerRechargeReward: claim(),
  SingleRecharge: claim(A.SingleRecharge),
  BuyExchangeGifts: (body, context) => ({
    ...claim()(body, context),
    info: news(context, body.code!, true),
  }),
  GetTriggerGiftsInfo: ask(A.TriggerGifts),
  GetDailyLoginInfo: ask(A.DailyLogin),
  DailyLogin: claim(A.DailyLogin),
  GetZoneDevoteGooddsTargeted: (body, context) => claim(A.ZoneDevoteGoods)({ ...body, num: 1 }, context),
  GetZoneDevoteGooddsZoneTargeted: (body, context) => claim(A.ZoneDevoteGoods)({ ...body, num: 2 }, context),
  ZoneDevoteGoods({ num = 1 }, context) {
    const visit = visitOf(context, A.ZoneDevoteGoods);
    const clientCost = context.player.spend(visit.content[4][1], num);
    devote(visit, num);
    const clientReward = context.player.earn([[1, 2, 5000]], num);
    return { clientCost, clientReward, info: news(context, A.ZoneDevoteGoods) };
  },
  ZoneDevoteGoodsBuy({ num = 1 }, context) {
    const [price, goods] = contentOf(A.ZoneDevoteGoods)[4];
    return { clientCost: context.player.spend(price, num), clientReward: context.player.earn(goods, num) };
  },
  BuyFreeDailyLuxuryGifts: claim(),
  GetZoneQuoraReward: claimCommon,
  ZoneQuoraAnswer(body, context) {
    answerQuiz(context.player, body);
    return { info: news(context, body.code!) };
  },
  NewZoneGroupPurchasePurchase: claim(),
  GetFirstRechargeReward: claim(A.FirstRecharge1),
  PurchaseCommodity({ code = 0, num = 1 }, context) {
    const { player } = context;
    const { deeds, content, day } = visitOf(context, A.ActivityShop);
    const [, [[type, item, stock]], [[costType, costCode, price]], [[, , percent]]] = rowWith(
      content[1][0][1][Math.min(day, 7) - 1],
      code,
    );
    const times = (deeds.bought.get(code) ?? 0) + num;
    if (times > stock || num < 1) refuse();
    const clientCost = player.spend([[costType, costCode, Math.ceil((price * percent) / 100)]], num);
    deeds.bought.set(code, times);
    return {
      clientCost,
      clientReward: player.earn([[type, item, num]]),
      info: news(context, A.ActivityShop),
    };
  },
};
