import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { canPay } from '../base/costs.ts';
import { hasAvailable, holds, numberOf, type Ids, type Pairs } from '../rows.ts';

// What VIP levels bring: every day, once, and every week.

type Daily = [id: number, vip: number, rewards: Triple[]];
type Recharged = [id: number, vip: number, amount: number, rewards: Triple[]];
type Weekly = [
  id: number,
  level: number,
  vip: number,
  limit: number,
  costs: Json<Triple[]>,
  rewards: Json<Triple[]>,
  discount: number,
  name: string,
];

export type WelfareActivity = ActivityVO<
  [daily: Daily[], recharged: Recharged[], weekly: Weekly[]],
  {
    /** From which level on it counts. */
    vip?: number;
    /** Recharged today. */
    amounts: number;
    dailyTargeted: Ids;
    dailyAmountsTargeted: Ids;
    weekTargeted: Pairs;
  }
>;

const player = () => GameMVC.playerPy.playerInfoVO;

/** Above the level from which the welfare counts, up to the player's own. */
const covers = ({ data }: WelfareActivity, vip: number): boolean =>
  (data.vip ?? 0) <= vip && vip <= player().playerVip.vipLevel;

/** The number by which a claim names each section. */
export const SECTION = { DAILY: 1, RECHARGED: 2, WEEKLY: 3 } as const;

/** Gifts of the day: for the VIP level, and for what was recharged today. */
export function dailyRows(activity: WelfareActivity) {
  const { content, data } = activity;
  const own = player().playerVip.vipLevel;
  const daily = content[0].map(([id, vip, rewards]) => ({
    id,
    vip,
    amount: 0,
    rewards,
    section: SECTION.DAILY,
    isTaken: holds(data.dailyTargeted, id),
  }));
  const recharged = content[1].map(([id, vip, amount, rewards]) => ({
    id,
    vip,
    amount,
    rewards,
    section: SECTION.RECHARGED,
    isTaken: holds(data.dailyAmountsTargeted, id),
  }));
  return [
    // Of the levels below the player's own only what is left is shown, and the next level as a promise.
    ...daily.filter(
      ({ vip, isTaken }) => (covers(activity, vip) || vip === own + 1) && (!isTaken || vip === own),
    ),
    ...recharged,
  ].map(row => {
    const isOpen =
      row.section === SECTION.DAILY
        ? covers(activity, row.vip)
        : (data.amounts ?? 0) >= row.amount && row.vip <= own;
    const status: RewardStatus = row.isTaken ? S.RECEIVED : isOpen ? S.AVAILABLE : S.UNAVAILABLE;
    return { ...row, status };
  });
}

/** How much is missing to the next VIP level. */
export function missingRecharge(): number {
  const { vipLevel, exp } = player().playerVip;
  const next = Config.VIPUpgradeConfig()[vipLevel + 1];
  return next ? Math.ceil(next.exp - exp) / 10 : 0;
}

/** How far beyond the player's own level gifts are shown. */
const PREVIEW = 3;

/** Each VIP level has a gift, which is bought once. */
export function vipLevelRows() {
  const { vipLevel, vipGiftGot } = player().playerVip;
  return Object.entries(Config.VIPUpgradeConfig())
    .map(([key, row]) => ({ ...row, level: Number(key) }))
    .filter(({ level }) => level >= 1 && level <= vipLevel + PREVIEW)
    .map(({ level, gifts, costs, discount }) => {
      const status: RewardStatus =
        level > vipLevel ? S.UNAVAILABLE_BUY : vipGiftGot[level] ? S.HASBUY : S.CANBUY;
      return { level, rewards: gifts, costs, discount, status };
    });
}

export const weeklyLevels = ({ content }: WelfareActivity): number[] => content[2].map(([, level]) => level);

export function weeklyRows({ content, data }: WelfareActivity) {
  const { level: own, playerVip } = player();
  return content[2]
    .filter(([, level]) => level <= own)
    .map(([id, , vip, limit, costs, rewards, discount, name]) => {
      const left = limit - numberOf(data.weekTargeted, id);
      const isOpen = playerVip.vipLevel >= vip;
      const status: RewardStatus = left <= 0 ? S.RECEIVED : isOpen ? S.AVAILABLE : S.UNAVAILABLE;
      return { id, vip, left, isOpen, costs, rewards, discount, name, status };
    });
}

/** What can be taken, by tab. Daily gifts belong to the card for life. */
export const welfareNotices = (activity: WelfareActivity): readonly [boolean, boolean, boolean] => [
  GameMVC.activityPy.hasWholeLifeCard &&
    hasAvailable(dailyRows(activity).filter(({ vip }) => covers(activity, vip))),
  GameMVC.rechargePy.checkVipGiftNotice(),
  weeklyRows(activity).some(({ status, costs }) => status === S.AVAILABLE && canPay(costs)),
];
