import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { format } from '../../engine/json.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import type { ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { buyOffer, moneyText } from '../money.ts';
import { rowsOfCycle } from '../rows.ts';

type Pack = [goods: number, rewards: Triple[], limit: number];

/** Packs for money, each of which can be bought some times. */
export class ActivityCommonRechargeListView extends ActivityCommonListView {
  protected override getDataList({ code, content, data }: ActivityVO): ActivityRow[] {
    const { cycle, formatString = '%s' } = ActivityConfig.Config[code]!;
    const packs: Pack[] = cycle && data.curCycle ? rowsOfCycle(content[1], data.curCycle) : content;
    return packs
      .map(([id, rewards, limit]) => {
        const goods = GameMVC.rechargePy.getGoodInfo(id);
        const bought = data.targeted?.findLast((record: { id: number }) => record.id === id)?.num ?? 0;
        const status = bought >= limit ? S.HASBUY : S.CANBUY;
        const buy = () => (goods ? buyOffer(goods, code) : tell('找不到购买信息'));
        return {
          id,
          title: goods ? format(formatString, [moneyText(goods.price)]) : '找不到商品信息',
          tips: `${bought}/${limit}`,
          rewards,
          status,
          btnFunc: status === S.CANBUY ? buy : undefined,
        };
      })
      .sort((a, b) => a.status - b.status);
  }
}
