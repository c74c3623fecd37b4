import type { Triple } from '../../src/data/tables.ts';
import { GateType, RiskEventType, RiskMineType, RiskTrigger2Type } from '../../src/data/enums/map.ts';
import { heroCode } from './heroes.ts';
import { CAVE, comingLayers, layerPlans } from './layers.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

const T = RiskEventType;
const diamonds = (num: number): Triple => [1, 1, num];
const gold = (num: number): Triple => [1, 2, num];
const experience = (num: number): Triple => [2, 1, num];
const item = (code: number, num: number): Triple => [3, 30_000_000 + code, num];

interface Happening {
  type: number;
  title: string;
  /** Picture or figure; the same in the dialog unless `img` names another. */
  icon?: string;
  img?: string;
  desc?: string;
  button?: string;
  /** What the server gives when all went well. */
  rewards?: readonly Triple[];
  /** What it takes. */
  costs?: readonly Triple[];
  /** The event's own cell; each kind keeps something else there. */
  detail?: unknown;
  /** What the event tells of itself. */
  info?: object;
  results?: readonly string[];
  story?: number;
  /** The dialog tells what can be won. */
  isShow?: boolean;
  drops?: readonly (readonly [picture: string, count: number, glow: number])[];
  /** Layers are explored when these are done. */
  counts?: number;
  /** Instead of the description dialog: the enemies. */
  isBare?: boolean;
}

const mine = (name: string, kind: number, picture: string, guard: string): Happening => ({
  type: T.Mine,
  title: name,
  icon: `maoxian_kuang_${picture}`,
  desc: guard,
  button: '占领',
  info: { type: kind },
  counts: 8,
});

const won = ['做得漂亮！这些是你的了。', '可惜，差了一点点。下次再来吧！'];

