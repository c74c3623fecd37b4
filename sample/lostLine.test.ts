import { expect, test } from 'vitest';
import type { BaseView } from '../src/app/BaseView.ts';
import { layers } from '../src/app/layers.ts';
import { MainJumpConfig } from '../src/app/MainJumpConfig.ts';
import { isQuestion } from '../src/app/messages.ts';
import type { Group } from '../src/engine/display/Group.ts';
import { settle, tap } from '../src/engine/testing.ts';
import { MainBtnConfig } from '../src/main/MainBtnConfig.ts';
import {
  close,
  errors,
  isOpen,
  LIVELY,
  MOST_PARTS,
  nameOf,
  open,
  partsOf,
  read,
  screens,
  startInGuild,
  trace,
} from './everyScreen.ts';
import { openings, type Screen } from './openings.ts';
import { clear } from './playGame.ts';

// The server carries out a tap, the answer is lost with the line, and a new login follows: nothing is left of the
// moment before, and the client says what one that has just been started says.

/** Those that have lost something before. `npm test -- all` walks through all, for a quarter of an hour. */
const CHOSEN = new RegExp(
  [
    '^CommonMediator.(CONTINUOUS_BATTLE|TEAM_CHOOSE)$',
    '^(DeepNestMediator.CHALLENGE|DungeonMed.CHOOSE|ExtEntranceMediator.ENTRANCE|FriendMediator.MAIN)$',
    '^(GuajiMediator.DEMON|HeroThingMediator.ARTIFACT_PEIYANG|MailMediator.MAIN|TeamExpeMediator.JIJIE_MY_TEAM)$',
  ].join('|'),
);
const isMeant = ({ name }: Screen) => Boolean(process.env.ALL_SCREENS) || CHOSEN.test(name);

/** What the system says there is told once. */
const TOLD_ONCE = /^ChatMediator.CHAT$/;

/** Where a login leads to. */
const MAP = 'GuajiView MainUI';

const kindOf = (view: object) => view.constructor.name;

/** What is seen there, from the bottom to the top; one panel greets at every login. */
const viewsIn = (...shown: Group[]) =>
  shown
    .flatMap(layer => layer.children as BaseView[])
    .filter(view => 'hide' in view && view.visible && kindOf(view) !== 'ActivityFriendRedBagPanel');

const scene = () => viewsIn(layers.tabLayer, layers.mainLayer, layers.panelLayer).map(kindOf).join(' ');

/** Opens the screen and taps on from there, each time in what has opened last. */
async function follow(screen: Screen, way: readonly number[]): Promise<Group | undefined> {
  await clear(openings.viewOf(screen));
  if (!isOpen(screen) && !(await open(screen))) return undefined;
  await clear(openings.viewOf(screen));
  let last: Group | undefined = openings.viewOf(screen);
  for (const index of way) {
    const part = last && partsOf(last)[index];
    if (!part) return undefined;
    tap(part);
    await settle(800);
    last = viewsIn(layers.panelLayer).at(-1);
  }
  return last;
}

/** What lies behind each tab, and what the screen says when it opens anew. */
async function look(screen: Screen): Promise<string> {
  await close(screen);
  const found: unknown[] = [];
  for (const tab of MainBtnConfig.tabs) {
    MainJumpConfig.jumpTo(tab);
    await settle(200);
    found.push(scene());
  }
  await open(screen);
  // Countdowns end between two looks.
  if (!LIVELY.test(screen.name) && !TOLD_ONCE.test(screen.name))
    found.push((await read(screen))?.replace(/\bTIME\|/g, ''));
  return found.join('\n');
}

test('a lost line leaves a clean table', { timeout: 3_600_000 }, async () => {
  await startInGuild();
  const faults: string[] = [];
  const known = new Set<string>();
  for (const screen of screens().filter(isMeant)) {
    const game = await startInGuild();
    errors.length = 0;
    const ways: number[][] = [];
    const explore = (view: Group | undefined, way: number[]) => {
      if (!view || (way.length && known.has(kindOf(view)))) return;
      known.add(kindOf(view));
      const parts = partsOf(view).slice(0, MOST_PARTS);
      ways.push(...parts.map((_part, index) => [...way, index]));
    };
    explore(await follow(screen, []), []);
    // It grows by what opens.
    for (const way of ways) {
      const view = await follow(screen, way.slice(0, -1));
      const part = view && partsOf(view)[way.at(-1)!];
      if (!part) continue;
      const name = nameOf(part);
      const from = game.sent.length;
      game.holdReplies();
      tap(part);
      // Some play something before they ask.
      await settle(1500);
      const asked = game.sent.slice(from).map(([request]) => request);
      await game.disconnect();
      await settle(1000);
      const after = `${screen.name} after ${name} ${asked}`;
      if (scene() !== MAP) faults.push(`${after} shows ${scene()}`);
      for (const error of errors.splice(0)) faults.push(`${after} throws ${trace(error)}`);
      if (asked.every(request => isQuestion(request.split('.')[1]!))) explore(await follow(screen, way), way);
    }
    await game.disconnect();
    const kept = await look(screen);
    await game.restart();
    const fresh = await look(screen);
    if (kept !== fresh) faults.push(`${screen.name} says\n${kept}\ninstead of\n${fresh}`);
  }
  expect(faults).toEqual([]);
});
