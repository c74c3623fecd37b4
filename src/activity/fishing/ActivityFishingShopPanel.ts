import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { FishingActivityOper as Oper } from '../../data/enums/activity.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { recordOf } from '../base/byCode.ts';
import { anglerOf, code, type FishingActivity, type PondContent } from './pond.ts';

const type = EEntityType.EEntityTypeItem;
const LEVELS = 3;
/** Kind of gear: the player's level of it, how it is changed, and the items that stand for its levels. */
const kinds = [
  ['curRodCode', Oper.ChangeRod, 30_001_087],
  ['curBaitCode', Oper.ChangeBait, 30_001_081],
  ['curCreelCode', Oper.ChangeCreel, 30_001_084],
] as const;

interface Gear {
  item: number;
  level: number;
  /** What the player has of this kind. */
  current: number;
  price: Triple | undefined;
  buy: () => Promise<void>;
}

/** Gear of one level: what is below the player's own is of no use any more. */
class FishingGearItem extends skinned('FishingGearItemSkin', ItemRenderer)<Gear> {
  protected override childrenCreated(): void {
    this.gp_btn.onTap(() => this.data.buy());
  }

  protected override dataChanged(): void {
    const { item, level, current, price } = this.data;
    const thing = GeneralConfig.getEntityConfigByCode(type, item);
    this.img_gear.removeAll();
    this.img_gear.add(BaseItemFactory.create({ type, code: item }));
    this.lb_name.text = thing?.name;
    this.img_use.visible = level === current;
    this.gp_btn.visible = level > current;
    UIActionManager.setAbsGrey(this, level < current);
    if (price) this.num.updateItem({ cost: price, style: CommonIconStyle.RIGHT });
  }
}

interface Params {
  info: FishingActivity['data'];
  content: PondContent;
}

/** Rods catch faster, baits better, and creels hold more. */
export class ActivityFishingShopPanel extends skinned('ActivityFishingShopSkin', BasePanel)<Params> {
  protected override childrenCreated(): void {
    this.heroModel0.update({ model: 'hero_019_02', isStatic: true });
  }

  override updateView({ info, content }: Params): void {
    super.updateView();
    this.list_gear.show(
      FishingGearItem,
      kinds.flatMap(([key, change, first], kind) =>
        Array.from({ length: LEVELS }, (_, index): Gear => ({
          item: first + index,
          level: index + 1,
          current: anglerOf(info)[key],
          price: content[kind as 0 | 1 | 2][index]?.[1][0],
          buy: () => this.#buy(change, index + 1, content),
        })),
      ),
    );
  }

  async #buy(type: number, target: number, content: PondContent): Promise<void> {
    if (!(await GameMVC.activityPy.events.FishingOperation({ code, type, target }))) return;
    tell('购买成功');
    const info = recordOf<FishingActivity>(code)?.data;
    if (info && this.stage) this.updateView({ info, content });
  }
}