/** What the characters of the layers' plans stand for. */
export const happenings: Record<string, Happening> = {
  C: {
    type: T.Box,
    title: '旧木箱',
    icon: 'maoxian_baoxiang',
    desc: '箱子上落满了灰，锁早已锈坏，轻轻一推就开了。',
    button: '打开',
    rewards: [diamonds(20), gold(3000), experience(40), item(714, 3)],
    info: { rewards: [{ type: 1, code: 1, num: 20 }] },
    drops: [
      ['money_jinbi', 4, 0],
      ['money_zuanshi', 2, 1],
    ],
    results: ['箱底铺着一层细细的金币。'],
    counts: 6,
  },
  B: {
    type: T.Collect,
    title: '月光草',
    icon: 'maoxian_yaocao',
    desc: '只在夜里发光的草，炼金师们一直在收购。采集需要一点耐心，和一点金币。',
    button: '采集',
    costs: [gold(200)],
    rewards: [item(1, 8), experience(20)],
    results: ['你小心地把月光草收进行囊。'],
  },
  N: {
    type: T.Npc,
    title: '迷路的旅人',
    icon: 'hero_002_01',
    rewards: [gold(1000), experience(20)],
    info: { storyId: 201 },
    results: ['旅人把一袋干粮塞进了你手里。'],
    counts: 7,
  },
  M: {
    type: T.Creep,
    title: '拦路的强盗',
    icon: 'hero_004_02',
    desc: '“把行囊留下，就放你过去！”',
    button: '挑战',
    rewards: [gold(2000), item(1, 5), experience(60)],
    info: { id: 1 },
    drops: [
      ['money_jinbi', 3, 0],
      ['item_yaoshui_1', 2, 2],
    ],
    counts: 1,
  },
  m: {
    type: T.Creep,
    title: '强盗头目',
    isBare: true,
    rewards: [gold(4000), item(2, 3), experience(90), item(722, 2)],
    info: { id: 2 },
    drops: [
      ['money_jinbi', 4, 0],
      ['item_jinjieshi', 1, 3],
    ],
    counts: 1,
  },
  S: { type: T.Start, title: '路标', icon: 'maoxian_lubiao' },
  G: { type: T.Gate, title: '传送门', info: { type: GateType.Any } },
  '1': mine('金矿', RiskMineType.Gold, 'jinbi', '矿洞里传来叮叮当当的声音。守矿的巨魔可不打算让位。'),
  '2': mine('智慧之泉', RiskMineType.PlayerExp, 'jingyan', '泉水映着书页的影子，一尊石像守在旁边。'),
  '3': mine('水晶工坊', RiskMineType.HeroExp, 'yaoji', '废弃的工坊还在冒着蒸汽，里面似乎有人。'),
  '4': mine('钻石矿', RiskMineType.Diamond, 'zuanshi', '冰层下闪着蓝光。先打败这里的主人吧。'),
  '5': mine('圣物遗迹', RiskMineType.Artifact, 'shengwu', '古老的石门半掩着，偶尔有圣物从沙里露出来。'),
  '6': mine('兵器库', RiskMineType.Equip, 'zhuangbei', '沙丘下埋着一座兵器库，佣兵们占据了它。'),
  $: {
    type: T.Shop,
    title: '行脚商人',
    desc: '“旅途上用得着的东西，我这儿都有一点。”',
    info: { type: 1, items: [1, 2, 3] },
  },
  '%': {
    type: T.Shop,
    title: '雪橇杂货铺',
    desc: '“货不多，卖完就得等下一趟雪橇了。”',
    info: { type: 2, interval: 3600, items: [4, 5, 6, 7, 8, 9, 13, 14, 15] },
  },
  /** Comes when the robbers have gone. */
  '*': {
    type: T.MysticalShop,
    title: '神秘行商',
    desc: '“多谢你赶走了强盗！我这儿的好东西，只给恩人看。”',
    info: { type: 1, items: [6, 9, 3] },
  },
  '&': { type: T.Tavern, title: '林间酒馆', info: { type: 1, items: [10, 11, 12] } },
  '?': {
    type: T.Quora,
    title: '月纱的提问',
    icon: 'hero_009_01',
    info: { id: 1, count: 0 },
    isShow: true,
    counts: 7,
  },
  '!': {
    type: T.Task,
    title: '渔村的委托',
    icon: 'hero_006_01',
    detail: [1],
    info: { status: 0, key: 0 },
    results: ['“太好了！这点谢礼请收下。”'],
    counts: 7,
  },
  '=': {
    type: T.Select,
    title: '海神的馈赠',
    icon: 'maoxian_jitan',
    desc: '潮水退去，祭坛上摆着三件礼物。你只能带走其中一件。',
    button: '带走它',
    detail: [[diamonds(30)], [gold(8000)], [item(1, 30)]],
    results: ['其余的礼物随着潮水消失了。'],
    counts: 6,
  },
  '+': {
    type: T.Trigger,
    title: '沉睡的石门',
    icon: 'maoxian_shimen',
    desc: '三根石柱上刻着：先见日出，再观星辰，最后才是月光。',
    button: json(['月光', '日出', '星辰']),
    detail: [
      [gold(5000), item(2, 3)],
      [2, 3, 1],
    ],
    rewards: [gold(5000), item(2, 3)],
    isShow: true,
    results: ['石门缓缓打开，里面藏着前人的行囊。'],
    counts: 6,
  },
  '#': {
    type: T.Trigger2,
    title: '破碎的画',
    icon: 'maoxian_huajia',
    desc: '把画拼好，画里的人或许会送你点什么。',
    detail: [RiskTrigger2Type.Puzzle, 1, [[diamonds(20), item(3, 2)]]],
    rewards: [diamonds(20), item(3, 2)],
    results: ['画中的灯塔亮了起来。'],
    counts: 6,
  },
  '~': {
    type: T.Trigger2,
    title: '冰面符文',
    icon: 'maoxian_fuwen',
    desc: '从绿点出发，一笔走过所有冰砖。',
    detail: [RiskTrigger2Type.Unicursal, 2, [[diamonds(20), item(2, 5)]]],
    rewards: [diamonds(20), item(2, 5)],
    results: ['符文亮起，冰层下浮出一只箱子。'],
    counts: 6,
  },
  x: {
    type: T.Trigger2,
    title: '流浪占卜师',
    icon: 'hero_007_02',
    desc: '找出所有成对的牌。翻错一次，就要从头再来。',
    detail: [RiskTrigger2Type.FlipCard, 3, [[diamonds(30), gold(6000)]]],
    rewards: [diamonds(30), gold(6000)],
    isShow: true,
    results: ['“你的记性真好，年轻人。”'],
    counts: 6,
  },
  o: {
    type: T.Trigger2,
    title: '三只木杯',
    icon: 'hero_003_01',
    desc: '看清楚礼物在哪只杯子下面，它们马上就要动起来了。',
    detail: [RiskTrigger2Type.Sieve, 0, [[diamonds(50)], [gold(2000)], [item(1, 10)]]],
    results: ['杯子里的东西归你了。'],
    counts: 6,
  },
  q: {
    type: T.FingerGame,
    title: '雪地里的小魔头',
    icon: 'hero_011_01',
    desc: '“猜拳赢了我，我就告诉你藏宝的地方！”',
    detail: [[gold(3000), item(1, 10)]],
    rewards: [gold(3000), item(1, 10)],
    isShow: true,
    results: won,
    counts: 7,
  },
  d: {
    type: T.GuessSize,
    title: '掷骰子的女骑士',
    icon: 'hero_010_01',
    desc: '“四点以上是大，三点以下是小。你猜是哪边？”',
    detail: [[gold(2000)], 0, [gold(500)]],
    costs: [gold(500)],
    rewards: [gold(2000)],
    isShow: true,
    results: won,
    counts: 7,
  },
  b: {
    type: T.BoxCreep,
    title: '会动的箱子',
    icon: 'maoxian_baoxiang',
    desc: '这只箱子……刚才是不是眨了一下眼睛？',
    button: '打开看看',
    rewards: [diamonds(30), experience(60)],
    drops: [['money_zuanshi', 3, 3]],
    counts: 6,
  },
  Z: {
    type: T.Maze,
    title: '藤蔓迷宫',
    img: 'bd_rukou_02',
    desc: '藤蔓遮住了入口，里面隐约传来水声。',
    button: '进入',
    info: { id: 1 },
    counts: 3,
  },
  F: {
    type: T.Fortress,
    title: '守灯人地窖',
    icon: 'maoxian_dijiao',
    desc: '地窖的门半开着，灯油的味道飘了出来。',
    button: '进入',
    info: { id: 1 },
    counts: 2,
  },
  r: { type: T.Recharge, title: '神秘的剑士' },
};

