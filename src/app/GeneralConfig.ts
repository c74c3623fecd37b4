import { facade } from './AppFacade.ts';
import { MathUtils } from './numbers.ts';
import { PopUpManager } from './PopUpManager.ts';
import { classByName } from '../engine/classes.ts';
import { resources } from '../engine/resources.ts';
import * as attributes from '../data/attributes.ts';
import { Config } from '../data/Config.ts';
import { HERO_TIER_IMG_TAG } from '../data/display/heroes.ts';
import { COLOR_2_FONT_COLOR } from '../data/display/qualities.ts';
import { VIEW_SOURCE } from '../data/display/screens.ts';
import { EEntityType } from '../data/enums/economy.ts';
import type { Json, Triple } from '../data/tables.ts';

/** What screens read of any entity's row. */
export interface EntityRow {
  name: string;
  icon: string;
  color: number;
  desc?: string;
  shortDesc?: string;
  id?: number;
  code?: number;
  type?: number;
  /** Where it can be got. */
  jumpCode?: Json<number[]>;
  // Of things in the bag:
  useType?: number;
  effect?: Json;
  effectEx?: Json;
  isSellable?: number;
  sellRewards?: Json<Triple[]>;
  /** What it is for. */
  moduleId?: number;
}

const E = EEntityType;

const tables: Partial<Record<number, () => Record<number | string, any>>> = {
  [E.EEntityTypeItem]: Config.itemConfig,
  [E.EEntityTypeVestageItem]: Config.vestageItemConfig,
  [E.EEntityTypeHero]: Config.allHeroConfig,
  [E.EEntityTypeVestageHero]: Config.allHeroConfig,
  [E.EEntityTypeHeroEquip]: Config.getHeroEquipConfig,
  [E.EEntityTypeTreasure]: Config.getHeroTreasureConfig,
  [E.EEntityTypeHeroArtifact]: () => Config.getHeroArtifactConfig(),
  [E.EEntityTypeHeroArtifactCode]: () => Config.getHeroArtifactConfig(),
  [E.EEntityTypePet]: Config.allPetConfig,
  [E.EEntityTypeMagical]: Config.allMagicalConfig,
  [E.EEntityTypeDerma]: () => Config.getHeroDermaConfig(),
  [E.EEntityTypeHorse]: Config.horseConfigList,
  [E.EEntityTypeFashion]: Config.fashionConfig,
};

/** The entity type that a code implies; small codes are money. */
export const typeOfCode = (code: number): number => Math.floor(code / 10_000_000) || E.EEntityTypeMoney;

const images = new Map<string, readonly [1 | 2, string]>();

const STARS = '_border_m_json.common_icon_xingji';
const TAGS = '_hero_ar_m_json.common_img_';

/** Codes to table rows, encoded values to texts, and what screens show of them. */
export const GeneralConfig = {
  ...attributes,
  fixedSizeWH: 50,

  /** The row of an entity; money and experience without one get a row that can still be drawn. */
  getEntityConfigByCode(type: number | undefined, code: number | string | undefined): EntityRow | undefined {
    const number = Number(code);
    if (!number) return undefined;
    const kind = type === undefined ? typeOfCode(number) : type || E.EEntityTypeMoney;
    if (kind === E.EEntityTypeMap) return Config.getRiskMapByCode(number) as EntityRow | undefined;
    const table = tables[kind];
    if (table) return table()[number];
    const row = Object.values(Config.propertyConfig()).find(
      ({ type: t, code: c }) => Number(t) === kind && Number(c) === number,
    );
    if (row) return row as EntityRow;
    console.log('error 配置不存在 t_property_color', code);
    return {
      color: 6,
      icon: 'role_img_buzhengwenhao',
      name: ` 配置不存在 t_property_color code:${code}`,
      shortDesc: '',
      desc: '',
    };
  },

  /** Opens what there is to know about an entity of a reward. */
  showItemDetail([type, code]: readonly [type: number, code: number, ...more: number[]]): void {
    switch (type) {
      case E.EEntityTypeHero:
        return facade().showSubView('HeroMediator', 'HERO_DETAIL', { code });
      case E.EEntityTypeHeroEquip:
      case E.EEntityTypeHeroArtifact:
      case E.EEntityTypeTreasure: {
        const vo = { code, entityType: type, fightCap: 0, level: 0 };
        const source = VIEW_SOURCE.HANDBOOK;
        return facade().showSubView('HeroThingMediator', 'MAIN', { entityType: type, vo, source });
      }
      default:
        PopUpManager.addPopUp({ obj: new (classByName('BaseItemDetailView'))({ code, type }) });
    }
  },

  getColorByColor: (color: number): number | undefined => COLOR_2_FONT_COLOR[color],

  /** Picture and number of the stars; heroes begin a new kind after 5, 9 and 10. */
  getHeroStarInfo(star: number, heroStyle = true): { src: string; num: number; stage: number } {
    if (!heroStyle) {
      const stage = Math.ceil(star / 5);
      return { stage, num: ((star - 1) % 5) + 1, src: STARS + (stage > 1 ? stage : '') };
    }
    const stage = star < 6 ? 1 : star < 10 ? 2 : star === 10 ? 3 : 4;
    return { stage, num: star - [0, 0, 5, 9, 10][stage]!, src: STARS + (stage > 1 ? stage : '') };
  },

  getTagByColor(color: number): string {
    if (color >= 7) return `${TAGS}shishi`;
    return TAGS + ({ 6: 'chuanshuo', 5: 'jingying' }[color] ?? 'xiyou');
  },

  getHeroJingyingTag(hero: number | { config: { tier: number } }): string | undefined {
    const tier = typeof hero === 'number' ? Config.allHeroConfig()[hero]?.tier : hero.config.tier;
    return tier === undefined ? undefined : HERO_TIER_IMG_TAG[Math.ceil(tier / 2)];
  },

  /** [1, picture], or [2, name] of an animated model. */
  getGuajiImg(name: string): readonly [1 | 2, string] {
    let found = images.get(name);
    if (!found) {
      const sheets = ['event', 'dk_01', 'dk_02', 'dk_03', 'dk_04', 'dk_05', 'dk_06', 'guaji', 'main'];
      const names = [`${name}_png`, ...sheets.map(sheet => `_${sheet}_m_json.${name}`)];
      const picture = names.find(key => resources.has(key));
      images.set(name, (found = picture ? [1, picture] : [2, name]));
    }
    return found;
  },

  numToChinesNum: (value: number): string => (value ? MathUtils.formatNumToCharacter(value) : ''),

  /** Ascending by the first field that differs. */
  simpleSort:
    (...fields: readonly string[]) =>
    (a: any, b: any): number =>
      fields.map(field => a[field] - b[field]).find(Boolean) ?? 0,
};
