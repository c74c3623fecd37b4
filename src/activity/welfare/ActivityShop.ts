import { MathUtils } from '../../app/numbers.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityCommonView } from '../base/screens.ts';

type Row = [
  code: number,
  rewards: Json<Triple[]>,
  costs: Json<Triple[]>,
  /** How many were bought from, to, and the percentage of the price; 0 is without an end. */
  discount?: Json<[from: number, to: number, percent: number][]>,
];

type ShopActivity = ActivityVO<
  [days: number, cycles: [[cycle: number, days: Row[][]]]],
  activity.ActivityShopInfo
>;

interface Offer {
  row: Row;
  bought: number;
  buy: () => void;
}

/** Goods whose amount is the stock: they are sold one by one. */
class ShopActiviteUI extends skinned('ShopUIItemSkin', ItemRenderer)<Offer> {
  protected override childrenCreated(): void {
    this.gp_time.visible = false;
    this.btn_buy.onTap(() => (this.#left > 0 ? this.data.buy() : tell('库存不足')));
  }

  get #left(): number {
    const [, rewards] = this.data.row;
    return (readTriples(rewards)[0]?.[2] ?? 0) - this.data.bought;
  }

  protected override dataChanged(): void {
    const { row, bought } = this.data;
    const [, rewards, costs, discount] = row;
    const [[type = 0, code = 0] = []] = readTriples(rewards);
    const [[costType = 0, costCode = 0, price = 0] = []] = readTriples(costs);
    const tiers = readCell(discount);
    const percent = tiers.find(([from, to]) => bought >= from - 1 && (bought < to || !to))?.[2] ?? 100;
    const left = Math.max(0, this.#left);
    this.item.reset(true);
    this.item.updateData({ reward: [type, code, left] });
    this.lb_name.text = GeneralConfig.getEntityConfigByCode(type, code)?.name;
    this.img_soldOut.visible = !left;
    this.gp_item.alpha = left ? 1 : 0.45;
    this.gp_discount.visible = percent !== 100;
    this.lb_discount.text = `${percent / 10}折`;
    this.btn_buy.skinName = left ? 'PriceButtonSkin' : 'SoldOutButtonSkin';
    this.btn_buy.label = MathUtils.formatNumStyle1(Math.ceil((price * percent) / 100));
    this.btn_buy.icon = ResourceUtils.png(GeneralConfig.getEntityConfigByCode(costType, costCode)?.icon);
  }
}

/** So many find their place in large cells. */
const FEW = 6;

/** Other goods every day, and not many of them. */
export class ActivityShop extends skinned('ActivityShopSkin', ActivityCommonView<ShopActivity>) {
  override draw({ code, content, data }: ShopActivity): void {
    this.img_title.source = titleImage(code);
    this.updateActivityTime(this.bm_time);
    const rows = content[1][0][1][(data.curDay ?? 0) - 1] ?? [];
    this.list_itemList.itemSkin = rows.length > FEW ? 'ShopUIItemSkin' : 'LargeShopItemSkin';
    this.list_itemList.show(
      ShopActiviteUI,
      rows.map((row): Offer => ({
        row,
        bought: this.purchaseList(row[0]),
        buy: () => void this.#buy(row[0]),
      })),
    );
  }

  /** How often something was bought. */
  purchaseList(code: number): number {
    return this.info?.data.purchaseList?.find(record => record.code === code)?.num ?? 0;
  }

  async #buy(code: number): Promise<void> {
    if (await this.getReward({ code, num: 1 })) tell('购买成功');
  }
}
