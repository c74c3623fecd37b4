/*
 * Holds the short sounds of the interface and of battle blows as data; nothing is synthesised
 * here. The note texts become voices through melody, without a check for full bars, and render.ts
 * plays their units as hundredths of a second: "D5:14" lasts 0.14 s, plus what the instrument
 * adds. It looks effects up by the keys of SOUND_EFF_TYPE but builds resource names from the keys
 * of blows, so renaming a blow renames its sound. The track is four seconds long and closes to a
 * ring, so a note that runs past its end comes back at the beginning.
 */
import type { SOUND_EFF_TYPE } from '../../../src/data/display/sounds.ts';
import {
  arrow,
  bell,
  drum,
  fiddle,
  flute,
  gong,
  harp,
  horn,
  step,
  strings,
  sweep,
  tabor,
  wood,
  zither,
  type Instrument,
} from './instruments.ts';
import { melody, voice, type Voice } from './score.ts';

/**
 * The voices all count from the same zero, and a leading rest delays one. In sound_beibao the step
 * sounds at 0, while "-:6 A5:5 D6:6" puts the wood at 0.06 s and 0.11 s.
 */
export interface Effect {
  /** Of its loudest 400 ms, in LUFS. */
  level: number;
  /**
   * Their volumes matter only against each other, since render.ts scales the mix to the level. A
   * note that starts later than 20 puts the whole effect into the hall: the last bell of
   * sound_dianjin starts at 6 + 7 + 9 = 22.
   */
  voices: readonly Voice[];
}

/** Times are hundredths of a second. */
const play = (instrument: Instrument, volume: number, notes: string): Voice =>
  voice(instrument, volume, melody(notes, 0));

const effect = (level: number, ...voices: readonly Voice[]): Effect => ({ level, voices });

/**
 * Nearer to zero is louder: COINS lies 6 dB above SOFT, which is about twice the amplitude.
 */
const SOFT = -28;
const COINS = -22;
const GROWTH = -19;
const GREAT = -17;

/** By the names of the client's sounds. */
export const effects: Record<keyof typeof SOUND_EFF_TYPE, Effect> = {
  // Fingers on wood.
  btn_tap: effect(SOFT, play(wood, 1, 'C6:5')),
  btn_tap_error: effect(SOFT + 2, play(wood, 1, 'E5:9 A4:9')),
  sound_beibao: effect(SOFT, play(step, 0.5, 'A4:8'), play(wood, 1, '-:6 A5:5 D6:6')),
  sound_beibaohuanye: effect(SOFT, play(wood, 1, 'A5:4.5 D6:6')),
  sound_view_close: effect(SOFT, play(wood, 1, 'D6:6 G5:6')),
  sound_jiaobu: effect(SOFT - 2, play(step, 1, 'A4:9')),

  // Coins fall.
  sound_dianjin: effect(COINS, play(bell, 1, 'F#6:6 B6:7 A6:9 B6:32'), play(bell, 0.4, '-:13 F#6:40')),

  // What grows is plucked.
  sound_shengji: effect(GROWTH, play(zither, 1, 'D5:9 F#5:9 A5:12 D6:30'), play(bell, 0.1, '-:30 A6:70')),
  sound_shengxing: effect(
    GROWTH,
    play(zither, 1, 'A5:7 B5:7 D6:7 E6:7 F#6:40'),
    play(zither, 0.6, '-:28 D5:1 A5:40'),
    play(bell, 0.2, '-:28 D7:80'),
  ),
  sound_jinjie: effect(
    GROWTH,
    play(zither, 1, 'D5:16 D5:8 A5:8 B5:8 D6:60'),
    play(zither, 0.7, '-:40 D4:2 A4:2 F#5:60'),
    play(horn, 0.2, '-:40 A4:50'),
    play(drum, 0.4, 'G2:16 -:24 G2:40'),
  ),

  // Light.
  sound_chouka: effect(
    GROWTH,
    play(sweep, 0.5, 'A5:30'),
    play(harp, 0.6, '-:12 D5:4 A5:4 E6:4 A6:40'),
    play(bell, 0.5, '-:24 D6:70'),
  ),
  sound_chouka_wuxingka: effect(
    GREAT,
    play(sweep, 0.5, 'A5:50'),
    play(harp, 1, 'D5:6 E5:6 F#5:6 A5:6 B5:6 D6:5 E6:5 F#6:5 A6:5 D7:60'),
    play(bell, 0.5, '-:50 D6:120'),
    play(bell, 0.3, '-:58 A6:110'),
    play(strings, 0.2, '-:30 D5:110'),
    play(strings, 0.2, '-:30 F#5:110'),
    play(horn, 0.2, '-:50 A4:90'),
    play(drum, 0.6, '-:50 G2:40'),
  ),

  // Ta-ta-ta-taa.
  sound_shengli: effect(
    GREAT,
    play(horn, 0.5, 'D5:14 D5:14 D5:14 G5:42 E5:14 G5:14 A5:110'),
    play(horn, 0.35, 'B4:14 B4:14 B4:14 D5:42 C5:14 E5:14 F#5:110'),
    play(horn, 0.3, '-:42 B4:42 -:28 D5:110'),
    play(drum, 0.7, 'G2:14 -:28 G2:42 -:14 G2:14 G2:40'),
    play(tabor, 0.5, 'D4:14 D4:14 D4:14 -:42 D4:7 D4:7 D4:7 D4:7 D4:20'),
    play(gong, 0.16, '-:112 D5:120'),
  ),
  sound_shibai: effect(
    GROWTH,
    play(fiddle, 0.3, 'D5:34 C5:34 A4:34 A#4:17 A4:110'),
    play(strings, 0.14, '-:102 D4:130'),
    play(strings, 0.14, '-:102 F4:130'),
    play(drum, 0.6, 'E2:34 -:68 E2:17 -:17 D2:40'),
  ),
};

/**
 * By the looks of skills. They begin when the attacker starts, and strike when the blow lands. Battles have their tunes
 * in D minor and in G major: blows keep to the notes of both.
 */
export const blows = {
  huikan: effect(
    COINS,
    play(sweep, 0.5, '-:12 D5:18'),
    play(tabor, 1, '-:31 D4:16'),
    play(step, 1.4, '-:31 A4:9'),
  ),
  gong: effect(COINS, play(arrow, 0.9, '-:20 A4:22'), play(tabor, 0.6, '-:40 E4:14')),
  huoyu: effect(
    COINS,
    play(sweep, 0.9, 'D4:60'),
    play(harp, 0.7, '-:10 D5:8 A5:8 D6:8 A6:20'),
    play(drum, 0.7, '-:62 D3:42'),
    play(step, 1.4, '-:62 A4:9'),
  ),
  bingjian: effect(
    COINS,
    play(bell, 0.25, '-:14 A6:6 E6:6 C6:20'),
    play(drum, 0.6, '-:46 E3:42'),
    play(tabor, 1, '-:46 D4:16'),
    play(bell, 0.5, '-:47 D6:60'),
  ),
  hudun: effect(
    COINS,
    play(bell, 0.5, '-:8 A4:12 D5:60'),
    play(strings, 0.3, '-:4 D4:50'),
    play(harp, 0.5, '-:20 D5:5 A5:40'),
  ),
  zhiyu: effect(
    COINS,
    play(flute, 0.3, '-:8 A5:14 D6:14 E6:40'),
    play(harp, 0.7, '-:8 D5:7 A5:7 D6:7 E6:7 A6:40'),
    play(bell, 0.12, '-:36 D6:70'),
  ),
};
