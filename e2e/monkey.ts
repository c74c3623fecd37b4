// Plays by random taps and looks for errors, blocked touches and leaks: `npm run monkey -- [MINUTES] [SEED]`.
import { mkdirSync, writeFileSync } from 'node:fs';
import type { CDPSession } from 'playwright-core';
import { dice } from '../sample/dice.ts';
import { startWorld } from '../sample/start.ts';
import { openPhone } from './browser.ts';
import { Game } from './game.ts';
import { listScreens, visitAll } from './tour.ts';

const [minutes = 60, seed = 1] = process.argv.slice(2).map(Number);
const BETWEEN = 120;
const ROUND = 100;
/** Share of the time in which the screens may fill their caches. */
const WARM_UP = 1 / 6;
const MOST_GROWTH = 0.1;

const random = dice(seed);

/** So long the renderer keeps what it drew last. */
const IDLE = 95_000;

/** The browser's developer tools read and compare the snapshots that are kept here. */
const SNAPSHOTS = '.build/monkey';

/** The MB that the page holds. Always taken in the city, with the map that stays behind it once it was visited. */
async function measure(devtools: CDPSession, name: string): Promise<number> {
  await game.run(`MainJumpConfig.jumpTo('GUAJI')`);
  await game.until('GameMVC.guajiMed.guajiUI?.map?.terrain');
  await game.run(`MainJumpConfig.jumpTo('CITY')`);
  await game.closeAll();
  await page.waitForTimeout(IDLE);
  for (let i = 0; i < 3; i++) await devtools.send('HeapProfiler.collectGarbage');
  const { metrics } = await devtools.send('Performance.getMetrics');
  const used = metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value / 2 ** 20;

  const chunks: string[] = [];
  const take = ({ chunk }: { chunk: string }) => void chunks.push(chunk);
  devtools.on('HeapProfiler.addHeapSnapshotChunk', take);
  await devtools.send('HeapProfiler.takeHeapSnapshot');
  devtools.off('HeapProfiler.addHeapSnapshotChunk', take);
  mkdirSync(SNAPSHOTS, { recursive: true });
  writeFileSync(`${SNAPSHOTS}/${name}.heapsnapshot`, chunks.join(''));
  return used;
}

const { vite, url } = await startWorld({ server: { port: 0, hmr: false }, logLevel: 'error' });
const { browser, page, errors } = await openPhone(`${url}index.html`, { width: 360, height: 640 });
const devtools = await page.context().newCDPSession(page);
await devtools.send('Performance.enable');
const game = new Game(page);
await game.enter();
// Switching the account or the server would start the page anew, and the count with it.
await game.run('void (page.reload = () => {})');

// What a screen loads and compiles when it first opens is there before anything is measured.
const faults = await visitAll(game, errors, await listScreens(game));

const start = Date.now();
let taps = 0;
let before: number | undefined;
while (Date.now() - start < minutes * 60_000) {
  for (let i = 0; i < ROUND; i++, taps++) {
    await page.touchscreen.tap(4 + random() * 352, 4 + random() * 632);
    await page.waitForTimeout(BETWEEN * random());
  }
  await game.closeAll();
  await page.waitForTimeout(700);
  await game.run(`MainJumpConfig.jumpTo('CITY')`);
  await game
    .until('GameRootLayer.gameLayer.touchChildren', 20_000)
    .catch(() => faults.push(`Touches are blocked after ${taps} taps`));
  faults.push(...errors.splice(0).filter(text => !text.includes('Failed to load resource')));
  if (!before && Date.now() - start > minutes * 60_000 * WARM_UP) before = await measure(devtools, 'before');
  if (faults.length) break;
}
const after = await measure(devtools, 'after');
console.log(`${taps} taps in ${((Date.now() - start) / 60_000).toFixed(1)} minutes, seed ${seed}`);
if (before) {
  const growth = after / before - 1;
  if (growth > MOST_GROWTH) faults.push('Memory grows');
  console.log(
    `Memory: ${before.toFixed(1)} MB, then ${after.toFixed(1)} MB (${(growth * 100).toFixed(1)} %)`,
  );
}
for (const fault of faults) console.log(`✗ ${fault}`);
await browser.close();
await vite.close();
process.exit(faults.length ? 1 : 0);
