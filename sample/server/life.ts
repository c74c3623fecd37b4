import { clock } from '../../src/engine/clock.ts';
import { today } from './days.ts';
import { online } from './handlers.ts';
import type { Player, World } from './World.ts';

// What each day brings anew, and what happens by itself.

/** What a feature keeps of each player: some of it for good, the rest until midnight. */
export function perPlayer<Lasting extends object, Daily extends object = {}>(
  lasting: (player: Player) => Lasting,
  daily: (player: Player) => Daily = () => ({}) as Daily,
): (player: Player) => Lasting & Daily {
  const all = new WeakMap<Player, { own: Lasting & Daily; day: number }>();
  return player => {
    let entry = all.get(player);
    if (!entry) all.set(player, (entry = { own: lasting(player) as Lasting & Daily, day: 0 }));
    if (entry.day !== today()) {
      entry.day = today();
      Object.assign(entry.own, daily(player));
    }
    return entry.own;
  };
}

/** What begins anew every day. */
export const perDay = <Daily extends object>(daily: (player: Player) => Daily) =>
  perPlayer(() => ({}), daily);

const beats: { seconds: number; run: (world: World) => void }[] = [];
const ends: ((world: World, day: number) => void)[] = [];

/** What happens in a living world without anybody's request. */
export const every = (seconds: number, run: (world: World) => void): void =>
  void beats.push({ seconds, run });

/** What happens when a day is over: it is told which one. */
export const atMidnight = (run: (world: World, day: number) => void): void => void ends.push(run);

/** What goes wrong in one place must not stop the others. */
export function guarded(run: () => void): void {
  try {
    run();
  } catch (error) {
    console.error(error);
  }
}

/** Lets a world live, second by second. A clock that was put forward brings all the midnights between. */
export function live(world: World): void {
  let day = today();
  let seconds = 0;
  clock.setInterval(() => {
    const isNewDay = day < today();
    for (; day < today(); day++) for (const run of ends) guarded(() => run(world, day));
    if (isNewDay)
      for (const { player, push } of online.values()) {
        player.arrive();
        push('playerInfo.OnNewDayP', {});
      }
    seconds++;
    for (const beat of beats) if (seconds % beat.seconds === 0) guarded(() => beat.run(world));
  }, 1000);
}
