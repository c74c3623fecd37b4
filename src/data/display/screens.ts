import { EEntityType } from '../enums/economy.ts';
import { MODULE } from '../enums/MODULE.ts';

/** State of a reward row. Lists sort by it: claimable rows come first, claimed ones last. */
export const REWARD_STATUS = {
  AVAILABLE: 1,
  CANBUY: 2,
  GO_RECHARGE: 3,
  UNAVAILABLE_BUY: 4,
  UNAVAILABLE: 5,
  RECEIVED: 6,
  HASBUY: 7,
  /** A preview row; its button is hidden. */
  NEXT_REWARD: 1008,
} as const;
export type RewardStatus = (typeof REWARD_STATUS)[keyof typeof REWARD_STATUS];

/** Entrances of the activity hall. */
export const ACTIVITY_ENTRANCE = {
  ACTIVITY: 1,
  JINGCAI: 2,
  HEFU: 3,
  HOLIDAY: 4,
  HOLIDAY2: 5,
  HOLIDAY3: 6,
  HOLIDAY4: 7,
} as const;

/** Toast for a locked shop item by the kind of its lock. */
export const SHOP_NOT_ALLOW_TIPS = [
  '无锁',
  '人物等级不足',
  'VIP等级不足',
  '竞技场排名不足',
  '公会等级不足',
  '未通关指定关卡',
  '未通关指定关卡',
  '探险时长不足',
  '未通关该道馆',
  '未达到该段位',
  '未满足通关层数',
  '累计挑战次数不足',
  '累计扭蛋次数不足',
] as const;

/** Where the count of an icon stands. */
export const CommonIconStyle = { BOTTOM: 1, RIGHT: 2 } as const;
/** Elements of a rich label. */
export const COMPONENT_ENUM = { LABEL: 1, IMAGE: 2 } as const;
/** Where an item cell is shown: its tap does something else in the backpack. */
export const BASEITEM_SOURCE = { BACKPACK: 1, OTHER: 2 } as const;
/** Where the details of something that heroes wear were opened: what can be done with it depends on that. */
export const VIEW_SOURCE = {
  BACKPACK: 0,
  HERO: 1,
  PUTON: 2,
  /** Shown without being owned. */
  HANDBOOK: 3,
  MASTER: 5,
  MUTI_TEAM: 6,
  /** An empty place in a saved team. */
  MUTI_TEAM_PUTON: 7,
} as const;
/** Red dot on an icon button, in parts of the button's size. */
export const BTN_ICON_NOTICE_POS = { percentX: 0.725, percentY: 10 / 94 } as const;
/** The same on the corner of a wide button. */
export const BTN_NOTICE_POS = { percentX: 0.92, percentY: 0 } as const;

export const ENTITY_2_NAME: Record<number, string> = {
  [EEntityType.EEntityTypeHero]: '英雄',
  [EEntityType.EEntityTypeHeroEquip]: '装备',
  [EEntityType.EEntityTypeHeroArtifact]: '圣物',
  [EEntityType.EEntityTypeTreasure]: '宝物',
};

/** Names of saved teams by module; any other module is called "玩法". */
export const MULTI_TEAM_MODULE_NAME: Record<number, string> = {
  [MODULE.AbyssLair]: '深渊巢穴',
  [MODULE.Manor]: '矿战',
};

export const GUILD_AVATAR_RES = Array.from(
  { length: 18 },
  (_, index) => `_guild_m_json.gonghui_icon_qizhi${String(index + 1).padStart(2, '0')}`,
);

/** The reward fields of a settlement, in the order in which they are shown. */
export const G_REWARD_NAME = ['rewards', 'heros', 'heroEquips', 'heroArtifacts', 'pets', 'maps'] as const;

/** Difficulty 1 to 10 of a daily copy to its picture. */
export const DAILY_COPY_DIFFICULT_ICON: Record<number, string> = Object.fromEntries(
  Array.from({ length: 10 }, (_, index) => [index + 1, `nandu_icon_${index + 1}_png`]),
);

export const DefaultValue = { avatar: 'head_016_2', pokemon: '40100100' } as const;

export const PEAK_WAR_TYPE = { FREE: 1, HIGH: 2, HIGH_WAITING: 3, HIGH_END: 4, FREE_END: 5 } as const;

export const ZZQ_CONST = {
  QIANPAI_NUM: 3,
  SHANGZHEN_NUM: 8,
  CARDS_NUM: 5,
  BEIBAO_NUM: 12,
  BEIBAO_LINE_EACH_COUNT: 6,
  /** Seconds left from which the countdown warns. */
  DAOJISHI_RED: 5,
  /** A shorter touch, in ms, is a tap. */
  TOUCH_AS_CLICK: 200,
} as const;

export const DEEP_NEST_CONST = {
  BEIBAO_LINE: 2,
  SHANGZHEN_LINE: 3,
  HERO_COUNT: 6,
} as const;
