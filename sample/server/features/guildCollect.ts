/*
 * Keeps a daily list of collecting tasks for each guild member. Every request goes through dayOf,
 * which returns today's list or rolls the old one over. A task is started by setting dt, ripens
 * after its table cycle, and is handed in by setting flag; an unripe one can be finished at a
 * price. Ripe tasks left over from an earlier day wait in kept until GetCollectReward pays them.
 */
import type { guildCollect as wire } from '../../../src/gen/messages.ts';
import { guildOf } from '../guilds.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { now, today } from '../days.ts';

type Task = Required<wire.CollectTaskInfo>;

const TASKS = 8;

interface Day {
  day: number;
  tasks: Task[];
  /** Work that was done in time, but never handed in. */
  kept: wire.CollectRewardInfo[];
}

const days = new WeakMap<Player, Day>();

const rowOf = ({ tables }: World, id: number) => tables.t_guild_collect![id]!;
/**
 * A dt of 0 means not started; without the first test such a task would look long finished.
 * Started at 1000 with a cycle of 600, it is ready from 1600.
 */
const isFinished = (world: World, { id, dt }: Task) => dt > 0 && now() - dt >= rowOf(world, id).cycle!;

/** Some of the tasks that are not on the list yet. */
function draw(world: World, held: readonly Task[], count: number): Task[] {
  // Gives each row a random key, sorts by it and takes the first few. If too few unheld rows
  // exist, the result is shorter than count.
  return Object.keys(world.tables.t_guild_collect!)
    .map(id => ({ id: Number(id), order: Math.random() }))
    .filter(({ id }) => held.every(task => task.id !== id))
    .sort((a, b) => a.order - b.order)
    .slice(0, count)
    .map(({ id }) => ({ id, dt: 0, flag: false }));
}

function dayOf(world: World, player: Player): Day {
  if (!guildOf(player.id)) throw new Refusal(Refused.guild);
  const held = days.get(player);
  if (held?.day === today()) return held;
  // Ripeness is judged at the first request of the new day, so a task that ripened overnight still
  // counts. Unripe ones are dropped with the old list.
  const forgotten = (held?.tasks ?? []).filter(task => !task.flag && isFinished(world, task));
  const kept = [...(held?.kept ?? []), ...forgotten.map(({ id }) => ({ uuid: crypto.randomUUID(), id }))];
  const day = { day: today(), tasks: draw(world, [], TASKS), kept };
  days.set(player, day);
  return day;
}

const infoOf = ({ tasks, kept }: Day): { info: wire.GuildCollectInfo } => ({
  info: {
    num: tasks.filter(({ flag }) => flag).length,
    taskList: tasks,
    rewardList: kept,
    dt: now(),
    yesterdayNum: 0,
  },
});

/**
 * Finds only tasks not yet handed in, which keeps a reward from being paid twice and a finished
 * task from being restarted or cancelled.
 */
function taskOf(day: Day, id: number | undefined): Task {
  const task = day.tasks.find(other => other.id === id && !other.flag);
  if (!task) throw new Refusal(Refused.parameter);
  return task;
}

export const guildCollect: Handlers<'guildCollect'> = {
  GetGuildCollectInfo: (_body, { player, world }) => infoOf(dayOf(world, player)),
  AcceptGuildCollectTask({ id }, { player, world }) {
    const day = dayOf(world, player);
    // The assignment happens only while dt is 0, so accepting twice does not reset the time
    // already run.
    taskOf(day, id).dt ||= now();
    return infoOf(day);
  },
  FinishGuildCollect({ id }, { player, world }) {
    const day = dayOf(world, player);
    const task = taskOf(day, id);
    const { costs, rewards } = rowOf(world, task.id);
    // A ripe task costs nothing. Any other, even one never accepted, can be finished at once for
    // the row's costs.
    const clientCost = player.spend(isFinished(world, task) ? [] : JSON.parse(String(costs)));
    task.flag = true;
    return { ...infoOf(day), clientCost, clientReward: player.earn(JSON.parse(String(rewards))) };
  },
  CancelGuildCollect({ id }, { player, world }) {
    const day = dayOf(world, player);
    taskOf(day, id).dt = 0;
    return infoOf(day);
  },
  RefreshGuildCollect(_body, { player, world }) {
    const day = dayOf(world, player);
    const accepted = day.tasks.filter(({ dt, flag }) => dt || flag);
    // Only tasks neither started nor handed in are replaced and paid for: 8 tasks with 3 of those
    // kept make 5.
    const fresh = day.tasks.length - accepted.length;
    const price = JSON.parse(String(world.tables.t_const!.GuildCollectRefreshCosts!.constValue));
    const clientCost = player.spend(price, fresh);
    // Draws against the whole old list, so a task being replaced cannot come straight back.
    day.tasks = [...accepted, ...draw(world, day.tasks, fresh)];
    return { ...infoOf(day), clientCost };
  },
  GetCollectReward(_body, { player, world }) {
    const day = dayOf(world, player);
    const rewards = day.kept.flatMap(({ id }) => JSON.parse(String(rowOf(world, id!).rewards)));
    day.kept = [];
    return { ...infoOf(day), clientReward: player.earn(rewards) };
  },
};
