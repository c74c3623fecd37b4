// Time of a frame in raw PixiJS and through the engine layer, side by side: `npm run bench`.
import { startWorld } from '../../sample/start.ts';
import { openPhone } from '../../e2e/browser.ts';

const TIMES = 200;

const { vite, url } = await startWorld({ server: { port: 0, hmr: false }, logLevel: 'error' });
const { browser, page, errors } = await openPhone(`${url}tools/bench/index.html`);
const devtools = await page.context().newCDPSession(page);
await devtools.send('Performance.enable');
await page.waitForFunction('globalThis.bench', undefined, { timeout: 60_000 });

const memory = async (): Promise<number> => {
  for (let i = 0; i < 3; i++) await devtools.send('HeapProfiler.collectGarbage');
  const { metrics } = await devtools.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'JSHeapUsedSize')!.value / 2 ** 20;
};

console.log('milliseconds a frame: raw, ours, ratio');
for (const name of (await page.evaluate('bench.scenes')) as string[]) {
  const { raw, ours } = (await page.evaluate(`bench.run(${JSON.stringify(name)})`)) as {
    raw: number;
    ours: number;
  };
  console.log(`${name}: ${raw.toFixed(2)}, ${ours.toFixed(2)}, ${(ours / raw).toFixed(2)}`);
}
const sizes: Record<string, number> = {};
for (const what of ['raw', 'ours', 'raw', 'ours']) {
  await page.evaluate('bench.keep("nothing")');
  const empty = await memory();
  await page.evaluate(`bench.keep("${what}")`);
  sizes[what] = (await memory()) - empty;
}
const { raw = 0, ours = 0 } = sizes;
console.log(`memory of 1,500 parts in MB: ${raw.toFixed(2)}, ${ours.toFixed(2)}, ${(ours / raw).toFixed(2)}`);
await page.evaluate('bench.keep("nothing")');

await page.evaluate('bench.openAndClose(false)');
const before = await memory();
for (let times = 0; times < TIMES; times += 60) await page.evaluate('bench.openAndClose(false)');
const grown = (await memory()) - before;
console.log(`a screen opened and closed ${TIMES} times: ${grown.toFixed(2)} MB more`);
for (const error of errors) console.error(error);
await browser.close();
await vite.close();
process.exit(errors.length ? 1 : 0);
