import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openings, type Screen } from './openings.ts';
import { GameRootLayer } from '../src/app/GameRootLayer.ts';
import { ComponentUtils } from '../src/app/touch.ts';
import { Utils } from '../src/app/Utils.ts';
import { clock, onError } from '../src/engine/clock.ts';
import type { DisplayObject } from '../src/engine/display/DisplayObject.ts';
import { Group } from '../src/engine/display/Group.ts';
import { stage } from '../src/engine/display/Stage.ts';
import { Ev } from '../src/engine/events.ts';
import { settle, tap, texts } from '../src/engine/testing.ts';
import { clear, pathOf, playGame, STORY_HEARD, type Game } from './playGame.ts';
import { guilds } from './server/guilds.ts';
import type { Player } from './server/World.ts';

// Walks through every screen of the game, so that a test can name all those that don't bear something.

/** So many parts of a screen are touched. */
export const MOST_PARTS = 6;
/** The longest show that may hold the touches back. */
const SHOW = 12_000;

export const errors: unknown[] = [];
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

function quicken(): void {
  clock.frameRate = 10;
  // Formatting what nobody reads takes longer than the game.
  vi.spyOn(console, 'log').mockImplementation(() => {});
  onError(collect);
  Utils.UnlockMgr.skipAllCheckForDebug = true;
  vi.spyOn(Utils.LocalStorageUtil, 'getTodayVaild').mockImplementation(key =>
    key.startsWith('CommonTipsDialog'),
  );
}

/** A game of somebody who can afford everything and has silenced all questions. */
export async function start(
  say?: (body: object) => object,
  prepare = (_player: Player) => {},
): Promise<Game> {
  const game = await playGame(player => {
    player.level = 60;
    player.money.fill(1e8);
    for (const code of player.items.keys()) player.items.set(code, 2000);
    prepare(player);
  }, say);
  quicken();
  return {
    ...game,
    async restart() {
      await game.restart();
      quicken();
    },
  };
}

export const startInGuild = () =>
  start(undefined, player => {
    player.guide[STORY_HEARD] = 1;
    guilds[0]!.admit(player.id);
  });

export const isOpen = (screen: Screen): boolean => {
  const view = openings.viewOf(screen);
  return Boolean(view?.isCreateComplete && view.stage && view.visible);
};

export async function open(screen: Screen, show = openings.open): Promise<boolean> {
  show(screen);
  for (let tries = 0; tries < 8 && !isOpen(screen); tries++) await settle(200);
  // Pop-ups take no taps while they fly in.
  await settle(600);
  return isOpen(screen);
}

/** Waits for the end of a show that holds the touches back. */
export async function untilFree(): Promise<boolean> {
  const { gameLayer } = GameRootLayer;
  for (let waited = 0; waited < SHOW && !gameLayer.touchChildren; waited += 1000) await settle(1000);
  return gameLayer.touchChildren;
}

/** Everything in it that takes taps, and that a finger reaches. */
export function partsOf(root: Group): DisplayObject[] {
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
    return part.contains(stage.hitTest(x, y));
  });
}

export const nameOf = (part: DisplayObject) => ComponentUtils.getNameOfComponent(part) || pathOf(part);
const middleOf = (part: DisplayObject) => part.localToStage(part.width / 2, part.height / 2);

/** It is seen there: within the screen, and within whatever clips it. */
function isInSight(part: DisplayObject): boolean {
  const { x, y } = middleOf(part);
  for (let above = part.parent; above; above = above.parent)
    if (above.clip && !above.coversStagePoint(x, y)) return false;
  return stage.containsLocal(x, y);
}

/** What can be tapped in a screen but for something that lies above it and doesn't answer either. */
export function coveredIn(screen: Group): string[] {
  stage.layOutNow();
  const found: string[] = [];
  const look = (part: DisplayObject): void => {
    if (!part.visible || (part as { enabled?: boolean }).enabled === false) return;
    // What fills the screen catches the taps beside all others.
    const isGround = part.width >= screen.width && part.height >= screen.height;
    if (part.has(Ev.TAP) && part.touchEnabled !== false && !isGround && isInSight(part)) {
      const { x, y } = middleOf(part);
      const hit = stage.hitTest(x, y) ?? stage;
      let above: DisplayObject = hit;
      while (!above.contains(part) && !above.has(Ev.TAP)) above = above.parent!;
      if (!part.contains(hit) && above.contains(part))
        found.push(`${nameOf(hit)} lies above ${nameOf(part)}`);
    }
    if (part instanceof Group && part.touchChildren) part.children.forEach(look);
  };
  look(screen);
  return found;
}

