import { GameMVC } from '../app/GameMVC.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { CommonIconStyle } from '../data/display/screens.ts';
import type { Triple } from '../data/tables.ts';
import type { Group } from '../engine/display/Group.ts';
import { CommonIconWithNum } from '../ui/money/costs.ts';

// Costumes, mounts and talents grow with items only: money counts as none.

export const isHeld = ([, code, num]: Triple): boolean => GameMVC.backpackPy.getItemNumByCode(code) >= num;

/** For steps that may not exist: an empty list leads nowhere, so it is never enough. */
export const isEnough = (costs: readonly Triple[]): boolean => costs.length > 0 && costs.every(isHeld);

/** What is held of each, beside what it takes; grey where that is too little. */
export function fillMaterials(group: Group, costs: readonly Triple[], canPay = isHeld): void {
  group.removeAll();
  for (const cost of costs) {
    const icon = new CommonIconWithNum({
      cost,
      style: CommonIconStyle.RIGHT,
      needBg: true,
      needShowHave: true,
      showDetail: true,
    });
    UIActionManager.setAbsGrey(icon.img_icon, !canPay(cost));
    group.add(icon);
  }
}
