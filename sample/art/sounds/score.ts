import { dice } from '../iso.ts';
import { RATE, type Instrument } from './instruments.ts';

/** Times are eighths. */
export interface Note {
  at: number;
  length: number;
  /** In half-tones; 69 is the tuning fork's. */
  pitch: number;
  /** 1 if absent. */
  strength?: number;
}

const NAMES = ['C', 'C#', 'D', 'D#', 'E', 'F', 'F#', 'G', 'G#', 'A', 'A#', 'B'];

const pitchOf = (note: string): number => {
  const index = NAMES.indexOf(note.slice(0, -1));
  if (index < 0) throw new Error(`${note} is no note`);
  return index + 12 * (Number(note.at(-1)) + 1);
};

export const hertzOf = (pitch: number): number => 440 * 2 ** ((pitch - 69) / 12);

/** "F#5:3 E5 -:2 | D5:4": behind a note its length, "-" rests. Bars are for the eye and must be full; 0: there are none. */
export function melody(text: string, bar = 8): Note[] {
  const notes: Note[] = [];
  let at = 0;
  for (const measure of text.split('|')) {
    const begin = at;
    for (const token of measure.trim().split(/\s+/)) {
      const [name, length = '1'] = token.split(':') as [string, string?];
      if (name !== '-') notes.push({ at, length: Number(length), pitch: pitchOf(name) });
      at += Number(length);
    }
    if (bar && Math.abs(at - begin - bar) > 1e-6) throw new Error(`No full bar: ${measure}`);
  }
  return notes;
}

/** How strong each eighth is struck: "X" fully, "x" half, "o" softly. */
const STRENGTH: Record<string, number> = { X: 1, x: 0.6, o: 0.32 };

/** "X..x..X.", once for each bar of the part. */
export const beats = (pattern: string, bars: number, pitch = 'A4'): Note[] => {
  const steps = [...pattern];
  return Array.from({ length: bars }, (_, bar) =>
    steps.flatMap((step, index) =>
      STRENGTH[step]
        ? [{ at: bar * steps.length + index, length: 1, pitch: pitchOf(pitch), strength: STRENGTH[step] }]
        : [],
    ),
  ).flat();
};

const KINDS: Record<string, readonly number[]> = {
  '': [0, 4, 7],
  m: [0, 3, 7],
  sus: [0, 5, 7],
};

export interface Chord {
  at: number;
  length: number;
  /** Between 0 and 11. */
  root: number;
  tones: readonly number[];
}

/** "D Bm Em/A D": a chord for each bar, or two for its halves. */
export function chords(text: string, bar = 8): Chord[] {
  return text
    .trim()
    .split(/\s+/)
    .flatMap((measure, index) => {
      const names = measure.split('/');
      return names.map((name, half) => {
        const [, root, kind] = /^([A-G]#?)(.*)$/.exec(name)!;
        const first = NAMES.indexOf(root!);
        const length = bar / names.length;
        const tones = KINDS[kind!]!.map(step => (first + step) % 12);
        return { at: index * bar + half * length, length, root: first, tones };
      });
    });
}

/** The tones of a chord from a pitch upwards: neighbouring chords lie close together. */
const above = ({ tones }: Chord, lowest: number): number[] =>
  Array.from({ length: 24 }, (_, step) => lowest + step).filter(pitch => tones.includes(pitch % 12));

/** Chords one tone after the other: "0213", "." leaves an eighth out. */
export const broken = (list: readonly Chord[], pattern: string, from = 'G3'): Note[] =>
  list.flatMap(chord => {
    const tones = above(chord, pitchOf(from));
    return [...pattern]
      .slice(0, chord.length)
      .flatMap((step, index) =>
        step === '.'
          ? []
          : [{ at: chord.at + index, length: 1, pitch: tones[Number(step)]!, strength: index % 4 ? 0.8 : 1 }],
      );
  });

/** All tones at once, as long as the chord lasts. */
export const full = (list: readonly Chord[], from = 'A3'): Note[] =>
  list.flatMap(chord =>
    above(chord, pitchOf(from))
      .slice(0, 3)
      .map(pitch => ({ at: chord.at, length: chord.length, pitch })),
  );

/** The roots: "r" the root, "5" the fifth, "8" the octave. */
export const roots = (list: readonly Chord[], pattern: string, from = 'E2'): Note[] =>
  list.flatMap(chord => {
    const lowest = pitchOf(from);
    const root = lowest + ((((chord.root - lowest) % 12) + 12) % 12);
    const steps: Record<string, number> = { r: 0, 5: 7, 8: 12 };
    return [...pattern].slice(0, chord.length).flatMap((step, index) => {
      if (step === '.') return [];
      const rest = /^\.*/.exec(pattern.slice(index + 1, chord.length))![0].length;
      return [
        { at: chord.at + index, length: 1 + rest, pitch: root + steps[step]!, strength: index ? 0.8 : 1 },
      ];
    });
  });

export interface Voice {
  instrument: Instrument;
  volume: number;
  notes: readonly Note[];
}

export const voice = (instrument: Instrument, volume: number, notes: readonly Note[]): Voice => ({
  instrument,
  volume,
  notes,
});

/** Before a tune's first beat there is only what still rings from its end: the seam lies in it. */
const BREATH = 0.11;

/** Into a track that closes to a ring: what rings beyond its end rings into its beginning. */
export function perform(
  voices: readonly Voice[],
  eighth: number,
  seconds: number,
  isTune: boolean,
): Float64Array {
  const track = new Float64Array(Math.round(seconds * RATE));
  const random = dice(7);
  // Nobody plays like a clock.
  const human = () => (isTune ? random() : 0.5);
  for (const { instrument, volume, notes } of voices) {
    const known = new Map<string, Float32Array>();
    for (const { at, length, pitch, strength = 1 } of notes) {
      const key = `${pitch} ${length}`;
      const samples = known.get(key) ?? instrument(hertzOf(pitch), length * eighth);
      known.set(key, samples);
      const loud = volume * strength * (0.92 + 0.16 * human());
      const start = at * eighth + (isTune ? BREATH + human() * 0.01 : 0);
      let to = Math.round(start * RATE) % track.length;
      for (const sample of samples) {
        track[to]! += loud * sample;
        to = to + 1 === track.length ? 0 : to + 1;
      }
    }
  }
  return track;
}