/** Touches one part of the screen after the other; whoever has left it comes back. */
export async function eachPart(screen: Screen, act: (part: DisplayObject) => Promise<void>): Promise<void> {
  if (!isOpen(screen) && !(await open(screen))) return;
  const count = Math.min(MOST_PARTS, partsOf(openings.viewOf(screen)!).length);
  for (let index = 0; index < count; index++) {
    if (!isOpen(screen) && !(await open(screen))) return;
    const part = partsOf(openings.viewOf(screen)!)[index];
    if (!part) return;
    await act(part);
    await clear(openings.viewOf(screen));
  }
}

/**
 * Players walk or fight there, chance speaks, or something goes on until it is closed: they don't show the same twice.
 * Only a game that goes on leads to the board of auto-chess.
 */
export const LIVELY = new RegExp(
  [
    '^(ManorMediator|TribeBattleMed|WorldBossMediator)\\.',
    '\\.(CONTINUOUS_BATTLE|HERO_COMMENT|MAGIC_COMMENT|COMMON_GACHA_RESULT|MOP_UP|ROLE_NAME)$',
    '^(ArenaMediator.MAIN|GuildBossMediator.MAIN|GuildCollectMediator.REWARD|GuildMediator.GUILD_APPLY_VIEW)$',
    '^ActivityMediator.(105|107|120|150|186|1186)$',
    '^ZzqMediator.CHESS_MAIN$',
  ].join('|'),
);

/** All texts that it shows, in any order: lists use their rows again. What time alone changes is left out. */
export async function read(screen: Screen): Promise<string | undefined> {
  await clear(openings.viewOf(screen));
  // The map's clouds open as soon as nothing lies above them.
  if (screen.name === 'GuajiMediator.MAIN') await settle(3000);
  if (!isOpen(screen)) return undefined;
  return texts(openings.viewOf(screen)!)
    .map(text => text.replace(/(\d+(小?时|分|秒))+|(\d+:)?\d+:\d+/g, 'TIME'))
    .sort()
    .join('|');
}

export async function close(screen: Screen): Promise<void> {
  openings.viewOf(screen)?.hide();
  await settle(600);
  await clear();
}

export async function reopen(screen: Screen): Promise<boolean> {
  openings.viewOf(screen)?.hide();
  await clear();
  return open(screen);
}

export const touch = async (part: DisplayObject): Promise<void> => {
  tap(part);
  await settle();
};

type Say = (fault: string) => void;

type Disturb = (game: Game, screen: Screen, say: Say) => Promise<void>;

export const trace = (error: unknown): string =>
  String((error as Error)?.stack ?? error)
    .split('\n')
    .slice(0, 3)
    .join(' ');

export const screens = (): Screen[] => openings.screens().filter(({ isFleeting }) => !isFleeting);

/** One test: whatever is done to a screen, afterwards touches answer, it can be closed, and nothing has thrown. */
export function everyScreen(name: string, disturb: Disturb, say?: (body: object) => object): void {
  test(name, { timeout: 600_000 }, async () => {
    const game = await start(say);
    const faults = new Set<string>();
    for (const screen of screens()) {
      const say: Say = fault => void faults.add(`${screen.name} ${fault}`);
      errors.length = 0;
      if (!(await open(screen))) say(`does not open ${game.toasts()}`);
      else {
        await disturb(game, screen, say);
        if (!(await untilFree())) say('keeps the touches');
        GameRootLayer.gameLayer.touchChildren = true;
        openings.viewOf(screen)?.hide();
        await settle(600);
        if (isOpen(screen)) say('does not close');
      }
      await clear();
      for (const error of errors) say(`throws ${trace(error)}`);
    }
    expect([...faults]).toEqual([]);
  });
}
