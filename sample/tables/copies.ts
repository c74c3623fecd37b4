import type { Triple } from '../../src/data/tables.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

const item = (code: number, num: number): Triple => [3, 30_000_000 + code, num];

/** What each dungeon gives at a difficulty from 1 to 10. */
const fortresses: readonly (readonly [name: string, level: number, gifts: (n: number) => Triple[]])[] = [
  ['经验树窟', 1, n => [item(1, 20 * n), [2, 1, 30 * n]]],
  ['金币宝藏', 1, n => [[1, 2, 6000 * n]]],
  ['升阶神像', 4, n => [item(2, 4 * n), [1, 2, 1000 * n]]],
  ['英雄堡垒', 7, n => [item(100 + n, 3 + n), item(6, 1)]],
  ['强化古迹', 10, n => [item(4, 3 * n), item(5, 2 * n)]],
  ['神器法阵', 14, n => [item(721, 10 * n), item(3, n)]],
];

const STAGES = 10;
const stageOf = (fortress: number, difficulty: number): number => fortress * 100 + difficulty;

/** From one opponent to the next. */
export const expeditionShare = (section: number): number => 0.45 + section * 0.045;

export const copyTables: Tables = {
  t_daily_fortress: numbered(
    fortresses.map(([name, levelLimit], index) => ({
      name,
      levelLimit,
      initTimes: 2,
      stages: json(range(1, STAGES, difficulty => stageOf(index + 1, difficulty))),
    })),
  ),
  t_daily_stage: byCell(
    'id',
    fortresses.flatMap(([, level, gifts], index) =>
      range(1, STAGES, difficulty => ({
        id: stageOf(index + 1, difficulty),
        fortressId: index + 1,
        name: String(difficulty),
        levelLimit: level + (difficulty - 1) * 5,
        fightCap: Math.round(2500 * 1.75 ** (difficulty - 1)),
        rewards: json(gifts(difficulty)),
      })),
    ),
  ),
  t_expedition: numbered(
    range(1, 15, section => ({
      rewards: json([
        [1, 8, 20 + section * 4],
        [1, 2, 1500 * section],
      ]),
    })),
  ),
  t_expedition_achievement: numbered(
    range(1, 5, chest => ({
      id: chest * 3,
      rewards: json([[1, 1, 20 * chest], [1, 8, 50 * chest], item(1, 20 * chest)]),
    })),
  ),
};
