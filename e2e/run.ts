// Tests in the real browser against the sample world: `tsx e2e/run.ts [--report FILE] [part of a name]`.
import { mkdirSync, writeFileSync } from 'node:fs';
import type { Page } from 'playwright-core';
import { startWorld } from '../sample/start.ts';
import { openPhone, type Case, type Phone } from './browser.ts';
import { device } from './device.ts';
import { gallery } from './gallery.ts';
import { journeys } from './journey.ts';
import { release } from './release.ts';
import { together } from './together.ts';
import { screens } from './tour.ts';

const cases: Record<string, Case> = {
  ...gallery,
  ...device,
  ...journeys,
  ...together,
  ...screens,
  ...release,
};

const PICTURES = '.build/pictures';
const PATIENCE = 600_000;

const dropConnections = () => sample.connections.forEach(connection => connection.terminate());

async function run(url: string, test: Case): Promise<void> {
  const phones: Phone[] = [];
  const open = async (path: string) => {
    const phone = await openPhone(new URL(path, url).href);
    phones.push(phone);
    return phone;
  };
  const keep = (page: Page, name: string) => page.screenshot({ path: `${PICTURES}/${name}.png` });
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`Not done after ${PATIENCE / 1000} seconds`)), PATIENCE);
  });
  try {
    await Promise.race([test({ open, keep, dropConnections }), late]);
    const errors = phones.flatMap(phone => phone.errors);
    if (errors.length) throw new Error(`Errors in the page:\n${errors.join('\n')}`);
  } catch (error) {
    for (const [index, { page }] of phones.entries()) await keep(page, `failed_${index}`).catch(() => {});
    throw error;
  } finally {
    clearTimeout(timer);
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
for (const [name, test] of Object.entries(cases)) {
  if (!name.includes(wanted)) continue;
  try {
    await run(url, test);
    counts.numPassedTests++;
    console.log(`✓ ${name}`);
  } catch (error) {
    counts.numFailedTests++;
    console.error(`✗ ${name}\n`, error);
  }
}
await vite.close();
if (report > 0) writeFileSync(process.argv[report + 1]!, JSON.stringify(counts));
process.exit(counts.numFailedTests ? 1 : 0);