const marks = Object.keys(happenings);
export const eventIdOf = (mark: string): number => marks.indexOf(mark) + 1;
export const markOf = (eventId: number): string => marks[eventId - 1]!;

/** Descriptions with fixed numbers stand before these. */
const DESCRIPTIONS = 100;
const M = RiskMineType;

const captured: readonly (readonly [id: number, title: string, picture: string])[] = [
  [14, '水晶工坊', 'yaoji'],
  [15, '钻石矿', 'zuanshi'],
  [16, '智慧之泉', 'jingyan'],
  [17, '金矿', 'jinbi'],
  [40, '兵器库', 'zhuangbei'],
  [41, '圣物遗迹', 'shengwu'],
];

const mines = [
  ['1', '金矿', M.Gold, 'jinbi', gold(120)],
  ['2', '智慧之泉', M.PlayerExp, 'jingyan', experience(5)],
  ['3', '水晶工坊', M.HeroExp, 'yaoji', item(1, 2)],
  ['4', '钻石矿', M.Diamond, 'zuanshi', diamonds(1)],
  ['5', '圣物遗迹', M.Artifact, 'shengwu', item(2, 1)],
  ['6', '兵器库', M.Equip, 'zhuangbei', item(5, 1)],
] as const;

const free = (row: number, column: number) => [row, column, 1];

/** The main task that opens a layer: the way on is earned on the layer before. */
const unlockedBy: Record<number, number> = { 3: 100_003, 4: 100_004, 5: 100_005 };

