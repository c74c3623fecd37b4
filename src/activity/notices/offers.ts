import { serverTime } from '../../app/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { holds, numberOf } from '../rows.ts';

// When offers have something for the player: exchanges, purchases, and rewards for recharging.

const player = () => GameMVC.playerPy.playerInfoVO;

export const canPay = (costs: any): boolean => GameMVC.backpackPy.checkEnough(readTriples(costs));

/** First the own blessing, then the zone's: one purchase each, and chests by grade. */
export const hasBlessing = ({ content, data }: ActivityVO): boolean =>
  [data.blessGrade ?? 0, data.zoneGrade ?? 0].some(
    (grade, part) =>
      numberOf(data.recharged, part + 1) < content[0][part][4] ||
      content[part + 1].some(([id, , need]: any[]) => grade >= need && !holds(data.targeted, id)),
  );

/** [ , vip, [number, cost][]]: one step after the other. */
export function canBuyVipOffer({ content, data }: ActivityVO): boolean {
  const [, vip, steps]: [unknown, number, [number, any][]] = content[0];
  const next = steps.find(([number]) => number === (data[0]?.times ?? 0) + 1);
  return Boolean(next) && player().playerVip.vipLevel >= vip && canPay(next![1]);
}

/** Own chests, the zone's chests, and the wish. */
export const hasDevotion = ({ content, data }: ActivityVO): boolean =>
  content[1].some(([grade]: any[]) => data.grade >= grade && !holds(data.targeted, grade)) ||
  content[2].some(([grade]: any[]) => data.totalGrade >= grade && !holds(data.zoneTargeted, grade)) ||
  canPay(content[4][1]);

/** The more a zone buys, the cheaper it gets. */
export const canBuyTogether = ({ content, data }: ActivityVO): boolean =>
  content.some(([code, limit, price, , tiers]: any[]) => {
    const { num = 0, times = 0 } = data.itemList?.find((record: any) => record.code === code) ?? {};
    const percent = tiers.findLast(([count]: number[]) => count! <= num)?.[1] ?? 100;
    return times < limit && canPay([[1, 1, (price * percent) / 100]]);
  });

/** Gifts of the levels: the two next ones that are locked end the look at a part. */
function* levelGifts({ content, data }: ActivityVO, withTimers: boolean) {
  const { level: own } = player();
  const parts = [
    [data.diamondTargeted, data.diamondGifts],
    [data.rechargeTargeted, data.rechargeGifts],
  ];
  for (const [part, [targeted, timers]] of parts.entries()) {
    let locked = 0;
    for (const [id, level] of content[part] ?? []) {
      const isRunning = numberOf(timers, id) > serverTime();
      if (withTimers && !isRunning) continue;
      const isLocked = own < level;
      yield { isLocked, isRunning, isBought: numberOf(targeted, id) > 0 };
      if (isLocked && ++locked === 2) break;
    }
  }
}

export const hasLevelGift = (activity: ActivityVO): boolean =>
  [...levelGifts(activity, true)].some(({ isLocked, isBought }) => !isLocked && !isBought);

export const isLevelGiftListed = (activity: ActivityVO | undefined): boolean =>
  Boolean(activity?.data) &&
  [...levelGifts(activity!, false)].some(
    ({ isLocked, isRunning, isBought }) => !isBought && (isLocked || isRunning),
  );

export const hasFreeLevelGift = ({ content, data }: ActivityVO): boolean =>
  content[0].some(
    ([id, level, costs, , limit]: any[]) =>
      level <= player().level &&
      numberOf(data.diamondTargeted, id) < limit &&
      readTriples(costs)[0]?.[2] === 0,
  );
