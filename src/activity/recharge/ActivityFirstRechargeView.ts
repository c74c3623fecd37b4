/*
 * Shows the first-recharge amounts as tabs, and for the chosen one its figures and its rewards day
 * by day. The first draw chooses a tab; later ones keep it until the player taps another. Each
 * draw rebuilds the tabs with their red dots and then the part below them. A day's row carries its
 * own status and action, which its button hands on together.
 */
import { NoticeManager } from '../../app/NoticeManager.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { act } from '../base/ActivityCommonListItem.ts';
import { updateBtn } from '../base/rewardButton.ts';
import { figureOf } from '../base/figures.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { goRecharge, moneyText } from '../money.ts';
import { hasAvailable } from '../rows.ts';
import { placeOf, tierOf, tiersOf, type FirstRechargeActivity } from './firstRecharge.ts';

interface Day {
  number: number;
  rewards: readonly Triple[];
  status: RewardStatus;
  btnFunc: (() => void) | undefined;
}

class DayItem extends skinned('FirstRechargeDaySkin', ItemRenderer)<Day> {
  protected override childrenCreated(): void {
    this.btn_get.onTap(() => act(this.data));
  }

  protected override dataChanged(): void {
    const { number, rewards, status } = this.data;
    this.lb_day.text = `第${number}天`;
    showRewards(this.gp_reward, rewards as Triple[], 0.8);
    this.gp_reward.alpha = status === S.RECEIVED ? 0.45 : 1;
    updateBtn(this.btn_get, status);
  }
}

/** Four amounts; whoever has recharged one for the first time is rewarded on three days. */
export class ActivityFirstRechargeView extends skinned(
  'ActivityFirstRechargeSkin',
  ActivityCommonPanel<FirstRechargeActivity>,
) {
  /** Chosen with the first state: what can be taken, else what is not complete. */
  #tier = -1;

  protected override childrenCreated(): void {
    this.btn_go.onTap(goRecharge);
    this.tabbar.onItemTap((_tab, tier) => {
      // The choice is stored before the update, so that the draw it leads to already uses it.
      this.#tier = tier;
      this.updateView();
    });
  }

  override draw(activity: FirstRechargeActivity): void {
    const tiers = tiersOf(activity);
    // Chosen only once, so the page does not jump to another amount after a reward is taken. With
    // nothing to take and the third tier first to be incomplete, the result is 2; with everything
    // received both searches give -1 and the first tab is shown.
    if (this.#tier < 0) {
      const ready = tiers.findIndex(({ days }) => hasAvailable(days));
      const open = tiers.findIndex(({ days }) => days.some(({ status }) => status !== S.RECEIVED));
      this.#tier = Math.max(0, ready < 0 ? open : ready);
    }
    this.tabbar.dataProvider = tiers.map(({ amount }) => moneyText(amount));
    this.tabbar.selectedIndex = this.#tier;
    // The tabs have to be laid out before their cells can be looked up and measured for the red
    // dots.
    this.validateNow();
    for (const [index, { days }] of tiers.entries()) {
      const cell = this.tabbar.cellAt(index);
      NoticeManager.redp(cell, hasAvailable(days), { x: (cell?.width ?? 0) - 18, y: -8 });
    }
    // The last tier's amount counts as the highest, which needs the tiers in ascending order.
    this.#drawTier(activity, tiers.at(-1)!.amount);
  }

  #drawTier(activity: FirstRechargeActivity, most: number): void {
    const { background, title, model, secondModel, days, isRecharged } = tierOf(activity, this.#tier);
    const { key = 0 } = activity.data;
    this.gp_has.visible = key < most;
    this.lb_cur.text = moneyText(key);
    // A missing name stays empty instead of turning into "undefined_png"; the title below does the
    // same.
    this.img_bg.source = background && `${background}_png`;
    this.img_title.source = title && `${title}_png`;
    this.state = secondModel ? 'pair' : '';
    for (const [figure, name] of [
      [this.heroModel, model],
      [this.heroModel1, secondModel],
    ] as const) {
      // The second figure is hidden for a tier with one model, also when the tab shown before had
      // two.
      figure.visible = Boolean(name);
      if (name) figure.update({ ...figureOf(name), isStatic: true });
    }
    this.btn_go.visible = !isRecharged;
    // Days are shown from 1 but placed from 0: the first row reads 第1天, while its claim uses day 0
    // of the chosen tier.
    this.list_days.show(
      DayItem,
      days.map(({ rewards, status }, day) => ({
        number: day + 1,
        rewards,
        status,
        btnFunc: this.claimOf(status, { id: placeOf(this.#tier, day), code: this.code }),
      })),
    );
  }
}
