/*
 * Lookup tables for showing heroes: names, pictures, sort ranks, skill fields and text styles,
 * mostly keyed by the numeric enums of professions, races and jewels. Small builders turn a short
 * picture name or number into the full resource name, so a table row holds just what differs. The
 * tables call these builders while the module loads, so the builders have to stand above them.
 */
import { HeroProfessionSubType, HeroProfessionType, HeroRaceType, TreasureJewelType } from '../enums/hero.ts';

const sheet = '_hero_ar_m_json.common_';

interface Badge {
  name: string;
  icon: string;
  /** Picture of the halo that several heroes of the kind light up together. */
  haoloIcon?: string;
}

/**
 * An empty icon stays an empty string instead of becoming a bare prefix that names no picture;
 * 'fashi' becomes '_hero_ar_m_json.common_icon_zhiye_fashi'.
 */
const profession = (name: string, icon: string): Badge => ({
  name,
  icon: icon && `${sheet}icon_zhiye_${icon}`,
});
/**
 * Adds the halo to a plain profession badge: 11 gives 'halo_11_png'. The number goes in as it is,
 * without a leading zero.
 */
const subProfession = (name: string, icon: string, halo: number): Badge => ({
  ...profession(name, icon),
  haoloIcon: `halo_${halo}_png`,
});

/**
 * Entry 0 has an empty name and icon, so a lookup with 0 still finds a badge. Assassinator has a
 * name but an empty icon.
 */
export const ProfessionConfig: Record<number, Badge> = {
  0: profession('', ''),
  [HeroProfessionType.Assassinator]: profession('刺客', ''),
  [HeroProfessionType.Enchanter]: profession('法师', 'fashi'),
  [HeroProfessionType.Warrior]: profession('战士', 'zhanshi'),
  [HeroProfessionType.Hunter]: profession('游侠', 'youxia'),
  [HeroProfessionType.Pastor]: profession('牧师', 'mushi'),
};

/**
 * The halo numbers 11 to 19 don't follow the order of the rows, so a new row needs its number
 * given explicitly. Entry 0 is a plain badge and has no haoloIcon at all.
 */
export const SubProfessionConfig: Record<number, Badge> = {
  0: profession('', ''),
  [HeroProfessionSubType.DefenseWarrior]: subProfession('防战', 'fangzhan', 11),
  [HeroProfessionSubType.MadWarrior]: subProfession('狂战', 'kuangzhan', 12),
  [HeroProfessionSubType.ElementEnchanter]: subProfession('元素师', 'yuansu', 15),
  [HeroProfessionSubType.RiotEnchanter]: subProfession('魔导师', 'modao', 16),
  [HeroProfessionSubType.WizardEnchanter]: subProfession('巫师', 'wushi', 17),
  [HeroProfessionSubType.FetePastor]: subProfession('祭司', 'jisi', 18),
  [HeroProfessionSubType.Warlock]: subProfession('术士', 'shushi', 19),
  [HeroProfessionSubType.RiotHunter]: subProfession('猎魔', 'liemo', 13),
  [HeroProfessionSubType.NightHunter]: subProfession('夜行者', 'yexingzhe', 14),
};

interface RaceStyle {
  name: string;
  raceIcon: string;
  raceIconBig: string;
  bgSrc: string;
  baseSrc: string;
  /**
   * The builder puts a fixed 0 before the number, so 3 gives 'halo_03_png'; a number from 10 on
   * would come out with three digits.
   */
  haoloIcon: string;
}

// The pictures' numbers do not follow the races' own.
const race = (name: string, icon: number, background: number, halo: number): RaceStyle => ({
  name,
  raceIcon: icon ? `${sheet}icon_zhiyexiaotubiao_${icon}` : '',
  raceIconBig: icon ? `${sheet}icon_zhongzu_${icon}` : '',
  bgSrc: `yingxiong_bg_${background}_png`,
  baseSrc: `yingxiong_dizuo_${background}_png`,
  haoloIcon: `halo_0${halo}_png`,
});

/**
 * Race 0 has an empty name and empty icons, but still a background, base and halo: the same ones
 * as Human. Pet shares its icons and halo with Orc, and its background and base with Athanasy, so
 * changing one of those pictures changes both races.
 */
export const HeroRaceConfig: Record<number, RaceStyle> = {
  0: race('', 0, 3, 1),
  [HeroRaceType.Human]: race('人族', 1, 3, 1),
  [HeroRaceType.Orc]: race('兽族', 2, 4, 2),
  [HeroRaceType.Elf]: race('精灵族', 4, 1, 3),
  [HeroRaceType.Athanasy]: race('不死族', 3, 2, 4),
  [HeroRaceType.Demon]: race('魔族', 5, 6, 6),
  [HeroRaceType.Eldar]: race('神族', 6, 5, 5),
  [HeroRaceType.Pet]: race('宠物', 2, 2, 2),
};

/** Tag pictures of the best heroes: tier 0; tiers 1 and 2; tiers 3 and 4. */
export const HERO_TIER_IMG_TAG = [
  `${sheet}img_chuanshuo`,
  `${sheet}img_jingying`,
  `${sheet}img_xiyou`,
] as const;

/** Rank of a profession in lists sorted by it. */
export const HERO_SORT_ORDER: Record<number, number> = {
  [HeroProfessionType.Warrior]: 1,
  [HeroProfessionType.Hunter]: 2,
  [HeroProfessionType.Enchanter]: 3,
  [HeroProfessionType.Pastor]: 4,
  [HeroProfessionType.Assassinator]: 5,
};

/** Skill slot to the field of a hero's skill record. */
export const SKILL_CODE = [
  'normalSkill',
  'actSkill',
  'posSkill1',
  'posSkill2',
  'posSkill3',
  'posSkill4',
] as const;

/**
 * Just 1 to 3 have an entry; a lookup with 0 or 4 gives undefined.
 */
export const NUM_TO_ROMAN_NUM: Record<number, string> = { 1: 'Ⅰ', 2: 'Ⅱ', 3: 'Ⅲ' };

/** Jewel slot to picture and name. */
export const TREASURE_ICON_NAME: Record<number, readonly [image: string, name: string]> = {
  [TreasureJewelType.Atk]: ['item_baoshi_01_png', '攻击宝石'],
  [TreasureJewelType.Life]: ['item_baoshi_02_png', '生命宝石'],
  [TreasureJewelType.Crit]: ['item_baoshi_03_png', '暴击宝石'],
  [TreasureJewelType.Parry]: ['item_baoshi_04_png', '格挡宝石'],
};

/** Text styles of the gear details: 0 titles, 1 ordinary lines, 5 jewel lines. */
export const HEROTHING_ATTR_STYLE = [0xf2d356, 0xfffae4, 0xff9c86, 0x1ae24a, 0x919191, 0xf2d356].map(
  textColor => ({
    size: 21,
    textColor,
  }),
);
