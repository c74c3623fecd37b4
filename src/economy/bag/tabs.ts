import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { eachOf } from '../../data/copies.ts';
import { HERO_SORT_ORDER } from '../../data/display/heroes.ts';
import { EEntityType, EPropType, ITEM_TYPE } from '../../data/enums/economy.ts';
import type { ItemParams } from '../../ui/items/BaseItem.ts';
import { raceChips } from '../../ui/items/choices.ts';

/** What a cell shows: a hero, a piece of gear, a map, or a number of items. */
export type Thing = Record<string, any>;

export interface Chip {
  icon: string;
  race?: number;
  color?: number;
  star?: number;
}

export interface BagTab {
  type: number;
  desc: string;
  hasHankBook?: boolean;
  getAllInfo(): Thing[];
  chips: readonly Chip[];
  /** What the chips look at. */
  trait(thing: Thing): number | undefined;
  /** Keys of the order: larger first, unless they are negated. */
  order(thing: Thing): readonly number[];
}

const colors = (from: number, to: number): readonly Chip[] =>
  Array.from({ length: to - from + 1 }, (_, index) => ({
    color: from + index,
    icon: `beibao_btn_pinzhi_${from + index}_png`,
  }));

/** One record for each expiry of each item that passes. */
function itemsOf(isWanted: (row: Thing) => boolean): Thing[] {
  return [...GameMVC.backpackPy.AllItemInfo]
    .sort(([a], [b]) => a - b)
    .flatMap(([code, buckets]) => {
      const row: Thing | undefined = Config.itemConfig()[code];
      if (!row || !isWanted(row)) return [];
      return [...buckets]
        .sort(([a], [b]) => a - b)
        .map(([expiredDt, { num }]) => ({ code, num, expiredDt, row }));
    });
}

const LOOSE: readonly number[] = [EPropType.EPropTypeChip, EPropType.EPropTypeHeroSpirit];
const isMap = (thing: Thing): boolean => thing.entityType === EEntityType.EEntityTypeMap;
const unworn = (things: Iterable<Thing>): Thing[] => [...things].filter(({ heroUuid }) => !heroUuid);
const gearOrder = ({ config, level2 = 0, level = 0, num = 0, code }: Thing): number[] => [
  config?.color ?? 0,
  config?.sectionLevel ?? 0,
  level2,
  level,
  num,
  code,
];

const heroes: BagTab = {
  type: ITEM_TYPE.HERO,
  desc: '英雄',
  hasHankBook: true,
  // Those who stand in the main team are found on the screen of heroes.
  getAllInfo: () => [...GameMVC.heroPy.allHeroByUuid.values()].filter(({ pos }) => !pos),
  chips: raceChips,
  trait: ({ config }) => config?.race,
  order: ({ starLevel, level, config, code }) => [
    starLevel,
    level,
    -(config?.race ?? 0),
    HERO_SORT_ORDER[config?.profession as 1] ?? 0,
    -code,
  ],
};

const items: BagTab = {
  type: ITEM_TYPE.ITEM,
  desc: '物品',
  getAllInfo: () => [
    ...itemsOf(({ type, showInPropWarehouse }) => showInPropWarehouse !== 0 && !LOOSE.includes(type)),
    ...[...GameMVC.guajiPy.treasures.AllMapInfo.values()].map(vo => ({
      entityType: EEntityType.EEntityTypeMap,
      vo,
    })),
  ],
  chips: colors(1, 6),
  trait: ({ row }) => row?.color,
  order: thing => {
    if (isMap(thing)) return [2, -thing.vo.code];
    const isGem = thing.row.type === EPropType.EPropTypeGem;
    return isGem ? [1, thing.num] : [0, thing.row.color, thing.num];
  },
};

const equipment: BagTab = {
  type: ITEM_TYPE.EQUIP,
  desc: '装备',
  getAllInfo: () => unworn(GameMVC.heroThingPy.AllEquipInfo.values()),
  chips: colors(2, 7),
  trait: ({ config }) => config?.color,
  order: gearOrder,
};

const chips: BagTab = {
  type: ITEM_TYPE.CHIP,
  desc: '碎片',
  getAllInfo: () =>
    GameMVC.backpackPy.getItemsBySubType(EPropType.EPropTypeChip).map(code => {
      const row: Thing = Config.itemConfig()[code]!;
      const hero = readTriples(row.effect)[0]?.[1] ?? 0;
      const initStar = Config.allHeroConfig()[hero]?.initStar ?? 0;
      const num = GameMVC.backpackPy.getItemNumByCode(code);
      return { code, num, requestNum: Number(row.effectEx), initStar, row };
    }),
  chips: colors(1, 6),
  trait: ({ row }) => row.color,
  order: ({ num, requestNum, initStar }) => [Number(num >= requestNum), initStar, num],
};

const relics: BagTab = {
  type: ITEM_TYPE.ARTIFACT,
  desc: '圣物',
  hasHankBook: true,
  getAllInfo: () => unworn(GameMVC.heroThingPy.AllArtiInfo.values()),
  chips: colors(1, 7),
  trait: ({ config }) => config?.color,
  order: gearOrder,
};

/** The tabs of the bag, by their places. */
export const bagTabs: readonly BagTab[] = [heroes, items, equipment, chips, relics];

/** Spirits of heroes have a screen of their own; each stands for itself. */
export const spiritTab: BagTab = {
  type: ITEM_TYPE.HERO_SPRITE,
  desc: '英魂',
  getAllInfo: () =>
    itemsOf(({ type }) => type === EPropType.EPropTypeHeroSpirit).flatMap(({ code, num, row }) =>
      eachOf(num, () => ({ code, num: 1, race: row.race, color: row.color })),
    ),
  chips: raceChips,
  trait: ({ race }) => race,
  order: ({ color, race, code }) => [color, race, code],
};

/** Things that pass the chip, in the tab's order; equal ones keep theirs. */
export function arrange(tab: BagTab, things: readonly Thing[], chip: Chip | undefined): Thing[] {
  const wanted = chip && (chip.race ?? chip.color);
  return things
    .filter(thing => wanted === undefined || tab.trait(thing) === wanted)
    .map(thing => ({ thing, keys: tab.order(thing) }))
    .sort((a, b) => {
      const at = a.keys.findIndex((key, index) => key !== b.keys[index]);
      return at < 0 ? 0 : (b.keys[at] ?? 0) - a.keys[at]!;
    })
    .map(({ thing }) => thing);
}

/** How the icon of a thing is drawn. */
export function iconOf(type: number, thing: Thing): ItemParams {
  const source = 1;
  const { uuid, entityType, code, num, expiredDt, vo, dermaCode } = thing;
  if (type === ITEM_TYPE.HERO) {
    const skin = dermaCode ? Config.getHeroDermaConfig()[dermaCode]?.avatar : undefined;
    const avatar = skin ?? thing.config?.avatar;
    const shown = { effect: true, isShowZhongZhu: true, isShowEffect: Boolean(skin), avatar };
    return { uuid, type: EEntityType.EEntityTypeHero, source, ...shown };
  }
  if (isMap(thing)) return { uuid: vo.uuid, vo, type: entityType, source };
  if (uuid) return { uuid, type: entityType, source };
  return { code, num: type === ITEM_TYPE.CHIP ? undefined : num, expiredDt, source };
}
