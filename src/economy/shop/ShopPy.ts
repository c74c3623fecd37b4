import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { afterFight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readCell, readTriples } from '../../data/cells.ts';
import { readList } from '../../engine/json.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { ShopItemUnlockType, ShopType } from '../../data/enums/shop.ts';
import type { Row, Triple } from '../../data/tables.ts';
import type { shop } from '../../gen/messages.ts';
import { ShopInfo } from './shops.ts';

export type Goods = Row<'t_shop'>;

const UNLIMITED = 99_999_999;

const special = [
  EActivityType.CommonShopSpecialItem,
  EActivityType.CommonShopSpecialItem1,
  EActivityType.CommonShopSpecialItem2,
];

/** The activity that puts further goods into the plain shops. */
export function specialGoods() {
  const { activityPy } = GameMVC;
  const record = special.map(code => activityPy.allActivityData[code]).find(Boolean);
  return record?.data ? record : undefined;
}

/** What a purchase costs after `bought` others. */
export const percentAt = ({ discount }: Pick<Goods, 'discount'>, bought: number): number =>
  readCell(discount).find(([from, to]) => bought >= from - 1 && (bought < to || to === 0))?.[2] ?? 100;

/** After how many purchases the price changes again. */
const nextStep = ({ discount }: Goods, bought: number): number =>
  Math.min(
    ...readCell(discount)
      .flatMap(([from, to]) => [from - 1, to])
      .filter(at => at > bought),
    Infinity,
  );

/** Holders of the card for life have prices of their own for some goods. */
export const priceOf = (goods: Goods, hasCard = false): Triple | undefined =>
  readTriples(hasCard && goods.wholeLifeDiscountDisplay ? goods.wholeLifeCosts : goods.costs)[0];

/** All shops: what the last one that was looked at has and what was bought there. */
export class ShopPy extends BaseProxy {
  static readonly N = 'ShopProxy';

  /** Whoever opens a shop sets it before asking for its goods. 0: none. */
  curShopType = 0;
  curShopInfo: (shop.SShopInfo & { type: number }) | undefined;
  /** What was bought in each shop that was asked for: red dots tell of shops that nobody looks at. */
  readonly #bought = new Map<number, readonly shop.SBuyRecord[]>();

  constructor() {
    super(ShopPy.N);
    for (const [type, entry] of Object.entries(ShopInfo)) {
      const dot = NT.COMMON_SHOP[Number(type)];
      if (dot !== undefined && entry?.checkRed) NoticeManager.registerCB(dot, entry.checkRed);
    }
    NoticeManager.followAmounts(
      [ShopType.ShopTypeShare, ShopType.ShopTypePeakWar].map(type => NT.COMMON_SHOP[type]),
    );
  }

  // ---- Requests

  async GetShopInfo(type: number): Promise<shop.GetShopInfoR | undefined> {
    const reply = await ask('shop', 'GetShopInfo', { type });
    if (reply) this.#hear(type, reply.shopInfo);
    return reply;
  }

  /** From one shop to another; one that doesn't answer leaves the player in the former. */
  async turnTo(type: number): Promise<boolean> {
    const former = this.curShopType;
    this.curShopType = type;
    const isThere = Boolean(await this.GetShopInfo(type));
    if (!isThere && this.curShopType === type) this.curShopType = former;
    return isThere;
  }

  async Buy(type: number, id: number, num: number, grid?: number): Promise<void> {
    if (await this.#trade(type, ask('shop', 'Buy', { type, id, num, grid }))) tell('购买成功');
  }

  /** For nothing. */
  RefeshShop(type: number): Promise<boolean> {
    return this.#trade(type, ask('shop', 'RefreshShop', { type }));
  }

  /** For a price. */
  BuyRefreshCount(type: number): Promise<boolean> {
    return this.#trade(type, ask('shop', 'BuyRefreshCount', { type, num: 1 }));
  }

  async #trade(type: number, asked: Promise<{ shopInfo?: shop.SShopInfo } | undefined>): Promise<boolean> {
    const reply = await asked;
    if (reply) this.#hear(type, reply.shopInfo);
    return Boolean(reply);
  }

