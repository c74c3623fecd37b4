/*
 * Shows the first tier of the bowl that is not yet taken and lets one button do what that tier
 * calls for: claim it, or go and recharge. Once every tier is taken, the last one stays on view as
 * received. Each draw picks the tier from the activity and sets both the look of the button and
 * its action.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { bowlTiers, type BowlActivity } from './bowl.ts';

/** The treasure bowl fills with what is recharged; each filling is taken before the next begins. */
export class Activity229 extends skinned('Activity229Skin', ActivityCommonPanel<BowlActivity>) {
  /**
   * Replaced by draw. The tap listener is added once and looks this up at the time of the tap.
   */
  #act = () => {};

  protected override childrenCreated(): void {
    this.btn_ope.onTap(() => this.#act());
    UIActionManager.addEffect(this.gp_effect, 'common_activity_chunjieqian_02', { childIndex: 0 });
  }

  override draw(activity: BowlActivity): void {
    const tiers = bowlTiers(activity);
    const tier = tiers.find(({ isTaken }) => !isTaken);
    // False also when no tier is left, so the picture of the full bowl shows in both other cases.
    const isShort = Boolean(tier) && !tier!.isReached;
    this.pb_progress.visible = this.gp_needRecharge.visible = isShort;
    if (!tiers.length) return;
    showRewards(this.gp_rewards, (tier ?? tiers.at(-1)!).rewards);
    this.btn_ope.skinName = tier ? 'PrimaryButtonSkin' : 'QuietButtonSkin';
    this.img_full.visible = !isShort;
    if (!tier) {
      this.btn_ope.label = '已领取';
      this.img_full.source = 'cjq_txt_ysekhqct_png';
      this.#act = () => tell('已领取');
    } else if (tier.isReached) {
      this.btn_ope.label = '领取';
      this.img_full.source = 'cjq_txt_jbpmldfd_png';
      this.#act = this.claimOf(S.AVAILABLE, { id: tier.id, code: this.code })!;
    } else {
      const { amount = 0 } = activity.data;
      this.btn_ope.label = '前往充值';
      // With 300 recharged of 500, the label says 200 and the bar stands at 300 of 500.
      this.bm_needRecharge.text = String(tier.need - amount);
      Object.assign(this.pb_progress, { maximum: tier.need, value: amount });
      this.#act = () => GameMVC.activityMed.showIfOpen(EActivityType.SF2020Recharge);
    }
  }
}
