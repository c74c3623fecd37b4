import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { tell } from '../../app/tell.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { updateBtn } from '../base/rewardButton.ts';
import { buyOffer, moneyText, refreshGoods, type Goods } from '../money.ts';

/** A list whose rewards are paid for once, all together. */
export class ActivityBoughtListView<Activity extends ActivityVO = ActivityVO> extends skinned(
  'ActivityBoughtListViewSkin',
  ActivityCommonListView,
)<Activity> {
  #buy: (() => void) | undefined;

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_buy.onTap(() => (this.#buy ? this.#buy() : tell('已购买')));
  }

  /** `missing` is said while the goods are not known. */
  protected offer(goods: Goods | undefined, isBought: boolean, missing: string): void {
    updateBtn(this.btn_buy, isBought ? S.HASBUY : S.CANBUY, !isBought && goods ? moneyText(goods.price) : '');
    const { code } = this;
    this.#buy = isBought
      ? undefined
      : () => (goods ? buyOffer(goods, code, { uuid: code }) : refreshGoods(missing));
  }
}
