import protobuf from 'protobufjs';

/** Message types made from the text of a schema at run time, by "package.Message". */
export class SchemaDecoder {
  readonly #root: protobuf.Root;
  readonly #types = new Map<string, protobuf.Type>();

  constructor(text: string) {
    // 64-bit numbers come as numbers: ids and times stay far below 2^53.
    protobuf.util.Long = null as never;
    protobuf.configure();
    this.#root = protobuf.parse(text, { keepCase: true }).root;
    this.#root.resolveAll();
  }

  decode(name: string, bytes: Uint8Array): Record<string, unknown> {
    const type = this.#type(name);
    return plain(type, type.decode(bytes) as unknown as Record<string, unknown>);
  }

  /** Skips fields that the schema does not declare; refuses wrong values. */
  encode(name: string, body: object): Uint8Array {
    const type = this.#type(name);
    const problem = type.verify(body);
    if (problem) throw new TypeError(`${name}: ${problem}`);
    return type.encode(body).finish();
  }

  has(name: string): boolean {
    return Boolean(this.#find(name));
  }

  #type(name: string): protobuf.Type {
    const type = this.#find(name);
    if (!type) throw new TypeError(`The schema has no message ${name}`);
    return type;
  }

  #find(name: string): protobuf.Type | undefined {
    let type = this.#types.get(name);
    if (!type) {
      const found = this.#root.lookup(name, [protobuf.Type]);
      if (found?.fullName !== `.${name}`) return undefined;
      this.#types.set(name, (type = found as protobuf.Type));
    }
    return type;
  }
}

// Absent fields stay absent, unless the schema declares a default; absent lists are empty.
function plain(type: protobuf.Type, message: Record<string, unknown>): Record<string, unknown> {
  const record: Record<string, unknown> = {};
  for (const field of type.fieldsArray) {
    const { name, repeated, resolvedType } = field;
    const value = Object.hasOwn(message, name) ? message[name] : undefined;
    const convert = (one: unknown) =>
      resolvedType instanceof protobuf.Type ? plain(resolvedType, one as Record<string, unknown>) : one;
    if (repeated) record[name] = ((value as unknown[]) ?? []).map(convert);
    else if (value !== undefined && value !== null) record[name] = convert(value);
    else if (field.options && 'default' in field.options) record[name] = field.defaultValue;
  }
  return record;
}
