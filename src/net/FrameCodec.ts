import { SchemaDecoder } from '../engine/schema.ts';

interface IdTable {
  [key: string]: any;
}

export interface Frame {
  pkg: string;
  message: string;
  /** 0 is a push, anything else the request that is answered. */
  session: number;
  body: any;
}

const HEADER = 6;
const LONGEST_BODY = 65_531;

/** One binary message holds one frame: length, package, message and session ids, and the encoded body. */
export class FrameCodec {
  readonly #schema: SchemaDecoder;

  constructor(
    schemaText: string,
    private readonly ids: IdTable,
  ) {
    this.#schema = new SchemaDecoder(schemaText);
  }

  encode({ pkg, message, session, body }: Frame): Uint8Array {
    const entry = this.ids[pkg];
    const id = entry?.id2s[message];
    if (!id) throw new TypeError(`There is no message ${pkg}.${message}`);
    const bytes = this.#schema.encode(`${pkg}.${message}`, body ?? {});
    if (bytes.length > LONGEST_BODY)
      throw new RangeError(`${pkg}.${message} is too long: ${bytes.length} bytes`);
    const frame = new Uint8Array(HEADER + bytes.length);
    const view = new DataView(frame.buffer);
    view.setUint16(0, bytes.length + 4);
    view.setUint8(2, entry.id);
    view.setUint16(3, id);
    view.setUint8(5, session);
    frame.set(bytes, HEADER);
    return frame;
  }

  /** Nothing for a frame of length 0: the server says so that it failed. */
  decode(bytes: Uint8Array): Frame | undefined {
    const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
    if (view.getUint16(0) === 0) return undefined;
    const pkg: string = this.ids[view.getUint8(2)];
    const message: string = this.ids[pkg]?.id2s[view.getUint16(3)];
    if (!message) throw new TypeError(`Unknown message ${view.getUint8(2)}.${view.getUint16(3)}`);
    return {
      pkg,
      message,
      session: view.getUint8(5),
      body: this.#schema.decode(`${pkg}.${message}`, bytes.subarray(HEADER)),
    };
  }
}
