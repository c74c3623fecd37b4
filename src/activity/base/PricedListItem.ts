import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { act, ActivityCommonListItem, type ActivityRow } from './ActivityCommonListItem.ts';

/** An offer that costs something else than money. */
export interface PricedRow extends ActivityRow {
  costs?: Parameters<typeof readTriples>[0];
}

const SOLD: readonly RewardStatus[] = [S.RECEIVED, S.HASBUY];

/** The button tells the price, and beside it stands what it was. */
export class PricedListItem extends skinned('PricedListItemSkin', ActivityCommonListItem<PricedRow>) {
  static override readonly largeSkin = 'FewPricesItemSkin';

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.btn_costs.onTap(() => act(this.data));
  }

  protected override dataChanged(): void {
    super.dataChanged();
    const { costs, discount = 100, status } = this.data;
    const [price] = readTriples(costs);
    const isSold = Boolean(price) && !SOLD.includes(status);
    this.btn_operate.visible = !isSold;
    this.btn_costs.isPresent = isSold;
    this.lb_oldPrice.visible = isSold && discount > 0 && discount < 100;
    if (!price) return;
    const [type, code, amount] = price;
    if (this.lb_oldPrice.visible)
      this.lb_oldPrice.text = `原价 ${MathUtils.formatNumStyle1(Math.round((amount * 100) / discount))}`;
    this.btn_costs.label = MathUtils.formatNumStyle1(amount);
    this.btn_costs.icon = ResourceUtils.png(GeneralConfig.getEntityConfigByCode(type, code)?.icon);
  }
}
