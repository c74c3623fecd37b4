/*
 * Compares the engine layer with raw PixiJS in a browser page and gives back a list of faults,
 * empty when all is well. Times come first, on a slowed processor: each scene runs in several
 * rounds, and the median of either side decides. Then the processor runs at full speed while the
 * heap is read for many kept parts and for a screen opened again and again. The memory figures are
 * only printed; slow scenes and the page's own errors are what is returned.
 */
import { startWorld } from '../../sample/start.ts';
import { openPhone } from '../../e2e/browser.ts';
import { median, SLOWER, throttle } from './phone.ts';

const ROUNDS = 5;
const OPENINGS = 200;

/** Where a frame differs by more milliseconds than `felt`, ours may take `most` times as long. */
const limits = { felt: 0.5, most: 1.2 };

type Pair = Record<'raw' | 'ours', number>;

const show = ({ raw, ours }: Pair): string =>
  `${raw.toFixed(2)}, ${ours.toFixed(2)}, ${(ours / raw).toFixed(2)}`;

/** The script of a frame in raw PixiJS and through the engine layer, in turn; what takes too long is a fault. */
export async function measureFrames(): Promise<string[]> {
  const { vite, url } = await startWorld({ server: { port: 0, hmr: false }, logLevel: 'error' });
  const { browser, page, errors } = await openPhone(`${url}tools/bench/index.html`);
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  await page.waitForFunction('globalThis.bench', undefined, { timeout: 60_000 });
  await throttle(devtools);

  console.log(`Script of a frame in ms on a processor ${SLOWER} times slower: raw, ours, ratio`);
  const faults: string[] = [];
  for (const name of (await page.evaluate('bench.scenes')) as string[]) {
    const rounds: Pair[] = [];
    for (let round = 0; round < ROUNDS; round++)
      rounds.push((await page.evaluate(`bench.run(${JSON.stringify(name)})`)) as Pair);
    // Each side has its own median, so the two numbers may come from different rounds.
    const pair = { raw: median(rounds.map(({ raw }) => raw)), ours: median(rounds.map(({ ours }) => ours)) };
    console.log(`${name}: ${show(pair)}`);
    const { raw, ours } = pair;
    // Both limits must be passed. Raw 1.0 and ours 1.4 is a ratio of 1.4 but only 0.4 ms, so no
    // fault; 5.0 and 5.8 is 0.8 ms but a ratio of 1.16, no fault either; 2.0 and 3.0 is one.
    if (ours - raw > limits.felt && ours / raw > limits.most) faults.push(`Too slow: ${name}`);
  }

  await throttle(devtools, undefined, 1);
  const memory = async (): Promise<number> => {
    // What is no longer referenced must not count as used.
    for (let i = 0; i < 3; i++) await devtools.send('HeapProfiler.collectGarbage');
    const { metrics } = await devtools.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value / 2 ** 20;
  };
  const sizes: Pair = { raw: 0, ours: 0 };
  // The second pass overwrites the sizes of the first, so what is made once and then stays doesn't
  // count for either side.
  for (const what of ['raw', 'ours', 'raw', 'ours'] as const) {
    await page.evaluate('bench.keep("nothing")');
    const empty = await memory();
    await page.evaluate(`bench.keep("${what}")`);
    sizes[what] = (await memory()) - empty;
  }
  console.log(`memory of 1,500 parts in MB: ${show(sizes)}`);
  await page.evaluate('bench.keep("nothing")');

  // One call before the first reading, so that what only the first openings leave behind isn't
  // taken for growth.
  await page.evaluate('bench.openAndClose(false)');
  const before = await memory();
  // One call opens and closes the screen 20 times, hence the step: 200 openings are 10 calls.
  for (let times = 0; times < OPENINGS; times += 20) await page.evaluate('bench.openAndClose(false)');
  const grown = (await memory()) - before;
  console.log(`a screen opened and closed ${OPENINGS} times: ${grown.toFixed(2)} MB more`);
  await browser.close();
  await vite.close();
  return [...faults, ...errors];
}
