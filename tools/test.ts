// All tests: units in Node, then the real browser. Closes with one line, "N passed, N failed". With `all`, the longest
// of them walks through all screens and not only through some.
import { spawn } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';

interface Outcome {
  passed: number;
  failed: number;
}

const folder = mkdtempSync(join(tmpdir(), 'tarsevel-test-'));

const run = (args: string[]) =>
  new Promise<number>(resolve => {
    spawn(process.execPath, args, { stdio: 'inherit' }).on('close', code => resolve(code ?? 1));
  });

// Each runner writes what it counted; one that dies before that counts as a failure.
async function outcome(name: string, args: (report: string) => string[]): Promise<Outcome> {
  const report = join(folder, `${name}.json`);
  const code = await run(args(report));
  const found = existsSync(report) ? JSON.parse(readFileSync(report, 'utf8')) : {};
  const passed = found.numPassedTests ?? 0;
  return { passed, failed: (found.numFailedTests ?? 0) || (code ? 1 : 0) };
}

if (process.argv[2] === 'all') process.env.ALL_SCREENS = '1';
const generated = await run(['--import', 'tsx', 'tools/generate.ts']);
if (generated) process.exit(generated);
const outcomes = [
  await outcome('unit', report => [
    'node_modules/vitest/vitest.mjs',
    'run',
    '--reporter=default',
    '--reporter=json',
    `--outputFile.json=${report}`,
  ]),
  await outcome('browser', report => ['--import', 'tsx', 'e2e/run.ts', '--report', report]),
];
rmSync(folder, { recursive: true });
const sum = (key: keyof Outcome) => outcomes.reduce((total, one) => total + one[key], 0);
console.log(`${sum('passed')} passed, ${sum('failed')} failed`);
process.exit(sum('failed') ? 1 : 0);
