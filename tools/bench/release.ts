import { openPhone, type Phone } from '../../e2e/browser.ts';
import { Game } from '../../e2e/game.ts';
import { listScreens, MISSING, wayTo } from '../../e2e/tour.ts';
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
  // The page's policy allows nothing that waits in it by a text of ours.
  while (!(await game.page.evaluate('"gameParts" in globalThis'))) await game.page.waitForTimeout(20);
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
  /** Of it the processor's own time: other programs don't add to it. */
  titleWork: number;
  mapWork: number;
}

interface Session {
  phone: Phone;
  game: Game;
  way: Way;
  /** Milliseconds that the page has kept the processor busy so far. */
  work: () => Promise<number>;
}

/** A new player's way from an empty cache to the map. */
async function enter(url: string, line?: Line): Promise<Session> {
  const phone = await openPhone('about:blank', SCREEN);
  const { page } = phone;
  const game = new Game(page);
  const devtools = await page.context().newCDPSession(page);
  await addMeters(page);
  await throttle(devtools, line);
  await devtools.send('Performance.enable', { timeDomain: 'threadTicks' });
  const work = async () => {
    const { metrics } = await devtools.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000;
  };
  let bytes = 0;
  devtools.on('Network.loadingFinished', ({ encodedDataLength }) => (bytes += encodedDataLength));
  await page.goto(url, { timeout: PATIENCE, waitUntil: 'commit' });
  const title = await when(game, isTitle);
  const titleWork = await work();
  const kilobytes = bytes / 1024;
  await page.waitForTimeout(READS);
  await game.run('void (Utils.isNeedGuide = false)');
  const before = await work();
  await game.register();
  const map = (await when(game, isMap)) - (await game.run<number>('meters.tapped'));
  const mapWork = (await work()) - before;
  return { phone, game, work, way: { title, titleWork, kilobytes, map, mapWork, again: 0 } };
}

async function startAndEnter(url: string, line: Line | undefined): Promise<Way> {
  const { phone, game, way } = await enter(url, line);
  await phone.page.reload({ timeout: PATIENCE, waitUntil: 'commit' });
  way.again = await when(game, isTitle);
  await phone.browser.close();
  return way;
}

interface Heaviest {
  openings: { name: string; work: number; longest: number }[];
  /** Megabytes on the graphics card. */
  textures: number;
  peak: number;
  errors: string[];
}

/** Opens one screen after the other, each for the first time. */
async function openHeaviest(url: string): Promise<Heaviest> {
  const { phone, game, work } = await enter(url);
  await game.arrive();
  const screens = await listScreens(game);
  const openings: Heaviest['openings'] = [];
  for (const name of HEAVIEST) {
    const screen = screens.find(found => found.name === name);
    if (!screen) throw new Error(`There is no screen ${name}`);
    const { way, view } = wayTo(screen);
    await game.run('void (meters.longest = 0)');
    const before = await work();
    await game.run(`void ${way}`);
    await when(game, `${view}?.isCreateComplete && !${MISSING}(${view}).length`);
    const spent = (await work()) - before;
    openings.push({ name, work: spent, longest: await game.run('meters.longest') });
    await game.run(`${view}?.hide()`);
    await game.run(`void MainJumpConfig.jumpTo('CITY')`);
    await game.closeAll();
  }
  const { textures, peak } = await game.run<Record<'textures' | 'peak', number>>('meters');
  await phone.browser.close();
  return { openings, textures: textures / 2 ** 20, peak: peak / 2 ** 20, errors: phone.errors };
}

/** Start, login and the heaviest screens of the release, as a phone of the middle class gets them. */
export async function measureRelease(): Promise<string[]> {
  const { url, close } = await startRelease({}, asServed);
  console.log(`\nThe release on a processor ${SLOWER} times slower; medians of ${ROUNDS} rounds, in seconds`);
  for (const line of [undefined, ...(Object.keys(lines) as Line[])]) {
    const runs: Way[] = [];
    for (let round = 0; round < ROUNDS; round++) runs.push(await startAndEnter(url, line));
    const of = (key: keyof Way, unit = 1000) => (median(runs.map(run => run[key])) / unit).toFixed(1);
    console.log(
      `${line ?? 'no line'}: title ${of('title')} (work ${of('titleWork')}; ${of('kilobytes', 1)} KB), ` +
        `again ${of('again')}, from the login to the map ${of('map')} (work ${of('mapWork')})`,
    );
  }
  const { openings, textures, peak, errors } = await openHeaviest(url);
  console.log('\nThe heaviest screens, first visit, in milliseconds: work, longest frame');
  for (const { name, work, longest } of openings)
    console.log(`${name}: ${work.toFixed(0)}, ${longest.toFixed(0)}`);
  const sum = openings.reduce((total, { work }) => total + work, 0);
  console.log(
    `together: ${sum.toFixed(0)}; textures in MB: ${textures.toFixed(0)}, at most ${peak.toFixed(0)}`,
  );
  await close();
  return errors;
}
