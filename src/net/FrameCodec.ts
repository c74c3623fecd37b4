import { ByteArray } from '../engine/bytes.ts';
import { messageTypes, parseSchema, type Field, type Schema } from '../engine/schema.ts';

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
export abstract class FrameCodec {
  readonly #typeOf: ReturnType<typeof messageTypes>;

  constructor(
    private readonly ids: IdTable,
    schema: Schema,
  ) {
    this.#typeOf = messageTypes(schema);
  }

  /** What the schema calls a message. */
  protected abstract nameOf(pkg: string, message: string, pkgId: number, id: number): string;

  encode({ pkg, message, session, body }: Frame): Uint8Array {
    const entry = this.ids[pkg];
    const id = entry?.id2s[message];
    const type = id && this.#typeOf(this.nameOf(pkg, message, entry.id, id));
    if (!type) throw new TypeError(`There is no message ${pkg}.${message}`);
    let bytes;
    try {
      bytes = type.encode(body ?? {});
    } catch (error) {
      throw new TypeError(`${pkg}.${message}: ${(error as Error).message}`);
    }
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
    // Longer bodies than the length can tell come as well, and one of them tells 0.
    if (frame.readUnsignedShort() === 0 && bytes.length <= LONGEST_BODY) return undefined;
    const [id1, id2] = [frame.readUnsignedByte(), frame.readUnsignedShort()];
    const session = frame.readUnsignedByte();
    const pkg: string = this.ids[id1];
    const message: string = this.ids[pkg]?.id2s[id2];
    const type = message && this.#typeOf(this.nameOf(pkg, message, id1, id2));
    if (!type) throw new TypeError(`Unknown message ${id1}.${id2}`);
    return { pkg, message, session, body: type.decode(frame.readBytes()) };
  }
}

/** Speaks as the text of a schema says. */
export class ByteArrayMsgByProtobuf extends FrameCodec {
  constructor(ids: IdTable, schemaText: string) {
    super(ids, parseSchema(schemaText));
  }

  protected nameOf(pkg: string, message: string): string {
    return `${pkg}.${message}`;
  }
}

/** Speaks by what the build has read from the schema: the channel needs to bring none. */
export class ByteArrayMsgByCompiledProtobuf extends FrameCodec {
  constructor(ids: IdTable, root: Record<string, Record<string, Field[]>>) {
    const messages = Object.entries(root).flatMap(([pkg, types]) =>
      Object.entries(types).map(([name, fields]) => [`${pkg}.${name}`, fields] as const),
    );
    super(ids, new Map(messages));
  }

  protected nameOf(_pkg: string, _message: string, pkgId: number, id: number): string {
    return `N${pkgId}.C${id}`;
  }
}
