import { TaskSubType, TaskType } from '../../../src/data/enums/task.ts';
import type { task as wire } from '../../../src/gen/messages.ts';
import type { Context, Handlers } from '../handlers.ts';
import { takenTasks } from '../takenTasks.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { braveBooks, openTasks, tellBooks } from './braveBooks.ts';
import { perPlayer } from '../life.ts';
import { perDay } from '../life.ts';

/** What is read from the player's state; everything else is counted when it happens. */
const measures: Record<number, (player: Player) => number> = {
  [TaskSubType.LevelUpTeam]: ({ level }) => level,
  [TaskSubType.FightCap]: ({ fightCap }) => fightCap,
  [TaskSubType.VipLevelChange]: ({ vipLevel }) => vipLevel,
  // The last three digits of a code are the stars.
  [TaskSubType.HeroNum]: ({ heroHistory }) =>
    new Set([...heroHistory].map(code => Math.floor(code / 1000))).size,
};

class Progress {
  readonly levels = new Set<number>();
  /** What the client has been told last, by code. */
  readonly told = new Map<number, number>();
}

const of = perPlayer(() => new Progress());

const BOOKS: readonly number[] = [TaskType.BraveBook, TaskType.NewNewBraveBook];

function rowsOf(world: World, type: number, player: Player): Record<string, any>[] {
  if (BOOKS.includes(type)) return openTasks(world, player, type);
  return type === TaskType.SecondAchievement
    ? Object.values(world.tables.t_secondAchievement_task!)
    : Object.values(world.tables.t_task!).filter(row => row.type === type);
}

/** Daily tasks begin anew, and so does what they count. */
const isDaily = ({ type }: Record<string, any>): boolean => type === TaskType.Daily;

const keyOf = (player: Player, row: Record<string, any>): number =>
  measures[row.subType]?.(player) ??
  (isDaily(row) ? player.countsToday : player.counts).get(row.subType) ??
  0;

const takenToday = perDay(() => ({ codes: new Set<number>() }));
const takenWith = (player: Player, row: Record<string, any>): Set<number> =>
  isDaily(row) ? takenToday(player).codes : takenTasks(player);
const isTaken = (player: Player, row: Record<string, any>): boolean => takenWith(player, row).has(row.code);

function tasksOf(world: World, player: Player, type: number): wire.Task[] {
  const { told } = of(player);
  return rowsOf(world, type, player).map(row => {
    const key = keyOf(player, row);
    told.set(row.code, key);
    return { code: row.code, key, isTarget: isTaken(player, row) };
  });
}

const isRank = ({ subType }: Record<string, any>): boolean => subType === TaskSubType.ArenaChallengeRank;

function isDone(player: Player, row: Record<string, any>): boolean {
  const [goal] = JSON.parse(row.target);
  const key = keyOf(player, row);
  return isRank(row) ? key > 0 && key <= goal : key >= goal;
}

function take({ player, push }: Context, rows: readonly Record<string, any>[]) {
  if (!rows.length || rows.some(row => isTaken(player, row) || !isDone(player, row)))
    throw new Refusal(Refused.unusable);
  for (const row of rows) {
    takenWith(player, row).add(row.code);
    if (isDaily(row) && row.subType !== TaskSubType.DoneAllDailyTask)
      player.count(TaskSubType.DoneAllDailyTask);
    // Layers of the map open with it.
    if (row.type === TaskType.Guide || row.type === TaskType.DifficultyGuide)
      push('task.DoneTaskP', { tasks: [{ code: row.code, key: keyOf(player, row), isTarget: true }] });
  }
  return player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards)));
}

const growthOf = (world: World, player: Player): wire.SecondAchievementTask => {
  const taken = takenTasks(player);
  const { levels } = of(player);
  const level = rowsOf(world, TaskType.SecondAchievement, player).filter(({ code }) =>
    taken.has(code),
  ).length;
  return { level, levelTargeted: [...levels] };
};

/** Kinds whose progress is told as it happens. */
const TOLD = [
  TaskType.Guide,
  TaskType.DifficultyGuide,
  TaskType.Daily,
  TaskType.Achievement,
  TaskType.SecondAchievement,
  ...BOOKS,
];

/** Tells the client which tasks went on. */
export function tellTasks(context: Context): void {
  const { world, player, push } = context;
  const { told } = of(player);
  for (const type of TOLD) {
    const changed = rowsOf(world, type, player).filter(
      row => told.has(row.code) && told.get(row.code) !== keyOf(player, row),
    );
    if (!changed.length) continue;
    const codes = new Set(changed.map(({ code }) => code));
    push('task.TaskP', { tasks: tasksOf(world, player, type).filter(({ code }) => codes.has(code!)) });
  }
  tellBooks(context);
}

export const task: Handlers<'task'> = {
  ...braveBooks,
  // The chest opens the next chapter.
  GetNewBraveBookStarReward: (body, context) => ({
    ...braveBooks.GetNewBraveBookStarReward!(body, context),
    tasks: tasksOf(context.world, context.player, TaskType.NewNewBraveBook),
  }),
  GetTaskInfo: ({ type = 0 }, { world, player }) => ({ tasks: tasksOf(world, player, type) }),
  GetTaskReward({ type = 0, code }, context) {
    const { world, player } = context;
    const clientReward = take(
      context,
      rowsOf(world, type, player).filter(row => row.code === code),
    );
    const tasks = tasksOf(world, player, type);
    return type === TaskType.SecondAchievement
      ? { clientReward, tasks, secondAchievementTask: growthOf(world, player) }
      : { clientReward, tasks };
  },
  GetTaskAllReward({ type = 0 }, context) {
    const { world, player } = context;
    const ready = rowsOf(world, type, player).filter(row => !isTaken(player, row) && isDone(player, row));
    return { clientReward: take(context, ready), tasks: tasksOf(world, player, type) };
  },
  GetTaskDone: ({ type = 0 }, { world, player }) => ({
    tasks: tasksOf(world, player, type).filter(({ isTarget }) => isTarget),
  }),
  GetSecondAchievementTask: (_body, { world, player }) => ({
    secondAchievementTask: growthOf(world, player),
  }),
  GetSecondAchievementLevelReward({ level = 0 }, { world, player }) {
    const row = world.tables.t_secondAchievement_level![level];
    const { levels } = of(player);
    if (!row || levels.has(level) || growthOf(world, player).level! < level)
      throw new Refusal(Refused.unusable);
    levels.add(level);
    return {
      clientReward: player.earn(JSON.parse(row.rewards as string)),
      secondAchievementTask: growthOf(world, player),
    };
  },
};
