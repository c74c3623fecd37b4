import { GameMVC } from '../app/GameMVC.ts';
import { Utils } from '../app/Utils.ts';
import { Config as Tables } from '../data/Config.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import type { Row } from '../data/tables.ts';
import {
  claim,
  never,
  operate,
  state,
  type ActivityKind,
  type Kinds,
  type StateMessage,
} from './ActivityKind.ts';
import type { ActivityVO } from './ActivityVO.ts';
import { hasCardGift, hasGrowth, hasPrivilege, isGrowing, weekRows } from './cards/cards.ts';
import { instancesOf } from './codes.ts';
import { hasBlessing } from './events/blessings.ts';
import { hasDevotion } from './events/devotion.ts';
import { canExchange } from './exchanges/exchanges.ts';
import * as events from './notices/events.ts';
import { redPacketNow } from './gifts/redPacket.ts';
import { canBuyVipOffer } from './gifts/vipOffer.ts';
import { amounts } from './recharge/amounts.ts';
import { hasAvailable } from './rows.ts';
import { hasBowlReward } from './spring/bowl.ts';
import { canDecorate } from './spring/ornaments.ts';
import { hasSavedUp } from './spring/savings.ts';
import { tasks } from './tasks/taskRows.ts';
import { ends, getAllDayCount, getCurDay } from './times.ts';

/** What stands in no record of its own yet. */
type ActivityEntry = Omit<ActivityKind, 'codes' | 'View'>;
type Rows = readonly (readonly [codes: number | readonly number[], entry: ActivityEntry])[];

/** Lit while the state has a number that is more than 0. */
const counter =
  (field: string) =>
  ({ data }: ActivityVO) =>
    data[field] > 0;

/** With messages of its own. */
const own = (
  protoName: StateMessage,
  getRewardName: StateMessage,
  checkNotice: ActivityEntry['checkNotice'],
  more: ActivityEntry = {},
): ActivityEntry => ({ protoName, getRewardName, checkNotice, ...more });

const exchange = own('GetExchangeGiftsInfo', 'BuyExchangeGifts', canExchange, { cycle: true });

