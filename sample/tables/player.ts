import { chessConstants } from './chess.ts';
import { contestConstants } from './contests.ts';
import type { Constants } from '../../src/data/constants.ts';
import { GuideConditionSubType, GuideOperationType } from '../../src/data/enums/guide.ts';
import { EActivityType } from '../../src/data/enums/EActivityType.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import { TaskStatus } from '../../src/data/enums/task.ts';
import { UnlockType } from '../../src/data/enums/unlock.ts';
import type { Row } from '../../src/data/tables.ts';
import { farmConstants } from './farm.ts';
import { guildConstants } from './guilds.ts';
import { guildWarConstants } from './guildWar.ts';
import { gearConstants } from './gear.ts';
import { wheelConstants } from './draws.ts';
import { sharingConstants } from './sharing.ts';
import { manorConstants } from './manor.ts';
import { eventIdOf } from './risk.ts';
import { stormWarConstants } from './stormWar.ts';
import { tribeConstants } from './tribe.ts';
import { MaxTeamExpeditionHelpRewardTime } from './teamExpedition.ts';
import { byCell, json, numbered, range, type Tables } from './table.ts';

export const maxLevel = 120;

/** Experience that a level takes. */
export const expOf = (level: number): number => 60 + level * 40 + Math.round(level ** 2.2) * 10;

const constants: Constants = {
  ...chessConstants,
  ...contestConstants,
  ...gearConstants,
  ...wheelConstants,
  ...sharingConstants,
  OnceFriendIntimacyNum: 10,
  SystemMessageShowMax: 50,
  chatSendDuration: 5000,
  contentLengthLimit: 40,
  FriendPokeBallGetLimit: 200,
  FriendNum: 50,
  maxMailNum: 100,
  FriendSelectTime: 10,
  MaxBattleFormationNameNum: 6,
  HeroReplaceRange: [4, 5],
  HeroUpstarHintLimit: [1, 60, [0, 1, 2]],
  maxLevel,
  DefaultFrame: ['touxiangkuang_01'],
  DefaultAvatar: ['head_001_1'],
  ChangeNameExpense: [[[3, 30_000_008, 1]], [[1, 1, 200]]],
  SmithyForgeIronCosts: [[3, 30_000_027, 10]],
  HeroEquipDecomposeRewards: [
    [1, 2, 50_000],
    [3, 30_000_027, 20],
  ],
  HeroBagMaxSize: 300,
  QuickBattleGainTime: [7200, 1800],
  HeroEquipDecomposeProcess: 100,
  riskMultiConfig: [0, 28_800, 5],
  ExpHintMaxLevel: 40,
  RoleSkillResetCosts: [[1, 1, 50]],
  ArenaMaxCount: 10,
  ChallengeThrowDiceCosts: [[3, 30_000_024, 1]],
  HeroChallengeUnlockServerOpenDt: 2,
  ...guildConstants,
  ...guildWarConstants,
  ...farmConstants,
  ChampionRecoveryCD: 3600,
  ChampionMaxCount: 10,
  ChampionHelpCount: 3,
  ChampionHelpNumLimit: 5,
  MaxTeamExpeditionHelpRewardTime,
  ...stormWarConstants,
  ...tribeConstants,
  ...manorConstants,
};

const levels: Partial<Record<keyof typeof MODULE, number>> = {
  Team4: 3,
  Team5: 8,
  Team6: 15,
  HeroGaCha: 1,
  Decompose: 2,
  Ranking: 1,
  Chat: 1,
  Friend: 1,
  Guild: 1,
  Arena: 2,
  ArenaSaoDang: 3,
  DailyFortress: 2,
  AbyssLair: 4,
  Expedition: 3,
  ExpeditionSaoDang: 4,
  Champion: 3,
  ServerBoss: 5,
  ShopMystical: 3,
  Smithy: 3,
  Magical: 1,
  StarDoor: 1,
  Wchess: 5,
  Vestage: 4,
  WorldKing: 5,
  TeamExpedition: 5,
  StormWar: 6,
  TribeBattle: 4,
  Manor: 5,
  PeakWar: 5,
  Challenge: 5,
  Challenge10x: 7,
  HeroChallenge: 6,
  Pet: 4,
  HeroSpirit: 3,
  Title: 4,
  Fashion: 4,
  RoleSkill: 4,
  Horse: 5,
  HeroArtifact: 1,
  HeroEquip: 1,
  Treasure: 1,
  TouchGoldHand: 2,
  RiskMulti: 6,
  RiskQuickBattle: 2,
  RiskDifficulty: 3,
  LuckyTurntable: 2,
  TeamArena: 5,
};

