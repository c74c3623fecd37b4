import { dice } from '../iso.ts';

/** Samples a second: nothing here sounds above 8,000 Hz. */
export const RATE = 22_050;

/** One note, at full strength. */
export type Instrument = (hertz: number, seconds: number) => Float32Array;

const TURN = 2 * Math.PI;

function make(seconds: number, sample: (time: number, index: number) => number): Float32Array {
  const samples = new Float32Array(Math.ceil(seconds * RATE));
  for (let i = 0; i < samples.length; i++) samples[i] = sample(i / RATE, i);
  return samples;
}

/** From 0 to 1 and back without a corner: corners tick. */
const swell = (time: number, seconds: number, rise: number, fall: number): number => {
  const share = Math.min(1, time / rise, Math.max(0, (seconds - time) / fall));
  return share * share * (3 - 2 * share);
};

/** Noise between two pitches. */
export function hiss(seconds: number, low: number, high: number): Float32Array {
  const random = dice(Math.round(seconds * 1e4 + low + high));
  const share = (hertz: number) => 1 - Math.exp((-TURN * hertz) / RATE);
  const [toLow, toHigh] = [share(low), share(high)];
  let [soft, softer, deep, deeper] = [0, 0, 0, 0];
  return make(seconds, () => {
    soft += toHigh * (random() * 2 - 1 - soft);
    softer += toHigh * (soft - softer);
    deep += toLow * (softer - deep);
    deeper += toLow * (softer - deep - deeper);
    return softer - deep - deeper;
  });
}

/** A tone that rings on: a multiple of the pitch, its strength, and the seconds until it can't be heard. */
type Partial = readonly [multiple: number, strength: number, fade: number];

function ring(hertz: number, seconds: number, partials: readonly Partial[]): Float32Array {
  const samples = new Float32Array(Math.ceil(seconds * RATE));
  for (const [multiple, strength, fade] of partials) {
    const angle = (TURN * hertz * multiple) / RATE;
    if (angle > 2.2) continue;
    // Each sample of a fading sine follows from the two before it.
    const shrink = 10 ** (-3 / (fade * RATE));
    const [next, last] = [2 * shrink * Math.cos(angle), -shrink * shrink];
    let [before, now] = [(-strength * Math.sin(angle)) / shrink, 0];
    for (let i = 0; i < samples.length; i++) {
      samples[i]! += now;
      [before, now] = [now, next * now + last * before];
    }
  }
  return fadeOut(samples, 0.04);
}

function fadeOut(samples: Float32Array, seconds: number): Float32Array {
  const length = Math.min(samples.length, Math.ceil(seconds * RATE));
  for (let i = 0; i < length; i++) samples[samples.length - 1 - i]! *= i / length;
  return samples;
}

function add(to: Float32Array, other: Float32Array, volume: number): Float32Array {
  for (let i = 0; i < Math.min(to.length, other.length); i++) to[i]! += volume * other[i]!;
  return to;
}

/** A string that is plucked at a share of its length: overtones with a node there are missing. */
function string(hertz: number, seconds: number, at: number, brightness: number, fade: number): Float32Array {
  const partials = Array.from({ length: 12 }, (_, index): Partial[] => {
    const k = index + 1;
    const strength = Math.sin(Math.PI * k * at) / k ** brightness;
    const time = (fade * Math.sqrt(330 / hertz)) / (0.7 + 0.3 * k);
    // Two strings that are not quite in tune sound warmer than one.
    return [
      [k * (1 + 0.00008 * k * k), strength, time],
      [k * 1.0011, strength * 0.5, time * 0.8],
    ];
  });
  return ring(hertz, seconds, partials.flat());
}

/** Rings on through the notes that follow. */
export const zither: Instrument = (hertz, seconds) => {
  const nail = hiss(0.03, 900, 3000).map((sample, index) => sample * Math.exp(-index / 90));
  return add(string(hertz, Math.max(1.6, seconds + 0.9), 0.22, 1.25, 2.3), nail, 0.25);
};

/** Short and bright, for what drives on. */
export const lute: Instrument = (hertz, seconds) => {
  const nail = hiss(0.02, 1200, 4000).map((sample, index) => sample * Math.exp(-index / 60));
  return add(string(hertz, Math.min(0.9, seconds + 0.35), 0.13, 0.95, 1.1), nail, 0.35);
};

export const harp: Instrument = (hertz, seconds) =>
  string(hertz, Math.max(1.2, seconds + 0.6), 0.42, 1.9, 2.4);

/** Phones play nothing below 250 Hz: the overtones carry it. */
export const bass: Instrument = (hertz, seconds) =>
  ring(hertz, seconds + 0.25, [
    [1, 1, 2.2],
    [2, 0.65, 1.7],
    [3, 0.4, 1.2],
    [4, 0.2, 0.8],
    [5, 0.1, 0.5],
  ]);

