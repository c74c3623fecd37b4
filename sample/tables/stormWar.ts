import type { Constants } from '../../src/data/constants.ts';
import { heroCode } from './heroes.ts';
import { expeditionLands } from './teamExpedition.ts';
import { byCell, json, range, type Tables } from './table.ts';

const LAYERS = 9;
/** Item that stands for the score. */
export const SCORE = 30_000_090;
const lands = Object.entries(expeditionLands);

export const stormWarTables: Tables = {
  t_storm_war_layer: Object.fromEntries(
    range(1, LAYERS, layer => {
      const [name, rows] = lands[layer % lands.length]!;
      return [
        layer,
        {
          tiled: `maoxian_ditu_${name}_json`,
          long: rows.length,
          wide: rows[0]!.length,
          theme: String((layer % 5) + 1),
          winScore: json([[3, SCORE, 10 * layer]]),
        },
      ];
    }),
  ),
  t_storm_war_creep: Object.fromEntries(
    range(1, LAYERS * 3, creep => {
      const heroes = range(0, Math.min(4, Math.floor(creep / 6)), index => ((creep + index * 7) % 20) + 1);
      return [
        creep,
        {
          model: `hero_${String(heroes[0]).padStart(3, '0')}_01`,
          difficulty: (creep - 1) % 3,
          creeps: json(heroes.map(hero => [heroCode(hero)])),
          rewards: json([
            [3, SCORE, 4 + creep],
            [1, 2, 800 * creep],
            [3, 30_000_711, 2 + Math.ceil(creep / 3)],
          ]),
        },
      ];
    }),
  ),
  t_storm_war_double_hit: byCell(
    'num',
    range(1, 10, num => ({ num, battleScore: json(num > 1 ? [[3, SCORE, 2 * num]] : []) })),
  ),
  t_storm_war_rewards: byCell(
    'code',
    [20, 60, 120, 200, 300, 500].map((score, index) => ({
      code: index + 1,
      score,
      rewards: json([
        [1, 1, 30 * (index + 1)],
        [3, 30_000_711, 10 * (index + 1)],
        [3, 30_000_061, 5 * (index + 1)],
      ]),
    })),
  ),
};

export const stormWarConstants = {
  StormWarAttackCD: 10,
  StormWarChampionAccountRewards: [
    [1, 1, 500],
    [3, 30_000_007, 2],
  ],
} satisfies Partial<Constants>;
