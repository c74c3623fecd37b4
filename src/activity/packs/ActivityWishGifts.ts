import { GameMVC } from '../../app/GameMVC.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { buyOffer, moneyText } from '../money.ts';
import { numberOf } from '../rows.ts';
import { wishRewards, type WishActivity } from './wishes.ts';

/** Packs for money, and below them rewards for what was paid altogether. */
export class ActivityWishGifts extends ActivityCommonListView<WishActivity> {
  protected override getDataList(activity: WishActivity): ActivityRow[] {
    return [...this.#packs(activity).sort(byStatus), ...this.#rewards(activity).sort(byStatus)];
  }

  #packs({ content, data }: WishActivity): ActivityRow[] {
    const { code } = this;
    return content[0].map(([id, goodsId, rewards, limit]) => {
      const goods = GameMVC.rechargePy.getGoodInfo(goodsId);
      const bought = numberOf(data.giftTargeted, id);
      return {
        id,
        title: goods ? `${moneyText(goods.price)}礼包` : '找不到商品信息',
        tips: `${bought}/${limit}`,
        rewards,
        status: bought >= limit ? S.HASBUY : S.CANBUY,
        btnFunc: goods && bought < limit ? () => buyOffer(goods, code, { uuid: id }) : undefined,
      };
    });
  }

  #rewards(activity: WishActivity): ActivityRow[] {
    const { code } = this;
    return wishRewards(activity).map(({ amount, rewards, status }): ActivityRow => ({
      id: amount,
      title: `累充${moneyText(amount)}`,
      goal: [activity.data.amounts ?? 0, amount],
      rewards,
      status,
      btnFunc: this.claimOf(status, { code, id: amount, num: amount }),
    }));
  }
}
