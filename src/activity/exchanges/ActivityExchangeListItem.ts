import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readTriples } from '../../data/cells.ts';
import type { Triple } from '../../data/tables.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ActivityCommonListItem, CELL, rewardCell } from '../base/ActivityCommonListItem.ts';
import type { ExchangeRow } from './exchanges.ts';

/** What the player has of a thing and what is asked; grey as long as it is too little. */
class ExchangeCost extends skinned('ExchangeCostSkin', Component) {
  constructor([type, code, need]: Triple) {
    super();
    this.createParts();
    const { haveNum } = GameMVC.backpackPy.getInfoByCode(code);
    this.gp_item.add(rewardCell([type, code]));
    const amounts = [haveNum, need].map(MathUtils.formatNumStyle1);
    this.lb_amount.text = amounts.join('/');
    // Two large ones stand one below the other.
    if (this.lb_amount.numLines > 1) this.lb_amount.text = amounts.join('\n/');
    UIActionManager.setAbsGrey(this, haveNum < need);
  }
}

/** A sign between cells of this size. */
export const sign = (text: string, size: number): Label =>
  Object.assign(new Label(), { text, size: (32 * size) / CELL, bold: true });

/** An equation: what is given is what is got. */
export class ActivityExchangeListItem extends ActivityCommonListItem<ExchangeRow> {
  static override thingsIn({ costs, rewards }: ExchangeRow): number {
    return costs.length + readTriples(rewards).length;
  }

  protected override content(): DisplayObject[] {
    const { cellSize } = this;
    const scale = cellSize / CELL;
    const costs = this.data.costs.flatMap((cost, index) => [
      ...(index ? [sign('+', cellSize)] : []),
      Object.assign(new ExchangeCost(cost), { scaleX: scale, scaleY: scale }),
    ]);
    return [...costs, sign('=', cellSize), ...super.content()];
  }
}
