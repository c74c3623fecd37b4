import { GameMVC } from '../app/GameMVC.ts';
import { Utils } from '../app/Utils.ts';
import { Config as Tables } from '../data/Config.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import type { Row } from '../data/tables.ts';
import { claim, never, operate, state, type ActivityKind, type Kinds } from './ActivityKind.ts';
import type { ActivityVO } from './ActivityVO.ts';
import { instancesOf } from './codes.ts';
import * as events from './notices/events.ts';
import { amounts } from './recharge/amounts.ts';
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

const rows: Rows = [
  // Every day
  [instancesOf('Quora'), { ...operate, checkNotice: ({ data }) => !data.isTargeted }],
  [
    instancesOf('NewZoneQuora'),
    { ...state, getRewardName: 'GetZoneQuoraReward', checkNotice: events.isQuizOpen },
  ],

  [instancesOf('QuoraNumTask'), tasks],

  // Cards and funds

  // Rewards for recharging
  [A.SF2020JuBaoPen, { ...amounts, checkNotice: hasBowlReward }],
  [A.WorldRechargeRank, { ...operate, checkNotice: never }],

  // Shops, packs and exchanges

  // For VIP levels
  [A.QQZoneVipGift, { ...operate, isOpen: () => Utils.agentConfig.other?.isJhb }],

  // Wheels and draws

  // Events
  [A.EatingZongZi, { ...claim, checkNotice: events.hasEaten }],
  [A.DragonBoatGrade, { ...claim, checkNotice: events.hasRowed }],
  [A.NewYear2020Rank, { ...operate, checkNotice: counter('dayTimes') }],
  [A.SF2020SnowyCottage, { ...operate, checkNotice: canDecorate }],
  [A.SF2020GuaJi, { ...operate, checkNotice: hasSavedUp }],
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