/** Rows of a table, keyed by layer. */
const layers = Object.entries(layerPlans).map(([id, plan]) => ({ id: Number(id), ...plan }));
const chapterOf = (id: number) => Math.ceil((id % 20_000) / 20);
const coming = comingLayers.map((name, index) => ({ id: index + 7, name }));

/** A description without results. */
const plain = { icon: '', scaleX: 100, scaleY: 100, titleFixed: '', resultDesc: '' };

export const riskTables: Tables = {
  t_risk: Object.fromEntries(
    [...layers.filter(({ id }) => id !== CAVE), ...coming].map(({ id, name }) => [
      id,
      { chapterId: chapterOf(id), type: Number(id > 20_000), name, layerId: id },
    ]),
  ),
  t_risk_layer: Object.fromEntries([
    ...layers.map(({ id, rows, theme, level }) => [
      id,
      {
        id,
        tiled: `maoxian_ditu_${id}_json`,
        long: rows[0]!.length,
        wide: rows.length,
        theme,
        rewards: json(id === CAVE ? [] : [diamonds(100), gold(20_000), item(7, 1)]),
        unlockLevel: level,
        taskUnlock: unlockedBy[id] ?? 0,
        isOpen: 1,
        storyId: id === 1 ? 202 : 0,
      },
    ]),
    ...coming.map(({ id }) => [id, { id, theme: 1 + (id % 4), unlockLevel: 10, isOpen: 0 }]),
  ]),
  t_risk_layer_theme: Object.fromEntries(
    range(1, 5, theme => {
      const grounds = ['cao', 'hua', 'lu', 'sha'].map(name => `maoxian_dimian_${theme}_${name}`);
      const levels = [[], [], [], [], grounds, [], [`maoxian_dimian_${theme}_gao`]];
      return [
        theme,
        {
          deep: json(levels),
          hinder: json(['shu', 'song', 'shi', 'wu'].map(name => `maoxian_zhangai_${theme}_${name}`)),
          bg: `maoxian_beijing_${theme}`,
          battleBg: `maoxian_zhandou_${theme}`,
          bgm: 'bgm_maoxian_mp3',
        },
      ];
    }),
  ),
  t_risk_event: Object.fromEntries(
    Object.values(happenings).map(
      ({ type, detail = [], story, isShow, drops = [], isBare, costs = [], rewards = [] }, index) => [
        index + 1,
        {
          type,
          subType: 0,
          descId: isBare ? 0 : DESCRIPTIONS + index + 1,
          story: json(story ? [story] : []),
          detail: json(type === T.Collect ? [costs, rewards] : detail),
          isShow: Number(Boolean(isShow)),
          dropImg: json(drops),
        },
      ],
    ),
  ),
  t_risk_event_desc: byCell('id', [
    ...captured.map(([id, title, picture]) => ({
      ...plain,
      id,
      title,
      desc: '这里已经归你所有，矿工们正在努力工作。',
      img: `maoxian_kuang_${picture}`,
      buttonDesc: '继续努力',
    })),
    {
      ...plain,
      id: 18,
      title: '藏宝图',
      desc: '箱子里躺着一张卷起来的地图，墨迹还很清晰。',
      img: 'ditu_1',
      buttonDesc: '收下',
    },
    ...Object.values(happenings).map(
      ({ title, icon = '', img = icon, desc = '', button = '', results = [] }, index) => ({
        ...plain,
        id: DESCRIPTIONS + index + 1,
        title,
        icon,
        desc,
        buttonDesc: button,
        img,
        resultDesc: json(results),
        // People are as tall as the player.
        ...(icon.startsWith('hero') && { scaleX: 130, scaleY: 130 }),
      }),
    ),
  ]),
  t_risk_creep: byCell('id', [
    {
      id: 1,
      model: 'hero_004_02',
      difficulty: 1,
      rewards: json([gold(2000), item(1, 5)]),
      creeps: json([]),
      heroShowID: 0,
    },
    {
      id: 2,
      model: 'hero_012_01',
      difficulty: 2,
      rewards: json([gold(4000), item(2, 3)]),
      creeps: json([4, 5, 8].map(hero => [heroCode(hero, 3)])),
      heroShowID: 0,
    },
    // Who is introduced before the battle stands under the event's own number.
    { id: eventIdOf('m'), model: '', difficulty: 0, rewards: '', creeps: '', heroShowID: heroCode(8) },
  ]),
  t_risk_mine: Object.fromEntries(
    mines.map(([mark, name, type, picture, output]) => [
      eventIdOf(mark),
      {
        id: eventIdOf(mark),
        name,
        type,
        icon: `maoxian_kuang_${picture}`,
        interval: 30,
        upLimit: 28_800,
        rewards: json([output]),
      },
    ]),
  ),
  t_risk_fortress: { 1: { name: '守灯人地窖' } },
  t_risk_maze: { 1: { name: '藤蔓迷宫' } },
  t_risk_quora: { 1: { questions: json([11, 12]), model: 'hero_009_01' } },
  t_risk_task: {
    1: {
      name: '击退强盗',
      desc: '海岸边的强盗总来抢鱼，请帮忙教训他们。',
      progress: 1,
      rewards: json([gold(5000), diamonds(20)]),
      jumpModule: 'GUAJI',
    },
  },
  t_risk_unicursal: {
    1: { detail: json([3, 3, 'dengta', [1, 2, 3, 4, 0, 6, 7, 5, 8]]) },
    2: {
      detail: json([
        4,
        4,
        [
          [1, 1, 0],
          free(1, 2),
          free(1, 3),
          free(1, 4),
          free(2, 1),
          [2, 2, 2],
          free(2, 3),
          free(2, 4),
          free(3, 1),
          free(3, 2),
          free(3, 3),
          free(3, 4),
          [4, 1, 2],
          free(4, 2),
          free(4, 3),
          free(4, 4),
        ],
      ]),
    },
    3: {
      detail: json([
        3,
        4,
        ['taiyang', 'yueliang', 'xingxing', 'dengta', 'mao', 'chuan'].flatMap(face => [
          `kapai_${face}`,
          `kapai_${face}`,
        ]),
      ]),
    },
  },
  t_risk_map: byCell('code', [
    {
      code: 130_000_001,
      name: '泛黄的藏宝图',
      icon: 'ditu_1',
      color: 5,
      desc: '宝藏埋在%s，带上铲子出发吧！',
    },
  ]),
  t_risk_map_items: { 1: { desc: '铲子碰到了硬物，是一只沉甸甸的箱子！' } },
  t_demon: { 1: { name: '宝藏守卫', killRewards: json([diamonds(60), item(3, 3), gold(20_000)]) } },
};

