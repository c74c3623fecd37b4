import { MODULE } from '../../src/data/enums/MODULE.ts';
import { TaskSubType as S, TaskType } from '../../src/data/enums/task.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { bookKey, best, coins, diamonds, item, potion, star, ticket, type Activity } from './activityRows.ts';
import { byCell, json, range, type Tables } from './table.ts';

/** What the tasks ask for, ever more of it: the number is that of the first chapter. */
const deeds: readonly (readonly [subType: number, desc: string, goal: number, module: number])[] = [
  [S.HeroUpGradeTimes, '提升英雄等级%s次', 2, MODULE.Hero],
  [S.RiskCreeep, '击败地图上的%s个怪物', 1, MODULE.Risk],
  [S.TouchGoldHand, '打开%s次矮人宝藏', 1, MODULE.TouchGoldHand],
  [S.ArenaChallengeTimes, '挑战竞技场%s次', 1, MODULE.Arena],
  [S.HighGashaponTimes, '进行%s次高级召唤', 2, MODULE.HeroGaCha],
  [S.GiveFriendPokeBall, '向好友赠送%s次礼物', 3, MODULE.Friend],
  [S.ShopBuyTimes, '在商店购买%s件商品', 1, MODULE.ShopMystical],
  [S.LevelUpTeam, '角色等级达到%s级', 4, MODULE.Risk],
  [S.DecomposeTimes, '分解%s次英雄', 1, MODULE.Decompose],
];

const gifts = [coins(5000), item(potion, 10), diamonds(10), item(star, 5)];

function tasksOf(type: number, first: number, perSection: number, perChapter: number, chapters: number) {
  return range(0, perChapter * chapters - 1, index => {
    const [subType, desc, goal, jumpModule] = deeds[index % deeds.length]!;
    const round = 1 + Math.floor(index / deeds.length);
    return {
      code: first + index,
      type,
      subType,
      sectionCode: 1 + Math.floor(index / perSection),
      chapterCode: 1 + Math.floor(index / perChapter),
      target: json([goal * round]),
      desc: desc.replace('%s', String(goal * round)),
      rewards: json([gifts[index % gifts.length], [2, type === TaskType.BraveBook ? 4 : 5, 60]]),
      jumpModule,
    };
  });
}

/** Every tenth level brings a hero. */
const levelsOf = (last: number) =>
  byCell(
    'level',
    range(1, last, level => ({
      level,
      exp: 100,
      rewards: json(
        level % 10 === 0
          ? [[4, 40_000_005 + (level / 10) * 1000, 1]]
          : level % 5 === 0
            ? [diamonds(level * 10), item(bookKey, 2)]
            : [gifts[level % gifts.length]!],
      ),
      isShow: Number(level % 10 === 0),
      isRare: Number(level % 10 === 0),
      isShow2: Number(level % 5 === 0),
    })),
  );

export const bookTables: Tables = {
  t_braveBook_task: byCell('code', tasksOf(TaskType.BraveBook, 400_000, 3, 27, 2)),
  t_braveBook_level: levelsOf(40),
  t_braveBook_starReward: byCell(
    'code',
    [1, 2].map(code => ({ code, rewards: json([diamonds(200 * code), item(ticket, 5)]) })),
  ),
  t_newBraveBook_task: byCell('code', tasksOf(TaskType.NewNewBraveBook, 450_000, 4, 20, 3)),
  t_newBraveBook_level: levelsOf(100),
  t_newBraveBook_starReward: byCell(
    'code',
    [1, 2, 3].map(code => ({
      code,
      chapterCode: code,
      type: TaskType.NewNewBraveBook,
      rewards: json([[2, 5, 5 * code], diamonds(200 * code)]),
    })),
  ),
};

/** What opens the chest once and ten times, with diamonds or keys; and what is in it: from common to rare. */
const chestOf = [
  [[diamonds(100)], [item(bookKey, 1)], [diamonds(900)], [item(bookKey, 10)]],
  [
    0,
    [
      [4, 40_008_005, 1, 0, 2],
      [...item(best, 2), 0, 2],
      [...diamonds(200), 0, 1],
      [...item(ticket, 2), 0, 1],
      [...item(star, 5), 0, 1],
      [...item(potion, 60), 0, 0],
      [...item(2, 10), 0, 0],
      [...coins(20_000), 0, 0],
    ],
  ],
];

const book = { title: '勇士令状', slogan: '一步一章，写下自己的传说', icon: 'rank-3', tone: 4, days: 60 };

export const books: readonly Activity[] = [
  { ...book, code: A.BraveBook, content: [[402], chestOf] },
  { ...book, code: A.NewBraveBook, content: [[403], chestOf, 0, TaskType.NewNewBraveBook] },
];
