import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { TaskStatus, TaskSubType, TaskType as T, type TaskType } from '../../data/enums/task.ts';
import type { Json, Row, Triple } from '../../data/tables.ts';
import type { Group } from '../../engine/display/Group.ts';
import type { activity, task } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { recordOf } from '../base/byCode.ts';

// The brave book: tasks in sections and chapters raise its level, and levels are rewarded. It exists in two editions.

export type Prize = [type: number, code: number, num: number, unused: unknown, rarity: 0 | 1 | 2];

export type BookActivity = ActivityVO<
  [
    goods: [id: number],
    /** Prices for one and for ten, each in money and in keys. An empty one: not for money. */
    chest: [prices: Json<Triple[]>[], prizes: [unused: unknown, Prize[]]],
    unused?: unknown,
    tasks?: TaskType,
  ],
  activity.BraveBookInfo
>;

type TaskRow = Row<'t_braveBook_task'>;
export type LevelRow = Row<'t_newBraveBook_level'>;
type Progress = task.BraveBookTask | undefined;

/** A task as its cells show it. */
export interface BookTask extends Omit<TaskRow, 'target'> {
  current: number;
  total: number;
  /** The server has handed it out. */
  isOpen: boolean;
  isReached: boolean;
  /** Its reward has been taken. */
  isTarget: boolean;
}

export function taskOf(row: TaskRow): BookTask {
  const held = GameMVC.taskPy.getBraveTask(row.type, row.code);
  const isReached = Boolean(held) && held!.status !== TaskStatus.UNDONE;
  // A rank is reached or not.
  const isRank = row.subType === TaskSubType.ArenaChallengeRank;
  const total = isRank ? 1 : (readCell(row.target)[0] ?? 0);
  const current = isReached ? total : isRank ? 0 : Math.min(held?.key ?? 0, total);
  return { ...row, total, current, isOpen: Boolean(held), isReached, isTarget: held?.isTarget ?? false };
}

export const isReady = ({ isReached, isTarget }: BookTask): boolean => isReached && !isTarget;

/** A section's stars: one for each task that is done. */
export function showStars(stars: Group, tasks: readonly BookTask[]): void {
  for (const [index, star] of stars.children.entries())
    Object.assign(star, { source: `kit_json.star_${tasks[index]?.isTarget ? 'on' : 'off'}` });
}

/** Pieces of equal length, the last one perhaps shorter. */
export const inPieces = <Item>(items: readonly Item[], size: number): Item[][] =>
  Array.from({ length: Math.ceil(items.length / size) }, (_, piece) =>
    items.slice(piece * size, (piece + 1) * size),
  );

const rules: Record<number, { activity: number; refusal?: string }> = {
  [T.BraveBook]: { activity: A.BraveBook, refusal: '请先购买勇士令状！' },
  [T.NewBraveBook]: { activity: A.NewBraveBook },
  [T.NewNewBraveBook]: { activity: A.NewBraveBook, refusal: '请激活令状！' },
};

export const isBought = (activity: number): boolean => Boolean(recordOf<BookActivity>(activity)?.data?.isBuy);

/** What keeps the player from taking the rewards of these tasks. */
export function refusalOf(type: number): string | undefined {
  const { activity, refusal } = rules[type]!;
  return isBought(activity) ? undefined : refusal;
}

/** The great reward that comes next; at the end it is that of the last level. */
export function nextPrize(
  rows: readonly LevelRow[],
  progress: Progress,
  isPrize: (row: LevelRow) => boolean,
): LevelRow | undefined {
  const claimed = Math.max(0, ...(progress?.levelTargeted ?? []));
  return rows.find(row => isPrize(row) && (row.level > claimed || row.level === rows.length));
}

export const prizeText = ({ level }: LevelRow): string => `勇士等级达到${level}级带我回家哦！`;

export const newLevels = (): LevelRow[] => Object.values(Config.newBraveBookLevelConfig());

/** The player pays; the server tells when the book is active. */
export function activate({ content }: BookActivity): void {
  const goods = GameMVC.rechargePy.getGoodInfo(content[0][0]);
  if (goods) void GameMVC.rechargePy.purchase(goods);
  else tell('找不到商品信息');
}
