import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { TaskType } from '../../data/enums/task.ts';
import { readList } from '../../engine/json.ts';
import type { task } from '../../gen/messages.ts';
import { isReached, tasksOf, type TaskRow, type TaskVO } from './TaskVO.ts';

const { BraveBook } = TaskType;
/** A chapter of the classic pass gives its star with so many tasks. */
const CLASSIC_CHAPTER = 27;
/** A chapter of the new pass is as long. The store keeps earlier ones, too, and servers tell them in any order. */
const NEW_CHAPTER = 20;

type Pass = task.BraveBookTask | undefined;

/** Whether the pass's ticket can be paid now. */
function canPay(content: unknown): boolean {
  const cost = readList<any>(content as string)?.[1]?.[0]?.[1]?.[0];
  return Boolean(cost) && GameMVC.backpackPy.checkEnough([cost]);
}

/** Levels of a pass with a reward that waits. */
export function readyLevels(type: number, pass: Pass): number[] {
  const levels = type === BraveBook ? Config.braveBookLevelConfigs() : Config.newBraveBookLevelConfig();
  return Object.values(levels as object)
    .filter(({ level, rewards }) => rewards && level <= (pass?.level ?? -1))
    .map(({ level }) => level)
    .filter(level => !pass!.levelTargeted?.includes(level));
}

function hasClassicTask(tasks: readonly TaskVO[], pass: Pass): boolean {
  const held = new Map(tasks.map(record => [record.code, record]));
  const done = new Map<number, number>();
  for (const row of Object.values(tasksOf(BraveBook)) as (TaskRow & { chapterCode: number })[]) {
    const record = held.get(row.code);
    if (!isReached(row, record?.key ?? 0, BraveBook)) continue;
    if (!record?.isTarget) return true;
    done.set(row.chapterCode, (done.get(row.chapterCode) ?? 0) + 1);
  }
  return [...done].some(
    ([chapter, count]) => count >= CLASSIC_CHAPTER && !pass?.starTargeted?.includes(chapter),
  );
}

function hasNewTask(type: number, tasks: readonly TaskVO[], pass: Pass): boolean {
  const known = tasks.filter(({ config }) => config);
  const chapter = known.sort((a, b) => a.code - b.code).slice(-NEW_CHAPTER);
  if (chapter.some(({ config, key, isTarget }) => !isTarget && isReached(config!, key, type))) return true;
  if (chapter.length < NEW_CHAPTER || !chapter.every(({ isTarget }) => isTarget)) return false;
  const { chapterCode } = chapter.at(-1)!.config as TaskRow & { chapterCode: number };
  const star = Object.values(Config.newBraveBookRewardConfig()).find(
    row => row.chapterCode === chapterCode && row.type === type,
  );
  return star !== undefined && !pass?.starTargeted?.includes(star.code);
}

/** Whether a battle pass has something to take. */
export function checkPassNotice(type: number, tasks: readonly TaskVO[], pass: Pass): boolean {
  const isClassic = type === BraveBook;
  const code = isClassic ? EActivityType.BraveBook : EActivityType.NewBraveBook;
  const activity = GameMVC.activityPy.allActivityData[code];
  if (!activity?.data || (isClassic && !activity.data.isBuy)) return false;
  return (
    canPay(activity.content) ||
    readyLevels(type, pass).length > 0 ||
    (isClassic ? hasClassicTask(tasks, pass) : hasNewTask(type, tasks, pass))
  );
}
