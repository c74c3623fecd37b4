/*
 * Shows how much was spent, what comes back and the tiers of the rebate, with the current tier
 * marked. It only displays: nothing here claims a reward.
 */
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { rebateTiers, type RebateActivity } from './amounts.ts';

class RebateTier extends skinned('RebateTierSkin', ItemRenderer)<ReturnType<typeof rebateTiers>[number]> {
  protected override dataChanged(): void {
    const { from, below, rate, isLast, isCurrent } = this.data;
    // The upper bound is exclusive: from 100 and below 500 reads 100~499.
    this.lb_range.text = `累积消费 ${isLast ? `${from}及以上` : `${from}~${below - 1}`}`;
    // The tiny addition outweighs floating-point error: 100 * 0.29 comes out just under 29 and
    // would be cut to 28.
    this.lb_rate.text = `返利${Math.floor(100 * rate + 1e-9)}%`;
    this.state = isCurrent ? 'current' : '';
  }
}

/** Some of the spent diamonds come back; the server pays them. */
export class ActivityDiamondRebateView extends skinned(
  'ActivityDiamondRebateViewSkin',
  ActivityCommonView<RebateActivity>,
) {
  override draw(activity: RebateActivity): void {
    const { total = 0, rebate = 0 } = activity.data;
    const tiers = rebateTiers(activity);
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.blb_dt);
    this.blb_curCost.text = String(total);
    this.blb_curRebate.text = String(rebate);
    // The bar counts steps between tiers: with five tiers and the third current it stands at 2 of
    // 4. The index runs over every tier, also those without a rebate that the list below leaves
    // out.
    this.pb_pb.maximum = tiers.length - 1;
    this.pb_pb.value = tiers.findIndex(({ isCurrent }) => isCurrent);
    this.list_tips.show(
      RebateTier,
      tiers.filter(({ rate }) => rate > 0),
    );
  }
}
