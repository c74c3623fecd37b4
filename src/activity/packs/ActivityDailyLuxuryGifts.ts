import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Group } from '../../engine/display/Group.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { Button } from '../../engine/ui/Button.ts';
import { colors } from '../../data/display/colors.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { act } from '../base/ActivityCommonListItem.ts';
import { updateBtn } from '../base/rewardButton.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { buyOffer, cardText, goRecharge, moneyText } from '../money.ts';
import { packOfToday, rechargeOfToday, type LuxuryActivity } from './luxury.ts';

const nothing = () => {};

/** The packs of the day, one after the other, and what the day's recharge brings. */
export class ActivityDailyLuxuryGifts extends skinned(
  'ActivityDailyLuxuryGifts',
  ActivityCommonPanel<LuxuryActivity>,
) {
  #actions = [nothing, nothing];

  protected override childrenCreated(): void {
    this.btn1.onTap(() => this.#actions[0]!());
    this.btn2.onTap(() => this.#actions[1]!());
  }

  override draw(activity: LuxuryActivity): void {
    this.#actions = [this.#drawPack(activity), this.#drawRecharge(activity)];
    this.updateActivityTime(this.lb_time, '');
  }

  /** The next day has packs of its own. */
  override expire(): void {
    this.redraw();
  }

  #drawPack(activity: LuxuryActivity): () => void {
    const pack = packOfToday(activity);
    if (!pack) return nothing;
    const { id, rewards, isFree, goods, status } = pack;
    this.lb_title.text = isFree ? '免费豪礼' : goods ? `${moneyText(goods.price)}豪礼` : '今日豪礼';
    showRewards(this.gp_reward1, rewards, 0.8);
    this.#drawButton(this.btn1, this.gp_glow1, status, status === S.CANBUY && goods ? cardText(goods) : '');
    const buy = () => (goods ? buyOffer(goods, this.code, { uuid: id }) : tell('找不到商品信息'));
    return () =>
      act({ status, btnFunc: status === S.CANBUY ? buy : this.claimOf(status, { code: this.code, id }) });
  }

  #drawRecharge(activity: LuxuryActivity): () => void {
    const reward = rechargeOfToday(activity);
    if (!reward) return nothing;
    const { id, amount, rewards, status } = reward;
    this.bm_targeted.text = `今日累充${moneyText(amount)}`;
    this.lb_todayRecharge.textFlow = [
      { text: '今日已充值:' },
      { text: moneyText(activity.data.key ?? 0), style: { textColor: colors.success, bold: true } },
    ];
    showRewards(this.gp_reward2, rewards, 0.8);
    this.#drawButton(this.btn2, this.gp_glow2, status);
    return () =>
      act({
        status,
        btnFunc: status === S.GO_RECHARGE ? goRecharge : this.claimOf(status, { code: this.code, id }),
      });
  }

  #drawButton(button: Button, glow: Group, status: RewardStatus, text = ''): void {
    updateBtn(button, status, text);
    if (status === S.AVAILABLE) UIActionManager.addEffect(glow, 'common_lingquanniu');
    else UIActionManager.hideEffect(glow);
  }
}
