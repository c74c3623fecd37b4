import { readFileSync } from 'node:fs';
import protobuf from 'protobufjs';
import { findFiles } from '../files.ts';

export interface Message {
  name: string;
  id: number | undefined;
  fields: protobuf.Field[];
}

export interface Package {
  name: string;
  /** None: only records that others embed. */
  id: number | undefined;
  messages: Message[];
  text: string;
}

/** Ids stand behind the opening brace of a message: `message Login { // 2`. */
const idComments = /message (\w+) \{ \/\/ (\d+)/g;

export interface Ids {
  packages: Record<string, number>;
  /** Of messages whose real ids are not known. */
  madeUp: Record<string, Record<string, number>>;
}

export function readSchema(folder: string): Package[] {
  const json = (name: string) => JSON.parse(readFileSync(`${folder}/${name}.json`, 'utf8'));
  const files = findFiles(folder, '.proto').map(file => ({ file, text: readFileSync(file, 'utf8') }));
  return parseSchema(files, { packages: json('packages'), madeUp: json('made-up-ids') });
}

/** Refuses what would break a feature without a word. Errors name package, message and field. */
export function parseSchema(files: readonly { file: string; text: string }[], ids: Ids): Package[] {
  const root = new protobuf.Root();
  for (const { file, text } of files) {
    try {
      protobuf.parse(text, root, { keepCase: true });
    } catch (error) {
      throw new Error(`${file}: ${(error as Error).message}`);
    }
  }
  const packages = files.map(({ file, text }) => {
    const name = file.split('/').pop()!.replace('.proto', '');
    const group = root.get(name);
    if (!(group instanceof protobuf.Type)) throw new Error(`${file} should hold the message ${name}`);
    const known = new Map([...text.matchAll(idComments)].map(([, message, id]) => [message!, Number(id)]));
    const madeUp = new Map(Object.entries(ids.madeUp[name] ?? {}));
    const messages = group.nestedArray
      .filter((nested): nested is protobuf.Type => nested instanceof protobuf.Type)
      .map(type => ({
        name: type.name,
        id: known.get(type.name) ?? madeUp.get(type.name),
        fields: type.fieldsArray,
      }));
    const highest = Math.max(0, ...known.values());
    for (const [message, id] of madeUp) {
      const where = `made-up-ids.json: ${name}.${message}`;
      if (!group.get(message)) throw new Error(`${where} does not exist`);
      if (known.has(message)) throw new Error(`${where} has an id of its own`);
      if (id <= highest) throw new Error(`${where} should lie above the known ids, from ${highest + 1}`);
    }
    return { name, id: ids.packages[name], messages, text };
  });
  for (const pkg of packages) checkIds(pkg);
  resolveTypes(root);
  return packages;
}

function checkIds({ name, id, messages }: Package): void {
  if (id === undefined) return;
  const seen = new Map<number, string>();
  for (const message of messages) {
    const where = `${name}.${message.name}`;
    if (message.id === undefined) throw new Error(`${where} has no id`);
    const other = seen.get(message.id);
    if (other) throw new Error(`${where} and ${name}.${other} have the same id ${message.id}`);
    seen.set(message.id, message.name);
  }
}

function resolveTypes(root: protobuf.Root): void {
  for (const type of root.nestedArray.flatMap(group => (group as protobuf.Type).nestedArray)) {
    for (const field of (type as protobuf.Type).fieldsArray) {
      try {
        field.resolve();
      } catch {
        throw new Error(`${type.fullName.slice(1)}.${field.name} has the unknown type ${field.type}`);
      }
    }
  }
}

const scalars: Record<string, string> = { string: 'string', bool: 'boolean', bytes: 'Uint8Array' };

function typeOf({ resolvedType, type }: protobuf.Field): string {
  return resolvedType ? resolvedType.fullName.slice(1) : (scalars[type] ?? 'number');
}

/** Types of all messages, requests with their replies, and pushes. */
export function typesOf(packages: readonly Package[]): string {
  const lines = ['// Made from schema/: do not edit.', ''];
  for (const { name, messages } of packages) {
    lines.push(`export declare namespace ${name} {`);
    for (const message of messages) {
      lines.push(`  interface ${message.name} {`);
      for (const field of message.fields) {
        lines.push(
          `    ${field.name}${field.repeated ? '' : '?'}: ${typeOf(field)}${field.repeated ? '[]' : ''};`,
        );
      }
      lines.push('  }');
    }
    lines.push('}', '');
  }
  lines.push(
    '/** What is sent: everything may be left out. */',
    'export type Body<T> = T extends readonly (infer Item)[]',
    '  ? readonly Body<Item>[]',
    '  : T extends object',
    '    ? { readonly [Name in keyof T]?: Body<T[Name]> }',
    '    : T;',
    '',
    'export interface Requests {',
  );
  const numbered = packages.filter(({ id }) => id !== undefined);
  for (const { name, messages } of numbered) {
    const names = new Set(messages.map(message => message.name));
    const requests = messages.filter(message => names.has(`${message.name}R`));
    lines.push(`  ${name}: {`);
    for (const request of requests) {
      lines.push(
        `    ${request.name}: { body: Body<${name}.${request.name}>; reply: ${name}.${request.name}R };`,
      );
    }
    lines.push('  };');
  }
  lines.push('}', '', 'export interface Pushes {');
  for (const { name, messages } of numbered) {
    for (const message of messages) lines.push(`  '${name}.${message.name}': ${name}.${message.name};`);
  }
  lines.push('}', '');
  return lines.join('\n');
}

/** The id table, both ways, as the client looks it up. */
export function idTable(packages: readonly Package[]): Record<string, unknown> {
  const table: Record<string, unknown> = {};
  for (const { name, id, messages } of packages) {
    if (id === undefined) continue;
    const id2s: Record<string, string | number> = {};
    for (const message of messages) {
      id2s[message.id!] = message.name;
      id2s[message.name] = message.id!;
    }
    table[id] = name;
    table[name] = { id, id2s };
  }
  return table;
}

export const schemaText = (packages: readonly Package[]): string =>
  ['syntax = "proto2";', ...packages.map(({ text }) => text.replace(/^syntax.*$/m, '').trim())].join('\n');
