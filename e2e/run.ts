// Tests in the real browser against the sample world: `tsx e2e/run.ts [--report FILE] [part of a name]`.
import { mkdirSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import type { Page } from 'playwright-core';
import { startWorld } from '../sample/start.ts';
import { openPhone, type Case, type Phone } from './browser.ts';
import { device } from './device.ts';
import { gallery } from './gallery.ts';
import { journeys } from './journey.ts';
import { release } from './release.ts';
import { together } from './together.ts';
import { screens } from './tour.ts';

/** The long ones begin first. */
const cases: Record<string, Case> = {
  ...screens,
  ...journeys,
  ...together,
  ...release,
  ...gallery,
  ...device,
};

const PICTURES = '.build/pictures';
/** Software draws, on several cores for each phone. */
const AT_ONCE = Math.max(1, Math.floor(availableParallelism() / 2));

async function run(name: string, test: Case): Promise<void> {
  const phones: Phone[] = [];
  const open = async (path: string) => {
    const phone = await openPhone(new URL(path, url).href);
    phones.push(phone);
    return phone;
  };
  const keep = (page: Page, name: string) => page.screenshot({ path: `${PICTURES}/${name}.png` });
  try {
    await test({ open, keep, disconnect: playerId => sample.drop(playerId) });
    const errors = phones.flatMap(phone => phone.errors);
    if (errors.length) throw new Error(`Errors in the page:\n${errors.join('\n')}`);
  } catch (error) {
    for (const [index, { page }] of phones.entries())
      await keep(page, `failed ${name} ${index}`).catch(() => {});
    throw error;
  } finally {
    await Promise.all(phones.map(phone => phone.browser.close()));
  }
}

const report = process.argv.indexOf('--report');
const wanted = report < 0 ? (process.argv[2] ?? '') : '';
mkdirSync(PICTURES, { recursive: true });
const { vite, sample, url } = await startWorld({
  server: { port: 0, host: '127.0.0.1', hmr: false },
  logLevel: 'error',
});
const counts = { numPassedTests: 0, numFailedTests: 0 };
const left = Object.entries(cases).filter(([name]) => name.includes(wanted));
const work = async () => {
  for (let next = left.shift(); next; next = left.shift()) {
    const [name, test] = next;
    const start = Date.now();
    try {
      await run(name, test);
      counts.numPassedTests++;
      console.log(`✓ ${name} (${Math.round((Date.now() - start) / 1000)} s)`);
    } catch (error) {
      counts.numFailedTests++;
      console.error(`✗ ${name}\n`, error);
    }
  }
};
await Promise.all(Array.from({ length: AT_ONCE }, work));
await vite.close();
if (report > 0) writeFileSync(process.argv[report + 1]!, JSON.stringify(counts));
process.exit(counts.numFailedTests ? 1 : 0);
