import type { Player } from './World.ts';

const taken = new WeakMap<Player, Set<number>>();

/** The tasks of all kinds whose reward the player has taken, by code. */
export function takenTasks(player: Player): Set<number> {
  let own = taken.get(player);
  if (!own) taken.set(player, (own = new Set()));
  return own;
}
