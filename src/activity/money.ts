import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { MathUtils } from '../app/numbers.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { instancesOf } from './codes.ts';

export type Goods = NonNullable<ReturnType<(typeof GameMVC)['rechargePy']['getGoodInfo']>>;

/** An amount in the channel's currency. */
export const moneyText = (amount: number): string =>
  MathUtils.toDecimal(amount * Utils.SDKMgr.globalIAPRate, 2) + Utils.SDKMgr.globalIAPSuffix;

export const goRecharge = (): void => void MainJumpConfig.jumpTo(MODULE.Recharge);

/** The orders of the others name their activity alone. */
const naming = new Set<number>([A.SecondDailyGifts, A.SecondLevelReward, ...instancesOf('WishGifts')]);

/**
 * Buys an offer of an activity: the server gives what the activity says, not the goods' own diamonds. `uuid` names the
 * offer where several sell the same goods; a voucher that pays for it has to know it, too.
 */
export function buyOffer(
  goods: Goods,
  activityType: number,
  { uuid }: { uuid?: number | string | undefined } = {},
): void {
  const offer = { uuid, activityType };
  const order = naming.has(activityType) ? offer : { activityType };
  void GameMVC.rechargePy.purchase(goods, 2, String(uuid ?? ''), JSON.stringify(offer), order);
}

/** The price of a card; a short unit leaves room to say what the button does. */
export const cardText = ({ price }: Goods): string =>
  moneyText(price) + (Utils.SDKMgr.globalIAPSuffixLen <= 1 ? '购买' : '');

/** While the goods are not known they are asked for again. */
export function refreshGoods(missing: string): void {
  void GameMVC.rechargePy.getGoodList();
  tell(missing);
}

/** Cards are goods of their own kind. */
export function buyCard(goods: Goods | undefined): void {
  if (goods) void GameMVC.rechargePy.purchase({ ...goods, isMonthCard: true });
  else refreshGoods('尚未获取月卡信息，请稍后再试');
}
