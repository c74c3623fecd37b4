import type { CDPSession } from 'playwright-core';
import { openPhone, type Phone } from '../../e2e/browser.ts';
import { Game } from '../../e2e/game.ts';
import { listScreens, MISSING, nameOf, wayTo } from '../../e2e/tour.ts';
import { startRelease } from '../../sample/start.ts';
import { addMeters, asServed, lines, median, SLOWER, throttle, type Line } from './phone.ts';

const ROUNDS = 3;

/** Those that took longest when all were measured. */
const HEAVIEST = [
  'GuildFarmMediator.MAIN',
  'HeroMediator.MAIN',
  'CopyEntranceMediator.DAILY_COPY',
  'ShopyMediator.COMMON_SHOP',
  'ActivityMediator.MAIN',
  'ManorMediator.DETAIL',
  'BraveBookMediator.BRAVEBOOKREWARDS',
  'GuildInstanceMediator.MAIN',
  'MagicalArtifactMediator.MAIN',
  'ActivityMediator.233',
  'ManorMediator.MINI_MAP',
  'GuildMediator.MAIN_MAP',
  'ActivityMediator.120',
  'RechargeMediator.MAIN',
  'ActivityMediator.1',
  'ChampionMediator.MAIN',
  'ShopyMediator.REFRESH_SHOP',
  'GuildWarMediator.MAIN',
  'ActivityMediator.234',
  'HeroMediator.HERO_QUICK_TRAIN',
];

/** Milliseconds that a player looks at the title screen. */
const READS = 2000;
const PATIENCE = 150_000;
/** Software draws instead of a graphics card: little, so that the rest counts. */
const SCREEN = { width: 360, height: 640 };

const isTitle = `GameMVC.loginMed?.getSubView(2)?.isCreateComplete && layers.panelLayer.numChildren > 1 && !${MISSING}(stage).length`;
const isMap = `GameMVC.guajiMed?.guajiUI?.map.me.visible && !GameRootLayer.gameLayer.loadingUIEasy && !GameRootLayer.gameLayer.isMenShow()`;

/** The page's own time in milliseconds when something has become true. */
async function when(game: Game, expression: string): Promise<number> {
  await game.page.waitForFunction('globalThis.gameParts', undefined, { timeout: PATIENCE });
  return game.run(`new Promise(done => {
    const look = () => ((${expression}) ? done(performance.now()) : requestAnimationFrame(look));
    look();
  })`);
}

interface Way {
  title: number;
  kilobytes: number;
  /** From the tap that registers. */
  map: number;
  again: number;
}

interface Session {
  phone: Phone;
  game: Game;
  devtools: CDPSession;
  way: Way;
}

/** A new player's way from an empty cache to the map. */
async function enter(url: string, line?: Line): Promise<Session> {
  const phone = await openPhone('about:blank', SCREEN);
  const { page } = phone;
  const game = new Game(page);
  const devtools = await page.context().newCDPSession(page);
  await addMeters(page);
  await throttle(devtools, line);
  let bytes = 0;
  devtools.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
  await page.goto(url, { timeout: PATIENCE, waitUntil: 'commit' });
  const title = await when(game, isTitle);
  const kilobytes = bytes / 1024;
  await page.waitForTimeout(READS);
  await game.run('void (Utils.isNeedGuide = false)');
  await game.register();
  const map = (await when(game, isMap)) - (await game.run<number>('meters.tapped'));
  return { phone, game, devtools, way: { title, kilobytes, map, again: 0 } };
}

async function startAndEnter(url: string, line: Line | undefined): Promise<Way> {
  const { phone, game, way } = await enter(url, line);
  await phone.page.reload({ timeout: PATIENCE, waitUntil: 'commit' });
  way.again = await when(game, isTitle);
  await phone.browser.close();
  return way;
}

interface Heaviest {
  openings: { name: string; script: number; longest: number }[];
  /** Megabytes on the graphics card. */
  textures: number;
  peak: number;
  errors: string[];
}

/** Opens one screen after the other, each for the first time. */
async function openHeaviest(url: string): Promise<Heaviest> {
  const { phone, game, devtools } = await enter(url);
  await game.arrive();
  const scriptTime = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'ScriptDuration')!.value * 1000;
  };
  // The processor's time: other work on the machine does not count.
  await devtools.send('Performance.setTimeDomain', { timeDomain: 'threadTicks' });
  await devtools.send('Performance.enable');
  const screens = await listScreens(game);
  const openings: Heaviest['openings'] = [];
  for (const name of HEAVIEST) {
    const screen = screens.find(found => nameOf(found) === name);
    if (!screen) throw new Error(`There is no screen ${name}`);
    const { way, view } = wayTo(screen);
    await game.run('void (meters.longest = 0)');
    const before = await scriptTime();
    await game.run(`void ${way}`);
    await when(game, `${view}?.isCreateComplete && !${MISSING}(${view}).length`);
    const script = (await scriptTime()) - before;
    openings.push({ name, script, longest: await game.run('meters.longest') });
    await game.run(`${view}?.hide()`);
    await game.run(`void MainJumpConfig.jumpTo('CITY')`);
    await game.closeAll();
  }
  const { textures, peak } = await game.run<Record<'textures' | 'peak', number>>('meters');
  await phone.browser.close();
  return { openings, textures: textures / 2 ** 20, peak: peak / 2 ** 20, errors: phone.errors };
}

const show = (values: number[], digits = 1): string => median(values).toFixed(digits);

/** Start, login and the heaviest screens of the release, as a phone of the middle class gets them. */
export async function measureRelease(): Promise<string[]> {
  const { url, close } = await startRelease({}, asServed);
  console.log(`\nThe release on a processor ${SLOWER} times slower; medians of ${ROUNDS} rounds, in seconds`);
  const places = [undefined, ...(Object.keys(lines) as Line[])];
  const ways = new Map<Line | undefined, Way[]>(places.map(line => [line, []]));
  for (let round = 0; round < ROUNDS; round++)
    for (const line of places) ways.get(line)!.push(await startAndEnter(url, line));
  for (const [line = 'this machine', runs] of ways) {
    const of = (key: keyof Way) => show(runs.map(run => run[key] / 1000));
    const size = show(
      runs.map(({ kilobytes }) => kilobytes),
      0,
    );
    console.log(
      `${line}: title ${of('title')} (${size} KB), again ${of('again')}, from the login to the map ${of('map')}`,
    );
  }
  const { openings, textures, peak, errors } = await openHeaviest(url);
  console.log('\nThe heaviest screens, first visit, in milliseconds: script, longest frame');
  for (const { name, script, longest } of openings)
    console.log(`${name}: ${script.toFixed(0)}, ${longest.toFixed(0)}`);
  const sum = openings.reduce((total, { script }) => total + script, 0);
  console.log(
    `together: ${sum.toFixed(0)}; textures in MB: ${textures.toFixed(0)}, at most ${peak.toFixed(0)}`,
  );
  await close();
  return errors;
}