const rows: Rows = [
  // Every day
  [A.TimerLuckyMoney, { ...claim, checkNotice: activity => redPacketNow(activity) === 'ready' }],
  [A.TimerLuckyMoney1, { ...claim, checkNotice: never }],
  [instancesOf('Quora'), { ...operate, checkNotice: ({ data }) => !data.isTargeted }],
  [
    instancesOf('NewZoneQuora'),
    { ...state, getRewardName: 'GetZoneQuoraReward', checkNotice: events.isQuizOpen },
  ],

  [instancesOf('QuoraNumTask'), tasks],

  // Cards and funds
  [A.MonthCard, own('GetMonthCardInfo', 'GetMonthCardReward', hasCardGift)],
  [A.WholeLifeCard, { protoName: 'GetWholeLifeCardInfo', checkNotice: events.passToMonthCard }],
  [instancesOf('EnjoyCard'), own('GetEnjoyCardInfo', 'GetEnjoyCardReward', hasPrivilege)],
  [A.NewGrowFund, { ...claim, checkNotice: hasGrowth, isOpen: isGrowing }],
  [instancesOf('WeekFund'), { ...operate, checkNotice: activity => hasAvailable(weekRows(activity)) }],
  [A.NewYearWeekCrad, claim],

  // Rewards for recharging
  [A.SF2020JuBaoPen, { ...amounts, checkNotice: hasBowlReward }],
  [A.WorldRechargeRank, { ...operate, checkNotice: never }],

  // Shops, packs and exchanges
  [
    [A.NewYear2020Recharge, A.SF2020Recharge],
    { protoName: 'GetDiscountGiftBagInfo', checkNotice: never, formatString: '%s礼包', cycle: true },
  ],
  [
    [
      ...instancesOf('ItemGifts'),
      ...instancesOf('NewItemGifts'),
      A.SecondNewItemGifts,
      ...instancesOf('NewYear2020ItemGift'),
      A.SecondExchangeGifts,
      A.NewNewItemGifts,
    ],
    exchange,
  ],
  [A.CollectWords, { ...exchange, ...state }],
  [A.TriggerGifts, { protoName: 'GetTriggerGiftsInfo', checkNotice: never, formatString: '%s礼包' }],
  [A.BasicHeroGifts, { ...state, checkNotice: never, formatString: '%s礼包' }],
  [A.ZoneDevoteGoods, { ...state, checkNotice: hasDevotion, needPullWhenOpen: true }],
  [A.PushGiftBag, { ...claim, getEndDt: ends.day }],
  [A.BlessingBox, { ...operate, checkNotice: hasBlessing }],

  // For VIP levels
  [A.VipPreferentialGift, { ...operate, checkNotice: canBuyVipOffer }],
  [A.QQZoneVipGift, { ...operate, isOpen: () => Utils.agentConfig.other?.isJhb }],

  // Wheels and draws

  // Events
  [A.BraveBook, { protoName: 'GetBraveBookInfo', checkNotice: never }],
  [A.NewBraveBook, { ...state, checkNotice: never }],
  [A.EatingZongZi, { ...claim, checkNotice: events.hasEaten }],
  [A.DragonBoatGrade, { ...claim, checkNotice: events.hasRowed }],
  [A.NewYear2020Rank, { ...operate, checkNotice: counter('dayTimes') }],
  [A.SF2020SnowyCottage, { ...operate, checkNotice: canDecorate }],
  [A.SF2020GuaJi, { ...operate, checkNotice: hasSavedUp }],
  [A.HeroConvert, { ...state, getRewardName: 'HeroConvert' }],
  [instancesOf('ProfessionSuit'), state],
  [A.ProfessionSuitReplacement, { ...claim, checkNotice: never }],
  [[A.GameHallGift, A.BlueDiamondGift, ...instancesOf('RedBag')], { ...operate, checkNotice: never }],
  [[A.CertificationReward, A.NewYear2020], operate],
  [
    [
      A.ZoneConsumeRank,
      A.FriendShare,
      ...instancesOf('CommonShopSpecialItem'),
      ...instancesOf('DrawCardRatioImprove'),
      ...instancesOf('DermaJump'),
      A.WchessShow,
      A.NewHeroShow,
      A.MagpieActivity,
    ],
    claim,
  ],
  [[A.ExchangeCode, A.HeroRollback, A.TopFarmMoneyRank, A.NewZoneConsumeRank1], {}],
];

const Config: Record<number, ActivityKind> = Object.fromEntries(
  rows.flatMap(([codes, entry]) => [codes].flat().map(code => [code, { codes: [code], ...entry }])),
);

/** The activities that this client knows, by code. */
export const ActivityConfig = {
  Config,
  register(kinds: Kinds): void {
    for (const kind of kinds) for (const code of kind.codes) Config[code] = kind as ActivityKind;
  },
  getCurDay,
  getAllDayCount,

  /** Its state has come, or it has none. */
  isKnown: ({ code, data }: ActivityVO): boolean => Boolean(data) || !Config[code]?.protoName,

  /** In server seconds; 0: not known. */
  getActivityEndDt(code: number): number {
    const entry = Config[code];
    if (!entry) return 0;
    return (entry.getEndDt ?? (entry.cycle ? ends.cycle : ends.list))(code);
  },

  /** The tabs of an entrance's hall. */
  getActivityConfigByType(entrance: number): Row<'t_activity_img'>[] {
    const isOpen = (code: number) => {
      const activity = GameMVC.activityPy.allActivityData[code];
      const entry = Config[code];
      return entry && (entry.isOpen ? entry.isOpen(activity) : activity);
    };
    return Object.values(Tables.activityConfigs())
      .filter(
        ({ id, entrance: own, inList }) =>
          own === entrance &&
          inList &&
          isOpen(id) &&
          Utils.UnlockMgr.checkPass(MODULE.Activity + id, false).allow,
      )
      .sort((a, b) => a.priority - b.priority || a.id - b.id);
  },
};
