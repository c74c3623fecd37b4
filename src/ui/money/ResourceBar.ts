import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { Utils } from '../../app/Utils.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { registerClass } from '../../engine/classes.ts';
import { HorizontalLayout, VerticalLayout } from '../../engine/display/layout.ts';
import { parseJson } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { followAmounts } from './amounts.ts';

type Codes = readonly number[] | readonly (readonly number[])[];

interface BarOptions {
  /** Codes, or pairs of type and code; also as JSON text. */
  costs: Codes | string;
  width?: number;
  gap?: number;
  /** One below the other. */
  isColumn?: boolean;
  /** With buttons that lead to more. */
  needAdd?: boolean;
  /** For codes that have no way of their own. */
  wayFunc?: () => void;
}

type BarInput = Codes | string | BarOptions;

const widthFor: Record<number, number> = { 2: 215, 3: 185 };

const ways: Record<number, () => void> = {
  [EPropertyType.EPropertyTypeDiamond]: () => MainJumpConfig.jumpTo(MODULE.Recharge),
  [EPropertyType.EPropertyTypeGold]: () => facade().showSubView('TouchGoldHandMediator', 'MAIN'),
};

/** One currency: icon, amount, and perhaps a way to more. */
class ResourceItem extends skinned('ResourceItemSkin', Component) {
  constructor(
    private readonly code: number,
    icon: string,
    width: number,
    way: (() => void) | undefined,
  ) {
    super();
    this.createParts();
    this.width = width;
    this.img_icon.source = ResourceUtils.png(icon);
    this.btn_add.visible = this.img_add.visible = Boolean(way);
    if (way) this.btn_add.onTap(way);
    this.update();
  }

  update(): void {
    this.blb_num.text = MathUtils.formatNumStyle1(GameMVC.backpackPy.getInfoByCode(this.code).haveNum);
  }
}

/** What the player has of some currencies. */
export class CommonResourceBar extends skinned('CommonResourceBarSkin', Component) {
  constructor(input?: BarInput) {
    super();
    this.createParts();
    followAmounts(this, () => {
      for (const item of this.gp_root.children as ResourceItem[]) item.update();
    });
    if (input) this.updateBar(input);
  }

  updateBar(input: BarInput): void {
    const isRecord = typeof input === 'object' && 'costs' in input;
    const options: BarOptions = isRecord ? (input as BarOptions) : { costs: input as Codes };
    const entries = this.decodeData(options.costs);
    const width = options.width ?? widthFor[entries.length] ?? 215;
    this.gp_root.removeAll();
    const gap = options.gap ?? 15;
    this.gp_root.layout = options.isColumn
      ? new VerticalLayout({ gap })
      : new HorizontalLayout({ gap, verticalAlign: 'middle' });
    const sdk = Utils.SDKMgr;
    // While payments are closed nothing leads to them.
    const canAdd =
      options.needAdd &&
      (!sdk.getPerformConfig(SWITCH.Recharge) || sdk.getPerformConfig(SWITCH.RechargePopGZGZH));
    for (const entry of entries) {
      const code = typeof entry === 'number' ? entry : entry[1]!;
      const { info } = GameMVC.backpackPy.getInfoByCode(code);
      if (!info) continue;
      const way = canAdd ? (ways[code] ?? options.wayFunc) : undefined;
      this.gp_root.add(new ResourceItem(code, info.icon, width, way));
    }
  }

  decodeData(input: Codes | string): Codes {
    return typeof input === 'string' ? parseJson(input) : input;
  }
}
registerClass('CommonResourceBar', CommonResourceBar);
