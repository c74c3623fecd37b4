import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { VestageItemUseType, VestagePropType } from '../../data/enums/dungeon.ts';
import type { Row, Triple } from '../../data/tables.ts';
import type { DungeonPointVO } from '../../data/vo/maps.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { GOLD } from './DungeonPy.ts';

interface Goods {
  row: Row<'t_shop'>;
  /** Percent of the price. */
  percent: number;
  left: number;
  buy: (goods: Goods) => Promise<void>;
}

const priceOf = ({ row, percent }: Goods): Triple => {
  const [type, code, num] = readTriples(row.costs)[0] ?? [0, 0, 0];
  return [type, code, Math.ceil((num * percent) / 100)];
};

class GoodsItem extends skinned('DungeonGoodsSkin', ItemRenderer)<Goods> {
  protected override childrenCreated(): void {
    this.btn_buy.onTap(() => this.data.buy(this.data));
  }

  protected override dataChanged(): void {
    const { row, left, percent } = this.data;
    const reward = readTriples(row.reward)[0]!;
    this.item.updateData({ reward });
    this.lb_name.text = row.name;
    this.cost.updateItem({ cost: priceOf(this.data), style: CommonIconStyle.RIGHT });
    this.lb_discount.visible = percent < 100;
    this.lb_discount.text = `${percent / 10}折`;
    this.btn_buy.enabled = left > 0;
    this.btn_buy.label = left > 0 ? '购买' : '售罄';
  }
}

/** A merchant on the map: some goods, and a relic that makes them cheaper. */
export class DEPShopUI extends skinned('DungeonShopSkin', BasePanel) {
  constructor(private readonly point: DungeonPointVO) {
    super();
  }

  protected override childrenCreated(): void {
    this.#draw();
  }

  #draw(): void {
    const { dungeonPy } = GameMVC;
    const items = Config.vestageItemConfig();
    const relic = dungeonPy.buffInfo.find(({ code = 0 }) => items[code]?.type === VestagePropType.StoreBuff);
    const percent = relic ? (readCell<number[]>(items[relic.code!]!.effect)[0] ?? 100) : 100;
    const records = (this.point.eventInfo.buyRecords ?? []) as [id: number, bought: number][];
    const buy = (goods: Goods) => this.#buy(goods);
    const goods = records
      .flatMap(([id, bought]): Goods[] => {
        const row = Config.shop()[id];
        return row ? [{ row, percent, left: GameMVC.shopPy.getMaxNum(id) - bought, buy }] : [];
      })
      .sort(
        (a, b) =>
          Number(b.left > 0) - Number(a.left > 0) ||
          a.row.displayPriority - b.row.displayPriority ||
          a.row.id - b.row.id,
      );
    this.lb_gold.text = dungeonPy.itemInfo.get(GOLD) ?? 0;
    const currencies = new Set(goods.map(entry => priceOf(entry)[1]).filter(code => code !== GOLD));
    this.bar.updateBar({ costs: [...currencies], width: 156 });
    this.list_goods.show(GoodsItem, goods);
    this.lb_empty.visible = !goods.length;
  }

  async #buy(goods: Goods): Promise<void> {
    const { backpackPy, dungeonPy } = GameMVC;
    const [, code] = readTriples(goods.row.reward)[0]!;
    const isPotion = Config.vestageItemConfig()[code]?.useType === VestageItemUseType.Direct;
    if (isPotion && dungeonPy.isBeltFull) return tell('药水栏已满，无法领取奖励');
    if (!backpackPy.checkEnough([priceOf(goods)], true)) return;
    await dungeonPy.TriggerEvent(this.point.id, { shopId: goods.row.id, num: 1 });
    if (this.stage) this.#draw();
  }
}
