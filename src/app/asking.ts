import { history } from './history.ts';

/** Shows what the server tells, unless the player has gone elsewhere meanwhile. */
export const asking = (ask: () => Promise<unknown>, show: () => unknown) => async (): Promise<void> => {
  const isStillHere = history.watch();
  // Panels may open meanwhile, after a battle at once.
  const resume = history.hold();
  if (!(await ask()) || !isStillHere()) return;
  resume();
  await show();
};
