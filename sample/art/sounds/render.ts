import { SOUND_BGM_TYPE, SOUND_EFF_TYPE } from '../../../src/data/display/sounds.ts';
import { blows, effects, type Effect } from './effects.ts';
import { RATE } from './instruments.ts';
import { loudness } from './loudness.ts';
import { hall } from './room.ts';
import { perform } from './score.ts';
import { tunes, type Tune } from './tunes.ts';

/** In LUFS; the client plays it at half its volume. */
const MUSIC = -19;
/** Seconds. */
const LONGEST = 4;
/** Part of the loudest sample below which nothing is heard any more. */
const SILENCE = 0.012;

/** What the sample world's resources are made of. */
export const sounds: Record<string, Tune | Effect> = {
  ...Object.fromEntries(
    Object.entries(SOUND_EFF_TYPE).map(([key, name]) => [name, effects[key as keyof typeof effects]]),
  ),
  ...Object.fromEntries(Object.entries(blows).map(([look, sound]) => [`skill_${look}_mp3`, sound])),
  [SOUND_BGM_TYPE.zhu_cheng]: tunes.city,
  [SOUND_BGM_TYPE.zhan_dou]: tunes.battle,
  [SOUND_BGM_TYPE.bi_sai]: tunes.contests,
  bgm_maoxian_mp3: tunes.map,
};

const peakOf = (samples: Float64Array): number => samples.reduce((peak, x) => Math.max(peak, Math.abs(x)), 0);

/** Three effects at once don't clip: what rises above the knee is pressed below the peak. */
const [KNEE, PEAK] = [0.26, 0.42];

function press(samples: Float64Array, level: number): Float64Array {
  let [pressed, factor] = [samples, 1];
  // What was pressed is softer, and has to begin louder.
  for (let round = 0; round < 8; round++) {
    factor *= 10 ** ((level - loudness(pressed).loudest) / 20);
    pressed = samples.map(x => {
      const above = (Math.abs(x * factor) - KNEE) / (PEAK - KNEE);
      return above < 0 ? x * factor : Math.sign(x) * (KNEE + (PEAK - KNEE) * Math.tanh(above));
    });
  }
  return pressed;
}

/** As long as it is heard. */
function trim(samples: Float64Array): Float64Array {
  const silence = peakOf(samples) * SILENCE;
  let end = samples.length;
  while (Math.abs(samples[end - 1]!) < silence) end--;
  const fade = end / 6;
  return samples.slice(0, end).map((x, i) => x * Math.min(1, (end - i) / fade));
}

/**
 * Browsers bring a file to the rate of the device as if there were silence around it: a loop closes well where it is
 * silent itself. That is looked for before the first beat.
 */
function cutRing(ring: Float64Array): Float64Array {
  const height = (at: number) => Math.abs(ring[at]!) + Math.abs(ring[at + 1]!);
  let cut = 0;
  for (let at = 0; at < 0.05 * RATE; at++) if (height(at) < height(cut)) cut = at;
  return Float64Array.from(ring, (_, i) => ring[(i + cut + 1) % ring.length]!);
}

export function render(sound: Tune | Effect): Float64Array {
  if ('pace' in sound) {
    const eighth = 60 / sound.pace;
    const dry = perform(sound.voices, eighth, sound.eighths * eighth, true);
    const samples = cutRing(hall(dry, sound.hall, true));
    const factor = 10 ** ((MUSIC - loudness(samples).whole) / 20);
    if (peakOf(samples) * factor > 0.98) throw new Error('A tune clips');
    return samples.map(x => x * factor);
  }
  const dry = perform(sound.voices, 0.01, LONGEST, false);
  const isLong = sound.voices.some(({ notes }) => notes.some(({ at }) => at > 20));
  const samples = trim(isLong ? hall(dry, 0.15, false) : dry);
  return press(samples, sound.level);
}
