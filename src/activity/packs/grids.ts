import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { act, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { packRows, type PackActivity } from '../lists/packs.ts';
import { moneyText } from '../money.ts';
import { diamondPacks, type DiamondPackActivity } from './diamondPacks.ts';

interface PackCard extends ActivityRow {
  icon: string | undefined;
  /** None: the button's text says it. */
  cost?: Triple | undefined;
}

/** A pack as a card: its picture, what is in it and the price. */
class PackCardItem extends skinned('PackCardSkin', ItemRenderer)<PackCard> {
  protected override childrenCreated(): void {
    this.btn_buy.onTap(() => act(this.data));
  }

  protected override dataChanged(): void {
    const { title, tips, icon, rewards, discount, cost, status, btnText = '' } = this.data;
    const isSold = status === S.HASBUY;
    this.lb_title.text = title;
    this.lb_tips.text = tips;
    this.img_icon.source = ResourceUtils.png(icon);
    this.gp_discount.visible = Boolean(discount);
    this.lb_discount.text = `${(discount ?? 0) / 10}折`;
    showRewards(this.gp_rewards, rewards, 0.72);
    this.gp_rewards.alpha = this.img_icon.alpha = isSold ? 0.45 : 1;
    const money = cost && GeneralConfig.getEntityConfigByCode(cost[0], cost[1])?.icon;
    this.btn_buy.skinName = isSold ? 'DoneButtonSkin' : cost ? 'PriceButtonSkin' : 'SecondarySmallButtonSkin';
    this.btn_buy.icon = isSold || !money ? '' : ResourceUtils.png(money);
    this.btn_buy.label = isSold ? '已购买' : cost ? MathUtils.formatNumStyle1(cost[2]) : btnText;
  }
}

/** Packs in two columns, fading out below as long as there are more. */
abstract class PackGrid<Activity extends ActivityVO> extends skinned(
  'PackGridSkin',
  ActivityCommonListView,
)<Activity> {
  protected override readonly renderer = PackCardItem;

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.list_itemList.on(Ev.SCROLL, () => this.#hint());
  }

  override draw(activity: Activity): void {
    super.draw(activity);
    this.validateNow();
    this.#hint();
  }

  #hint(): void {
    this.img_more.visible = this.list_itemList.scrollY < this.sl_root.maxScrollY - 1;
  }
}

/** Packs for diamonds, with their discount. */
export class ActivityThirdDiamondGifts extends PackGrid<DiamondPackActivity> {
  protected override getDataList(activity: DiamondPackActivity): PackCard[] {
    const { code } = this;
    return diamondPacks(activity)
      .map(({ id, title = '', rewards, costs, discount, icon, status }) => ({
        id,
        title,
        rewards,
        cost: costs[0],
        discount,
        icon,
        status,
        btnText: '领取',
        btnFunc: status === S.CANBUY ? () => void this.getReward({ code, giftCode: id, num: 1 }) : undefined,
      }))
      .sort((a, b) => a.id - b.id);
  }
}

/** Packs for money, the dearest first. */
export class ActivityAwakenGiftBag extends PackGrid<PackActivity> {
  protected override getDataList(activity: PackActivity): PackCard[] {
    return packRows(activity)
      .map(({ id, rewards, limit, icon, bought, goods, status, btnFunc }) => ({
        id,
        title: goods?.productname ?? '找不到商品信息',
        tips: `${bought}/${limit}次`,
        rewards,
        icon,
        status,
        btnText: goods ? moneyText(goods.price) : '',
        btnFunc: btnFunc ?? (() => tell('购买次数已达上限')),
      }))
      .sort((a, b) => a.status - b.status || b.id - a.id);
  }
}
