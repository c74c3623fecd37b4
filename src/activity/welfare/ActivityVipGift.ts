import type { BaseView } from '../../app/BaseView.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { byStatus } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { titleImage } from '../base/byCode.ts';
import { PricedListItem, type PricedRow } from '../base/PricedListItem.ts';
import { vipLevelRows } from './vipWelfare.ts';

/** The gifts of the VIP levels as offers; the view is drawn anew after a purchase. */
export const levelOffers = (view: BaseView, refuse?: () => void): PricedRow[] =>
  vipLevelRows().map(({ level, rewards, costs, discount, status }) => ({
    id: level,
    title: `VIP${level}礼包`,
    rewards,
    costs,
    discount,
    status,
    btnFunc: {
      [S.CANBUY]: async () => {
        await GameMVC.rechargePy.GetVipLevelGift(level);
        if (view.stage) view.updateView();
      },
      [S.UNAVAILABLE_BUY]: refuse,
    }[status as number],
  }));

/** Each VIP level has a gift, which is bought once. */
export class ActivityVipGift extends ActivityCommonListView {
  protected override readonly renderer = PricedListItem;

  protected override childrenCreated(): void {
    super.childrenCreated();
    followAmounts(this, () => this.redraw());
  }

  protected override getDataList(): PricedRow[] {
    return levelOffers(this).sort(byStatus);
  }

  protected override updateTitle(): void {
    this.img_title.source = titleImage(this.code);
  }
}
