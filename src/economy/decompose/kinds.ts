import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { eachOf } from '../../data/copies.ts';
import { EColorType, EEntityType, EPropType, ITEM_TYPE } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { readTriples } from '../../data/cells.ts';
import { teamRaceChips } from '../../ui/items/choices.ts';
import { type Chip, type Thing } from '../bag/tabs.ts';

/** Items of one sort are told apart by what they add to the entity type. */
const PER_SORT = 10_000;

export const DECOMPOSE_KIND = {
  HERO: EEntityType.EEntityTypeHero,
  EQUIP: EEntityType.EEntityTypeHeroEquip,
  SPIRIT: EEntityType.EEntityTypeItem + PER_SORT * EPropType.EPropTypeHeroSpirit,
} as const;

export const entityTypeOf = (kind: number): number => kind % PER_SORT;

/** Things that can be decomposed together. */
export interface Kind {
  title: string;
  /** How the bag draws them. */
  itemType: number;
  /** By ids that hold while the screen is open. */
  candidates(): ReadonlyMap<string, Thing>;
  /** Each row picks by another trait. */
  filters: readonly { chips: readonly Chip[]; trait(thing: Thing): number | undefined }[];
  /** Why a thing can't be chosen; "" keeps the reason to itself. */
  obstacle(thing: Thing): string | undefined;
  isMarked(thing: Thing): boolean;
  /** Smaller keys first. */
  order(thing: Thing): readonly number[];
  /** Nobody will miss it: taken at one tap on the button for all. */
  isCheap(thing: Thing): boolean;
  nothingCheap: string;
  nothingChosen: string;
  /** The currency that it brings. */
  money(): readonly [type: number, code: number] | undefined;
}

const stars: readonly Chip[] = [1, 2, 3, 4, 5, 6].map(star => ({
  star,
  icon: `fenjie_btn_xingtb${star}_png`,
}));

const SPIRIT_DUST = 30_000_046;

/** What the shop for decomposed things takes. */
function shopMoney(): readonly [number, number] | undefined {
  const [price] = readTriples(Config.publicBuyCostConfig(MODULE.ShopDecompose)?.costs);
  return price && [price[0], price[1]];
}

const heroes: Kind = {
  title: '英雄祭坛',
  itemType: ITEM_TYPE.HERO,
  candidates: () => GameMVC.heroPy.allHeroByUuid,
  filters: [
    { chips: teamRaceChips, trait: ({ config }) => config?.race },
    { chips: stars, trait: ({ starLevel }) => starLevel },
  ],
  obstacle: ({ isLocked, pos }) => (isLocked ? '该英雄已上锁' : pos ? '该英雄在阵上' : undefined),
  isMarked: ({ isLocked, pos }) => Boolean(isLocked || pos),
  order: ({ uuid, pos, isLocked, starLevel, code, level }) => [
    pos || 0,
    Number(Boolean(GameMVC.backpackPy.checkHeroInTeam(uuid))),
    Number(isLocked),
    starLevel,
    code,
    level,
  ],
  isCheap: ({ starLevel }) => starLevel <= 4,
  nothingCheap: '无五星以下英雄',
  nothingChosen: '未放入英雄',
  money: shopMoney,
};

const equipment: Kind = {
  title: '装备分解',
  itemType: ITEM_TYPE.EQUIP,
  candidates: () => GameMVC.heroThingPy.AllEquipInfo,
  filters: [],
  obstacle: ({ heroUuid }) => (heroUuid ? '' : undefined),
  isMarked: ({ heroUuid, isLocked }) => Boolean(heroUuid || isLocked),
  order: ({ heroUuid, config, code, level }) => [
    Number(Boolean(heroUuid)),
    config?.color ?? 0,
    code,
    level ?? 0,
  ],
  isCheap: ({ config }) => config?.color <= EColorType.EColorTypeBlue,
  nothingCheap: '无紫色品质以下装备',
  nothingChosen: '未放入装备',
  money: shopMoney,
};

/** Each unit stands for itself. Those that expire are left out. */
function spiritUnits(): ReadonlyMap<string, Thing> {
  const { AllItemInfo, getItemsBySubType } = GameMVC.backpackPy;
  const codes = getItemsBySubType
    .call(GameMVC.backpackPy, EPropType.EPropTypeHeroSpirit)
    .sort((a, b) => a - b);
  return new Map(
    codes.flatMap(code => {
      const { race, color }: Thing = Config.itemConfig()[code]!;
      const count = AllItemInfo.get(code)?.get(0)?.num ?? 0;
      return eachOf(count, index => [`${code}_${index}`, { code, race, color }] as const);
    }),
  );
}

const spirits: Kind = {
  title: '英魂分解',
  itemType: ITEM_TYPE.HERO_SPRITE,
  candidates: spiritUnits,
  filters: [{ chips: teamRaceChips, trait: ({ race }) => race }],
  obstacle: () => undefined,
  isMarked: () => false,
  order: ({ color, code }) => [color, code],
  isCheap: ({ color }) => color < EColorType.EColorTypeBlue,
  nothingCheap: '无蓝色品质以下英魂',
  nothingChosen: '未放入英魂',
  money: () => [EEntityType.EEntityTypeItem, SPIRIT_DUST],
};

export const kinds: { readonly [kind: number]: Kind } = {
  [DECOMPOSE_KIND.HERO]: heroes,
  [DECOMPOSE_KIND.EQUIP]: equipment,
  [DECOMPOSE_KIND.SPIRIT]: spirits,
};
