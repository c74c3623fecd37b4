import { ByteArray } from '../engine/bytes.ts';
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
    const frame = new ByteArray();
    frame.writeShort(bytes.length + 4);
    frame.writeByte(entry.id);
    frame.writeShort(id);
    frame.writeByte(session);
    frame.writeBytes(bytes);
    return frame.bytes;
  }

  /** Nothing for a frame of length 0: the server says so that it failed. */
  decode(bytes: Uint8Array): Frame | undefined {
    const frame = new ByteArray(bytes);
    if (frame.readUnsignedShort() === 0) return undefined;
    const [id1, id2] = [frame.readUnsignedByte(), frame.readUnsignedShort()];
    const session = frame.readUnsignedByte();
    const pkg: string = this.ids[id1];
    const message: string = this.ids[pkg]?.id2s[id2];
    if (!message) throw new TypeError(`Unknown message ${id1}.${id2}`);
    return { pkg, message, session, body: this.#schema.decode(`${pkg}.${message}`, frame.readBytes()) };
  }
}
