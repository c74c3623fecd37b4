import { openPhone, type Phone } from '../../e2e/browser.ts';
import { Game, ON_MAP } from '../../e2e/game.ts';
import { leave, listScreens, MISSING, wayTo } from '../../e2e/tour.ts';
import { startRelease } from '../../sample/start.ts';
import { addMeters, asServed, lines, median, SLOWER, throttle, type Line } from './phone.ts';

const ROUNDS = 3;

/** Milliseconds that a player looks at the title screen. */
const READS = 2000;
const PATIENCE = 150_000;
/** Milliseconds in which an opened screen moves into its place. */
const SETTLES = 300;
/** Software draws instead of a graphics card: little, so that the rest counts. */
const SCREEN = { width: 360, height: 640 };

const isTitle = `GameMVC.loginMed?.getSubView(2)?.isCreateComplete && layers.panelLayer.numChildren > 1 && !${MISSING}(stage).length`;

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
  const phone = await openPhone('about:blank', SCREEN, 0);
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
  const map = (await when(game, ON_MAP)) - (await game.run<number>('meters.tapped'));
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

interface Opening {
  name: string;
  work: number;
  /** The longest frame, and what pictures on their way to the graphics card took of it. */
  longest: number;
  pictures: number;
}

/** Opens one screen after the other, each for the first time. */
export async function measureScreens(): Promise<string[]> {
  const { url, close } = await startRelease({}, asServed);
  const { phone, game, work } = await enter(url);
  await game.arrive();
  const openings: Opening[] = [];
  const started = Date.now();
  for (const screen of await listScreens(game, process.argv[3])) {
    const { way, view } = wayTo(screen);
    await game.run('meters.begin()');
    const before = await work();
    await game.run(`void ${way}`);
    if (!screen.isFleeting) await when(game, `${view}?.isCreateComplete && !${MISSING}(${view}).length`);
    await phone.page.waitForTimeout(SETTLES);
    const spent = (await work()) - before;
    openings.push({
      name: screen.name,
      work: spent,
      ...(await game.run<Pick<Opening, 'longest' | 'pictures'>>('meters')),
    });
    await leave(game, screen);
  }
  const { textures, peak, uploads } =
    await game.run<Record<'textures' | 'peak' | 'uploads', number>>('meters');
  openings.sort((one, other) => other.longest - one.longest);
  console.log(
    '\nScreens at their first visit, in milliseconds: longest frame (of it pictures to the card), work',
  );
  for (const { name, work, longest, pictures } of openings)
    if (longest > 50)
      console.log(`${name}: ${longest.toFixed(0)} (${pictures.toFixed(0)}), ${work.toFixed(0)}`);
  const longer = (limit: number) => openings.filter(({ longest }) => longest > limit).length;
  const sum = openings.reduce((total, { work }) => total + work, 0);
  console.log(
    `${openings.length} screens in ${((Date.now() - started) / 1000).toFixed(0)} s: over 50 ms ${longer(50)}, over 100 ms ${longer(100)}; ` +
      `work ${sum.toFixed(0)}, pictures to the card ${uploads.toFixed(0)}; ` +
      `textures in MB: ${(textures / 2 ** 20).toFixed(0)}, at most ${(peak / 2 ** 20).toFixed(0)}`,
  );
  await phone.browser.close();
  await close();
  return phone.errors;
}

/** Start and login of the release, as a phone of the middle class gets them. */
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
  await close();
  return [];
}
