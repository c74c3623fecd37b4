/*
 * Composes four pieces of music from text: chord names, melodies and rhythm patterns become
 * voices, and tune() strings the parts together into one Tune. For each part it resolves the
 * harmony into chords, calls the part's function with them and the bar count, and shifts the
 * returned notes by the length of the parts before. That running count of eighths is the only
 * state, so parts are listed in playing order. The first voice of each part also goes into the
 * lead, which fixes where a melody has to stand in its list.
 */
import {
  bass,
  bell,
  drum,
  fiddle,
  flute,
  gong,
  harp,
  horn,
  lute,
  shaker,
  strings,
  tabor,
  wood,
  zither,
} from './instruments.ts';
import {
  beats,
  broken,
  chords,
  full,
  melody,
  roots,
  voice,
  type Chord,
  type Note,
  type Voice,
} from './score.ts';

export interface Tune {
  /** Eighths a minute. */
  pace: number;
  /** How much of the hall is heard. */
  hall: number;
  /**
   * Where the last chord of the last part ends, rests included. Divided by pace it gives minutes:
   * 192 eighths at a pace of 184 last about 63 seconds.
   */
  eighths: number;
  /**
   * Notes count their start from the beginning of the whole tune, not of their part.
   */
  voices: readonly Voice[];
  /** What stays in the ear: the first voice of each part. */
  lead: readonly Note[];
}

/**
 * Plays one part. Its notes start from 0 as if the part stood alone, since tune() moves them
 * afterwards. It must return at least one voice, with the tune to remember in first place, because
 * the lead is taken from there.
 */
type Play = (harmony: readonly Chord[], bars: number) => Voice[];

/** Parts follow each other: each has its chords, and what is played over them. */
function tune(pace: number, hall: number, bar: number, parts: readonly (readonly [string, Play])[]): Tune {
  let eighths = 0;
  const voices = parts.map(([harmony, play]) => {
    const list = chords(harmony, bar);
    // The end of the last chord is the length of the part, so the harmony alone decides how long a
    // part is.
    const { at, length } = list.at(-1)!;
    // Kept apart because the next line moves the count on, while the notes of this part still need
    // the old value. If the first part ends at eighth 64, a note at 3 in the second one lands at
    // 67.
    const start = eighths;
    eighths += at + length;
    return play(list, (at + length) / bar).map(one => {
      // Catches a mistyped melody before it sounds over the next part. Only notes that are too
      // long are found: a melody that stops early passes and leaves a gap. The comparison is
      // exact, with no allowance for rounding.
      if (one.notes.some(note => note.at + note.length > at + length))
        throw new Error(`Longer than ${harmony}`);
      return { ...one, notes: one.notes.map(note => ({ ...note, at: note.at + start })) };
    });
  });
  // Until here the voices are still grouped by part, which is what lets flatMap pick the first of
  // each group. Their notes are already shifted, so the lead runs through the whole tune in order.
  return { pace, hall, eighths, voices: voices.flat(), lead: voices.flatMap(([first]) => first!.notes) };
}

// City and map are heard once, then there is silence for a while: their last chord rings out.

