/*
 * Describes the activities that are plain lists of rewards or packs, for the table of all kinds to
 * take in. An entry joins activity codes to a view, the names of its messages and a check for
 * notices; shared parts are spread into the entries that use them. The checks for rewards work on
 * the same rows that the views list, so both agree on what can be taken.
 */
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { never, type Kinds } from '../ActivityKind.ts';
import { instancesOf } from '../codes.ts';
import { hasAvailable } from '../rows.ts';
import { ends } from '../times.ts';
import { ActivityCollectHeroView } from './ActivityCollectHeroView.ts';
import { ActivityCommonRechargeListView } from './ActivityCommonRechargeListView.ts';
import { ActivityCommonTargetListView } from './ActivityCommonTargetListView.ts';
import { ActivityLevelReward } from './ActivityLevelReward.ts';
import { collectionRows } from './collections.ts';
import { levelRows } from './levels.ts';
import { discounts } from './packs.ts';
import { hasTarget } from './targets.ts';

/**
 * The part that all target lists share; each entry adds its own codes, messages and title text.
 */
const targets = { View: ActivityCommonTargetListView, checkNotice: hasTarget };
/**
 * Packs by week and by month differ only in their codes and in when they end. The price goes into
 * the `%s` of the title.
 */
const cycleGifts = {
  View: ActivityCommonRechargeListView,
  protoName: 'GetCycleGiftInfo',
  checkNotice: never,
  formatString: '%s礼包',
} as const;

export const lists: Kinds = [
  {
    codes: [A.LevelReward],
    View: ActivityLevelReward,
    protoName: 'GetLevelRewardInfo',
    getRewardName: 'LevelReward',
    checkNotice: activity => hasAvailable(levelRows(activity)),
    formatString: '等级达到%s级',
  },
  {
    codes: [A.CollectHero],
    View: ActivityCollectHeroView,
    protoName: 'GetCollectHeroInfo',
    getRewardName: 'GetCollectHeroReward',
    checkNotice: activity => hasAvailable(collectionRows(activity)),
  },
  {
    codes: [A.DiamondReward],
    ...targets,
    protoName: 'GetDiamondRewardInfo',
    getRewardName: 'DiamondReward',
    formatString: '累计消费%s钻石',
    cycle: true,
    getEndDt: ends.list,
  },
  {
    codes: instancesOf('FlashCapsuleHigh'),
    ...targets,
    protoName: 'GetFlashCapsuleHighInfo',
    getRewardName: 'FlashCapsuleHigh',
    formatString: '高级招募%s次',
  },
  {
    codes: instancesOf('FlashCapsuleRace'),
    ...targets,
    protoName: 'GetFlashCapsuleRaceInfo',
    getRewardName: 'FlashCapsuleRace',
    formatString: '时空召唤%s次',
  },
  {
    codes: [A.RiskLayer],
    ...targets,
    protoName: 'GetRiskLayerInfo',
    getRewardName: 'GetRiskLayerReward',
    formatString: '通关冒险第%s章',
  },
  {
    codes: [...instancesOf('DiscountGiftBag'), ...instancesOf('DiscountGiftBagDaily')],
    View: ActivityCommonRechargeListView,
    ...discounts,
  },
  { codes: [A.WeekGift], ...cycleGifts, getEndDt: ends.week },
  { codes: [A.MonthGift], ...cycleGifts, getEndDt: ends.month },
];
