import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { Image } from '../../engine/ui/Image.ts';
import { enterAmount } from '../../ui/dialogs/counts.ts';
import type { ItemParams } from '../../ui/items/BaseItem.ts';
import { isCounted } from '../../ui/items/detail.ts';
import { percentAt, type Goods } from './ShopPy.ts';

/** What one costs or brings, and all of them. */
interface Sum {
  unit: number | string;
  total: number | string;
}

interface AmountParams {
  maxCount?: number;
  costTip?: string;
  btnLabel?: string;
  grid?: number;
}

const periods = ['', '每天', '每周', '每月', '每年', ''];

const showIcon = (image: Image, [type, code]: readonly number[]): void => {
  image.source = ResourceUtils.png(GeneralConfig.getEntityConfigByCode(type!, code!)?.icon);
};

/** Asks how many are to be bought or sold. */
abstract class TradePanel<Params extends AmountParams> extends skinned('ShopBuyNumSkin', BasePanel)<Params> {
  protected params!: Params;
  #count = 1;
  #most = 0;

  protected abstract sumFor(count: number): Sum;
  protected abstract confirm(count: number): void;

  protected override childrenCreated(): void {
    const steps = [
      [this.btn_less100, -100],
      [this.btn_less10, -10],
      [this.btn_less1, -1],
      [this.btn_more1, 1],
      [this.btn_more10, 10],
      [this.btn_more100, 100],
    ] as const;
    enterAmount(this.ed_num, steps, count => this.#setCount(count));
    this.btn_cancle.onTap(() => this.hide());
    this.btn_confirm.onTap(() => this.confirm(this.#count));
  }

  protected show(
    name: string,
    held: string,
    item: ItemParams | undefined,
    currency: Triple | undefined,
  ): void {
    const { btnLabel = '', costTip = '' } = this.params;
    this.lb_name.text = name;
    this.lb_have.text = held;
    this.lb_have.isPresent = Boolean(held);
    this.gp_item.isPresent = Boolean(item);
    if (item) {
      this.item.reset(true);
      this.item.updateData(item);
    }
    if (currency) for (const icon of [this.img_unit, this.img_total]) showIcon(icon, currency);
    this.frame.title = this.btn_confirm.label = btnLabel;
    this.lb_costTip.text = costTip;
  }

  protected start(most: number): void {
    this.#most = most;
    this.#setCount(1);
  }

  /** At least one, but never more than there can be. */
  #setCount(count: number): void {
    this.#count = Math.min(Math.max(1, count), this.#most);
    this.ed_num.text = String(this.#count);
    const { unit, total } = this.sumFor(this.#count);
    this.lb_unit.text = String(unit);
    this.lb_total.text = `x${total}`;
  }
}

/** Goods of a shop, or what another feature sells under the same names. */
interface Offer extends Partial<Omit<Goods, 'limit'>> {
  rewards?: Json<Triple[]>;
  cost?: Json<Triple[]>;
  limit?: Json<number[]>;
  countFun?: (count: number) => Sum;
}

export interface BuyParams extends AmountParams {
  shopConfig: Offer;
  /** Instead of buying it in the shop. */
  doneCB?: (answer: { type?: number; id?: number; num: number }) => void;
  buyNum?: number;
  leftNum?: number;
  /** The shop has prices for its holders. */
  hasWholeLifeCard?: boolean;
  limitTip?: string;
}

export class ShopBuyNumView extends TradePanel<BuyParams> {
  override updateView(params: BuyParams): void {
    super.updateView();
    this.params = { costTip: '购买花费：', btnLabel: '购买', ...params };
    const { shopConfig, grid, leftNum, limitTip = '限购次数' } = params;
    const { name = '', id = 0, limit, discount = '[]', discountDisplay } = shopConfig;
    const [reward] = readTriples(shopConfig.reward ?? shopConfig.rewards);
    const [type = 0, code = 0] = reward ?? [];
    this.show(
      name,
      isCounted(type) ? `库存：${GameMVC.backpackPy.getInfoByTypeCodeNum(type, code).haveNum}` : '',
      reward && { type, code },
      readTriples(shopConfig.cost ?? shopConfig.costs)[0],
    );
    const bought = params.buyNum || GameMVC.shopPy.getPurchasedNum(id, grid);
    const [period = 0, times = 0] = readCell(limit);
    this.lb_limit.isPresent = period > 0;
    this.lb_limit.text = `${periods[period] ?? ''}${limitTip}${times - bought}次`;
    this.gp_count.isPresent = leftNum !== 1;
    const percent = discountDisplay === 1 ? percentAt({ discount }, bought) : 100;
    this.lb_discount.text = percent === 100 ? '' : `${percent / 10}折`;
    this.start(params.maxCount || GameMVC.shopPy.calPriceInfoById(id, params).num);
  }

  protected sumFor(count: number): Sum {
    const { countFun, id = 0 } = this.params.shopConfig;
    if (countFun) return countFun(count);
    const { unitPrice } = GameMVC.shopPy.calPriceInfoById(id, this.params);
    return { unit: unitPrice, total: unitPrice * count };
  }

  protected confirm(num: number): void {
    const { shopConfig, doneCB, grid } = this.params;
    const { type = 0, id = 0 } = shopConfig;
    this.hide();
    if (!num) return;
    if (doneCB) doneCB({ type, id, num });
    else void GameMVC.shopPy.Buy(type, id, num, grid);
  }
}

interface SellParams extends AmountParams {
  shopConfig: {
    name: string;
    /** The row of what is sold, or what another feature knows of it. */
    info: {
      id?: number;
      code?: number;
      uuid?: string;
      sellRewards?: Json<Triple[]>;
    };
    type?: number;
    id?: number;
    countFun?: (count: number) => Sum;
  };
  doneCB?: (answer: { num: number }) => void;
}

export class ShopSellNumView extends TradePanel<SellParams> {
  #price: Triple | undefined;

  override updateView(params: SellParams): void {
    super.updateView();
    this.params = { costTip: '出售获得：', btnLabel: '出售', ...params };
    const { shopConfig, maxCount = 0 } = params;
    const { name, info, type, id = 0 } = shopConfig;
    this.#price = readTriples(info.sellRewards)[0];
    const item = info.uuid ? { uuid: info.uuid, type } : { code: info.id ?? info.code };
    this.show(name, `拥有：${maxCount}`, item, this.#price);
    this.lb_limit.isPresent = false;
    this.lb_discount.text = '';
    this.start(maxCount || GameMVC.shopPy.calPriceInfoById(id).num);
  }

  protected sumFor(count: number): Sum {
    const { countFun } = this.params.shopConfig;
    const unit = this.#price?.[2] ?? 0;
    return countFun ? countFun(count) : { unit, total: unit * count };
  }

  protected async confirm(num: number): Promise<void> {
    const { doneCB, shopConfig } = this.params;
    if (doneCB) {
      this.hide();
      doneCB({ num });
    } else if (num && (await GameMVC.backpackPy.SellProp({ code: shopConfig.info.id!, num }))) this.hide();
  }
}