/** An evening in the square: a zither tells, a flute answers, both end it together. */
const city = tune(184, 0.3, 8, [
  [
    'D Bm G Asus/A D G Bm/A D',
    harmony => [
      voice(
        zither,
        0.5,
        melody(`
          F#5:3 E5 F#5:2 A5:2 | B5:3 A5 F#5:4 | E5:3 D5 E5:2 B4:2 | A4:2 D5:2 E5:4 |
          F#5:3 E5 F#5:2 A5:2 | B5:2 D6:2 A5:4 | B5 A5 F#5:2 E5:2 A4:2 | D5:6 -:2`),
      ),
      voice(harp, 0.14, broken(harmony, '02343232')),
      voice(bass, 0.2, roots(harmony, 'r...5...')),
    ],
  ],
  [
    'G A F#m Bm G D Em A',
    (harmony, bars) => [
      voice(
        flute,
        0.26,
        melody(`
          A5:.2 B5:2.8 A5 B5:2 D6:2 | A5:6 F#5 E5 | F#5:3 A5 F#5:2 E5:2 | D5:3 E5 F#5:4 |
          A5:.2 B5:2.8 A5 B5:2 D6:2 | D6:2 E6 D6 B5:.2 A5:3.8 | B5:2 A5:2 E5:2 G5:2 | E5:6 -:2`),
      ),
      voice(
        zither,
        0.2,
        melody(`
          -:8 | -:3 E4 A4 C#5 E5:2 | -:8 | -:5 B4 D5 F#5 |
          -:8 | -:4 F#4 A4 D5:2 | -:8 | -:3 E4 A4 B4 C#5 E5`),
      ),
      voice(harp, 0.14, broken(harmony, '02432432')),
      voice(strings, 0.035, full(harmony)),
      voice(bass, 0.2, roots(harmony, 'r..r5...')),
      voice(shaker, 0.2, beats('..x...x.', bars)),
    ],
  ],
  [
    'D F#m G Asus/A Bm G Bm/A',
    (harmony, bars) => [
      voice(
        zither,
        0.46,
        melody(`
          F#5:3 E5 F#5:2 A5:2 | B5:2 A5 B5 A5 F#5:3 | E5:3 D5 E5:2 B4:2 | A4 B4 D5:2 E5:4 |
          F#5:3 E5 F#5:2 A5:2 | B5:2 D6:2 B5:4 | A5 F#5 D5:2 E5 C#5 B4 A4`),
      ),
      voice(
        flute,
        0.12,
        melody(`
          D5:8 | C#5:8 | B4:8 | A4:4 C#5:4 |
          D5:8 | D5:4 B4:4 | D5:4 C#5:4`),
      ),
      voice(harp, 0.14, broken(harmony, '02343232')),
      voice(strings, 0.03, full(harmony)),
      voice(bass, 0.2, roots(harmony, 'r..r5...')),
      voice(shaker, 0.2, beats('..x...x.', bars)),
    ],
  ],
  [
    'D',
    harmony => [
      voice(zither, 0.46, melody('D5:8')),
      voice(flute, 0.12, melody('A4:4 -:4')),
      voice(harp, 0.16, melody('D4 F#4 A4 D5 F#5:2 A5:2')),
      voice(strings, 0.03, melody('D4:5 -:3')),
      voice(strings, 0.03, melody('A4:5 -:3')),
      voice(bass, 0.2, roots(harmony, 'r....')),
    ],
  ],
]);

/** Far from home and in no hurry: a flute over wide chords, in threes. */
const map = tune(174, 0.5, 6, [
  [
    'Em C Em D',
    harmony => [
      voice(bell, 0.06, melody('-:6 | B5:6 | -:6 | A5:6', 6)),
      voice(harp, 0.2, broken(harmony, '023432')),
      voice(strings, 0.05, full(harmony, 'G3')),
    ],
  ],
  [
    'Em C G D Em C Am Em',
    harmony => [
      voice(
        flute,
        0.34,
        melody(
          `E5:3 G5:2 A5 | A5:.2 B5:1.8 A5 G5:3 | B5:3 D6:2 B5 | G5:.2 A5:5.8 |
           E5:3 G5:2 A5 | G5:2 A5 E5:3 | E5:2 D5 E5:2 G5 | E5:5 -`,
          6,
        ),
      ),
      voice(harp, 0.18, broken(harmony, '023432')),
      voice(strings, 0.05, full(harmony, 'G3')),
      voice(bass, 0.2, roots(harmony, 'r.....')),
    ],
  ],
  [
    'C D G Em C G Am D',
    (harmony, bars) => [
      voice(
        zither,
        0.45,
        melody(
          `G5:3 E5:2 G5 | A5:5 B5 | D6:3 B5:2 A5 | B5:6 |
           A5:2 G5 E5:3 | D5:2 E5 G5:3 | A5:2 G5 E5:3 | D5:2 E5 A4:3`,
          6,
        ),
      ),
      voice(harp, 0.15, broken(harmony, '023432')),
      voice(strings, 0.04, full(harmony, 'G3')),
      voice(bass, 0.2, roots(harmony, 'r..5..')),
      voice(wood, 0.35, beats('o..x.o', bars, 'G5')),
    ],
  ],
  [
    'Em Bm C G Am Em C/D',
    (harmony, bars) => [
      voice(
        flute,
        0.34,
        melody(
          `E5:3 G5:2 A5 | A5:.2 B5:1.8 A5 F#5:3 | G5:3 A5:2 G5 | D5:6 |
           E5:3 G5:2 A5 | B5:2 D6 A5:.2 B5:2.8 | A5:2 G5 A5:2 F#5`,
          6,
        ),
      ),
      voice(zither, 0.2, melody('-:6 | -:6 | -:6 | -:2 B4 D5 G5:2', 6)),
      voice(harp, 0.18, broken(harmony, '023432')),
      voice(strings, 0.05, full(harmony, 'G3')),
      voice(bass, 0.2, roots(harmony, 'r..5..')),
      voice(wood, 0.35, beats('o..x.o', bars, 'G5')),
    ],
  ],
  [
    'Em',
    harmony => [
      voice(flute, 0.3, melody('E5:4 -:2', 6)),
      voice(harp, 0.18, melody('E4 G4 B4 E5:3', 6)),
      voice(bass, 0.2, roots(harmony, 'r...')),
    ],
  ],
]);

