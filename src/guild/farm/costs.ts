import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import type { Triple } from '../../data/tables.ts';
import type { Label } from '../../engine/text/Label.ts';
import type { Image } from '../../engine/ui/Image.ts';
import { colors } from '../../data/display/colors.ts';

export const canPay = (cost: Triple | undefined): boolean =>
  !cost || GameMVC.backpackPy.getInfoByTypeCodeNum(cost[0], cost[1]).haveNum >= cost[2];

/** On paper; red when it can't be paid. */
export function showCost(cost: Triple | undefined, icon: Image, amount: Label): void {
  if (!cost) return;
  const { info } = GameMVC.backpackPy.getInfoByTypeCodeNum(cost[0], cost[1]);
  icon.source = ResourceUtils.png(info?.icon);
  amount.text = MathUtils.formatNumStyle1(cost[2]);
  amount.textColor = canPay(cost) ? colors.text : colors.danger;
}