/** Goods of the shops on the way; their rows stand with those of the others. */
export const riskGoods = numbered(
  (
    [
      ['经验水晶', item(1, 50), gold(2000), 5],
      ['升阶石', item(2, 5), gold(5000), 3],
      ['普通召唤券', item(6, 1), diamonds(40), 2],
      ['经验水晶', item(1, 100), gold(3500), 10],
      ['升阶石', item(2, 10), gold(9000), 5],
      ['升星石', item(3, 2), diamonds(50), 5],
      ['精炼药剂', item(4, 5), gold(4000), 10],
      ['淬炼石', item(5, 5), gold(4000), 10],
      ['高级召唤券', item(7, 1), diamonds(150), 1],
      ['佣兵', [4, heroCode(3, 3), 1], diamonds(120), 1],
      ['佣兵', [4, heroCode(7, 3), 1], diamonds(120), 1],
      ['佣兵', [4, heroCode(11, 3), 1], gold(60_000), 1],
      ['兽蛋', item(714, 5), diamonds(40), 2],
      ['宠物口粮', item(711, 10), gold(5000), 10],
      ['晨曦残片', item(722, 2), diamonds(40), 2],
    ] as [name: string, reward: Triple, price: Triple, limit: number][]
  ).map(([name, reward, price, limit]) => ({ name, reward, price, limit })),
);
