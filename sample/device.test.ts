import { expect, test, vi } from 'vitest';
import { openings, type Screen } from '../e2e/openings.ts';
import { GameMVC } from '../src/app/GameMVC.ts';
import { storage } from '../src/engine/storage.ts';
import { settle, texts } from '../src/engine/testing.ts';
import {
  clear,
  eachPart,
  errors,
  everyScreen,
  isOpen,
  open,
  reopen,
  screens,
  start,
  touch,
  trace,
} from './everyScreen.ts';

// Every screen of the game meets a new day, and what a device may have kept.

const BROKEN = ['', '{"', '7', 'null', '{}', '[null]', '[7]', '"x"'];

everyScreen('the device has kept only broken texts', async (_game, screen, say) => {
  for (const text of BROKEN) {
    let isRead = false;
    vi.spyOn(storage, 'get').mockImplementation(() => {
      isRead = true;
      return text;
    });
    if (!(await reopen(screen))) say(`does not open with ${text}`);
    await eachPart(screen, touch);
    if (!isRead) break;
  }
});

test('the game starts with broken texts', async () => {
  for (const text of BROKEN) {
    vi.spyOn(storage, 'get').mockReturnValue(text);
    errors.length = 0;
    await start();
    expect([text, errors]).toEqual([text, []]);
  }
});

/** Players walk or fight there, chance speaks, or something goes on until it is closed: they don't show the same twice. */
const LIVELY = new RegExp(
  [
    '^(ManorMediator|TribeBattleMed|WorldBossMediator)\\.',
    '\\.(CONTINUOUS_BATTLE|HERO_COMMENT|MAGIC_COMMENT|COMMON_GACHA_RESULT|MOP_UP|ROLE_NAME)$',
    '^(ArenaMediator.MAIN|GuildCollectMediator.REWARD|GuildMediator.GUILD_APPLY_VIEW|ActivityMediator.(107|120))$',
  ].join('|'),
);

/** All texts that it shows, in any order: lists use their rows again. What time alone changes is left out. */
const read = (screen: Screen): string =>
  texts(openings.viewOf(screen)!)
    .map(text => text.replace(/(\d+(天|小时|分|秒))+|(\d+:)?\d+:\d+/g, 'TIME'))
    .sort()
    .join('|');

/** So long everything runs. */
const DAYS = 5;
/** So many screens wait for midnight together. */
const TOGETHER = 50;

test('every screen that is open at midnight shows the new day', { timeout: 600_000 }, async () => {
  let game = await start();
  let days = 0;
  const faults = new Set<string>();
  errors.length = 0;
  // Screens of the hall would close each other: here they stand without it.
  const show = (screen: Screen) =>
    typeof screen.id === 'string' && screen.mediator === 'ActivityMediator'
      ? GameMVC.activityMed.showView(Number(screen.key), { code: Number(screen.key) })
      : openings.open(screen);
  let rest = screens();
  while (rest.length) {
    if (++days % DAYS === 0) game = await start();
    const group = rest.splice(0, TOGETHER);
    // What the day allows is used up.
    for (const screen of group) {
      if (await open(screen)) await eachPart(screen, touch);
      openings.viewOf(screen)?.hide();
      await clear();
    }
    for (const screen of group) await open(screen, show);
    const there = group.filter(screen => openings.viewOf(screen)?.stage);
    // Some lead away from the others, who wait for another day.
    const gone = group.filter(screen => !there.includes(screen));
    if (there.length) rest.push(...gone);
    else for (const { name } of gone) faults.add(`${name} does not open`);
    await game.passMidnight();
    for (const screen of there.reverse()) {
      // What is over has closed itself.
      const shown = isOpen(screen) && read(screen);
      openings.viewOf(screen)?.hide();
      await settle();
      if (!shown || LIVELY.test(screen.name)) continue;
      const anew = (await open(screen, show)) && read(screen);
      if (shown !== anew) faults.add(`${screen.name} shows\n${shown}\nand anew\n${anew}`);
      openings.viewOf(screen)?.hide();
      await settle();
    }
    await clear();
  }
  for (const error of errors) faults.add(trace(error));
  expect([...faults]).toEqual([]);
});