/** Offers come one after the other, so that a new player still sees the city. */
const offerLevels: Partial<Record<keyof typeof EActivityType, number>> = {
  OneYuanGifts: 2,
  FifthOpenServerRecharge: 3,
  PushGiftBag: 3,
  VipPreferentialGift: 4,
  NewYear2020: 4,
  ZoneAuction: 5,
  SF2020: 6,
  WorldRechargeRank: 7,
  NewYearWeekCrad: 8,
  FriendShare: 5,
  SecondDailyGifts: 5,
  NewOneYuanGifts: 6,
  SixtyEightYuanGifts: 7,
  InvitationCode: 8,
  ShiMingRenZheng: 9,
  RedBag1: 10,
};

const shownToday = (module: number) => ({
  timeConfig: '',
  timeGaoLiang: '',
  imgBg: `jinrihuodong_${module}`,
  rewards: json([
    [1, 1, 1],
    [3, 30_000_007, 1],
    [3, 30_000_003, 1],
  ]),
});

const C = GuideConditionSubType;
const tap = (...path: (string | number)[]) => json([GuideOperationType.BUTTON_TAP, [path.join('#')]]);
const recorded = (id: number) => json([[C.GUIDE_RECODRD, [id]]]);

type GuideStep = Row<'t_guide_step'>;
const guideStep = (step: Partial<GuideStep> & Pick<GuideStep, 'id' | 'operation'>): GuideStep => ({
  isForce: 0,
  isKeyOppr: 0,
  figType: 1,
  figDir: 1,
  tips: '',
  tipsAfter: '',
  cond: '',
  target: '',
  tipsDir: '',
  tipsDir2: '',
  ...step,
});

const lines: Record<number, readonly [content: string, others?: number]> = {
  101: ['欢迎来到塔瑟维尔！我是这座灯塔的守灯人，也是你在这里认识的第一个朋友。'],
  102: ['夜里起了大雾，边境的灯一盏接一盏地灭了……', 1],
  20001: ['对了，我该怎么称呼你呢？'],
  103: ['%s，好名字！城里的大家会记住它的。'],
  104: ['点一下你的头像，冒险者档案都记在那里。'],
  211: ['“请问……王城是往哪边走？我已经绕着这棵树转了三圈了。”'],
  212: ['“原来沿着小路就能看到传送门！这袋干粮你一定要收下。”'],
  221: ['远处的灯塔熄着灯，小路一直伸进雾里。', 1],
  222: ['点一点地面，就能走到那里。路上的东西，不妨都去看一看。'],
  105: ['很好！雾里的灯还等着人去点亮，出发吧。'],
  231: ['路口有个强盗，拦着旅人不放。带上你的伙伴，去把路让出来吧！'],
  232: ['漂亮！任务完成了，别忘了领取奖励。'],
  234: ['用刚得到的经验水晶提升英雄的等级，后面的路会好走许多。'],
};

const FIRST_TASK = 100_000;
const where = (kind: number) => (skin: string, firstTask?: TaskStatus) =>
  json([
    [kind, [skin]],
    ...(firstTask === undefined ? [] : [[C.TASK_GUIDE_TASK_STATUS, [FIRST_TASK, firstTask]]]),
  ]);
/** On that screen, with the first main task so far. */
const onScreen = where(C.VIEW_STACK);
/** On another one, with no panel open: the way back is shown. */
const elsewhere = where(C.VIEW_STACK_NOT);
const toAdventure = { figType: 30, figDir: 2, operation: tap('MainUISkin', 'gp_bottom', 3) };

