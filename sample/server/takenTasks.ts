import { perPlayer } from './life.ts';

/** The tasks whose reward the player has taken for good, by code. */
export const takenTasks = perPlayer(() => new Set<number>());
