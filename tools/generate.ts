// Makes everything that is made from other sources: message and skin types, client resources, the sample world's.
import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { writeResourceConfigs } from './resources.ts';

const steps = [
  'tools/schema/build.ts',
  'tools/skins/build.ts',
  'tools/art/build.ts',
  'sample/art/sounds/build.ts',
  'sample/build.ts',
];

// Pictures are painted and packed on all cores; Node would take four.
process.env.UV_THREADPOOL_SIZE ??= String(availableParallelism());

const run = (script: string) =>
  new Promise<number>(resolve => {
    if (!existsSync(script)) return resolve(0);
    const child = spawn(process.execPath, ['--import', 'tsx', script], { stdio: 'inherit' });
    child.on('close', code => resolve(code ?? 1));
  });

const codes = await Promise.all(steps.map(run));
writeResourceConfigs();
process.exit(Math.max(...codes));
