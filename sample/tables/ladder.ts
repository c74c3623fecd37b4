import { EAttrType as A } from '../../src/data/enums/economy.ts';
import { HeroChallengeModel } from '../../src/data/enums/pve.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

const STAGES = 30;

/** Tenths of a percent. */
const buffs = [
  [A.Atk, 50],
  [A.Atk, 100],
  [A.Life, 50],
  [A.Life, 100],
  [A.Defence, 80],
  [A.Crit, 60],
  [A.Miss, 40],
  [A.Parry, 60],
  [A.FreeControl, 60],
  [A.ArmorBreak, 80],
  [A.SockBlood, 50],
  [A.AntiInjury, 50],
] as const;

export const ladderTables: Tables = {
  t_hero_challenge_stage: byCell(
    'code',
    Object.values(HeroChallengeModel).flatMap(model =>
      range(1, STAGES, num => ({
        code: model * 100 + num,
        num,
        model,
        rewards: json([
          [1, 2, 2000 * num],
          [1, 4, 20 + 5 * num],
          [3, 30_000_002, 2 + num],
        ]),
      })),
    ),
  ),
  t_hero_challenge_buff: numbered(buffs.map(([attrType, value]) => ({ attrType, value }))),
};