const strong = [
  [1, '主线冒险', '击败沿途的怪物，获得大量金币', MODULE.Risk],
  [1, '矮人宝藏', '每天都有免费打开的机会', MODULE.TouchGoldHand],
  [1, '出售杂物', '用不上的东西可以换成金币', MODULE.Bag],
  [2, '竞技场', '名次越高，每日结算的钻石越多', MODULE.Arena],
  [2, '每日任务', '完成每天的任务，领取钻石', MODULE.Task],
  [3, '副本挑战', '产出英雄升级所需的材料', MODULE.DailyFortress],
  [3, '经验水晶', '看看从哪里可以获得', 0, [3, 30_000_001]],
  [4, '英雄升级', '提升等级是最直接的方法', MODULE.Hero],
  [4, '铁匠铺', '打造一身趁手的装备', MODULE.Smithy],
  [4, '神器', '让古老的力量为你所用', MODULE.Magical],
] as const;

/** What invited friends read: who invites them, where to, and a link. */
const invitations = (contents: Record<number, string>) =>
  Object.fromEntries(
    Object.entries(contents).map(([id, content]) => [
      id,
      { content, channel: json([]), param: json([]), show: 0, colorOffect: json([]) },
    ]),
  );

export const playerTables: Tables = {
  t_const: Object.fromEntries(
    Object.entries(constants).map(([name, value]) => [
      name,
      { constValue: typeof value === 'number' ? String(value) : json(value) },
    ]),
  ),
  t_player_level_upgrade: numbered(range(1, maxLevel, level => ({ level, exp: expOf(level) }))),
  t_unlock: Object.fromEntries([
    ...Object.entries(levels).map(([name, level]) => [
      MODULE[name as keyof typeof MODULE],
      { condition: json([UnlockType.Level, level]) },
    ]),
    ...Object.entries(offerLevels).map(([name, level]) => [
      MODULE.Activity + EActivityType[name as keyof typeof EActivityType],
      { condition: json([UnlockType.Level, level]) },
    ]),
  ]),
  t_broadcast: {
    1: { content: '', channel: json([3]), param: json([]), show: 3, colorOffect: json([]) },
    2: {
      content: '恭喜%s招募到了%s，真是好运气！',
      channel: json([3, 6]),
      param: json([
        [2, '', 0, 5],
        [2, '', 0, 4],
      ]),
      show: 3,
      colorOffect: json([]),
    },
    41: {
      content: '%s在永恒之塔第%s层求助，%s',
      channel: json([3]),
      param: json([[2, '', 0, 5], [2], [1, '>>助战', '', MODULE.ChampionHelp]]),
      show: 2,
      colorOffect: json([]),
    },
    42: {
      content: '%s帮助%s通过了永恒之塔第%s层！',
      channel: json([3]),
      param: json([[2, '', 0, 5], [2, '', 0, 5], [2]]),
      show: 2,
      colorOffect: json([]),
    },
    ...invitations({
      26: '%s邀请你组队挑战第%s章第%s关，%s',
      28: '%s的竞技队伍还差一个人，一起来吧！%s',
      40: '%s的自走棋房间还有空位，一起来下一局吧！%s',
      49: '%s的探险小队还有空位，一起来吧！%s',
    }),
  },
  t_module_open: numbered(
    (
      [
        ['HeroGaCha', '英雄召唤', 'item_zhaohuanquan', 'btn_3_3'],
        ['Decompose', '英雄祭坛', 'money_fenjie', 'btn_2_1'],
        ['DailyFortress', '副本挑战', 'item_baoxiang_1', 'btn_3_1'],
        ['Arena', '竞技场', 'money_jingji', 'btn_3_2'],
        ['Champion', '永恒之塔', 'item_yaoshi', 'btn_4_3'],
        ['ShopMystical', '黑市商人', 'money_jinbi', 'btn_3_4'],
        ['Smithy', '铁匠铺', 'item_tiekuang', 'btn_3_5'],
        ['ServerBoss', '首领挑战', 'money_gonghui', 'btn_5_2'],
        ['Challenge', '遗迹探险', 'money_yuanzheng', 'btn_3_8'],
      ] as const
    ).map(([module, name, pic, button]) => ({
      moduleId: MODULE[module],
      name,
      pic,
      // Outside the city they fly to the button that leads there.
      flyView: json(['Default', 'CitySkin']),
      flyPos: json(['MainUISkin#gp_bottom#1', `CitySkin#${button}`]),
    })),
  ),
  t_guide_flow: {
    1: {
      id: 1,
      order: 1,
      cond: json([[C.PLAYER_LEVEL_MATCH, [2, 5]]]),
      target: recorded(1),
      steps: json([11, 12]),
      levelLimit: 5,
      enable: 1,
      remarks: '初到王城',
    },
    2: {
      id: 2,
      order: 2,
      cond: recorded(1),
      target: recorded(2),
      steps: json([20, 21]),
      levelLimit: 5,
      enable: 1,
      remarks: '第一次冒险',
    },
    3: {
      id: 3,
      order: 3,
      cond: recorded(2),
      target: recorded(3),
      steps: json([30, 31, 32, 33, 34, 35, 36]),
      levelLimit: 5,
      enable: 1,
      remarks: '第一场战斗',
    },
  },
  t_guide_step: byCell('id', [
    guideStep({
      id: 11,
      isForce: 1,
      isKeyOppr: 1,
      figType: 3,
      tips: json([101, 102, 20001, 103, 104]),
      tipsAfter: json([105]),
      target: recorded(1),
      operation: tap('MainUISkin', 'gp_avatar'),
      tipsDir: json([3, '点这里', [50, 70]]),
    }),
    guideStep({
      id: 12,
      cond: onScreen('PlayerInfoSkin'),
      operation: tap('PlayerInfoSkin', 'commonDaTanKuang', 'img_close'),
    }),
    guideStep({ id: 20, cond: elsewhere('GuajiViewSkin'), ...toAdventure }),
    guideStep({
      id: 21,
      isForce: 1,
      tips: json([222]),
      cond: onScreen('GuajiViewSkin'),
      target: recorded(2),
      operation: json([GuideOperationType.MAP_GUIDE, [3, 11]]),
      tipsDir: json([2, '走过去看看']),
    }),
    guideStep({ id: 30, cond: elsewhere('GuajiViewSkin', TaskStatus.UNDONE), ...toAdventure }),
    guideStep({
      id: 31,
      tips: json([231]),
      cond: onScreen('GuajiViewSkin', TaskStatus.UNDONE),
      operation: json([GuideOperationType.EVENT_INTERACT, [eventIdOf('M')]]),
    }),
    guideStep({
      id: 32,
      figType: 30,
      tips: json([232]),
      cond: onScreen('GuajiViewSkin', TaskStatus.DONE),
      operation: tap('GuajiViewSkin', 'gp_mainTask'),
    }),
    guideStep({
      id: 33,
      cond: onScreen('GuajiMainTaskSkin', TaskStatus.DONE),
      operation: tap('GuajiMainTaskSkin', 'btn_get'),
    }),
    guideStep({
      id: 34,
      figType: 30,
      figDir: 2,
      tips: json([234]),
      cond: elsewhere('HeroMainViewSkin', TaskStatus.RECEIVE),
      operation: tap('MainUISkin', 'gp_bottom', 2),
    }),
    guideStep({
      id: 35,
      isKeyOppr: 1,
      figType: 3,
      cond: onScreen('HeroMainViewSkin', TaskStatus.RECEIVE),
      target: recorded(3),
      operation: tap('HeroMainViewSkin', 'growth', 'gp_page', 0, 'btn_upgrade'),
    }),
    guideStep({ id: 36, cond: elsewhere('GuajiViewSkin', TaskStatus.DONE), ...toAdventure }),
  ]),
  t_story: {
    1: { subs: json([101, 102, 103]) },
    201: { subs: json([211, 212]) },
    202: { subs: json([221]) },
  },
  t_story_sub: Object.fromEntries(
    Object.entries(lines).map(([id, [content, others = 0]]) => [
      id,
      { id: Number(id), content, others, flipX: 0 },
    ]),
  ),
  t_question: {
    11: {
      title: '月纱的提问',
      question: '雾起的夜里，守灯人最先点亮的是哪一盏灯？',
      img: 'hero_009_01',
      answer: json(['塔顶的大灯', '码头的小灯', '自己的提灯']),
      backIsAnswer: '我再想想',
      costs: json([[], [], []]),
      story: json([]),
      rewards: json([[], [[1, 2, 3000]], [[1, 1, 20]]]),
      resultDesc: json([
        '“大灯要三个人才点得亮呢。”',
        '“不错，船总要先靠岸。”',
        '“没错！先照亮自己，才能照亮别人。”',
      ]),
      titleFixed: '月纱的评语',
    },
    12: {
      title: '第二个问题',
      question: '月光草只在什么时候发光？',
      img: 'hero_009_01',
      answer: json(['正午', '夜里']),
      backIsAnswer: '下次再说',
      costs: json([]),
      story: json([]),
      rewards: json([[], [[1, 1, 20]]]),
      resultDesc: json(['“正午的时候，它看起来和野草没什么两样。”', '“看来你认真看过路边的风景。”']),
      titleFixed: '月纱的评语',
    },
  },
  t_how_to_strong: numbered(
    strong.map(([subType, title, desc, moduleId, source], index) => ({
      subType,
      icon: `bianqiang_${index + 1}`,
      title,
      desc,
      moduleId,
      source: source ? json(source) : '',
    })),
  ),
  t_perfix_name_list: numbered(
    ['勇敢', '沉默', '迷路', '闪光', '困倦', '骄傲', '温柔', '贪吃', '远行', '提灯'].map(name => ({ name })),
  ),
  t_next_name_list: numbered(
    ['歌者', '法师', '旅人', '信使', '猫头鹰', '守灯人', '铁匠', '制图师', '船长', '守夜人'].map(name => ({
      name,
    })),
  ),
  t_module_help: byCell('id', [
    {
      id: 100_100,
      content: json(['1.把游戏分享给好友，可以领取%a分享奖励%a。', '2.每天最多领取%a三次%a。']),
    },
    {
      id: 10_300,
      content: json([
        '1.除了默认阵容，还可以保存%a两套%a阵容。',
        '2.阵容中的英雄、装备、圣物、宠物与神器互不影响，可以自由搭配。',
        '3.公会首领、永恒之塔等玩法可以选择%a任意一套%a阵容出战。',
      ]),
    },
    {
      id: MODULE.TopFarm,
      content: json([
        '1.点击%a空闲的土地%a，选择一种种子播种，每人最多同时种植%a6块地%a。',
        '2.作物生长时可能需要%a除虫、浇水或施肥%a，帮忙的成员都能得到奖励。',
        '3.成熟的作物大家都可以采摘，主人的收获最多。',
        '4.普通作物在%a市场%a出售，珍稀作物只卖给%a神秘商人%a。',
        '5.会长和副会长可以用银币%a升级建筑%a、研究技能。',
      ]),
    },
  ]),
  t_entrance_time: {
    [MODULE.PeakWar]: { ...shownToday(MODULE.PeakWar), timeConfig: json([[[8, 0], [22, 0], [7]]]) },
    [MODULE.Manor]: { ...shownToday(MODULE.Manor), timeConfig: json([[[0, 0], [24, 0], []]]) },
    [MODULE.StormWar]: { ...shownToday(MODULE.StormWar), timeConfig: json([[[0, 0], [23, 55], []]]) },
    [MODULE.TribeBattle]: { ...shownToday(MODULE.TribeBattle), timeConfig: json([[[0, 0], [24, 0], []]]) },
    [MODULE.ServerBoss]: { ...shownToday(MODULE.ServerBoss), timeConfig: json([[[0, 0], [23, 55], []]]) },
    [MODULE.TeamArena]: {
      ...shownToday(MODULE.TeamArena),
      timeGaoLiang: json([
        [
          [0, 0],
          [21, 0],
          [6, 7],
        ],
      ]),
    },
    [MODULE.GuildWar]: {
      ...shownToday(MODULE.GuildWar),
      timeGaoLiang: json([
        [
          [0, 0],
          [21, 0],
          [6, 7],
        ],
      ]),
    },
  },
  t_operation: Object.fromEntries(
    range(1, 9, id => [
      id,
      {
        id,
        reward: json([
          [1, 1, 50],
          [1, 2, 20_000],
        ]),
      },
    ]),
  ),
  t_error_code: Object.fromEntries(
    Object.entries({
      1: '操作失败',
      2: '参数错误',
      10001: '账号验证失败，请重新登录',
      10003: '服务器繁忙，请稍后再试',
      10143: '该账号已在其他地方登录',
      10201: '名字已被使用',
      10202: '名字不合法',
      10301: '道具数量不足',
      10302: '货币不足',
      10303: '该道具不能使用',
      12001: '你还没有加入公会',
      12002: '你没有这个权限',
      12003: '名额已满',
      12004: '退会后1小时内无法加入公会',
      10304: '条件尚未达成',
      15001: '备战区已满',
    }).map(([code, desc]) => [code, { errorStr: desc, showServerMsg: 1 }]),
  ),
};