/**
 * The harmony goes unused, as each drum has a fixed pitch or none. The tabor's text is written out
 * for the whole part, its last bar a fill, and therefore passed as 1 bar: four bars give three
 * times eight signs and eight more, 32 in all. There must be at least one bar, since repeat throws
 * on a negative count.
 */
const drums: Play = (_harmony, bars) => [
  voice(drum, 0.36, beats('X..x..X.', bars, 'G2')),
  voice(tabor, 0.34, beats(`${'..x...x.'.repeat(bars - 1)}x.xxxXXX`, 1, 'A3')),
  voice(shaker, 0.18, beats('oxoxoxox', bars)),
];

/**
 * An accompaniment without a melody of its own. It is spread in after the fiddle or horn, for
 * otherwise the lute would become the lead.
 */
const drive: Play = (harmony, bars) => [
  voice(lute, 0.17, broken(harmony, '00203121', 'A3')),
  voice(bass, 0.24, roots(harmony, 'r.rr.r8.', 'D2')),
  ...drums(harmony, bars),
];

/**
 * Seven bars of eight eighths, left open with a trailing bar line. Whoever uses it adds the eighth
 * bar: D5:6 A4 C5 leads on into the next part, D5:6 -:2 comes to rest.
 */
const charge = `
  D5:3 F5 G5:2 A5:2 | C6:2 A5 G5 G5:.2 A5:3.8 | F5:3 G5 F5:2 D5:2 | E5:3 F5 G5:4 |
  D5:3 F5 G5:2 A5:2 | C6:2 D6 C6 G5:.2 A5:3.8 | G5:2 A5 G5 E5:4 |`;

/** Lute and drums drive on, a fiddle charges; its second song rises above all. */
const battle = tune(280, 0.2, 8, [
  [
    'Dm Dm A# C',
    (harmony, bars) => [
      voice(horn, 0.14, melody('D4:6 -:2 | F4:6 -:2 | F4:4 D4:4 | G4:2 G4:2 A4:4')),
      ...drive(harmony, bars),
    ],
  ],
  [
    'Dm Dm A# C Dm F C Dm',
    (harmony, bars) => [voice(fiddle, 0.16, melody(`${charge} D5:6 A4 C5`)), ...drive(harmony, bars)],
  ],
  [
    'A# C Am Dm A# C Gm A',
    (harmony, bars) => [
      voice(
        fiddle,
        0.16,
        melody(`
          F5:4 G5:2 F5:2 | G5:4 A5:2 G5:2 | A5:4 C6:2 A5:2 | C6:.2 D6:5.8 C6 A5 |
          D6:3 C6 A#5:2 F5:2 | G5:3 A5 G5:2 E5:2 | G5:3 A5 A#5:2 G5:2 | A5:4 E5:2 C#5:2`),
      ),
      voice(strings, 0.045, full(harmony)),
      ...drive(harmony, bars),
    ],
  ],
  [
    'Dm Dm Dm A',
    (harmony, bars) => [
      voice(horn, 0.16, melody('D4:2 -:4 F4:2 | G4:2 F4:2 D4:4 | D4:2 -:4 F4:2 | G4:2 A4:6')),
      ...drums(harmony, bars),
    ],
  ],
  [
    'Dm Dm A# C Dm F C Dm',
    (harmony, bars) => [
      voice(fiddle, 0.16, melody(`${charge} D5:6 -:2`)),
      voice(horn, 0.1, melody('A4:8 | F4:8 | F4:8 | G4:8 | A4:8 | A4:8 | G4:8 | A4:6 -:2')),
      ...drive(harmony, bars),
    ],
  ],
]);

