import { MODULE } from '../../src/data/enums/MODULE.ts';
import { byCell, json, type Tables } from './table.ts';

/** An amount as attributes are written. */
const amount = (value: number) => value * 1_000_000;

export const HONOUR = 30_000_701;

export const titles = [
  ['初出茅庐', 2, 5, '第一次踏出城门的冒险者。靴子还很新，眼神却已经坚定。', 120, 0],
  ['灯火守望', 3, 10, '在大雾的夜里守住一盏灯的人，远行者都记得你的名字。', 260, 0],
  ['百战不殆', 4, 30, '百场战斗之后仍然站着，这本身就是一种天赋。', 480, MODULE.ShopArean],
  ['一掷千金', 4, 30, '商人们见到你，总会提前把店门打开。', 480, MODULE.Recharge],
  ['雾中行者', 5, 60, '穿过大雾而不迷路。据说你只是走得比较慢。', 900, MODULE.Champion],
  ['屠龙勇士', 5, 80, '龙的事情众说纷纭，你的故事是其中最好听的一个。', 900, MODULE.Champion],
  ['王城之光', 6, 150, '王城的钟声为你而鸣，孩子们学着你走路的样子。', 1600, ''],
  ['传说再临', 7, 300, '吟游诗人已经开始写第三段了，而你的旅程才过半。', 2800, ''],
] as const;

export const titleTables: Tables = {
  t_title: byCell(
    'code',
    titles.map(([, color, cost, desc, power, jumpModule], index) => ({
      code: index + 1,
      icon: `ch_${String(index + 1).padStart(3, '0')}_png`,
      color,
      costs: json([[3, HONOUR, cost]]),
      attr: json([[1, amount(power)], [2, amount(power * 8)], ...(color > 4 ? [[11, color * 5]] : [])]),
      desc,
      // The second one shines for a month.
      cycle: index === 1 ? 30 * 86_400 : 0,
      jumpModule,
    })),
  ),
};
