import { creepCells } from './lineUps.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

const FLOORS = 40;
const BLOCK = 5;

const places = ['门厅', '灯廊', '钟室', '书库', '露台', '镜厅', '风洞', '星台'];
const guards = ['石像守卫', '提灯人', '沉睡骑士', '回声法师', '塔中旅团'];

/** The first floors are for newcomers; each is a little harder than the one before. */
export const towerPower = (floor: number): number => Math.round(2200 * 1.11 ** floor);

const item = (code: number, num: number) => [3, 30_000_000 + code, num];

/** Between two chests, floor by floor; the shards of the second weapon come before those of the third. */
const finds = (floor: number): number[] =>
  [
    item(floor <= FLOORS / 2 ? 723 : 724, floor <= FLOORS / 2 ? 20 : 50),
    item(714, 10),
    item(702, 10),
    item(704, 10),
    item(701, 10),
  ][floor % BLOCK]!;

export const towerTables: Tables = {
  t_champion: numbered(
    range(1, FLOORS, floor => ({
      name: `${places[Math.floor((floor - 1) / BLOCK)]}·${guards[(floor - 1) % BLOCK]}`,
      names: floor === FLOORS ? '塔顶' : '',
      fightCapacity: towerPower(floor),
      passReward: json([[1, 2, 2000 + floor * 500], [3, 30_000_001, 5 + floor], finds(floor)]),
      achievementReward:
        floor % BLOCK
          ? ''
          : json([
              [1, 1, 50 + floor * 2],
              [3, 30_000_002, 5 + floor],
              [3, 30_000_006, 1],
            ]),
      forceLock: 0,
      ...creepCells(towerPower(floor), floor),
    })),
  ),
  t_champion_achievement: byCell(
    'id',
    range(1, FLOORS / 10, step => ({
      // Floors without a chest: what was taken is told by the floor alone.
      id: step * 10 - 2,
      reachReward: json([
        [1, 1, 100 * step],
        [3, 30_000_007, step],
      ]),
    })),
  ),
};
