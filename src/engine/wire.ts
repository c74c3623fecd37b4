// Binary messages as the servers speak them: field by field, a tag and a value.

/** One kind of value on the wire. */
export interface WireType {
  /** 0: a number of as many bytes as it needs, 1: eight bytes, 2: a length and so many bytes. */
  readonly wire: 0 | 1 | 2;
  accepts(value: unknown): boolean;
  write(out: Writer, value: any): void;
  read(from: Reader): any;
}

export interface MessageType extends WireType {
  encode(body: object): Uint8Array;
  decode(bytes: Uint8Array): Record<string, any>;
}

const HALF = 2 ** 32;
const float = new DataView(new ArrayBuffer(8));
const encoder = new TextEncoder();
const decoder = new TextDecoder();

export class Writer {
  readonly bytes: number[] = [];

  /** Negative numbers fill all 64 bits. */
  number(value: number): void {
    let low = value >>> 0;
    let high = Math.floor(value / HALF) >>> 0;
    while (high || low > 127) {
      this.bytes.push((low & 127) | 128);
      low = ((low >>> 7) | (high << 25)) >>> 0;
      high >>>= 7;
    }
    this.bytes.push(low);
  }

  block(bytes: ArrayLike<number>): void {
    this.number(bytes.length);
    for (let i = 0; i < bytes.length; i++) this.bytes.push(bytes[i]!);
  }

  /** Nothing for what is absent. The error never repeats the value: it may be a secret. */
  put(tag: number, type: WireType, value: unknown, name: string): void {
    if (value === undefined || value === null) return;
    if (!type.accepts(value)) throw new TypeError(`${name} has a value that does not fit`);
    this.number(tag);
    type.write(this, value);
  }

  each(tag: number, type: WireType, values: unknown, name: string): void {
    if (values === undefined || values === null) return;
    if (!Array.isArray(values)) throw new TypeError(`${name} is no list`);
    for (const value of values) this.put(tag, type, value, name);
  }
}

export class Reader {
  #at = 0;
  #end: number;
  /** The upper half of the last number. */
  #high = 0;

  constructor(private readonly bytes: Uint8Array) {
    this.#end = bytes.length;
  }

  /** The next field; 0 behind the last one. */
  tag(): number {
    return this.#at < this.#end ? this.uint32() : 0;
  }

  uint32(): number {
    let low = 0;
    this.#high = 0;
    for (let shift = 0; shift < 70; shift += 7) {
      if (this.#at >= this.#end) break;
      const byte = this.bytes[this.#at++]!;
      const bits = byte & 127;
      if (shift < 32) low |= bits << shift;
      if (shift > 25) this.#high |= shift < 32 ? bits >>> (32 - shift) : bits << (shift - 32);
      if (byte < 128) return low >>> 0;
    }
    throw new RangeError('A number does not end');
  }

  int64(): number {
    const low = this.uint32();
    return this.#high * HALF + low;
  }

  uint64(): number {
    const low = this.uint32();
    return (this.#high >>> 0) * HALF + low;
  }

  double(): number {
    this.take(8).forEach((byte, index) => float.setUint8(index, byte));
    return float.getFloat64(0, true);
  }

  take(length: number): Uint8Array {
    if (length > this.#end - this.#at)
      throw new RangeError(`${length} bytes wanted, ${this.#end - this.#at} left`);
    this.#at += length;
    return this.bytes.subarray(this.#at - length, this.#at);
  }

  /** Reads a block that holds further fields or numbers. */
  within<T>(read: () => T): T {
    const end = this.#end;
    const length = this.uint32();
    if (length > end - this.#at) throw new RangeError(`${length} bytes wanted, ${end - this.#at} left`);
    this.#end = this.#at + length;
    const value = read();
    this.#end = end;
    return value;
  }

  /** Numbers of a list may come in one block. */
  packed(type: WireType, values: unknown[]): void {
    this.within(() => {
      while (this.#at < this.#end) values.push(type.read(this));
    });
  }

  /** Passes over a field that nobody knows. */
  skip(tag: number): void {
    const wire = tag & 7;
    if (wire === 0) this.uint32();
    else if (wire === 1) this.take(8);
    else if (wire === 2) this.take(this.uint32());
    else if (wire === 5) this.take(4);
    else throw new RangeError(`Unknown kind of field: ${wire}`);
  }
}

const whole = (lowest: number, highest: number) => (value: unknown) =>
  Number.isInteger(value) && (value as number) >= lowest && (value as number) <= highest;

const number = (accepts: WireType['accepts'], read: WireType['read']): WireType => ({
  wire: 0,
  accepts,
  write: (out, value) => out.number(value),
  read,
});

/** Larger numbers than 2^53 would arrive as others: ids and times stay far below. */
const { MAX_SAFE_INTEGER: MOST } = Number;

export const scalars = {
  bool: number(
    value => typeof value === 'boolean',
    from => from.uint32() !== 0,
  ),
  int32: number(whole(-HALF / 2, HALF / 2 - 1), from => from.uint32() | 0),
  uint32: number(whole(0, HALF - 1), from => from.uint32()),
  int64: number(whole(-MOST, MOST), from => from.int64()),
  uint64: number(whole(0, MOST), from => from.uint64()),
  double: {
    wire: 1,
    accepts: value => typeof value === 'number',
    write(out, value) {
      float.setFloat64(0, value, true);
      for (let i = 0; i < 8; i++) out.bytes.push(float.getUint8(i));
    },
    read: from => from.double(),
  },
  string: {
    wire: 2,
    accepts: value => typeof value === 'string',
    write: (out, value) => out.block(encoder.encode(value)),
    read: from => decoder.decode(from.take(from.uint32())),
  },
} satisfies Record<string, WireType>;

export function message(
  write: (out: Writer, body: any) => void,
  read: (from: Reader) => Record<string, any>,
): MessageType {
  const encode = (body: object) => {
    const out = new Writer();
    write(out, body);
    return Uint8Array.from(out.bytes);
  };
  return {
    wire: 2,
    accepts: value => typeof value === 'object',
    write: (out, body) => out.block(encode(body)),
    read: from => from.within(() => read(from)),
    encode,
    decode: bytes => read(new Reader(bytes)),
  };
}
