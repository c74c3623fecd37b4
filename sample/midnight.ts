import { expect, test } from 'vitest';
import { openings, type Screen } from './openings.ts';
import { settle, texts } from '../src/engine/testing.ts';
import { eachPart, errors, isOpen, open, screens, start, touch, trace } from './everyScreen.ts';
import { clear } from './playGame.ts';
import { guilds } from './server/guilds.ts';

// What a screen shows in the morning, whether it was open all night or opens then, is what a new login would show. Two
// files look at all screens, so that they run side by side.

/** Players walk or fight there, chance speaks, or something goes on until it is closed: they don't show the same twice. */
const LIVELY = new RegExp(
  [
    '^(ManorMediator|TribeBattleMed|WorldBossMediator)\\.',
    '\\.(CONTINUOUS_BATTLE|HERO_COMMENT|MAGIC_COMMENT|COMMON_GACHA_RESULT|MOP_UP|ROLE_NAME)$',
    '^(ArenaMediator.MAIN|GuildBossMediator.MAIN|GuildCollectMediator.REWARD|GuildMediator.GUILD_APPLY_VIEW)$',
    '^ActivityMediator.(105|107|120|150|186|1186)$',
  ].join('|'),
);

/** All texts that it shows, in any order: lists use their rows again. What time alone changes is left out. */
async function read(screen: Screen): Promise<string | undefined> {
  // The map loads behind its clouds.
  if (screen.name === 'GuajiMediator.MAIN') await settle(2000);
  await clear(openings.viewOf(screen));
  if (!isOpen(screen)) return undefined;
  return texts(openings.viewOf(screen)!)
    .map(text => text.replace(/(\d+(小?时|分|秒))+|(\d+:)?\d+:\d+/g, 'TIME'))
    .sort()
    .join('|');
}

async function close(screen: Screen): Promise<void> {
  openings.viewOf(screen)?.hide();
  await settle(600);
  await clear();
}

const startInGuild = () => start(undefined, player => guilds[0]!.admit(player.id));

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
