/** Reads and writes at one position; numbers are big-endian. */
export class ByteArray {
  position = 0;
  #data: Uint8Array;
  #length: number;

  constructor(data: Uint8Array = new Uint8Array()) {
    this.#data = data;
    this.#length = data.length;
  }

  get length(): number {
    return this.#length;
  }

  get bytesAvailable(): number {
    return this.#length - this.position;
  }

  /** The content, without a copy. */
  get bytes(): Uint8Array {
    return this.#data.subarray(0, this.#length);
  }

  clear(): void {
    this.position = 0;
    this.#length = 0;
  }

  readUnsignedByte(): number {
    return this.#read(1)[0]!;
  }

  readUnsignedShort(): number {
    const [high, low] = this.#read(2);
    return high! * 256 + low!;
  }

  readBytes(length = this.bytesAvailable): Uint8Array {
    return this.#read(length);
  }

  writeByte(value: number): void {
    this.writeBytes([value & 255]);
  }

  writeShort(value: number): void {
    this.writeBytes([(value >> 8) & 255, value & 255]);
  }

  writeBytes(bytes: ArrayLike<number>): void {
    const end = this.position + bytes.length;
    if (end > this.#data.length) {
      const grown = new Uint8Array(Math.max(end, this.#data.length * 2, 64));
      grown.set(this.bytes);
      this.#data = grown;
    }
    this.#data.set(bytes, this.position);
    this.position = end;
    this.#length = Math.max(this.#length, end);
  }

  #read(length: number): Uint8Array {
    if (length > this.bytesAvailable)
      throw new RangeError(`${length} bytes wanted, ${this.bytesAvailable} left`);
    this.position += length;
    return this.#data.subarray(this.position - length, this.position);
  }
}