/**
 * Comes after the melody too, so that the harp is not taken for the lead. The harp has dots on the
 * first and fifth sign, just where the bass has r and 5, so the two take turns.
 */
const feast: Play = (harmony, bars) => [
  voice(harp, 0.2, broken(harmony, '.232.242')),
  voice(bass, 0.26, roots(harmony, 'r...5...')),
  voice(drum, 0.3, beats('X..x.xX.', bars, 'B2')),
  voice(tabor, 0.4, beats('..xo..xo', bars, 'D4')),
  voice(wood, 0.28, beats('xooxooxo', bars, 'D6')),
];

/**
 * Eight whole bars, so nothing has to be added. Pairs such as G5:1.5 A5:.5 fill two eighths
 * together; changing one length means changing the other, or the bar no longer adds up to 8.
 */
const march = `
  G5:1.5 A5:.5 G5 E5 D5:4 | E5:1.5 G5:.5 A5 G5 E5:4 | D5:1.5 E5:.5 G5 A5 B5:2 D6:2 | A5:6 -:2 |
  B5:1.5 D6:.5 B5 A5 G5:4 | A5:1.5 B5:.5 A5 G5 E5:4 | G5 E5 G5 A5 B5 A5 F#5 A5 | G5:6 -:2`;

/** Flags and horns on the day of the tournament; between the marches somebody juggles. */
const contests = tune(232, 0.28, 8, [
  [
    'G C G D',
    (harmony, bars) => [
      voice(horn, 0.2, melody('D5:2 D5 E5 G5:4 | A5:3 G5 E5:4 | D5 E5 G5 A5 B5:2 A5:2 | A5:6 -:2')),
      voice(horn, 0.12, melody('B4:2 B4 C5 D5:4 | E5:3 E5 C5:4 | B4 B4 D5 D5 G5:2 F#5:2 | F#5:6 -:2')),
      voice(gong, 0.14, melody('G4:8')),
      ...feast(harmony, bars),
    ],
  ],
  [
    'G C G D G Em C/D G',
    (harmony, bars) => [
      voice(lute, 0.5, melody(march)),
      voice(horn, 0.07, melody('B4:8 | C5:8 | B4:8 | A4:6 -:2 | B4:8 | B4:8 | C5:4 A4:4 | B4:6 -:2')),
      ...feast(harmony, bars),
    ],
  ],
  [
    'Em Bm C G Am D C D',
    (harmony, bars) => [
      voice(
        flute,
        0.28,
        melody(`
          E5 G5 B5:2 A5 G5 E5:2 | D5 F#5 B5:2 A5 F#5 D5:2 | E5 G5 A5:2 G5 E5 C5:2 | D5:3 E5 G5:4 |
          A5:3 G5 A5:2 C6:2 | B5:2 A5:2 F#5:4 | G5 A5 G5:2 E5:4 | D5 E5 F#5:2 A5:4`),
      ),
      voice(harp, 0.26, broken(harmony, '03230323')),
      voice(strings, 0.04, full(harmony)),
      voice(wood, 0.4, beats('x.oxx.o.', bars, 'D6')),
    ],
  ],
  [
    'G C G D G Em C/D G',
    (harmony, bars) => [
      voice(horn, 0.17, melody(march)),
      voice(lute, 0.3, melody(march)),
      voice(gong, 0.12, melody('G4:8')),
      ...feast(harmony, bars),
    ],
  ],
]);

/**
 * All four are composed as soon as this module is loaded, so a melody that is too long for its
 * chords already fails on import.
 */
export const tunes = { city, map, battle, contests };
