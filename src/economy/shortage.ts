import { confirm } from '../app/confirm.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { EEntityType, EPropertyType } from '../data/enums/economy.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { GeneralConfig } from '../app/GeneralConfig.ts';
import { classByName } from '../engine/classes.ts';

/** Tells what is short, and where it comes from. */
export function tellShortage({ type, code }: { type: number; code: number }): void {
  if (type === EEntityType.EEntityTypeMoney && code === EPropertyType.EPropertyTypeDiamond) {
    tell('钻石不足');
    confirm('很遗憾，您的钻石不足，购买失败', () => MainJumpConfig.jumpTo(MODULE.VIP));
    return;
  }
  tell(`${GeneralConfig.getEntityConfigByCode(type, code)?.name ?? ''}不足`);
  PopUpManager.addPopUp({ obj: new (classByName('BaseItemDetailView'))({ type, code }) });
}
