/*
 * Lists the exchange activities with the view and settings for their codes. Most share one set of
 * message names and one notice check, the recharge lists take the settings of discount packs, and
 * the hero exchange names its own reward message.
 */
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { state, type Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { discounts } from '../lists/packs.ts';
import { ActivityHeroConvertView } from './ActivityHeroConvertView.ts';
import { ActivityItemGifts } from './ActivityItemGifts.ts';
import { canExchange } from './exchanges.ts';
import { ActivityCommonExchangeListPanel, ActivityCommonRechargeListPanel } from './panels.ts';
import { Activity250, ActivityNewItemGifts, ActivityNewNewItemGifts } from './shops.ts';

const exchange = {
  protoName: 'GetExchangeGiftsInfo',
  getRewardName: 'BuyExchangeGifts',
  checkNotice: canExchange,
  cycle: true,
} as const;

/**
 * Later spreads win: for CollectWords the state settings replace shared ones of the same name, and
 * HeroConvert sets its reward message after them.
 */
export const exchanges: Kinds = [
  { codes: instancesOf('ItemGifts'), View: ActivityItemGifts, ...exchange },
  { codes: [A.CollectWords], View: ActivityItemGifts, ...exchange, ...state },
  { codes: instancesOf('NewYear2020ItemGift'), View: ActivityCommonExchangeListPanel, ...exchange },
  { codes: instancesOf('NewItemGifts'), View: ActivityNewItemGifts, ...exchange },
  { codes: [A.SecondNewItemGifts], ...exchange },
  { codes: [A.SecondExchangeGifts], View: Activity250, ...exchange },
  { codes: [A.NewNewItemGifts], View: ActivityNewNewItemGifts, ...exchange },
  {
    codes: [A.NewYear2020Recharge, A.SF2020Recharge],
    View: ActivityCommonRechargeListPanel,
    ...discounts,
  },
  { codes: [A.HeroConvert], View: ActivityHeroConvertView, ...state, getRewardName: 'HeroConvert' },
];
