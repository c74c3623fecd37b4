// How quick the game is: `npm run bench`, or one part of it, `npm run bench -- frames`. Other work on the machine
// makes all times longer: only ratios, and medians taken in turn, can be compared.
import { measureFrames } from './frames.ts';
import { measureRelease, measureScreens } from './release.ts';

const parts = { frames: measureFrames, release: measureRelease, screens: measureScreens };
const wanted = process.argv[2];
const faults: string[] = [];
for (const [name, measure] of Object.entries(parts))
  if (!wanted || name === wanted) faults.push(...(await measure()));
for (const fault of faults) console.error(fault);
process.exit(faults.length ? 1 : 0);
