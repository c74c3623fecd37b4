import { BasePanel } from '../../app/BaseFull.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ChoiceCell } from '../../ui/items/choices.ts';
import { askToSell, cellOf, heldCrops, type HeldCrop } from './crops.ts';

/** All crops in the backpack. From the travelling merchant's shop: those that he buys. */
export class GuildFarmStoreHouse extends skinned('GuildFarmStoreHouseSkin', BasePanel)<{
  fromShop?: boolean;
}> {
  #isSelling = false;

  protected override childrenCreated(): void {
    this.list_crops.onItemTap(({ crop }: { crop: HeldCrop }) => this.#isSelling && askToSell(crop));
  }

  override updateView({ fromShop = false }: { fromShop?: boolean } = {}): void {
    super.updateView();
    this.#isSelling = fromShop;
    const crops = heldCrops(fromShop || undefined);
    this.list_crops.show(ChoiceCell, crops.map(cellOf));
    this.lb_empty.visible = !crops.length;
    this.lb_empty.text = fromShop ? '没有商人想要的作物' : '仓库空空如也，去种点什么吧';
    this.lb_tip.text = fromShop ? '点击作物即可出售给商人' : '普通作物可在市场出售，珍稀作物只卖给神秘商人';
  }
}
