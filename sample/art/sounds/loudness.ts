/*
 * Measures how loud samples seem to the ear, for render.ts to scale tunes by the whole and effects
 * by their loudest moment. The samples pass through two filters in turn, then their squares are
 * summed in steps of a tenth of a second, and four neighbouring steps form a block.
 */
import { RATE } from './instruments.ts';

type Filter = readonly [b0: number, b1: number, b2: number, a1: number, a2: number];

/** The ear's two filters of ITU-R BS.1770, for our rate. */
function filters(): Filter[] {
  const shelf = Math.tan((Math.PI * 1681.974450955533) / RATE);
  const [gain, q] = [10 ** (3.999843853973347 / 20), 0.7071752369554196];
  const middle = gain ** 0.4996667741545416;
  const a0 = 1 + shelf / q + shelf * shelf;
  const cut = Math.tan((Math.PI * 38.13547087602444) / RATE);
  const deep = 0.5003270373238773;
  const c0 = 1 + cut / deep + cut * cut;
  return [
    [
      (gain + (middle * shelf) / q + shelf * shelf) / a0,
      (2 * (shelf * shelf - gain)) / a0,
      (gain - (middle * shelf) / q + shelf * shelf) / a0,
      (2 * (shelf * shelf - 1)) / a0,
      (1 - shelf / q + shelf * shelf) / a0,
    ],
    [1, -2, 1, (2 * (cut * cut - 1)) / c0, (1 - cut / deep + cut * cut) / c0],
  ];
}

const decibels = (power: number): number => -0.691 + 10 * Math.log10(power);

/** In LUFS: of the whole as it is heard, and of the loudest 400 ms. */
export function loudness(samples: Float64Array): { whole: number; loudest: number } {
  let heard = samples;
  for (const [b0, b1, b2, a1, a2] of filters()) {
    let [x1, x2, y1, y2] = [0, 0, 0, 0];
    heard = heard.map(x => {
      const y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
      [x2, x1, y2, y1] = [x1, x, y1, y];
      return y;
    });
  }
  // At 22,050 Hz a step is 2205 samples.
  const step = Math.round(RATE / 10);
  const steps = Array.from({ length: Math.ceil(heard.length / step) }, (_, index) =>
    heard.subarray(index * step, (index + 1) * step).reduce((sum, y) => sum + y * y, 0),
  );
  // A short sound is followed by silence.
  steps.push(0, 0, 0);
  // Blocks overlap by three steps. The three silent steps added above give even a sound of one
  // step a block of its own, averaged over the full 400 ms.
  const blocks = steps
    .slice(3)
    .map((_, i) => (steps[i]! + steps[i + 1]! + steps[i + 2]! + steps[i + 3]!) / (4 * step));
  const mean = (list: readonly number[]) => list.reduce((sum, power) => sum + power, 0) / list.length;
  const heardAtAll = blocks.filter(power => decibels(power) > -70);
  // Quiet passages don't pull the whole down: if the audible blocks average -20, those at -30 or
  // below are left out.
  const gate = decibels(mean(heardAtAll)) - 10;
  return {
    whole: decibels(mean(heardAtAll.filter(power => decibels(power) > gate))),
    loudest: decibels(Math.max(...blocks)),
  };
}
