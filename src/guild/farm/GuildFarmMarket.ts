import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType, EPropertyType } from '../../data/enums/economy.ts';
import { TopFarmBuild } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ChoiceCell } from '../../ui/items/choices.ts';
import { heldCrops } from './crops.ts';

type Crop = ReturnType<typeof heldCrops>[number];

const cellOf = (crop: Crop) => ({
  crop,
  icon: { ...crop, type: EEntityType.EEntityTypeItem },
  chosen: false,
  isMarked: false,
});

/** Buys the guild's crops; the larger it is, the more it pays. */
export class GuildFarmMarket extends skinned('GuildFarmMarket', BasePanel) {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.list_crops.itemRenderer = ChoiceCell;
    this.list_crops.onItemTap(({ crop }: { crop: Crop }) => this.#askToSell(crop));
  }

  override updateView(): void {
    super.updateView();
    const crops = heldCrops(false);
    this.building.updateView({ type: TopFarmBuild.Market });
    this.list_crops.dataProvider = crops.map(cellOf);
    this.lb_empty.visible = !crops.length;
    this.updateResourceBar();
  }

  updateResourceBar(): void {
    this.resourceBar.updateBar([EPropertyType.EPropertyTypeTopFarmMoney]);
  }

  #askToSell({ code, num: held }: Crop): void {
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

/** All crops in the backpack. From the travelling merchant's shop: those that he buys. */
export class GuildFarmStoreHouse extends skinned('GuildFarmStoreHouseSkin', BasePanel)<{
  fromShop?: boolean;
}> {
  #isSelling = false;

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.list_crops.itemRenderer = ChoiceCell;
    this.list_crops.onItemTap(({ crop }: { crop: Crop }) => this.#isSelling && this.#askToSell(crop));
  }

  override updateView({ fromShop = false }: { fromShop?: boolean } = {}): void {
    super.updateView();
    this.#isSelling = fromShop;
    const crops = heldCrops(fromShop || undefined);
    this.list_crops.dataProvider = crops.map(cellOf);
    this.lb_empty.visible = !crops.length;
    this.lb_empty.text = fromShop ? '没有商人想要的作物' : '仓库空空如也，去种点什么吧';
    this.lb_tip.text = fromShop ? '点击作物即可出售给商人' : '普通作物可在市场出售，珍稀作物只卖给神秘商人';
  }

  #askToSell({ code, num: maxCount }: Crop): void {
    facade().showSubView('ShopyMediator', 'SHOP_BUY_NUM', {
      shopConfig: {
        name: Config.itemConfig()[code]?.name ?? '',
        rewards: [],
        cost: [[EEntityType.EEntityTypeItem, code, 1]],
        countFun: (count: number) => ({ unit: 1, total: count }),
      },
      maxCount,
      btnLabel: '出售',
      costTip: '出售消耗',
      limitTip: '出售次数',
      doneCB: ({ num }: { num: number }) => void GameMVC.guildFarmPy.ExChange(code, num),
    });
  }
}