/** What is blown or bowed: overtones that sound as long as the note does, and a hand that trembles a little. */
function held(
  overtones: readonly number[],
  { rise = 0.05, fall = 0.1, tremble = 0.004, scoop = 0, breath = 0 },
): Instrument {
  return (hertz, seconds) => {
    const length = seconds + fall;
    const air = breath ? hiss(length, hertz, Math.min(5000, hertz * 3)) : undefined;
    let phase = 0;
    return make(length, (time, index) => {
      const hand = tremble * Math.min(1, Math.max(0, time - 0.15) * 3) * Math.sin(TURN * 5.2 * time);
      phase += ((TURN * hertz) / RATE) * (1 + hand - scoop * Math.exp(-time / 0.03));
      // Each overtone follows from the two below it.
      const next = 2 * Math.cos(phase);
      let [below, tone, sample] = [0, Math.sin(phase), 0];
      for (const strength of overtones) {
        sample += strength * tone;
        [below, tone] = [tone, next * tone - below];
      }
      if (air) sample += breath * air[index]! * (1 + 2 * Math.exp(-time / 0.04));
      return sample * swell(time, length, rise, fall) * (1 - 0.12 * Math.min(1, time / 2) + hand * 12);
    });
  };
}

export const flute = held([1, 0.3, 0.14, 0.05, 0.02], { rise: 0.06, scoop: 0.012, breath: 0.2 });
export const fiddle = held([1, 0.62, 0.5, 0.26, 0.2, 0.12, 0.07, 0.04], {
  rise: 0.055,
  tremble: 0.006,
  scoop: 0.02,
  breath: 0.06,
});
export const horn = held([1, 0.75, 0.5, 0.3, 0.15, 0.07, 0.03], { rise: 0.035, fall: 0.08, tremble: 0.002 });
const bow = held([1, 0.45, 0.25, 0.12, 0.07], { rise: 0.35, fall: 0.6, tremble: 0.003 });
/** Two that are not quite in tune. */
export const strings: Instrument = (hertz, seconds) =>
  add(bow(hertz, seconds), bow(hertz * 1.0035, seconds), 0.8);

/** The skin gives way under the stick: the tone falls. */
function skin(hertz: number, seconds: number, fall: number, rattle: number, loose = 1.7): Float32Array {
  const noise = hiss(seconds, 150, rattle);
  let phase = 0;
  return fadeOut(
    make(seconds, (time, index) => {
      phase += ((TURN * hertz) / RATE) * (1 + fall * Math.exp(-time * 32));
      const tone = Math.sin(phase) + 0.55 * Math.exp(-time * 9) * Math.sin(loose * phase + 0.4);
      return (
        Math.min(1, time * 700) * Math.exp((-time * 4.6) / seconds) * tone +
        1.6 * Math.exp(-time * 55) * noise[index]!
      );
    }),
    0.03,
  );
}

export const drum: Instrument = hertz => skin(hertz, 0.42, 0.9, 1400, 2.6);
export const tabor: Instrument = hertz => skin(hertz, 0.16, 0.5, 2600);

export const wood: Instrument = (hertz, seconds) =>
  ring(hertz, Math.max(0.06, seconds), [
    [1, 1, 0.07],
    [2.76, 0.3, 0.03],
    [0.52, 0.25, 0.05],
  ]);

export const bell: Instrument = (hertz, seconds) =>
  ring(hertz, seconds, [
    [1, 1, seconds * 1.4],
    [0.5, 0.25, seconds * 1.6],
    [2.01, 0.45, seconds * 0.8],
    [2.76, 0.28, seconds * 0.45],
    [4.1, 0.1, seconds * 0.25],
  ]);

/** A small one, as at the beginning of a play. */
export const gong: Instrument = (hertz, seconds) =>
  ring(hertz, Math.max(1.4, seconds), [
    [1, 1, 1.6],
    [1.48, 0.6, 1.1],
    [2.03, 0.5, 0.9],
    [2.47, 0.35, 0.6],
    [2.98, 0.3, 0.45],
    [3.93, 0.16, 0.3],
  ]);

/** Grains in a gourd. */
export const shaker: Instrument = () =>
  hiss(0.11, 900, 5200).map(
    (sample, index) => sample * Math.min(1, index / 500) * Math.exp(-index / 420) * 5,
  );

const shaped = (noise: Float32Array, shape: (share: number) => number): Float32Array =>
  noise.map((sample, index) => sample * shape(index / noise.length));

/** A foot on gravel: a phone plays it. */
export const step: Instrument = (_hertz, seconds) =>
  shaped(hiss(seconds, 350, 1600), share => 6 * Math.min(1, share * 14) * (1 - share) ** 3);

/** Something passes through the air. */
export const sweep: Instrument = (hertz, seconds) =>
  shaped(hiss(seconds, hertz * 0.7, hertz * 2.5), share => 4 * (share * share * (1 - share)) ** 0.9 * 4);

/** The bowstring, and the feathers after it. */
export const arrow: Instrument = (hertz, seconds) =>
  add(
    string(hertz, seconds, 0.3, 1.1, 0.25),
    shaped(hiss(seconds, 700, 2400), share => share * (1 - share) * 4),
    1.2,
  );
