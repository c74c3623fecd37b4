import { creepCells } from './lineUps.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

/** A chapter opens when all stages of the one before are passed, most of them by all three teams. */
const chapters = [
  ['菌光洞穴', 0, ['湿滑的入口', '孢子回廊', '低语水潭', '巨菇林', '看守者的巢']],
  ['石林河谷', 13, ['断桥', '风蚀石柱', '白石滩', '沉船', '河谷之主']],
  ['熔火深渊', 28, ['焦土', '熔岩渡口', '铁匠的废墟', '火雨平台', '炎之眼']],
  ['无星之底', 43, ['寂静台阶', '倒悬花园', '镜湖', '长夜门', '深渊之王']],
] as const;

const STAGES = 5;

/** Of one of the three teams that wait in a stage. */
export const nestPower = (code: number, team: number): number =>
  Math.round(1500 * 1.25 ** (code - 1) * (0.9 + team * 0.15));

export const deepNestTables: Tables = {
  t_abyssLair: byCell(
    'code',
    chapters.flatMap(([, , stages], index) =>
      stages.map((name, stage) => {
        const code = index * STAGES + stage + 1;
        return {
          code,
          chapter: index + 1,
          name,
          fightCap: range(1, 3, team => nestPower(code, team)).reduce((sum, power) => sum + power, 0),
          rewards: json([
            [1, 2, 3000 * code],
            [3, 30_000_005, 2 + code],
          ]),
          ...Object.assign(
            {},
            ...range(1, 3, team => creepCells(nestPower(code, team), code * 3 + team, `creep${team}`)),
          ),
        };
      }),
    ),
  ),
  t_abyssLair_box: byCell(
    'code',
    chapters.flatMap((_, index) =>
      range(1, 3, chest => ({
        code: index * 3 + chest,
        chapter: index + 1,
        star: chest * STAGES,
        rewards: json([
          [1, 1, 40 * chest * (index + 1)],
          [3, 30_000_005, 10 * chest],
          [3, 30_000_002, 8 * chest],
        ]),
      })),
    ),
  ),
  t_abyssLair_chapter: numbered(
    chapters.map(([name, unlock], index) => ({
      name,
      unlock,
      icon: `sycx_icon_${index + 1}`,
      img: `sycx_img_ditu${index + 1}`,
      points: json(
        index % 2
          ? [
              [600, 440],
              [440, 330],
              [230, 400],
              [160, 220],
              [390, 160],
            ]
          : [
              [120, 440],
              [300, 350],
              [500, 420],
              [580, 230],
              [340, 170],
            ],
      ),
    })),
  ),
};
