import { ACTIVITY_ENTRANCE } from '../../src/data/display/screens.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { MODULE } from '../../src/data/enums/MODULE.ts';
import { TaskSubType } from '../../src/data/enums/task.ts';
import { best, coins, diamonds, item, star, ticket, type Activity } from './activityRows.ts';
import type { Runs } from './runs.ts';
import { json, numbered, range, type Tables } from './table.ts';

/** The right answer stands first. */
const questions: readonly (readonly [question: string, ...answers: string[]])[] = [
  ['“床前明月光”的下一句是什么？', '疑是地上霜', '低头思故乡', '举头望明月', '独酌无相亲'],
  ['一年里白天最长的是哪个节气？', '夏至', '冬至', '春分', '秋分'],
  ['世界上最大的海洋是哪一个？', '太平洋', '大西洋', '印度洋', '北冰洋'],
  ['蜘蛛有几条腿？', '八条', '六条', '十条', '四条'],
  ['月亮自己会发光吗？', '不会', '会'],
  ['“画蛇添足”说的是什么？', '做多余的事', '画画得好', '跑得很快', '胆子很小'],
  ['下面哪种乐器要用弓来拉？', '二胡', '琵琶', '笛子', '古筝'],
  ['取经路上，谁会七十二变？', '孙悟空', '猪八戒', '沙和尚', '唐僧'],
  ['哪里能见到野生的帝企鹅？', '南极', '北极', '沙漠', '雨林'],
  ['“春眠不觉晓”是谁写的？', '孟浩然', '李白', '杜甫', '白居易'],
  ['围棋的棋盘有多少条横线？', '十九条', '十七条', '十五条', '九条'],
  ['闰年的二月有多少天？', '二十九天', '二十八天', '三十天'],
  ['人体最大的器官是什么？', '皮肤', '心脏', '肝脏', '大脑'],
  ['二十四节气的第一个是？', '立春', '雨水', '惊蛰', '清明'],
  ['蝙蝠属于哪一类动物？', '哺乳动物', '鸟类', '昆虫', '爬行动物'],
  ['算盘上面的一颗珠子代表几？', '五', '一', '二', '十'],
  ['“井底之蛙”形容一个人怎么样？', '见识少', '力气大', '跳得高', '爱唱歌'],
  ['声音在哪里传得最快？', '钢铁', '水', '空气'],
  ['“三人行，必有我师焉”出自哪本书？', '《论语》', '《诗经》', '《史记》', '《孟子》'],
  ['象棋里走“日”字的是哪个棋子？', '马', '象', '车', '炮'],
  ['中国最长的河流是哪一条？', '长江', '黄河', '珠江', '黑龙江'],
  ['蜜蜂怎样告诉同伴哪里有花？', '跳舞', '唱歌', '写信', '送礼物'],
  ['端午节划的是什么船？', '龙舟', '帆船', '竹筏', '渡轮'],
  ['水在一个标准大气压下，多少度沸腾？', '一百度', '九十度', '八十度', '六十度'],
  ['想打造装备，该去王城的哪里？', '铁匠铺', '竞技场', '永恒之塔', '英雄召唤'],
  ['打开矮人的宝藏，能得到什么？', '金币', '英雄', '坐骑', '头像'],
  ['彩虹最外面的一圈是什么颜色？', '红色', '紫色', '绿色', '蓝色'],
  ['地球绕太阳一圈大约要多久？', '一年', '一个月', '一天'],
];

const rows = numbered(
  questions.map(([question, right, ...others], index) => {
    const correct = (index * 5) % (others.length + 1);
    return { question, answer: json(others.toSpliced(correct, 0, right!)), correct: correct + 1 };
  }),
);

export const quizTables: Tables = { t_quora: rows, t_zone_quora: rows };
export const questionCount = questions.length;

/** Seconds to answer, and to look at the right answer. */
export const [ANSWERING, SHOWING] = [15, 5];
export const ROUNDS = 9;
export const DAILY = 5;

const lasts = ROUNDS * (ANSWERING + SHOWING);
/** When one rests the other one runs. */
export const quizRuns: Partial<Record<number, Runs>> = {
  [A.NewZoneQuora]: { every: 360, lasts },
  [A.NewZoneQuora1]: { every: 360, lasts, shift: 180 },
};

/** The window is each player's own. */
const timed = [
  [],
  ROUNDS,
  Array(ANSWERING).fill(1),
  SHOWING,
  [
    ['整个战区', '同时作答', '，答得越快，得分越高'],
    ['答题结束后，可以领取', '参与奖励'],
  ],
];

const daily = [
  DAILY,
  ['再接再厉', '初窥门径', '小有所成', '学富五车', '才高八斗', '状元及第'].map((grade, right) => [
    right + 1,
    right,
    grade,
  ]),
  [['每天有', '五道新题', '，答完就能领奖']],
];

export const quizzes: readonly Activity[] = [
  {
    code: A.Quora,
    title: '每日答题',
    slogan: '',
    icon: 'book-cover',
    tone: 2,
    entrance: ACTIVITY_ENTRANCE.JINGCAI,
    days: 30,
    content: daily,
  },
  {
    code: A.NewZoneQuora,
    title: '定时答题',
    slogan: '',
    icon: 'alarm-clock',
    tone: 3,
    entrance: ACTIVITY_ENTRANCE.JINGCAI,
    days: 30,
    content: timed,
  },
  { code: A.Quora1, title: '每日答题', slogan: '', icon: 'book-cover', tone: 2, days: 30, content: daily },
  {
    code: A.NewZoneQuora1,
    title: '定时答题',
    slogan: '',
    icon: 'alarm-clock',
    tone: 3,
    days: 30,
    content: timed,
  },
  {
    code: A.QuoraNumTask1,
    title: '答题好礼',
    slogan: '每答对一题，都算数',
    icon: 'scroll-unfurled',
    tone: 4,
    days: 30,
    content: range(1, 6, step => [
      step,
      step * step + 2,
      [diamonds(20 * step), step % 2 ? item(ticket, step) : item(best, step / 2), coins(5000 * step)],
      TaskSubType.QuoraNum,
      MODULE.Activity + (step % 2 ? A.Quora1 : A.NewZoneQuora1),
    ]),
  },
];

/** What a quiz earns, by the part of its questions that were answered well. */
export const prizeFor = (share: number): [number, number, number][] =>
  [
    coins(10_000 + Math.round(4 * share) * 10_000),
    ...(share > 0.3 ? [item(ticket, Math.round(4 * share))] : []),
    ...(share > 0.6 ? [item(star, 5)] : []),
  ].map(([type, code, num]) => [type, code, num]);
