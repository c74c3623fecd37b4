import { EActivityType as A } from '../../../src/data/enums/EActivityType.ts';
import { TaskType } from '../../../src/data/enums/task.ts';
import type { task as wire } from '../../../src/gen/messages.ts';
import { deedsOf } from '../activityRules.ts';
import type { Context, Handlers } from '../handlers.ts';
import { takenTasks } from '../takenTasks.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';

const { BraveBook, NewNewBraveBook } = TaskType;

/** What a player has reached in one edition. */
class Book {
  /** Levels of chests come on top of those that the tasks give. */
  levelsGiven = 0;
  readonly levels = new Set<number>();
  readonly stars = new Set<number>();
}

const editions = {
  [BraveBook]: { activity: A.BraveBook, table: 't_braveBook', tasks: 27, exp: 60 },
  [NewNewBraveBook]: { activity: A.NewBraveBook, table: 't_newBraveBook', tasks: 20, exp: 60 },
} as const;
type Edition = keyof typeof editions;
const LEVEL = 100;

const books = new WeakMap<Player, Record<Edition, Book>>();
function bookOf(player: Player, edition: Edition): Book {
  let own = books.get(player);
  if (!own) books.set(player, (own = { [BraveBook]: new Book(), [NewNewBraveBook]: new Book() }));
  return own[edition];
}

const rowsOf = ({ tables }: World, edition: Edition, kind: string): Record<string, any>[] =>
  Object.values(tables[`${editions[edition].table}_${kind}` as 't_braveBook_task']!);

const doneIn = (world: World, player: Player, edition: Edition) =>
  rowsOf(world, edition, 'task').filter(({ code }) => takenTasks(player).has(code));

function progress(world: World, player: Player, edition: Edition): wire.BraveBookTask {
  const { levels, stars, levelsGiven } = bookOf(player, edition);
  const exp = doneIn(world, player, edition).length * editions[edition].exp;
  return {
    level: 1 + levelsGiven + Math.floor(exp / LEVEL),
    exp: exp % LEVEL,
    levelTargeted: [...levels],
    starTargeted: [...stars],
  };
}

const isPaid = (player: Player, edition: Edition): boolean =>
  deedsOf(player, editions[edition].activity).boughtAt > 0;

/** The tasks that are handed out: of the first edition by sections, of the second by chapters. */
export function openTasks(world: World, player: Player, type: number): Record<string, any>[] {
  const edition = type as Edition;
  const rows = rowsOf(world, edition, 'task');
  const done = doneIn(world, player, edition).length;
  if (edition === BraveBook) return rows.slice(0, Math.floor(done / 3) * 3 + 3);
  const { tasks } = editions[edition];
  const opened = [...bookOf(player, edition).stars].length + 1;
  return rows.slice(0, Math.min(opened * tasks, rows.length));
}

const takeLevels =
  (edition: Edition) =>
  ({ levels = [] }: { levels?: readonly number[] }, { world, player }: Context) => {
    const book = bookOf(player, edition);
    const { level = 0 } = progress(world, player, edition);
    const rows = rowsOf(world, edition, 'level').filter(row => levels.includes(row.level));
    if (
      !rows.length ||
      // The first edition's levels are everybody's.
      (edition !== BraveBook && !isPaid(player, edition)) ||
      rows.some(row => row.level > level || book.levels.has(row.level))
    )
      throw new Refusal(Refused.condition);
    for (const row of rows) book.levels.add(row.level);
    const clientReward = player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards)));
    return { clientReward, braveBookTask: progress(world, player, edition) };
  };

const openStar =
  (edition: Edition) =>
  ({ code = 0 }: { code?: number }, { world, player }: Context) => {
    const { stars } = bookOf(player, edition);
    const row = rowsOf(world, edition, 'starReward').find(one => one.code === code);
    const done = doneIn(world, player, edition).filter(({ chapterCode }) => chapterCode === code).length;
    if (!row || stars.has(code) || done < editions[edition].tasks) throw new Refusal(Refused.condition);
    stars.add(code);
    const rewards: [number, number, number][] = JSON.parse(row.rewards);
    const [levels, others] = [rewards.filter(([type]) => type === 2), rewards.filter(([type]) => type !== 2)];
    bookOf(player, edition).levelsGiven += levels[0]?.[2] ?? 0;
    return { clientReward: player.earn(others), braveBookTask: progress(world, player, edition) };
  };

export const braveBooks: Handlers<'task'> = {
  GetBraveBookTask: (_body, { world, player }) => ({ braveBookTask: progress(world, player, BraveBook) }),
  GetNewBraveBookTask: (_body, { world, player }) => ({
    braveBookTask: progress(world, player, NewNewBraveBook),
  }),
  GetBraveBookLevelReward: takeLevels(BraveBook),
  GetNewBraveBookLevelReward: takeLevels(NewNewBraveBook),
  GetBraveBookStarReward: openStar(BraveBook),
  GetNewBraveBookStarReward: openStar(NewNewBraveBook),
};

/** Whatever was taken may have brought a book on. */
const told = new WeakMap<Player, Record<Edition, wire.BraveBookTask>>();
export function tellBooks({ world, player, push }: Context): void {
  const before = told.get(player);
  const now = {
    [BraveBook]: progress(world, player, BraveBook),
    [NewNewBraveBook]: progress(world, player, NewNewBraveBook),
  };
  told.set(player, now);
  const hasGrown = (edition: Edition) =>
    before && (before[edition].level !== now[edition].level || before[edition].exp !== now[edition].exp);
  if (hasGrown(BraveBook)) push('task.BraveBookTaskP', { braveBookTask: now[BraveBook] });
  if (hasGrown(NewNewBraveBook)) push('task.NewBraveBookTaskP', { braveBookTask: now[NewNewBraveBook] });
}
