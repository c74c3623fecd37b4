/*
 * Computes the game's sounds and writes them as WAV files. Lists of notes come from run or music,
 * wave mixes them through pluck, and write stores and registers the result. A file that exists is
 * kept, so a changed tune is heard only after the old file is deleted.
 */
import { existsSync, mkdirSync, writeFileSync } from 'node:fs';
import { SOUND_BGM_TYPE, SOUND_EFF_TYPE } from '../../src/data/display/sounds.ts';
import { world } from './world.ts';

const RATE = 22_050;

type Note = readonly [start: number, length: number, pitch: number, volume?: number];

/** A plucked string: a tone and its overtones that die away. */
function pluck(samples: Float32Array, [start, length, pitch, volume = 0.3]: Note): void {
  const from = Math.floor(start * RATE);
  for (let i = 0; i < length * RATE && from + i < samples.length; i++) {
    const time = i / RATE;
    // Falls to e^-4, about 0.02, by the note's end, whatever its length. The rise over 60 samples,
    // under 3 ms, avoids a click at the start.
    const fade = Math.exp((-4 * time) / length) * Math.min(1, i / 60);
    const angle = 2 * Math.PI * pitch * time;
    // Adds, since notes overlap.
    samples[from + i]! +=
      volume * fade * (Math.sin(angle) + 0.4 * Math.sin(2 * angle) + 0.15 * Math.sin(3 * angle));
  }
}

function wave(notes: readonly Note[], seconds: number): Buffer {
  const samples = new Float32Array(seconds * RATE);
  for (const note of notes) pluck(samples, note);
  const file = Buffer.alloc(44 + samples.length * 2);
  file.write('RIFF', 0);
  // The file's length without its first 8 bytes.
  file.writeUInt32LE(36 + samples.length * 2, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(RATE, 24);
  file.writeUInt32LE(RATE * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(samples.length * 2, 40);
  // Without the limits, loud overlapping notes could leave the 16-bit range, and writeInt16LE
  // would throw.
  samples.forEach((sample, index) =>
    file.writeInt16LE(Math.round(Math.max(-1, Math.min(1, sample)) * 32_000), 44 + index * 2),
  );
  return file;
}

/** Five-tone scale: whatever is played sounds well together. */
const tone = (step: number) =>
  220 * 2 ** (([0, 3, 5, 7, 10][((step % 5) + 5) % 5]! + 12 * Math.floor(step / 5)) / 12);

/**
 * Notes last 0.5 seconds. The longest run here starts its last at 0.6 and ends at 1.1, within the
 * 1.2 that makeSounds allows.
 */
const run = (steps: readonly number[], pace: number, volume = 0.25): Note[] =>
  steps.map((step, index) => [index * pace, 0.5, tone(step), volume]);

const effects: Record<string, Note[]> = {
  btn_tap: [[0, 0.12, tone(9), 0.2]],
  btn_tap_error: run([3, 1], 0.1),
  sound_beibao: run([5, 8], 0.05, 0.18),
  sound_beibaohuanye: run([7, 6], 0.04, 0.16),
  sound_chouka: run([5, 7, 8, 10, 12], 0.07),
  sound_chouka_wuxingka: run([5, 8, 10, 13, 15, 18], 0.07),
  sound_dianjin: run([10, 12, 15], 0.06),
  sound_jiaobu: [[0, 0.08, 90, 0.2]],
  sound_jinjie: run([5, 7, 10, 12], 0.09),
  sound_shengji: run([5, 8, 10, 15], 0.08),
  sound_shengli: run([5, 5, 8, 10, 13, 15], 0.12),
  sound_shengxing: run([8, 10, 13, 15], 0.08),
  sound_shibai: run([5, 3, 1, 0], 0.16),
  sound_view_close: run([7, 4], 0.05, 0.16),
};

/**
 * The same seed gives the same tune. Seeds 4 and 7 enter one cycle of ten steps at different
 * places; seed 5 would stay on 5 forever.
 */
function music(seed: number, pace: number): Note[] {
  const notes: Note[] = [];
  let step = seed;
  for (let beat = 0; beat < 48; beat++) {
    step = (step * 7 + 3) % 11;
    if (beat % 4 !== 3) notes.push([beat * pace, pace * 3, tone(5 + step), 0.1]);
    if (beat % 4 === 0) notes.push([beat * pace, pace * 6, tone([0, 3, 2, 4][(beat / 4) % 4]!) / 2, 0.14]);
  }
  return notes;
}

function write(name: string, notes: readonly Note[], seconds: number): void {
  const file = `${world.folder}/sound/${name}.wav`;
  if (!existsSync(file)) {
    mkdirSync(`${world.folder}/sound`, { recursive: true });
    writeFileSync(file, wave(notes, seconds));
  }
  world.resources.push({ name, type: 'sound', url: `sound/${name}.wav` });
}

export function makeSounds(): void {
  for (const [key, name] of Object.entries(SOUND_EFF_TYPE)) write(name, effects[key]!, 1.2);
  // The length is 48 beats times the pace; notes that would ring longer are cut off there.
  write(SOUND_BGM_TYPE.zhu_cheng, music(4, 0.42), 20.16);
  write(SOUND_BGM_TYPE.zhan_dou, music(7, 0.26), 12.48);
}
