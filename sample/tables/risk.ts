import { RiskEventType } from '../../src/data/enums/map.ts';
import { layerPlans } from './layers.ts';
import { byCell, json, type Tables } from './table.ts';

const T = RiskEventType;

interface Happening {
  type: number;
  title: string;
  icon: string;
  desc: string;
  button: string;
  rewards?: readonly (readonly number[])[];
}

/** What the characters of the layers' plans stand for. */
export const happenings: Record<string, Happening> = {
  C: {
    type: T.Box,
    title: '旧木箱',
    icon: 'maoxian_baoxiang',
    desc: '箱子上落满了灰，锁早已锈坏，轻轻一推就开了。',
    button: '打开',
    rewards: [
      [1, 1, 20],
      [1, 2, 3000],
    ],
  },
  B: {
    type: T.Collect,
    title: '月光草',
    icon: 'maoxian_yaocao',
    desc: '只在夜里发光的草，炼金师们一直在收购。',
    button: '采集',
    rewards: [[3, 30_000_001, 3]],
  },
  N: {
    type: T.Npc,
    title: '迷路的旅人',
    icon: 'hero_002_01',
    desc: '“沿着小路一直走，就能看见传送门。这点干粮你带着吧。”',
    button: '道谢',
    rewards: [[1, 2, 1000]],
  },
  M: {
    type: T.Creep,
    title: '拦路的强盗',
    icon: 'hero_004_02',
    desc: '“把行囊留下，就放你过去！”',
    button: '挑战',
    rewards: [
      [1, 2, 2000],
      [3, 30_000_001, 2],
    ],
  },
  S: { type: T.Start, title: '路标', icon: 'maoxian_lubiao', desc: '', button: '' },
  G: {
    type: T.Gate,
    title: '传送门',
    icon: 'maoxian_chuansongmen',
    desc: '门的另一边传来陌生的风声。',
    button: '进入',
  },
};

const marks = Object.keys(happenings);
export const eventIdOf = (mark: string): number => marks.indexOf(mark) + 1;
export const markOf = (eventId: number): string => marks[eventId - 1]!;

export const riskTables: Tables = {
  t_risk: Object.fromEntries(
    Object.entries(layerPlans).map(([id, { name }]) => [id, { chapterId: 1, type: 0, name }]),
  ),
  t_risk_layer: Object.fromEntries(
    Object.entries(layerPlans).map(([id, { rows }]) => [
      id,
      { tiled: `maoxian_ditu_${id}_json`, long: rows[0]!.length, wide: rows.length, theme: 1, rewards: '[]' },
    ]),
  ),
  t_risk_layer_theme: {
    1: {
      deep: json([[], [], [], [], ['cao', 'hua', 'lu', 'sha'].map(name => `maoxian_dimian_${name}`)]),
      hinder: json(['shu', 'song', 'shi', 'wu'].map(name => `maoxian_zhangai_${name}`)),
      bg: 'maoxian_hai',
    },
  },
  t_risk_event: Object.fromEntries(
    Object.values(happenings).map(({ type }, index) => [index + 1, { type, descId: index + 1, story: '[]' }]),
  ),
  t_risk_event_desc: byCell(
    'id',
    Object.values(happenings).map(({ title, icon, desc, button }, index) => ({
      id: index + 1,
      title,
      icon,
      desc,
      buttonDesc: button,
      img: icon,
    })),
  ),
};
