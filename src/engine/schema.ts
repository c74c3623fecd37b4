/*
 * Turns the text of a proto2 schema into message types that encode and decode plain objects.
 * `parseSchema` makes a flat map from full names to field lists; `messageTypes` wraps that map,
 * builds a type when it is asked for and keeps it. The types of fields are resolved late, when a
 * message is first written or its first tag is read. A schema with an unknown type therefore
 * parses, and throws only at that use.
 */
import { message, scalars, type MessageType, type WireType } from './wire.ts';

export interface Field {
  name: string;
  id: number;
  type: string;
  repeated?: boolean;
  /** What counts where the sender leaves the field out. */
  default?: unknown;
}

/** The fields of each message by its full name, "package.Message". */
export type Schema = Map<string, Field[]>;

const blanks = String.raw`(?:\s|//.*|/\*[^]*?\*/)*`;
/**
 * Sticky, so each match must begin exactly where the last one ended and nothing is passed over
 * unseen. The `\b` after `option` keeps a malformed `optional` field from being skipped as an
 * option. `$` takes the blanks at the end of the text.
 */
const declaration = new RegExp(
  `${blanks}(?:${[
    String.raw`message\s+(?<opened>\w+)\s*\{`,
    String.raw`(?<rule>optional|required|repeated)\s+(?<type>[\w.]+)\s+(?<name>\w+)\s*=\s*(?<id>\d+)\s*(?:\[(?<options>.*?)\]\s*)?;`,
    String.raw`(?<closed>\})`,
    // Nothing about fields.
    String.raw`(?:syntax|import|option|reserved|extensions)\b[^;]*;`,
    ';',
    '$',
  ].join('|')})`,
  'y',
);

export function parseSchema(text: string): Schema {
  const schema: Schema = new Map();
  const scope: string[] = [];
  for (let at = 0; at < text.length; at = declaration.lastIndex) {
    // The expression is shared by all calls, and a parse that threw can leave its position
    // anywhere.
    declaration.lastIndex = at;
    const found = declaration.exec(text);
    const { opened, rule, type, name, id, options, closed } = found?.groups ?? {};
    const fields = schema.get(scope.join('.'));
    // Outside a message there is no field list, so a field or a closing brace there is refused
    // like unreadable text.
    if (!found || ((rule || closed) && !fields)) {
      // Blanks are stepped over first, so the line is that of the refused statement, not of the
      // end of the one before.
      const place = at + new RegExp(blanks).exec(text.slice(at))![0].length;
      throw new SyntaxError(`line ${text.slice(0, place).split('\n').length}`);
    }
    if (opened) {
      scope.push(opened);
      schema.set(scope.join('.'), []);
    } else if (closed) scope.pop();
    else if (rule) {
      const preset = /default\s*=\s*("[^"]*"|[\w.-]+)/.exec(options ?? '')?.[1];
      // `preset` is still text here, so a default of 0 or false is kept too.
      fields!.push({
        name: name!,
        id: Number(id),
        type: type!,
        ...(rule === 'repeated' && { repeated: true }),
        ...(preset && { default: JSON.parse(preset) }),
      });
    }
  }
  if (scope.length) throw new SyntaxError(`${scope.join('.')} does not end`);
  return schema;
}

/** The full name of the message that a field's type means: the nearest one of that name. */
export function findMessage(schema: Schema, scope: string, type: string): string | undefined {
  // Inside bag.ItemsR the type Item is tried as bag.ItemsR.Item, then found as bag.Item. Once
  // every scope is dropped the bare name is left, which is how bag.Item itself is found.
  const outer = scope.split('.');
  while (outer.length && !schema.has([...outer, type].join('.'))) outer.pop();
  const name = [...outer, type].join('.');
  return schema.has(name) ? name : undefined;
}

/** The message types of a schema by their full names; each is made at its first use. */
export function messageTypes(schema: Schema): (name: string) => MessageType | undefined {
  const types = new Map<string, MessageType>();
  const typeOf = (name: string): MessageType | undefined => {
    const fields = schema.get(name);
    // `follow` asks for no field types yet, so the type is stored before a message that holds
    // itself looks it up again.
    if (fields && !types.has(name))
      types.set(
        name,
        follow(fields, type => kindOf(name, type)),
      );
    return types.get(name);
  };
  const kindOf = (scope: string, type: string): WireType => {
    const kind =
      (scalars as Record<string, WireType>)[type] ?? typeOf(findMessage(schema, scope, type) ?? '');
    if (!kind) throw new TypeError(`${scope} has a field of the unknown type ${type}`);
    return kind;
  };
  return typeOf;
}

/** Writes and reads a message field by field, as they were declared. */
function follow(fields: readonly Field[], kindOf: (type: string) => WireType): MessageType {
  // Messages may hold their like: only the first use asks for the types of the fields.
  let known: Map<number, Field & { kind: WireType }> | undefined;
  const byId = () =>
    (known ??= new Map(fields.map(field => [field.id, { ...field, kind: kindOf(field.type) }])));
  return message(
    (out, body) => {
      // Multiplied, not shifted: a large id would turn negative in 32 bits. For num, id 2 and wire
      // type 0 give 16.
      for (const { id, name, repeated, kind } of byId().values())
        out[repeated ? 'each' : 'put'](id * 8 + kind.wire, kind, body[name], name);
    },
    from => {
      const record: Record<string, any> = {};
      // Lists and defaults go in before reading, so a value that arrives replaces the default and
      // a list always exists to push to.
      for (const field of fields) {
        if (field.repeated) record[field.name] = [];
        else if ('default' in field) record[field.name] = field.default;
      }
      for (let tag = from.tag(); tag; tag = from.tag()) {
        const field = byId().get(tag >>> 3);
        // Tag 0x2a is field 5 with wire type 2; ids has wire type 0, so this is its packed form.
        // What fits neither way is skipped. A single field sent twice keeps the last value.
        if (field?.kind.wire === (tag & 7)) {
          const value = field.kind.read(from);
          if (field.repeated) record[field.name].push(value);
          else record[field.name] = value;
        } else if (field?.repeated && (tag & 7) === 2) from.packed(field.kind, record[field.name]);
        else from.skip(tag);
      }
      return record;
    },
  );
}
