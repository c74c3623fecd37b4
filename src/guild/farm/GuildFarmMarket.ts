import { BasePanel } from '../../app/BaseFull.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { TopFarmBuild } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ChoiceCell } from '../../ui/items/choices.ts';
import { askToSell, cellOf, heldCrops, type HeldCrop } from './crops.ts';

/** Buys the guild's crops; the larger it is, the more it pays. */
export class GuildFarmMarket extends skinned('GuildFarmMarket', BasePanel) {
  protected override childrenCreated(): void {
    this.list_crops.onItemTap(({ crop }: { crop: HeldCrop }) => askToSell(crop));
  }

  override updateView(): void {
    super.updateView();
    const crops = heldCrops(false);
    this.building.updateView({ type: TopFarmBuild.Market });
    this.list_crops.show(ChoiceCell, crops.map(cellOf));
    this.lb_empty.visible = !crops.length;
    this.resourceBar.updateBar([EPropertyType.EPropertyTypeTopFarmMoney]);
  }
}
