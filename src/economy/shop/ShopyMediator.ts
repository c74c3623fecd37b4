import { asking } from '../../app/asking.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType, ShopWorkType } from '../../data/enums/shop.ts';
import { ShopBuyNumView, ShopSellNumView } from './amounts.ts';
import { ShopRefreshPanel, ShopRefreshView } from './ShopRefreshView.ts';
import { ShopUI } from './ShopUI.ts';

interface OpenParams {
  shopType: number;
  closeCB?: () => void;
  onCloseCB?: () => void;
}

const destinations = {
  [MODULE.ShopMystical]: ShopType.ShopTypeRefresh,
  [MODULE.ShopExpedition]: ShopType.ShopTypeExpedition,
  [MODULE.ShopTeamExpedition]: ShopType.ShopTypeTeamExpedition,
  [MODULE.ShopDecompose]: ShopType.ShopTypeDecompose,
  [MODULE.ShopRaceGashapon]: ShopType.ShopTypeRaceGashapon,
  [MODULE.ShopArean]: ShopType.ShopTypeArena,
  [MODULE.ShopPeakWar]: ShopType.ShopTypePeakWar,
  [MODULE.ShopNationalDay]: ShopType.ShopTypeNationalDay,
  [MODULE.ShopTypeThanksGiving]: ShopType.ShopTypeThanksGiving,
};

/** What was bought may be what a costume lacked. */
const costumesMayGrow = () => GameMVC.fashionMed?.screen?.updateFashion();

/** Opens every shop of the game, and asks how many to buy or sell. */
export class ShopyMediator extends BaseMediator {
  static readonly N = 'ShopyMediator';
  static readonly SV = {
    COMMON_SHOP: 1,
    SHOP_BUY_NUM: 2,
    REFRESH_SHOP: 3,
    SHOP_SELL_NUM: 4,
    REFRESH_SHOP_PANEL: 5,
  } as const;
  static readonly VIEWS = {
    COMMON_SHOP: ShopUI,
    SHOP_BUY_NUM: ShopBuyNumView,
    REFRESH_SHOP: ShopRefreshView,
    SHOP_SELL_NUM: ShopSellNumView,
    REFRESH_SHOP_PANEL: ShopRefreshPanel,
  };

  protected override readonly askDaily = () => {
    this.#facts();
    if (!this.#screens.some(id => this.getSubView(id))) return;
    const { shopPy, guildFarmPy } = GameMVC;
    const { curShopType } = shopPy;
    // The farm answers for its own shop.
    void (curShopType === ShopType.ShopTypeTopFarm ? guildFarmPy : shopPy).GetShopInfo(curShopType);
  };
  override readonly interests = {
    [CN.SHOP_OPEN_BY_TYPE]: (params: OpenParams) => void this.openShop(params),
    [CN.SHOP_INFO_UPDATE]: (params: { shopType: number }) => this.#update(this.#screens, params),
    [CN.PLAYER_LEVEL_UP]: () => this.#facts(),
    [CN.PLAYER_VIP_LEVEL_UP]: () => this.#redraw(),
    [CN.MONEY_UPDATE]: () => this.#update(this.#refreshScreens, {}),
    // In the morning the same number may stand for other goods, at another price.
    [CN.GENERAL_PASS_DAY]: () => this.hideSubView(ShopyMediator.SV.SHOP_BUY_NUM),
  };

  readonly #refreshScreens = [ShopyMediator.SV.REFRESH_SHOP, ShopyMediator.SV.REFRESH_SHOP_PANEL];
  readonly #screens = [ShopyMediator.SV.COMMON_SHOP, ...this.#refreshScreens];

  constructor() {
    super(ShopyMediator.N);
    MainJumpConfig.register(
      Object.fromEntries(
        Object.entries(destinations).map(([module, shopType]) => [
          module,
          { clickFunc: () => this.openShop({ shopType, closeCB: costumesMayGrow }) },
        ]),
      ),
    );
  }

  async openShop(params: OpenParams): Promise<void> {
    const { shopPy } = GameMVC;
    const { shopType } = params;
    if (!shopType) return;
    await asking(
      () => shopPy.turnTo(shopType),
      () => {
        // Another one was opened meanwhile.
        if (shopPy.curShopType !== shopType) return;
        for (const id of this.#screens) this.hideSubView(id);
        this.showSubView(this.#screenOf(shopType), params);
      },
    )();
  }

  #screenOf(shopType: number): number {
    const { SV } = ShopyMediator;
    const { workType } = Config.shopWork(shopType);
    if (workType !== ShopWorkType.FreeAndBuyRefresh && workType !== ShopWorkType.NoneGridRefresh)
      return SV.COMMON_SHOP;
    const isPanel = shopType === ShopType.ShopTypeDoubleTwelve || shopType === ShopType.ShopTypeSF2020;
    return isPanel ? SV.REFRESH_SHOP_PANEL : SV.REFRESH_SHOP;
  }

  /** Its red dot hangs on the player's level. */
  #facts(): void {
    void GameMVC.shopPy.GetShopInfo(ShopType.ShopTypeShare);
    this.#redraw();
  }

  /** Some goods are for higher levels only. */
  #redraw(): void {
    this.#update(this.#screens, { shopType: GameMVC.shopPy.curShopType });
  }

  #update(ids: readonly number[], params: object): void {
    for (const id of ids) if (this.getSubView(id)) this.updateView(id, params);
  }
}
