import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { TopFarmBuild } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ChoiceCell } from '../../ui/items/choices.ts';
import { cellOf, heldCrops, type HeldCrop } from './crops.ts';

/** Buys the guild's crops; the larger it is, the more it pays. */
export class GuildFarmMarket extends skinned('GuildFarmMarket', BasePanel) {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.list_crops.onItemTap(({ crop }: { crop: HeldCrop }) => this.#askToSell(crop));
  }

  override updateView(): void {
    super.updateView();
    const crops = heldCrops(false);
    this.building.updateView({ type: TopFarmBuild.Market });
    this.list_crops.show(ChoiceCell, crops.map(cellOf));
    this.lb_empty.visible = !crops.length;
    this.resourceBar.updateBar([EPropertyType.EPropertyTypeTopFarmMoney]);
  }

  #askToSell({ code, num: held }: HeldCrop): void {
    const { rewards: sellRewards } = Config.farm_fruitConfig()[code]!;
    const price = readTriples(sellRewards)[0]?.[2] ?? 0;
    const worth = (count: number) => Math.floor(price * count * GameMVC.guildFarmPy.getMarketUpPercent());
    facade().showSubView('ShopyMediator', 'SHOP_SELL_NUM', {
      shopConfig: {
        name: Config.itemConfig()[code]?.name ?? '',
        info: { code, sellRewards },
        countFun: (count: number) => ({ unit: worth(1), total: worth(count) }),
      },
      maxCount: held,
      doneCB: ({ num }: { num: number }) => num && void GameMVC.guildFarmPy.ExChange(code, num),
    });
  }
}
