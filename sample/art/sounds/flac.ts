/*
 * Encodes one channel of samples as a FLAC file in memory. The stream header comes first, then the
 * samples go block by block through rounding, prediction and the coding of what the prediction
 * missed. Only the rounding loses anything: prediction works on the rounded integers, so a decoder
 * can repeat it exactly. Bits are packed in the order of the calls, so the order of the writes is
 * the file format. Each frame has its own writer, because its checksums cover the frame from its
 * first byte.
 */
import { RATE } from './instruments.ts';

/** Every browser reads it, and nothing is added at its ends: loops stay loops. */
const BLOCK = 4096;
const ORDER = 12;
/** Of a coefficient. */
const BITS = 14;
/** Decibels between a sound and the noise of its rounding. */
const CLEAN = 44;
/** Splits a full block into 16 pieces with a step of their own. */
const SPLITS = 4;

class Bits {
  #bytes: Uint8Array;
  #length = 0;
  #value = 0;
  #count = 0;
  constructor(size: number) {
    this.#bytes = new Uint8Array(size);
  }
  /** At most 24 bits. */
  put(value: number, bits: number): void {
    // The mask cuts negative numbers to two's complement of the given width. Up to 7 bits may
    // still wait from the last call, and 7 + 24 stay within the 32 bits of a shift.
    this.#value = (this.#value << bits) | (value & ((1 << bits) - 1));
    this.#count += bits;
    while (this.#count >= 8) this.#bytes[this.#length++] = this.#value >>> (this.#count -= 8);
    this.#value &= (1 << this.#count) - 1;
  }
  /** So many zeros, then a one. */
  unary(zeros: number): void {
    for (; zeros >= 16; zeros -= 16) this.put(0, 16);
    this.put(1, zeros + 1);
  }
  fill(): void {
    if (this.#count) this.put(0, 8 - this.#count);
  }
  /**
   * Whole bytes only: bits that still wait are missing here, so fill has to come before the
   * checksum of a frame.
   */
  get bytes(): Uint8Array {
    return this.#bytes.subarray(0, this.#length);
  }
}

/** A remainder over a polynomial, by which decoders find damage. */
function remainder(bytes: Uint8Array, width: 8 | 16, polynomial: number): number {
  const [top, all] = [1 << (width - 1), (1 << width) - 1];
  let rest = 0;
  for (const byte of bytes) {
    rest ^= byte << (width - 8);
    for (let bit = 0; bit < 8; bit++) rest = (rest & top ? (rest << 1) ^ polynomial : rest << 1) & all;
  }
  return rest;
}

/** How each sample follows best from those before it, after Levinson and Durbin. */
function predictor(block: Int32Array, order: number): { shift: number; factors: number[] } {
  const seen = Float64Array.from(block, (x, i) => x * Math.sin((Math.PI * (i + 0.5)) / block.length));
  const likeness = Array.from({ length: order + 1 }, (_, lag) => {
    let sum = 0;
    for (let i = lag; i < seen.length; i++) sum += seen[i]! * seen[i - lag]!;
    return sum;
  });
  // The small extra keeps the division below from meeting zero when a block is all but silent.
  let error = likeness[0]! * (1 + 1e-9) + 1e-9;
  let factors: number[] = [];
  for (let i = 0; i < order; i++) {
    const rest = likeness[i + 1]! - factors.reduce((sum, factor, j) => sum + factor * likeness[i - j]!, 0);
    const last = rest / error;
    factors = [...factors.map((factor, j) => factor - last * factors[i - 1 - j]!), last];
    error *= 1 - last * last;
  }
  const largest = Math.max(...factors.map(Math.abs), 1e-3);
  // The largest factor decides how many binary places fit into 14 signed bits: for 1.9 the shift
  // is 12, and 1.9 * 4096 rounds to 7782, below the limit of 8191.
  const shift = Math.max(0, Math.min(15, BITS - 2 - Math.floor(Math.log2(largest))));
  const limit = 2 ** (BITS - 1) - 1;
  return { shift, factors: factors.map(f => Math.max(-limit, Math.min(limit, Math.round(f * 2 ** shift)))) };
}

/** What the prediction misses, in numbers that are short when it is good. */
function writeRest(out: Bits, rest: Int32Array, order: number): void {
  const splits = rest.length === BLOCK ? SPLITS : 0;
  const size = rest.length >> splits;
  out.put(splits, 6);
  for (let piece = 0; piece < 1 << splits; piece++) {
    // The first piece lacks the samples that were written out plainly: with 16 pieces of 256 and
    // an order of 12 it holds 244 numbers.
    const numbers = rest.subarray(piece ? piece * size : order, (piece + 1) * size);
    const mean = numbers.reduce((sum, x) => sum + Math.abs(x) * 2, 0) / numbers.length;
    // At most 14, as 15 is an escape code in this format.
    const short = Math.max(0, Math.min(14, Math.round(Math.log2(mean * 0.72 + 1e-9))));
    out.put(short, 4);
    for (const number of numbers) {
      // Signs are folded in, so that 0, -1, 1, -2 become 0, 1, 2, 3. With a short of 3, -11
      // becomes 21: two zeros and a one, then the low bits 101.
      const folded = number < 0 ? -2 * number - 1 : 2 * number;
      out.unary(folded >>> short);
      out.put(folded, short);
    }
  }
}

function writeBlock(out: Bits, block: Int32Array, dropped: number): void {
  const bits = 16 - dropped;
  const order = Math.min(ORDER, block.length - 1);
  // A block of one sample has order 0 and takes this way too: a single value stands for the whole
  // block.
  const isSilent = !order || block.every(x => x === block[0]);
  out.put(isSilent ? 0 : 32 + order - 1, 7);
  out.put(dropped ? 1 : 0, 1);
  if (dropped) out.unary(dropped - 1);
  if (isSilent) return out.put(block[0]!, bits);
  const { shift, factors } = predictor(block, order);
  for (let i = 0; i < order; i++) out.put(block[i]!, bits);
  out.put(BITS - 1, 4);
  out.put(shift, 5);
  for (const factor of factors) out.put(factor, BITS);
  const rest = block.map((x, i) => {
    if (i < order) return 0;
    let sum = 0;
    for (let j = 0; j < order; j++) sum += factors[j]! * block[i - 1 - j]!;
    // The floor matches the arithmetic shift of a decoder, for negative sums as well. Other
    // rounding here would make the decoded samples drift.
    return x - Math.floor(sum / 2 ** shift);
  });
  writeRest(out, rest, order);
}

/** Rounds as roughly as the loudness allows, and moves the noise below the music, where nobody hears it. */
function round(samples: Float64Array, block: Int32Array, from: number): number {
  const part = samples.subarray(from, from + block.length);
  const level = 32_768 * Math.sqrt(part.reduce((sum, x) => sum + x * x, 0) / part.length);
  // A level of 1000 gives 11.76 - 7.31 = 4.45, so 4 bits are dropped and the step is 16. For
  // silence the logarithm is minus infinity, and nothing is dropped.
  const dropped = Math.max(0, Math.min(8, Math.floor(Math.log2(level * Math.sqrt(12)) - CLEAN / 6.02)));
  const step = 2 ** dropped;
  const limit = Math.floor(32_767 / step);
  let [last, before] = [0, 0];
  block.forEach((_, i) => {
    // The errors of the last two samples are fed back, which weakens the noise at high pitches and
    // strengthens it at low ones.
    const wanted = (part[i]! * 32_768) / step + 1.6 * last + 0.64 * before;
    block[i] = Math.max(-limit, Math.min(limit, Math.round(wanted)));
    [before, last] = [last, block[i]! - wanted];
  });
  return dropped;
}

/** One channel of samples between -1 and 1. */
export function flac(samples: Float64Array): Uint8Array {
  const head = new Bits(64);
  for (const letter of 'fLaC') head.put(letter.charCodeAt(0), 8);
  for (const [value, bits] of [
    [0x80, 8],
    [34, 24],
    [BLOCK, 16],
    [BLOCK, 16],
    [0, 24],
    [0, 24],
  ] as const)
    head.put(value, bits);
  head.put(RATE, 20);
  head.put(0, 3);
  head.put(15, 5);
  head.put(0, 12);
  // With the 12 zero bits before it this is the 36-bit sample count, so a sound must stay below 2
  // ** 24 samples.
  head.put(samples.length, 24);
  for (let i = 0; i < 16; i++) head.put(0, 8);
  const frames: Uint8Array[] = [head.bytes];
  for (let from = 0; from < samples.length; from += BLOCK) {
    const block = new Int32Array(Math.min(BLOCK, samples.length - from));
    const dropped = round(samples, block, from);
    const out = new Bits(BLOCK * 4);
    const isFull = block.length === BLOCK;
    out.put(0xfff8, 16);
    // The low digit 6 names the rate of 22,050 Hz, so it has to change together with RATE.
    out.put(isFull ? 0xc6 : 0x76, 8);
    out.put(0x08, 8);
    const number = from / BLOCK;
    if (number < 128) out.put(number, 8);
    else {
      // Numbers from 128 on are written like UTF-8: 200 becomes 0xc3 0x88. Two bytes reach up to
      // 2047.
      out.put(0xc0 | (number >> 6), 8);
      out.put(0x80 | (number & 63), 8);
    }
    if (!isFull) out.put(block.length - 1, 16);
    out.put(remainder(out.bytes, 8, 0x07), 8);
    writeBlock(out, block, dropped);
    out.fill();
    out.put(remainder(out.bytes, 16, 0x8005), 16);
    frames.push(out.bytes);
  }
  return Buffer.concat(frames);
}
