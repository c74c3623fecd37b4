// Lists the sample world's sounds with what can be measured of them.
import { statSync } from 'node:fs';
import { RATE } from './instruments.ts';
import { loudness } from './loudness.ts';
import { render, sounds } from './render.ts';

/**
 * A twentieth of a second, counted in samples.
 */
const BOTH_ENDS = 0.05 * RATE;
/**
 * Mean power in decibels. The sum starts at 1e-12 because the logarithm of plain silence would be
 * -Infinity.
 */
const decibels = (samples: Float64Array): number =>
  10 * Math.log10(samples.reduce((sum, x) => sum + x * x, 1e-12) / samples.length);

console.log('                               s   loudest  whole  peak  leap    KB  ends');
for (const [name, sound] of Object.entries(sounds)) {
  const samples = render(sound);
  const { whole, loudest } = loudness(samples);
  const peak = samples.reduce((most, x) => Math.max(most, Math.abs(x)), 0);
  const lead = 'lead' in sound ? sound.lead : sound.voices[0]!.notes;
  // index counts from the shortened list, so lead[index] is the note before. Pitches 60, 64, 62
  // leap 4 and 2, on average 3.0.
  const leaps = lead.slice(1).map(({ pitch }, index) => Math.abs(pitch - lead[index]!.pitch));
  const leap = leaps.reduce((sum, steps) => sum + steps, 0) / Math.max(1, leaps.length);
  // statSync throws if the FLAC is not there, so the sounds have to be built before this runs.
  const size = statSync(`.build/world/sound/${name}.flac`).size / 1024;
  // The tail comes first, then the opening, in the order in which a loop joins them.
  const ends = [samples.subarray(-BOTH_ENDS), samples.subarray(0, BOTH_ENDS)].map(end =>
    decibels(end).toFixed(0),
  );
  console.log(
    name.padEnd(28),
    (samples.length / RATE).toFixed(2).padStart(5),
    loudest.toFixed(1).padStart(7),
    whole.toFixed(1).padStart(7),
    peak.toFixed(2).padStart(5),
    leap.toFixed(1).padStart(5),
    size.toFixed(0).padStart(5),
    'pace' in sound ? ` ${ends.join(' / ')} dB` : '',
  );
}
