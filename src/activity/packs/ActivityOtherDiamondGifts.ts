import { MathUtils } from '../../app/numbers.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { ActivityBox, type BoxParams } from '../hall/ActivityBox.ts';
import { chestLook } from '../hall/chestLook.ts';
import { moneyText } from '../money.ts';
import { canPay } from '../base/costs.ts';
import { chestsOf, dueDays, type DiaryActivity, type DiaryChest } from './diary.ts';

const DAYS = 7;

interface Offer extends DiaryChest {
  buy: () => Promise<unknown>;
}

const look = chestLook<BoxParams & Offer>(
  ({ size }) => size,
  () => '',
);

/** A chest of the day, and what it asks. */
class ActivityOtherDiamondGiftsItem extends skinned('ActivityOtherDiamondGiftsItem', ItemRenderer)<Offer> {
  readonly #chest = new ActivityBox<BoxParams & Offer>();

  protected override childrenCreated(): void {
    this.#chest.setDecorateData(look);
    this.gp_chest.add(this.#chest);
    // Only the button with the price buys.
    this.gp_chest.touchChildren = false;
    this.btn_operate.onTap(() => this.#buy());
  }

  protected override dataChanged(): void {
    const { name, rewards, recharge, cost, isSold, isReached, size, buy } = this.data;
    this.lb_name.text = name;
    this.lb_tip.text = isReached ? '' : `累充达到${moneyText(recharge)}可购买`;
    showRewards(this.gp_rewards, rewards, 0.74);
    const status = isSold ? S.RECEIVED : isReached ? S.AVAILABLE : S.UNAVAILABLE;
    this.#chest.update({ ...this.data, status, btnFunc: buy });
    // The largest chest shines before it can be had.
    if (size === 5 && status === S.UNAVAILABLE)
      UIActionManager.addEffect(this.gp_shine, 'common_xunbaorijibxsg');
    else UIActionManager.hideEffect(this.gp_shine);
    const isPriced = !isSold && Boolean(cost?.[2]);
    const [type = 0, money = 0, price = 0] = cost ?? [];
    this.btn_operate.skinName = isSold
      ? 'DoneButtonSkin'
      : !isReached
        ? 'SoldOutButtonSkin'
        : isPriced
          ? 'PriceButtonSkin'
          : 'PrimarySmallButtonSkin';
    this.btn_operate.icon = isPriced
      ? ResourceUtils.png(GeneralConfig.getEntityConfigByCode(type, money)?.icon)
      : '';
    this.btn_operate.label = isSold ? '已购买' : isPriced ? MathUtils.formatNumStyle1(price) : '领取';
  }

  #buy(): void {
    const { isSold, isReached, costs } = this.data;
    if (isSold) tell('已购买');
    else if (!isReached) tell('未满足活动累充金额条件');
    else if (canPay(costs)) void this.#chest.open();
    else tell('当前钻石不足');
  }
}

interface Day {
  day: number;
  isOpen: boolean;
  /** The way leads on. */
  hasNext: boolean;
}

class DiaryDay extends skinned('DiaryDaySkin', ItemRenderer)<Day> {
  protected override dataChanged(): void {
    const { day, isOpen, hasNext } = this.data;
    this.img_day.source = `xbrj_img_tbd0${isOpen ? day : 0}_png`;
    this.img_line.visible = hasNext;
  }
}

/** The diary of a treasure hunt: seven days, each with its chests. */
export class ActivityOtherDiamondGifts extends skinned(
  'ActivityOtherDiamondGifts',
  ActivityCommonView<DiaryActivity>,
) {
  #day = 0;

  protected override childrenCreated(): void {
    this.list_days.onItemTap(({ day }: Day) => this.changeDay(day));
  }

  override draw(activity: DiaryActivity): void {
    const { day: today = 0, amounts = 0 } = activity.data;
    this.#day ||= Math.min(today, DAYS);
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.bm_time);
    this.lb_allRecharge.text = `累计充值 ${moneyText(amounts)}`;
    this.lb_today.text = `寻宝天数:第${today}天`;
    this.#drawDays(activity);
    const { code } = this;
    this.list_root.show(
      ActivityOtherDiamondGiftsItem,
      chestsOf(activity, this.#day)
        .map(chest => ({ ...chest, buy: () => this.getReward({ code, num: 1, id: chest.code }) }))
        .sort((a, b) => Number(a.isSold) - Number(b.isSold) || a.code - b.code),
    );
  }

  changeDay(day: number): void {
    if (day > (this.info?.data.day ?? 0)) tell('当前行程未开启');
    else this.#day = day;
    this.updateView();
  }

  #drawDays(activity: DiaryActivity): void {
    const { day: today = 0 } = activity.data;
    this.list_days.show(
      DiaryDay,
      Array.from({ length: DAYS }, (_, index): Day => ({
        day: index + 1,
        isOpen: index < today,
        hasNext: index < today - 1 && index < DAYS - 1,
      })),
    );
    this.list_days.selectedIndex = this.#day - 1;
    this.validateNow();
    const due = dueDays(activity);
    for (let day = 1; day <= DAYS; day++)
      NoticeManager.redp(this.list_days.cellAt(day - 1), due.includes(day), { x: 76, y: 4 });
  }
}
