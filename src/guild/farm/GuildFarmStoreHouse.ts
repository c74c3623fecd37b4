import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ChoiceCell } from '../../ui/items/choices.ts';
import { cellOf, heldCrops, type HeldCrop } from './crops.ts';

/** All crops in the backpack. From the travelling merchant's shop: those that he buys. */
export class GuildFarmStoreHouse extends skinned('GuildFarmStoreHouseSkin', BasePanel)<{
  fromShop?: boolean;
}> {
  #isSelling = false;

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.list_crops.onItemTap(({ crop }: { crop: HeldCrop }) => this.#isSelling && this.#askToSell(crop));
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

  #askToSell({ code, num: maxCount }: HeldCrop): void {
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