  /** The player may look at another one by now. */
  #hear(type: number, info: shop.SShopInfo | undefined): void {
    if (type === this.curShopType) this.updateShopInfo({ info, type });
    else this.#remember(type, info?.buyRecords);
  }

  updateShopInfo({ info, type }: { info: shop.SShopInfo | undefined; type: number }): void {
    const { buyRecords = [], count = 0, buyCount = 0, lRCD = 0 } = info ?? {};
    this.curShopInfo = { type, buyRecords, count, buyCount, lRCD };
    this.#remember(type, buyRecords);
    notify(CN.SHOP_INFO_UPDATE, { shopType: type });
  }

  #remember(type: number, buyRecords: readonly shop.SBuyRecord[] = []): void {
    this.#bought.set(type, buyRecords);
    NoticeManager.updateNotice(NT.COMMON_SHOP[type]);
  }

  // ---- Questions of the goods

  getShopList(type: number, subType = 0): Goods[] {
    return Object.values(Config.shop()).filter(
      goods => Number(goods.type) === type && (!subType || Number(goods.subType) === subType),
    );
  }

  /** Goods in a numbered slot are counted for themselves. */
  getPurchasedNum(id: number, grid = 0, type = this.curShopInfo?.type ?? 0): number {
    const record = this.#bought.get(type)?.find(one => one.id === id && (one.grid ?? 0) === grid);
    if (record?.num) return record.num;
    return readList(specialGoods()?.data.buyRecords).findLast(one => one.id === id)?.num ?? 0;
  }

  /** 0 while they are locked. */
  getMaxNum(id: number): number {
    const goods = Config.shop()[id];
    if (!goods) return 0;
    const [kind = 0, value = 0] = readCell(goods.unlock);
    const { level, playerVip } = GameMVC.playerPy.playerInfoVO;
    // What the client can't judge counts as not met.
    const reached = { [ShopItemUnlockType.Level]: level, [ShopItemUnlockType.Vip]: playerVip.vipLevel }[kind];
    if (kind !== ShopItemUnlockType.None && !(reached !== undefined && reached >= value)) return 0;
    const [limitKind = 0, count = 0] = readCell(goods.limit);
    return limitKind ? count : UNLIMITED;
  }

  leftOf(id: number, grid?: number, type?: number): number {
    return this.getMaxNum(id) - this.getPurchasedNum(id, grid, type);
  }

  /** The price of one now, and how many the player may and can buy for it. */
  calPriceInfoById(
    id: number,
    {
      grid,
      buyNum: bought = this.getPurchasedNum(id, grid),
      hasWholeLifeCard,
    }: { grid?: number | undefined; buyNum?: number; hasWholeLifeCard?: boolean } = {},
  ): { unitPrice: number; num: number } {
    const goods = Config.shop()[id];
    const price = goods && priceOf(goods, hasWholeLifeCard);
    if (!price) return { unitPrice: 0, num: 0 };
    const [type, code, amount] = price;
    const unitPrice = Math.ceil((amount * percentAt(goods, bought)) / 100);
    const { haveNum } = GameMVC.backpackPy.getInfoByTypeCodeNum(type, code);
    const affordable = unitPrice ? Math.floor(haveNum / unitPrice) : UNLIMITED;
    const num = Math.min(affordable, this.getMaxNum(id) - bought, nextStep(goods, bought) - bought);
    return { unitPrice, num: Math.max(0, num) };
  }

  /** What the next paid refresh costs; nothing where none can be bought. */
  refreshCosts(type: number): Triple[] {
    const { moduleId } = ShopInfo[type] ?? {};
    if (!moduleId) return [];
    return readTriples(Config.publicBuyCostConfig(moduleId, this.curShopInfo?.buyCount)?.costs);
  }
}

const HERO_CHALLENGE = ShopType.ShopTypeHeroChallenge;

/** New goods of the hero challenge appear after the battle that brought them. */
function showNewGoods(): void {
  const parent = layers.popMsgLayer;
  void Utils.DragonBoneTools.playOnce({
    effectName: 'common_chuxian',
    parent,
    y: parent.height / 3,
    scaleX: 1.5,
    scaleY: 1.5,
  });
}

export const ShopProcessor = pushGroup({
  'shop.ShopRefreshP': async ({ type }) => {
    if (type !== HERO_CHALLENGE) return;
    const { shopPy } = GameMVC;
    const before = shopPy.curShopInfo?.type === type ? shopPy.curShopInfo.buyRecords.length : 0;
    const { shopInfo } = (await shopPy.GetShopInfo(type)) ?? {};
    if ((shopInfo?.buyRecords.length ?? 0) > before) afterFight('HC2ShopRefresh', showNewGoods);
  },
});
