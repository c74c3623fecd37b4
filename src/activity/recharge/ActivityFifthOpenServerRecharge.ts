/*
 * Offers a single recharge reward at a time, picked anew at each draw. The button acts on the row
 * that the last draw kept, so the text and the action belong together.
 */
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { colors } from '../../data/display/colors.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { act } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { goRecharge, moneyText } from '../money.ts';
import { amountRows, type AmountActivity, type AmountRow } from './amounts.ts';

/** The next reward alone: to take, or to recharge for. It closes when there is none. */
export class ActivityFifthOpenServerRecharge extends skinned(
  'ActivityFifthOpenServerRecharge',
  ActivityCommonPanel<AmountActivity>,
) {
  /**
   * Empty before the first draw and once everything is received. The tap handler counts on a row
   * being there, so draw must set it first.
   */
  #next: AmountRow | undefined;

  protected override childrenCreated(): void {
    this.btn_go.onTap(() => {
      const { id, status } = this.#next!;
      act({
        status,
        btnFunc: status === S.GO_RECHARGE ? goRecharge : () => void this.getReward({ id, code: this.code }),
      });
    });
  }

  override draw(activity: AmountActivity): void {
    const open = amountRows(activity).filter(({ status }) => status !== S.RECEIVED);
    // The lowest status number goes first, and among equals the lowest id, so this choice depends
    // on how the statuses are numbered. Sorting in place is harmless to the rows, as filter has
    // made a new array.
    this.#next = open.sort((a, b) => a.status - b.status || a.id - b.id)[0];
    if (!this.#next) return this.hide();
    const { target, rewards, status } = this.#next;
    // Received rows are already gone, so this status alone means that the amount is reached.
    const isReached = status === S.AVAILABLE;
    this.lb_desc.text = `当日累计充值达到${moneyText(target)}即可领取`;
    this.lb_status.text = isReached ? '已达成' : `当前累计充值 ${moneyText(activity.data.amount ?? 0)}`;
    this.lb_status.textColor = isReached ? colors.success : colors.textSecond;
    this.btn_go.label = isReached ? '领取' : '充值';
    showRewards(this.gp_rewards, rewards.slice(0, 4));
  }
}
