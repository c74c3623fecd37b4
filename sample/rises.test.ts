/*
 * Checks that a screen left open while the player rises or pays ends up reading the same as one
 * opened afterwards. For each screen that neither LIVELY nor TOLD rules out, and for each
 * happening, the screen is opened, the happening runs, and the text is read before and after
 * closing and reopening. Differences and gathered errors go into one list, so a single run reports
 * on many screens instead of stopping at the first.
 */
import { expect, test } from 'vitest';
import { GameMVC } from '../src/app/GameMVC.ts';
import { Utils } from '../src/app/Utils.ts';
import { settle } from '../src/engine/testing.ts';
import { close, errors, LIVELY, open, read, screens, startInGuild, trace } from './everyScreen.ts';
import type { Game } from './playGame.ts';

/** Wars go on there, crops ripen, the player stands there with the level that was told last, or something is told once. */
const TOLD = new RegExp(
  [
    '^(StormWarMediator|GuildWarMediator)\\.',
    '^(GuildFarmMediator.MAIN|PeakWarMed.HIGH|PlayerMediator.SERVER_LIST|CommonMediator.REWARD_PANEL|DungeonMed.MAP)$',
  ].join('|'),
);
/** Lists tell everybody's power as it was when they were asked for. */
const fightCap = 7000;

async function rise(game: Game, level: number, vipLevel: number): Promise<void> {
  Object.assign(game.player, { level, vipLevel });
  game.push('playerInfo.PlayerInfoP', { level, fightCap });
  game.push('playerInfo.PushPlayerVipP', { playerVipInfo: { vipLevel } as never });
  await settle(3000);
}

async function pay(): Promise<void> {
  const { rechargePy } = GameMVC;
  await rechargePy.purchase(rechargePy.goodList![0]!);
  await settle(3000);
}

const happenings: Record<string, (game: Game) => Promise<void>> = {
  'a rise in level and VIP': game => rise(game, 70, 8),
  'a payment': pay,
};

test(
  'a screen that is open when the player rises or pays shows what it shows when it is opened then',
  {
    timeout: 600_000,
  },
  async () => {
    const game = await startInGuild();
    // The same number that rise pushes, so power makes no difference between the two readings.
    Object.defineProperty(game.player, 'fightCap', { value: fightCap });
    Utils.UnlockMgr.skipAllCheckForDebug = false;
    const faults: string[] = [];
    for (const screen of screens()) {
      if (LIVELY.test(screen.name) || TOLD.test(screen.name)) continue;
      for (const [what, happen] of Object.entries(happenings)) {
        // Emptied in place because the array is shared with the helpers; errors of an earlier
        // round would otherwise be blamed on this screen.
        errors.length = 0;
        // The round before may have left level 70 and VIP 8; without this step back the next rise
        // would change nothing.
        await rise(game, 41, 1);
        await open(screen);
        await read(screen);
        await happen(game);
        const kept = await read(screen);
        await close(screen);
        await open(screen);
        const anew = await read(screen);
        await close(screen);
        // What is over has closed itself.
        if (kept && kept !== anew)
          faults.push(`${screen.name} keeps after ${what}\n${kept}\ninstead of\n${anew}`);
        for (const error of errors) faults.push(`${screen.name} throws ${trace(error)}`);
      }
    }
    expect(faults).toEqual([]);
  },
);
