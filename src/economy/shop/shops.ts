import { facade } from '../../app/AppFacade.ts';
import { serverTime, wallClock } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { constant } from '../../data/Config.ts';
import { PEAK_WAR_TYPE } from '../../data/display/screens.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopType } from '../../data/enums/shop.ts';
import type { Triple } from '../../data/tables.ts';

interface Shop {
  /** Whose prices a paid refresh has. */
  moduleId?: number;
  money: Triple;
  /** The figure behind the counter. */
  heroModel?: string;
  /** Whether its red dot is lit. */
  checkRed?: () => boolean;
  /** Instead of refreshing. */
  refreshBtnText?: string;
  refreshTapCB?: () => void;
  /** When it closes, in server seconds; 0 while it is closed. */
  getEndDt?: () => number;
}

const S = ShopType;
const diamonds: Triple = [1, 1, 0];
const merchant = 'hero_037_03';

/** The player can buy something there at once. */
const hasOffer = (type: ShopType) => (): boolean => {
  const { shopPy, backpackPy } = GameMVC;
  return shopPy
    .getShopList(type)
    .some(({ id, costs }) => shopPy.leftOf(id, 0, type) > 0 && backpackPy.checkEnough(readTriples(costs)));
};

/** Something stands in the shop that the player looked at last. */
const isStocked = (type: ShopType) => (): boolean => {
  const { curShopType, curShopInfo } = GameMVC.shopPy;
  return curShopType === type && Boolean(curShopInfo?.buyRecords.length);
};

function farmCloses(): number {
  const { TimerManager } = Utils;
  const { isOpen, latestEndDt } = TimerManager.checkIsOpen_FormatB(constant('TopFarmShopTime') ?? []);
  // The windows are those of the server's clock on the wall.
  return isOpen ? latestEndDt - wallClock() + serverTime() : 0;
}

export const ShopInfo: { readonly [type: number]: Shop | undefined } = {
  [S.ShopTypeArena]: { money: [1, 3, 0], heroModel: merchant },
  [S.ShopTypeGuild]: { moduleId: MODULE.GuildShop, money: [1, 4, 0], heroModel: merchant },
  [S.ShopTypeRefresh]: { moduleId: MODULE.ShopMystical, money: diamonds },
  [S.ShopTypeWorldKing]: { money: [1, 6, 0] },
  [S.ShopTypeTeamArena]: { money: [1, 2, 0], heroModel: merchant },
  [S.ShopTypeExpedition]: { moduleId: MODULE.ShopExpedition, money: diamonds, heroModel: merchant },
  [S.ShopTypeTeamExpedition]: { moduleId: MODULE.ShopTeamExpedition, money: diamonds, heroModel: merchant },
  [S.ShopTypeDecompose]: { moduleId: MODULE.ShopDecompose, money: diamonds, heroModel: merchant },
  [S.ShopTypeSmithy]: { moduleId: MODULE.Smithy, money: diamonds },
  [S.ShopTypeRaceGashapon]: { moduleId: MODULE.ShopRaceGashapon, money: diamonds, heroModel: merchant },
  [S.ShopTypeShare]: { money: diamonds, checkRed: hasOffer(S.ShopTypeShare) },
  [S.ShopTypeHeroChallenge]: {
    moduleId: MODULE.ShopHeroChallenge,
    money: [1, 4, 0],
    checkRed: isStocked(S.ShopTypeHeroChallenge),
  },
  [S.ShopTypeManor]: { moduleId: MODULE.Manor, money: [1, 15, 0] },
  [S.ShopTypePeakWar]: {
    moduleId: MODULE.PeakWar,
    money: [1, 17, 0],
    heroModel: merchant,
    checkRed: () => GameMVC.peakWarPy?.curType !== PEAK_WAR_TYPE.HIGH_END && hasOffer(S.ShopTypePeakWar)(),
  },
  [S.ShopTypeHeroSpirit]: {
    moduleId: MODULE.ShopHeroSpirit,
    money: [3, 30_000_046, 0],
    checkRed: isStocked(S.ShopTypeHeroSpirit),
  },
  [S.ShopTypeNationalDay]: {
    moduleId: MODULE.ShopNationalDay,
    money: diamonds,
    heroModel: 'hero_skin_052_01',
  },
  [S.ShopTypeTopFarm]: {
    moduleId: MODULE.TopFarm,
    money: diamonds,
    heroModel: 'hero_050_01',
    refreshBtnText: '出售',
    refreshTapCB: () => facade().showSubView('GuildFarmMediator', 'STORE_HOUSE', { fromShop: true }),
    getEndDt: farmCloses,
  },
  [S.ShopTypeThanksGiving]: { moduleId: MODULE.ShopTypeThanksGiving, money: diamonds },
  [S.ShopTypeDoubleTwelve]: { moduleId: MODULE.ShopTypeDoubleTwelve, money: diamonds },
  [S.ShopTypeSF2020]: { moduleId: MODULE.ShopTypeSF2020, money: diamonds },
};

const SHOPKEEPER = 41_100_065;

export const shopkeeperOf = (type: number) => {
  const model = ShopInfo[type]?.heroModel;
  return { isStatic: true, ...(model ? { model } : { code: SHOPKEEPER }) };
};
