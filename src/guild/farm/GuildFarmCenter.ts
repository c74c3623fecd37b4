import { BasePanel } from '../../app/BaseFull.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { TopFarmBuild } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';

/** The farmhouse: each of its levels opens more plots. */
export class GuildFarmCenter extends skinned('GuildFarmCenterSkin', BasePanel) {
  override updateView(): void {
    super.updateView();
    this.building.updateView({ type: TopFarmBuild.Farm });
    this.resourceBar.updateBar([EPropertyType.EPropertyTypeTopFarmMoney]);
  }
}
