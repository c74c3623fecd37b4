/*
 * Builds the offers of packs for money. packRows picks the packs, joins each with its goods from
 * rechargePy and the number bought so far, and decides whether it can still be bought; packOffers
 * turns that into list rows with a price and sorts them by status.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { format } from '../../engine/json.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import type { activity } from '../../gen/messages.ts';
import { never } from '../ActivityKind.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import type { ActivityRow } from '../base/ActivityCommonListItem.ts';
import { buyOffer, moneyText } from '../money.ts';
import { countOf, rowsOfCycle, type Cycles } from '../rows.ts';

/** Packs that change by cycles. */
export const discounts = {
  protoName: 'GetDiscountGiftBagInfo',
  checkNotice: never,
  formatString: '%s礼包',
  cycle: true,
} as const;

/** Further elements are the activity's own. */
type Pack = [goods: number, rewards: Triple[], limit: number, icon?: string];

export type PackActivity = ActivityVO<
  Pack[] | [days: number, cycles: Cycles<Pack>],
  activity.ActivityBaseInfo
>;

/** The packs of the running cycle, in the order of the content. */
export function packRows({ code, content, data }: PackActivity) {
  // Both the flag and a running cycle other than 0 are needed; otherwise the content is read as a
  // plain list of packs.
  const isCyclic = ActivityConfig.Config[code]?.cycle && data.curCycle;
  const packs = isCyclic ? rowsOfCycle(content[1] as Cycles<Pack>, data.curCycle) : (content as Pack[]);
  return packs.map(([id, rewards, limit, icon]) => {
    const bought = countOf(data.targeted, id);
    // Goods may be missing: the pack is still listed, but a tap only tells so instead of buying.
    const goods = GameMVC.rechargePy.getGoodInfo(id);
    // With a limit of 3, the third purchase makes it HASBUY, and the row loses its btnFunc.
    const status = bought >= limit ? S.HASBUY : S.CANBUY;
    const buy = () => (goods ? buyOffer(goods, code) : tell('找不到购买信息'));
    return {
      id,
      rewards,
      limit,
      icon,
      bought,
      goods,
      status,
      btnFunc: status === S.CANBUY ? buy : undefined,
    };
  });
}

export function packOffers(activity: PackActivity): ActivityRow[] {
  // The activity must have a config entry; only a missing formatString falls back, to the bare
  // price.
  const { formatString = '%s' } = ActivityConfig.Config[activity.code]!;
  return packRows(activity)
    .map(({ id, rewards, limit, bought, goods, status, btnFunc }) => ({
      id,
      title: goods ? format(formatString, [moneyText(goods.price)]) : '找不到商品信息',
      tips: `${bought}/${limit}`,
      rewards,
      status,
      btnFunc,
    }))
    .sort((a, b) => a.status - b.status);
}
