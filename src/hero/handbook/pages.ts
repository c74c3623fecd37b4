/*
 * Turns the hero and relic tables into one common shape, so that both can be listed, filtered and
 * sorted alike. A page record joins the builder of its entries with its filter buttons and the
 * record of what the player has owned. Entries and history come from functions, so tables and
 * player state are read when a page asks for them, not when the module loads. The trait of an
 * entry is the counterpart of a filter's trait: race for heroes, colour for relics.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { HERO_SORT_ORDER } from '../../data/display/heroes.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { ItemParams } from '../../ui/items/BaseItem.ts';
import { raceChips } from '../../ui/items/choices.ts';

/** A kind of hero or relic. */
export interface Kind {
  code: number;
  name: string;
  item: ItemParams;
  /** What the filters look at. */
  trait: number;
  /** The smaller comes first. */
  order: readonly number[];
}

export interface Filter {
  icon: string | undefined;
  trait: number;
}

interface Page {
  desc: string;
  needHelp: boolean;
  filters: readonly Filter[];
  /** The first one is chosen at the start. */
  startsFiltered: boolean;
  getAllInfo: () => Kind[];
  historyInfo: () => ReadonlyMap<number, { num?: number }>;
}

/**
 * Negated keys turn their order round: among heroes of equal initStar, tier 3 gives -3 and
 * precedes tier 2 with -2. A profession without a rank counts as 0, and code settles the last
 * ties. A maxLevel of 0 leaves the level undefined.
 */
function heroes(): Kind[] {
  return Object.values(Config.allHeroConfig())
    .filter(({ isShow }) => isShow)
    .map(({ code, name, initStar, tier, race, profession, subType, maxLevel }) => ({
      code,
      name,
      trait: race,
      item: { type: EEntityType.EEntityTypeHero, code, isShowZhongZhu: true, level: maxLevel || undefined },
      order: [initStar, -tier, race, -(HERO_SORT_ORDER[profession] ?? 0), subType, code],
    }));
}

/**
 * Takes the level of the last row, so rows must be in rising order; without rows it is 0.
 */
const topLevel = (rows: readonly { level: number }[]): number => rows.at(-1)?.level ?? 0;

/** A relic as it will be when it is fully grown. */
export const grownRelic = (code: number) => ({
  code,
  entityType: EEntityType.EEntityTypeHeroArtifact,
  exp: 0,
  fightCap: 0,
  level: topLevel(Config.getHeroArtifactUpgradeConfig(code)),
  level2: topLevel(Config.getHeroArtifactUpstarConfig(code)),
});

function relics(): Kind[] {
  return Object.values(Config.getHeroArtifactConfig())
    .filter(({ handbookShow }) => Boolean(handbookShow))
    .map(({ code, name, color }) => ({
      code,
      name,
      trait: color,
      item: { type: EEntityType.EEntityTypeHeroArtifact, code, vo: grownRelic(code), isNum: true },
      order: [color, code],
    }));
}

/** By the page of the bag that opens the book. */
export const ITEM_TYPE_CONFIG: Partial<Record<number, Page>> = {
  0: {
    desc: '图鉴',
    needHelp: true,
    filters: raceChips.map(({ race, icon }) => ({ trait: race, icon })),
    startsFiltered: true,
    getAllInfo: heroes,
    historyInfo: () => GameMVC.heroPy.heroHistoryInfo,
  },
  4: {
    desc: '图鉴',
    needHelp: false,
    filters: [1, 2, 3, 4, 5, 6, 7].map(trait => ({ trait, icon: `beibao_btn_pinzhi_${trait}_png` })),
    startsFiltered: false,
    getAllInfo: relics,
    historyInfo: () => GameMVC.heroThingPy.artiHostory,
  },
};
