/*
 * Draws the reward of today and the chests for the days on which enough was recharged. Each draw
 * derives both from the activity's data and replaces what the reward button does. The button is
 * wired once and calls through a field, so redrawing adds no further listeners.
 */
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { colors } from '../../data/display/colors.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { act } from '../base/ActivityCommonListItem.ts';
import { titleImage } from '../base/byCode.ts';
import { updateBtn } from '../base/rewardButton.ts';
import { ActivityCommonView } from '../base/screens.ts';
import type { BarChest } from '../hall/ChestBar.ts';
import { chestLook } from '../hall/chestLook.ts';
import { goRecharge, moneyText } from '../money.ts';
import { chestRows, todayRow, type DailyAmountActivity } from './consecutive.ts';

/**
 * The last chest gets look 5 and the others 3; each is labelled with its number of days.
 */
const look = chestLook<BarChest & { isLast: boolean }>(
  ({ isLast }) => (isLast ? 5 : 3),
  ({ at }) => String(at),
);

/** Recharge a little every day: a reward for today, and chests for the days on which it was done. */
export class ActivityContinueRechargeReward extends skinned(
  'ActivityContinueRechargeReward',
  ActivityCommonView<DailyAmountActivity>,
) {
  #tapToday = () => {};

  protected override childrenCreated(): void {
    // The arrow reads the field at each tap. Passing the field itself would tie the button to the
    // empty function that stands there before the first draw.
    this.btn_get.onTap(() => this.#tapToday());
  }

  override draw(activity: DailyAmountActivity): void {
    // The content gives a picture's name without its suffix: a name "x" becomes "x_png". Without a
    // name the title picture of the code is used.
    this.img_bg.source = activity.content[3] ? `${activity.content[3]}_png` : titleImage(this.code);
    this.updateActivityTime(this.bm_time);
    this.bm_rechargeDays.text = `${activity.data.rechargeDays ?? 0}天`;
    this.#drawToday(activity);
    this.#drawChests(activity);
  }

  #drawToday(activity: DailyAmountActivity): void {
    const today = todayRow(activity);
    // Only this half is skipped when no row fits today; the chests are drawn all the same.
    if (!today) return tell('找不到配置');
    const { id, amount, isReached, rewards, status } = today;
    this.lb_todayRecharge.text = isReached
      ? '(已达成)'
      : `（今日充值：${moneyText(activity.data.amounts ?? 0)}/${moneyText(amount)}）`;
    this.lb_todayRecharge.textColor = isReached ? colors.success : colors.textSecond;
    showRewards(this.gp_rewards, rewards, 0.8);
    updateBtn(this.btn_get, status);
    if (status === S.AVAILABLE) UIActionManager.addEffect(this.gp_glow, 'common_lingquanniu');
    else UIActionManager.hideEffect(this.gp_glow);
    // The action is fixed together with the status it belongs to, so a tap matches what was last
    // drawn.
    const btnFunc = status === S.GO_RECHARGE ? goRecharge : this.claimOf(status, { id, code: this.code });
    this.#tapToday = () => act({ status, btnFunc });
  }

  #drawChests(activity: DailyAmountActivity): void {
    const rows = chestRows(activity);
    const chests = rows.map(({ id, days, rewards, status }, index) => ({
      at: days,
      isLast: index === rows.length - 1,
      rewards,
      status,
      btnFunc: () => this.getReward({ id, code: this.code }),
    }));
    // The bar measures recharged days against each chest's number of days, so both must use the
    // same unit.
    this.bar.update(activity.data.rechargeDays ?? 0, chests, look);
  }
}
