/*
 * Shows one ornament of the cottage at a time, with its next level, what that costs and what it
 * brings. The chosen ornament is kept in one field that the tabs, the callers of updateView and
 * both buttons share. Drawing reads everything else afresh from the activity through ornamentOf,
 * so the view keeps no copy of levels or costs.
 */
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { ActivityCommonPanel, type ActivityParams } from '../base/screens.ts';
import { Activity228RewardPreview } from './Activity228RewardPreview.ts';
import { OPERATION, ORNAMENTS, ornamentOf, UNKNOWN, type CottageActivity } from './ornaments.ts';

/** An ornament's tab; a dot tells that it can rise. */
class OrnamentTab extends skinned('OrnamentTabSkin', ItemRenderer)<{ text: string; canRise: boolean }> {
  protected override dataChanged(): void {
    this.labelDisplay.text = this.data.text;
    this.img_notice.visible = this.data.canRise;
  }
}

/** Where the ornaments of the cottage are unlocked and raised. */
export class Activity228 extends skinned('Activity228Skin', ActivityCommonPanel<CottageActivity>) {
  /**
   * Ids of ornaments start at 1 and tabs at 0, hence the plus and minus one wherever the two meet.
   */
  #id = 1;

  protected override childrenCreated(): void {
    // Whether an ornament can rise hangs on what the player owns, so the dots on the tabs must
    // follow the amounts.
    followAmounts(this, () => this.redraw());
    this.tabbar.onItemTap((_tab, index) => this.#choose(index + 1));
    this.btn_ope.onTap(() => void this.getReward({ code: this.code, id: OPERATION.rise, num: this.#id }));
    this.btn_reward.onTap(() => PopUpManager.addPopUp({ obj: new Activity228RewardPreview(this.#id) }));
  }

  override updateView(params?: ActivityParams & { typeId?: number }): void {
    // Without a typeId the ornament chosen before stays, so a plain refresh does not throw the
    // player back to the first tab.
    this.#id = params?.typeId ?? this.#id;
    super.updateView(params);
  }

  override draw(activity: CottageActivity): void {
    this.tabbar.show(
      OrnamentTab,
      ORNAMENTS.map((text, index) => ({
        text,
        canRise: Boolean(ornamentOf(activity, index + 1)?.canRise),
      })),
    );
    this.tabbar.selectedIndex = this.#id - 1;
    const ornament = ornamentOf(activity, this.#id);
    // The tabs are drawn by now, so the player can still switch to another ornament.
    if (!ornament) return tell(UNKNOWN);
    const { level, desc, now, next } = ornament;
    // There are three cases: at level 0 with a next level it is unlocked, at level 3 with a fourth
    // it is raised, and without a next level it is complete. The last shares the single picture
    // with the first.
    const isRising = level > 0 && next !== undefined;
    this.img_forUnlock.visible = !isRising;
    this.gp_levelUp.visible = isRising;
    this.img_forUnlock.source = this.img_left.source = now.picture;
    this.img_right.source = next?.picture;
    this.img_bg.source = `cjq_img_zhuozi${isRising ? 2 : 1}_png`;
    this.lb_desc.text = desc;
    this.lb_levelUpTip.text = isRising
      ? `（lv${level}装扮升级到lv${level + 1}）`
      : next
        ? '（解锁后达到lv1）'
        : '';
    this.lb_rewardsTip.text = isRising ? '升级奖励' : next ? '解锁奖励' : '';
    this.btn_ope.label = isRising ? '升级' : next ? '解锁' : '已满级';
    this.btn_ope.skinName = next ? 'PrimaryButtonSkin' : 'QuietButtonSkin';
    // A complete ornament has no next level, so the rewards of its present one are shown.
    showRewards(this.gp_rewards, (next ?? now).rewards, 0.9);
    const [cost] = next?.costs ?? [];
    this.cost.visible = this.CommonResourceBar.visible = Boolean(cost);
    // Nothing is left to pay, and both cost displays are hidden already.
    if (!cost) return;
    this.cost.updateItem({ cost, style: CommonIconStyle.RIGHT, needBg: true });
    this.CommonResourceBar.updateBar({ costs: next!.costs, width: 156 });
  }

  #choose(id: number): void {
    this.#id = id;
    this.updateView();
  }
}
