import type { Constants } from '../../src/data/constants.ts';
import {
  HeroProfessionSubType as Sub,
  HeroProfessionType as Profession,
  HeroRaceType,
} from '../../src/data/enums/hero.ts';
import { heroCode, heroTables } from './heroes.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

/** Each profession has several schools. */
const schools: Record<number, readonly number[]> = {
  [Profession.Warrior]: [Sub.DefenseWarrior, Sub.MadWarrior],
  [Profession.Enchanter]: [Sub.ElementEnchanter, Sub.RiotEnchanter, Sub.WizardEnchanter],
  [Profession.Pastor]: [Sub.FetePastor, Sub.Warlock],
  [Profession.Hunter]: [Sub.RiotHunter, Sub.NightHunter],
};

/** Heroes start with three stars; two merges lead to five. */
export const STARS = { first: 3, last: 5 } as const;

/** So many of a kind become one with a further star. */
export const mergedOf = (race: number | undefined): number => (race === HeroRaceType.Demon ? 2 : 3);

const pieces = Object.values(heroTables.t_hero!)
  .filter(({ initStar = 0 }) => initStar <= STARS.last)
  .map(hero => {
    const { subType: kind, initStar: star, profession, race } = hero as Required<typeof hero>;
    const price = ((kind - 1) % 5) + 1;
    const ranks = schools[profession]!;
    return {
      ...hero,
      subProfession: ranks[kind % ranks.length]!,
      color: price,
      costNum: price,
      decomposeNum: price * mergedOf(race) ** (star - STARS.first),
      nextCode: star < STARS.last ? heroCode(kind, star + 1) : 0,
      isShow: star === STARS.first ? 1 : 0,
    };
  });

/** Experience to the next level. */
const exp = [2, 4, 8, 14, 24, 36, 52, 0];
/** Weights of the five qualities by level. */
const odds = [
  [100, 0, 0, 0, 0],
  [80, 20, 0, 0, 0],
  [65, 30, 5, 0, 0],
  [50, 35, 15, 0, 0],
  [40, 35, 22, 3, 0],
  [30, 32, 28, 10, 0],
  [22, 28, 30, 18, 2],
  [16, 22, 30, 24, 8],
];

const tiers = ['青铜', '白银', '黄金', '铂金', '钻石', '星耀', '王者'];
/** Points from one star to the next; a tier has three steps of three stars. */
const STEP = 20;
const steps = tiers.flatMap((name, tier) =>
  range(1, tier === tiers.length - 1 ? 1 : 3, step => ({ name, tier, num: 4 - step })),
);

const trophies = [
  ['初战告捷', '赢得第一场对局中的战斗', 1, 10],
  ['十战老兵', '累计赢得10场战斗', 10, 20],
  ['百战棋手', '累计赢得100场战斗', 100, 60],
  ['五连决胜', '在一局中取得五连胜', 5, 30],
  ['合三为一', '合成第一名四星英雄', 1, 10],
  ['登峰造极', '合成一名五星英雄', 1, 30],
  ['满员出战', '同时上阵八名英雄', 8, 30],
  ['问鼎', '首次夺得第一名', 1, 40],
  ['常胜将军', '累计获得10次第一名', 10, 80],
  ['棋逢对手', '完成20局对局', 20, 40],
] as const;

export const chessTables: Tables = {
  t_chess_hero: byCell('code', pieces),
  t_chess_level: byCell(
    'level',
    exp.map((need, index) => ({
      level: index + 1,
      exp: need,
      stationList: json(range(1, 8, slot => (slot <= index + 1 ? 1 : 0))),
    })),
  ),
  t_chess_card_pool_grasp: numbered(
    odds.flatMap((weights, index) =>
      weights.map((weight, color) => ({ level: index + 1, color: color + 1, weight })),
    ),
  ),
  t_chess_star_level: numbered(
    steps.flatMap(({ name, tier, num }, step) =>
      range(1, 3, stars => ({
        code: step * 3 + stars,
        name,
        num,
        stars,
        icon: `paiweisai_icon_${tier + 1}`,
        requestGrade: (step * 3 + stars - 1) * STEP,
      })),
    ),
  ),
  t_chess_recommend: numbered(
    (
      [
        ['人族壁垒：前排坚守，后排输出', [1, 4, 8, 10, 7, 16]],
        ['魔影突袭：魔族只需两名即可升星', [5, 11, 17, 2, 12]],
        ['元素风暴：法师齐聚，一轮清场', [5, 7, 12, 17, 9, 15]],
        ['林间猎手：远程压制，祭司续航', [3, 6, 14, 19, 9, 20]],
      ] as const
    ).map(([content, kinds]) => ({ content, stationList: json(kinds.map(kind => heroCode(kind, 3))) })),
  ),
  t_chess_achieve_level: byCell(
    'level',
    range(0, 8, level => ({
      level,
      exp: level ? level * 40 : 0,
      playerLevel: Math.max(1, level * 4 - 3),
      rewards: json([
        [1, 1, level * 50],
        [3, 30_000_001, level * 10],
      ]),
    })),
  ),
  t_chess_achieve_task: byCell(
    'code',
    trophies.map(([name, desc, goal, gain], index) => ({
      code: index + 1,
      name,
      desc,
      img: '',
      target: json([goal]),
      expRewards: gain,
    })),
  ),
};

export const chessConstants = {
  /** Seconds to prepare, and to fight. */
  WchessTimeCycle: [30, 20],
  ChessRefreshCardsCosts: 2,
  /** Experience and its price. */
  WchessExpShop: [4, 4],
  /** Round and income. */
  ChessAutoIncreaseMoneyNum: [
    [1, 3],
    [2, 4],
    [3, 5],
    [4, 6],
  ],
  /** For every so many coins, so many more, up to a limit. */
  WchessGoldInterest: [10, 1, 5],
  WchessWinRewards: 1,
  ChessWinStreakRewards: [
    [3, 1],
    [5, 2],
    [8, 3],
  ],
  ChessLoseStreakRewards: [
    [3, 1],
    [5, 2],
    [8, 3],
  ],
  ChessStarLevelReward: [10, 19, 28, 37, 46].map((level, index) => [level, [[1, 1, (index + 1) * 100]]]),
} satisfies Partial<Constants>;
