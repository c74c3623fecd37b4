import { expect, test } from 'vitest';
import { isQuestion } from '../src/app/messages.ts';
import { TIMEOUT } from '../src/app/oneAtATime.ts';
import { clock } from '../src/engine/clock.ts';
import { settle, tap } from '../src/engine/testing.ts';
import { close, eachPart, LIVELY, open, read, screens, startInGuild } from './everyScreen.ts';
import type { Screen } from './openings.ts';

async function readAnew(screen: Screen): Promise<string | undefined> {
  await close(screen);
  await open(screen);
  return read(screen);
}

test(
  'what the server has done after all is shown, however late it says so',
  { timeout: 600_000 },
  async () => {
    const game = await startInGuild();
    const known = new Set<string>();
    const faults: string[] = [];
    for (const screen of screens()) {
      if (LIVELY.test(screen.name)) continue;
      const late: string[] = [];
      await eachPart(screen, async part => {
        const [from, release] = [game.sent.length, game.holdReplies()];
        tap(part);
        await settle(500);
        const [name, { code = '' }] = game.sent
          .slice(from)
          .find(([request]) => !isQuestion(request.split('.')[1]!)) ?? ['', {}];
        // Activities of a kind share their messages.
        const change = `${name} ${code}`;
        if (name && !known.has(change)) {
          known.add(change);
          late.push(change);
          clock.sleep(TIMEOUT);
          await settle();
        }
        await release();
        await settle(500);
      });
      if (late.length) {
        const shown = await readAnew(screen);
        await game.disconnect();
        const told = await readAnew(screen);
        if (shown !== told) faults.push(`${screen.name} after ${late}\n${shown}\ninstead of\n${told}`);
      }
      await close(screen);
    }
    expect(faults).toEqual([]);
    expect(known.size).toBeGreaterThan(100);
  },
);
