// Opens every screen of every mediator in the real browser, against the sample world, and keeps its picture:
// `npm run tour -- [part of a name]`.
import { mkdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { startWorld } from '../sample/start.ts';
import { openPhone, type Case, type Phone } from './browser.ts';
import { Game } from './game.ts';
import type { Screen } from '../sample/openings.ts';

const PICTURES = '.build/pictures';

/** Texts and pictures that the visible parts of a screen name, but that don't come. */
export const MISSING = `(function missing(object) {
  if (!object.visible) return [];
  const isPicture = typeof object.source === 'string' && object.source && !object.picture;
  const own = isPicture ? [object.source] : object.isDrawn === false ? [object.text] : [];
  return own.concat(...(object.children ?? []).map(missing));
})`;

/** Whatever was on its way has come, and no clouds cover it. */
const CLEAR = 'resources.isIdle && !GameRootLayer.gameLayer.isMiWuShow()';

/** Until a screen stands there, and until its pictures have come. */
const SHOWING = 20_000;

/** What opens a screen, and the screen itself, as code. */
export function wayTo(screen: Screen): { way: string; view: string } {
  const given = JSON.stringify(screen);
  return { way: `openings.open(${given})`, view: `openings.viewOf(${given})` };
}

/** Back to the city. */
export async function leave(game: Game, screen: Screen): Promise<void> {
  await game.run(`${wayTo(screen).view}?.hide()`);
  if (screen.hasWay) await game.run(`void MainJumpConfig.jumpTo('CITY')`);
  await game.closeAll();
}

/** Throws what is wrong with the screen. */
async function visit(game: Game, screen: Screen): Promise<void> {
  const { way, view } = wayTo(screen);
  await game.run(`void ${way}`);
  if (screen.isFleeting) return;
  await game.until(`${view}?.isCreateComplete`, SHOWING);
  const settled = async () => {
    try {
      await game.until(`!${MISSING}(${view}).length`, SHOWING);
    } catch {
      throw new Error(`These are missing: ${await game.run(`${MISSING}(${view})`)}`);
    }
  };
  await game.page.waitForTimeout(700);
  await game.until(CLEAR, SHOWING);
  await settled();
  await game.page.screenshot({ path: `${PICTURES}/${screen.name}.png` });
  const tabs = await game.run<{ x: number; y: number }[]>(`(view => Object.values(view.parts)
    .filter(part => part instanceof TabBar && part.visible)
    .flatMap(bar => bar.children.map(cell => cell.localToStage(cell.width / 2, cell.height / 2)))
    .filter(({ x }) => x > 0 && x < stage.width))(${view})`);
  for (const at of tabs.slice(1)) {
    await game.touch(at);
    await game.page.waitForTimeout(150);
    await settled();
  }
  await leave(game, screen);
  await game.until(`!${view}?.stage || !${view}.visible`);
  if (!(await game.run('GameRootLayer.gameLayer.touchChildren'))) throw new Error('Touches stay blocked');
}

/** All screens that whoever has entered the game can see, or those with a part of a name. */
export const listScreens = async (game: Game, wanted = ''): Promise<Screen[]> =>
  (await game.run<Screen[]>('openings.screens()')).filter(({ name }) => name.includes(wanted));

/** Opens one screen after the other until none is left, and tells what is wrong with them. */
export async function visitAll(
  game: Game,
  errors: string[],
  left: Screen[],
  tell = (_line: string) => {},
): Promise<string[]> {
  const faults: string[] = [];
  for (let screen = left.shift(); screen; screen = left.shift()) {
    errors.length = 0;
    try {
      await visit(game, screen);
      if (errors.length) throw new Error(errors.join('\n'));
      tell(`✓ ${screen.name}`);
    } catch (error) {
      faults.push(`${screen.name}: ${(error as Error).message}`);
      tell(`✗ ${faults.at(-1)}`);
      await game.closeAll().catch(() => {});
    }
  }
  return faults;
}

/** What is wrong, screen by screen. */
async function tour(
  open: () => Promise<Phone>,
  visitors: number,
  choose: (game: Game) => Promise<Screen[]>,
  tell?: (line: string) => void,
): Promise<string[]> {
  let left: Promise<Screen[]> | undefined;
  const goAround = async () => {
    const { page, errors } = await open();
    const game = new Game(page);
    await game.enter();
    left ??= choose(game);
    return visitAll(game, errors, await left, tell);
  };
  return (await Promise.all(Array.from({ length: visitors }, goAround))).flat();
}

/** A few of every mediator with many screens, and of the activities. */
const someScreens = async (game: Game): Promise<Screen[]> =>
  (await listScreens(game)).filter((_screen, index) => index % 8 === 0);

/** The tour as a test. In Node all screens are opened, by `sample/disturbances.test.ts`. */
export const screens: Record<string, Case> = {
  async 'screens of every kind open, show their pictures and close'({ open }) {
    const faults = await tour(() => open('index.html'), 2, someScreens);
    if (faults.length) throw new Error(faults.join('\n'));
  },
};

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  mkdirSync(PICTURES, { recursive: true });
  const { vite, url } = await startWorld({ server: { port: 0, hmr: false }, logLevel: 'error' });
  const phones: Phone[] = [];
  const open = async () => {
    const phone = await openPhone(`${url}index.html`);
    phones.push(phone);
    return phone;
  };
  const wanted = process.argv[2];
  const faults = await tour(open, 3, game => listScreens(game, wanted), console.log);
  console.log(`${faults.length} faults; the pictures are in ${PICTURES}`);
  await Promise.all(phones.map(({ browser }) => browser.close()));
  await vite.close();
  process.exit(faults.length ? 1 : 0);
}
