import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openings, type Screen } from '../e2e/openings.ts';
import { GameRootLayer } from '../src/app/GameRootLayer.ts';
import { layers } from '../src/app/layers.ts';
import { isQuestion } from '../src/app/messages.ts';
import { Utils } from '../src/app/Utils.ts';
import { clock, onError } from '../src/engine/clock.ts';
import type { DisplayObject } from '../src/engine/display/DisplayObject.ts';
import { Group } from '../src/engine/display/Group.ts';
import { stage } from '../src/engine/display/Stage.ts';
import { Ev } from '../src/engine/events.ts';
import { settle, tap } from '../src/engine/testing.ts';
import { playGame } from './playGame.ts';

// Every screen of the game meets what goes wrong on phones. Each test names all the screens that don't bear it.

type Game = Awaited<ReturnType<typeof playGame>>;

/** So many parts of a screen are touched. */
const MOST_PARTS = 6;
/** The longest show that may hold the touches back. */
const SHOW = 12_000;

/** To be cured; the list only shrinks. */
const KNOWN =
  /^(BattleZoneArenaMediator.JIJIE_CENTER|GuildWarMediator.MAIN) does not open|^ActivityMediator.1184 does not ask again/;

const errors: unknown[] = [];
const collect = (error: unknown): void => void errors.push(error);
let listeners: NodeJS.UnhandledRejectionListener[];

beforeEach(() => {
  listeners = process.listeners('unhandledRejection');
  process.removeAllListeners('unhandledRejection').on('unhandledRejection', collect);
});

afterEach(() => {
  process.removeAllListeners('unhandledRejection');
  for (const listener of listeners) process.on('unhandledRejection', listener);
  vi.restoreAllMocks();
});

/** Somebody who can afford everything and has silenced all questions. */
async function start(): Promise<Game> {
  const game = await playGame(player => {
    player.level = 60;
    player.money.fill(1e8);
    for (const code of player.items.keys()) player.items.set(code, 2000);
  });
  clock.frameRate = 10;
  onError(collect);
  Utils.UnlockMgr.skipAllCheckForDebug = true;
  vi.spyOn(Utils.LocalStorageUtil, 'getTodayVaild').mockImplementation(key =>
    key.startsWith('CommonTipsDialog'),
  );
  return game;
}

const isOpen = (screen: Screen): boolean => {
  const view = openings.viewOf(screen);
  return Boolean(view?.isCreateComplete && view.stage && view.visible);
};

async function open(screen: Screen): Promise<boolean> {
  openings.open(screen);
  for (let tries = 0; tries < 8 && !isOpen(screen); tries++) await settle(200);
  // Pop-ups take no taps while they fly in.
  await settle(600);
  return isOpen(screen);
}

/** Whatever lies above the screen goes. */
async function clear(screen?: Screen): Promise<void> {
  const view = screen && openings.viewOf(screen);
  for (const child of layers.panelLayer.children.slice())
    if (child !== view && 'hide' in child) (child as unknown as { hide(): void }).hide();
  await settle(200);
}

/** Everything in it that takes taps, and that a finger reaches. */
function partsOf(root: Group): DisplayObject[] {
  stage.layOutNow();
  const found: DisplayObject[] = [];
  const look = (object: DisplayObject): void => {
    // Of a list one row is enough.
    if (!object.visible || (object as { itemIndex?: number }).itemIndex) return;
    if (object.has(Ev.TAP)) found.push(object);
    if (object instanceof Group) object.children.forEach(look);
  };
  look(root);
  return found.filter(part => {
    const { x, y } = part.localToStage(part.width / 2, part.height / 2);
    let hit: DisplayObject | undefined = stage.hitTest(x, y);
    while (hit && hit !== part) hit = hit.parent;
    return hit;
  });
}

/** Touches one part of the screen after the other; whoever has left it comes back. */
async function eachPart(screen: Screen, act: (part: DisplayObject) => Promise<void>): Promise<void> {
  const count = Math.min(MOST_PARTS, partsOf(openings.viewOf(screen)!).length);
  for (let index = 0; index < count; index++) {
    if (!isOpen(screen) && !(await open(screen))) return;
    const part = partsOf(openings.viewOf(screen)!)[index];
    if (!part) return;
    await act(part);
    await clear(screen);
  }
}

type Say = (fault: string) => void;

const changesIn = (game: Game, from: number): string[] =>
  game.sent
    .slice(from)
    .filter(([name]) => !isQuestion(name.split('.')[1]!))
    .map(request => JSON.stringify(request));

const disturbances: Record<string, (game: Game, screen: Screen, say: Say) => Promise<void>> = {
  'taps come twice while replies are on their way': (game, screen, say) =>
    eachPart(screen, async part => {
      const [from, release] = [game.sent.length, game.holdReplies()];
      for (const _twice of [1, 2]) {
        tap(part);
        await settle(0);
      }
      const sent = changesIn(game, from);
      for (const request of new Set(sent.filter((text, at) => sent.indexOf(text) !== at)))
        say(`sends ${request} twice`);
      await release();
    }),

  'the server refuses whatever would change something': async (game, screen, say) => {
    game.refuse(name => !isQuestion(name.split('.')[1]!));
    await eachPart(screen, async part => {
      const from = game.sent.length;
      tap(part);
      await settle();
      const [first] = changesIn(game, from);
      if (!first || !isOpen(screen) || !part.stage) return;
      const again = game.sent.length;
      // Some give the player a moment to read what was wrong.
      for (let tries = 0; tries < 3 && !changesIn(game, again).length; tries++) {
        await clear(screen);
        tap(part);
        await settle(2500 * tries);
      }
      if (!changesIn(game, again).length) say(`does not ask again after ${first} was refused`);
    });
    game.refuse(() => false);
  },
};

for (const [name, disturb] of Object.entries(disturbances)) {
  test(`every screen bears it when ${name}`, { timeout: 600_000 }, async () => {
    const game = await start();
    const faults = new Set<string>();
    for (const screen of openings.screens()) {
      if (screen.isFleeting) continue;
      const say: Say = fault => void faults.add(`${screen.name} ${fault}`);
      errors.length = 0;
      if (!(await open(screen))) say(`does not open ${game.toasts()}`);
      else {
        await disturb(game, screen, say);
        const { gameLayer } = GameRootLayer;
        for (let waited = 0; waited < SHOW && !gameLayer.touchChildren; waited += 1000) await settle(1000);
        if (!gameLayer.touchChildren) say('keeps the touches');
        gameLayer.touchChildren = true;
        openings.viewOf(screen)?.hide();
        await settle(600);
        if (isOpen(screen)) say('does not close');
      }
      await clear();
      for (const error of errors)
        say(
          `throws ${String((error as Error)?.stack ?? error)
            .split('\n')
            .slice(0, 3)
            .join(' ')}`,
        );
    }
    expect([...faults].filter(fault => !KNOWN.test(fault))).toEqual([]);
  });
}
