import { MODULE } from '../../src/data/enums/MODULE.ts';
import { TaskSubType as S, TaskType } from '../../src/data/enums/task.ts';
import { byCell, json, type Tables } from './table.ts';

type Reward = readonly [type: number, code: number, num: number];
type Ladder = readonly [subType: number, module: number, desc: string, ...steps: [goal: number, Reward[]][]];

const diamonds = (num: number): Reward => [1, 1, num];
const gold = (num: number): Reward => [1, 2, num];
const potions = (num: number): Reward => [3, 30_000_001, num];

/** Each ladder is one line of the task screen. */
const daily: Ladder[] = [
  [S.DoneAllDailyTask, 0, '完成5个每日任务', [5, [diamonds(60), potions(10), [3, 30_000_706, 5]]]],
  [S.HeroUpGradeTimes, MODULE.Hero, '提升英雄等级3次', [3, [gold(5000), potions(5)]]],
  [
    S.GiveFriendPokeBall,
    MODULE.Friend,
    '向好友赠送3次礼物',
    [
      3,
      [
        [1, 11, 20],
        [3, 30_000_711, 20],
      ],
    ],
  ],
  [S.TouchGoldHand, MODULE.TouchGoldHand, '打开1次矮人宝藏', [1, [gold(8000)]]],
  [S.FriendGashaponHeroStarTimes, MODULE.HeroGaCha, '进行1次友情召唤', [1, [diamonds(10)]]],
  [S.ShopBuyTimes, MODULE.ShopMystical, '在商店购买1件商品', [1, [diamonds(10)]]],
  [S.DecomposeTimes, MODULE.Decompose, '分解1次英雄', [1, [gold(3000)]]],
  [S.ArenaChallengeTimes, MODULE.Arena, '挑战竞技场2次', [2, [diamonds(20), [3, 30_000_024, 5]]]],
];

const achievements: Ladder[] = [
  [
    S.LevelUpTeam,
    MODULE.Risk,
    '角色等级达到',
    ...[5, 10, 20, 30, 50, 80].map((level): [number, Reward[]] => [
      level,
      [diamonds(level * 10), gold(level * 1000)],
    ]),
  ],
  [
    S.FightCap,
    MODULE.Stronger,
    '队伍战力达到',
    ...[2000, 10_000, 50_000, 200_000].map((power, step): [number, Reward[]] => [
      power,
      [diamonds(50 + step * 50)],
    ]),
  ],
  [
    S.HeroNum,
    MODULE.HeroGaCha,
    '拥有的英雄种类达到',
    ...[5, 10, 20, 40].map((num, step): [number, Reward[]] => [num, [diamonds(30 + step * 30), potions(10)]]),
  ],
  [
    S.ArenaChallengeRank,
    MODULE.Arena,
    '竞技场排名达到',
    [1000, [diamonds(50)]],
    [100, [diamonds(200)]],
    [10, [diamonds(500)]],
  ],
];

/** The main tasks of the map, one after the other. */
const guides: readonly [subType: number, name: string, map: string, desc: string, goal: number, Reward[]][] =
  [
    [S.RiskCreeep, '扫清道路', '灯塔海岸', '击败拦路的强盗，让旅人能安心赶路', 1, [gold(5000), [2, 1, 60]]],
    [
      S.RiskCollectItem,
      '海边寻宝',
      '灯塔海岸',
      '打开沙滩上和小路转弯处的旧木箱',
      2,
      [diamonds(30), [2, 1, 60]],
    ],
    [
      S.ReceiveRiksMineRewards,
      '第一桶金',
      '灯塔海岸',
      '占领东边的金矿，并收取一次产出',
      1,
      [gold(8000), potions(20)],
    ],
    [S.RiskLayerNewEnter, '走进迷雾', '迷雾森林', '穿过传送门，前往新的地图', 2, [diamonds(50), [2, 1, 120]]],
    [S.RiskEventFinish, '见多识广', '任意地图', '完成旅途中遇到的各种事件', 12, [diamonds(80), potions(50)]],
    [S.RiskLayerNewEnter, '远行者', '落日沙丘', '踏遍前四张地图', 4, [diamonds(100), [3, 30_000_007, 1]]],
  ];

const guideRows = (type: number, first: number) =>
  guides.map(([subType, name, map, desc, goal, rewards], index) => ({
    code: first + index,
    type,
    subType,
    target: json([goal]),
    name,
    map: type === TaskType.Guide ? map : `噩梦·${map}`,
    desc,
    progress: goal,
    rewards: json(rewards),
    jumpModule: MODULE.Risk,
  }));

/** Only main tasks have a name and a place. */
const plain = { name: '', map: '', progress: 0 };

const rowsOf = (type: number, first: number, ladders: readonly Ladder[]) =>
  ladders.flatMap(([subType, jumpModule, desc, ...steps], index) =>
    steps.map(([goal, rewards], step) => ({
      code: first + index * 100 + step,
      type,
      subType,
      target: json([goal]),
      desc: steps.length > 1 ? `${desc}${goal}` : desc,
      rewards: json(rewards),
      jumpModule,
      ...plain,
    })),
  );

const chest = (code: number, num: number) => ({
  code,
  type: TaskType.HideAchievement,
  subType: S.CollectItem,
  target: json([0]),
  desc: '找到隐藏的宝箱',
  rewards: json([diamonds(num)]),
  jumpModule: 0,
  ...plain,
});

const growth: [icon: string, subType: number, desc: string, goal: number, once?: 1][] = [
  ['chengzhang_1', S.LevelUpTeam, '角色等级达到2级', 2],
  ['chengzhang_2', S.HeroUpGradeTimes, '累计提升英雄等级10次', 10],
  ['chengzhang_3', S.GiveFriendPokeBall, '向好友赠送1次礼物', 1, 1],
  ['chengzhang_1', S.LevelUpTeam, '角色等级达到10级', 10],
  ['chengzhang_4', S.FightCap, '队伍战力达到5000', 5000],
  ['chengzhang_2', S.HeroNum, '拥有15种英雄', 15],
];

export const taskTables: Tables = {
  t_task: byCell('code', [
    ...guideRows(TaskType.Guide, 100_000),
    ...guideRows(TaskType.DifficultyGuide, 110_000),
    ...rowsOf(TaskType.Daily, 200_000, daily),
    ...rowsOf(TaskType.Achievement, 300_000, achievements),
    chest(500_008, 88),
    chest(500_009, 66),
    chest(500_010, 88),
  ]),
  t_secondAchievement_task: byCell(
    'code',
    growth.map(([icon, subType, desc, goal, once], index) => ({
      code: 900_001 + index,
      subType,
      target: json([goal]),
      desc,
      icon,
      progress: once ?? 0,
      rewards: json([diamonds(20), gold(2000)]),
    })),
  ),
  t_secondAchievement_level: byCell(
    'level',
    [1, 2, 3, 4, 5, 6].map(level => ({
      level,
      isShow: Number(level % 2 === 0),
      rewards: json([diamonds(level * 50), potions(level * 5)]),
    })),
  ),
};
