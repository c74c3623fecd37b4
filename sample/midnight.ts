import { expect, test } from 'vitest';
import type { Screen } from './openings.ts';
import { settle } from '../src/engine/testing.ts';
import {
  close,
  eachPart,
  errors,
  LIVELY,
  open,
  read,
  screens,
  startInGuild,
  touch,
  trace,
} from './everyScreen.ts';
import { clear } from './playGame.ts';

// What a screen shows in the morning, whether it was open all night or opens then, is what a new login would show. Two
// files look at all screens, so that they run side by side.

/** One test: all screens of this kind show the new day. */
export function showNewDay(name: string, isMeant: (screen: Screen) => boolean): void {
  test(name, { timeout: 1_200_000 }, async () => {
    const faults: string[] = [];
    await startInGuild();
    for (const screen of screens().filter(isMeant)) {
      if (LIVELY.test(screen.name)) continue;
      const game = await startInGuild();
      errors.length = 0;
      // What the day allows is used up.
      await eachPart(screen, touch);
      await close(screen);
      if (!(await open(screen))) faults.push(`${screen.name} does not open`);
      await game.passMidnight();
      const kept = await read(screen);
      await close(screen);
      await open(screen);
      const again = await read(screen);
      await close(screen);
      await game.disconnect();
      await settle(1000);
      await clear();
      await open(screen);
      const anew = await read(screen);
      // What is over has closed itself.
      if (kept && kept !== anew) faults.push(`${screen.name} keeps\n${kept}\ninstead of\n${anew}`);
      if (again !== anew) faults.push(`${screen.name} opens with\n${again}\ninstead of\n${anew}`);
      for (const error of errors) faults.push(`${screen.name} throws ${trace(error)}`);
    }
    expect(faults).toEqual([]);
  });
}
