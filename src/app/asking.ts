import { history } from './history.ts';

/** Shows what the server tells, unless the player has gone elsewhere meanwhile. */
export const asking =
  <Answer>(ask: () => Promise<Answer>, show: (answer: NonNullable<Answer>) => unknown) =>
  async (): Promise<void> => {
    const isStillHere = history.watch();
    // Panels may open meanwhile, after a battle at once.
    const resume = history.hold();
    const answer = await ask();
    if (!answer || !isStillHere()) return;
    resume();
    await show(answer);
  };
