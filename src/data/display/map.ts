import { GateType } from '../enums/map.ts';

/** Points that other modes place on a map for display only; they carry `fadeType` instead of `type`. */
export const FadeRiskEventType = { Boss: 101, Creep: 102, BigBoss: 103, ICON: 104, BigBoss2: 105 } as const;

const icon = (word: string) => `_guaji_m_json.maoxian_icon_${word}`;

/** Event points by kind: name in tips and logs. */
export const MAP_EP_TYPE_NAME: Record<number, string> = {
  0: '空',
  1: '怪物',
  2: '副本',
  3: '迷宫',
  4: '酒馆',
  5: '商店',
  6: '宝箱',
  7: '答题npc',
  8: '矿产',
  9: '障碍',
  10: '传送门',
  11: '起点',
  12: 'NPC',
  13: '选择奖励',
  14: '收集',
  15: '猜拳',
  16: '猜大小',
  17: '机关',
  20: '宝箱怪',
  21: '机关2',
  23: '矿战的矿',
  101: 'BOSS',
  102: '怪物',
  103: '大怪物',
  104: 'ICON',
  105: '大怪物2',
};

/** Event points by kind: icon on the mini map. */
export const MAP_EP_TYPE_IMG_MNM: Record<number, string> = {
  0: '',
  1: icon('xiaoguai'),
  2: icon('fuben'),
  3: icon('migong'),
  4: icon('jiuguan'),
  5: icon('shangdian'),
  6: icon('baoxiang'),
  7: icon('datinpc'),
  8: icon('kuang'),
  9: '',
  10: icon('chuansongmen'),
  11: '',
  12: icon('duihuanpc'),
  13: icon('duihuanpc'),
  14: icon('duihuanpc'),
  15: icon('duihuanpc'),
  16: icon('duihuanpc'),
  18: icon('duihuanpc'),
  19: icon('xiaoguai'),
  20: icon('baoxiang'),
  21: icon('datinpc'),
  22: icon('shangdian'),
  23: icon('kuang'),
  24: icon('datinpc'),
  101: icon('guaiwu'),
  102: icon('guaiwu'),
};

const anyGate = '_guaji_m_json.bd_rukou_01';
const stairs = '_guaji_m_json.bd_rukou_03';
export const MAP_EP_GATE_IMG: Record<number, string> = {
  [GateType.Any]: anyGate,
  [GateType.Quit]: anyGate,
  [GateType.UpOne]: stairs,
  [GateType.UpTwo]: stairs,
  [GateType.DownOne]: stairs,
  [GateType.DownTwo]: stairs,
};
