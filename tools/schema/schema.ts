import { readFileSync } from 'node:fs';
import { findMessage, parseSchema as readText, type Field, type Schema } from '../../src/engine/schema.ts';
import { scalars } from '../../src/engine/wire.ts';
import { findFiles } from '../files.ts';

export interface Message {
  name: string;
  id: number | undefined;
  fields: Field[];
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
  const schema: Schema = new Map();
  for (const { file, text } of files) {
    try {
      for (const [name, fields] of readText(text)) schema.set(name, fields);
    } catch (error) {
      throw new Error(`${file}: ${(error as Error).message}`);
    }
  }
  const packages = files.map(({ file, text }) => {
    const name = file.split('/').pop()!.replace('.proto', '');
    if (!schema.has(name)) throw new Error(`${file} should hold the message ${name}`);
    const known = new Map([...text.matchAll(idComments)].map(([, message, id]) => [message!, Number(id)]));
    const madeUp = new Map(Object.entries(ids.madeUp[name] ?? {}));
    const messages = [...schema]
      .filter(([full]) => full.startsWith(`${name}.`))
      .map(([full, fields]) => {
        const message = full.slice(name.length + 1);
        return { name: message, id: known.get(message) ?? madeUp.get(message), fields };
      });
    const highest = Math.max(0, ...known.values());
    for (const [message, id] of madeUp) {
      const where = `made-up-ids.json: ${name}.${message}`;
      if (!schema.has(`${name}.${message}`)) throw new Error(`${where} does not exist`);
      if (known.has(message)) throw new Error(`${where} has an id of its own`);
      if (id <= highest) throw new Error(`${where} should lie above the known ids, from ${highest + 1}`);
    }
    return { name, id: ids.packages[name], messages, text };
  });
  for (const pkg of packages) checkIds(pkg);
  for (const [name, fields] of schema) checkFields(schema, name, fields);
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

/** Names the messages in full, wherever a field holds one. */
function checkFields(schema: Schema, message: string, fields: Field[]): void {
  for (const [index, field] of fields.entries()) {
    const where = `${message}.${field.name}`;
    const other = fields.slice(0, index).find(({ id, name }) => id === field.id || name === field.name);
    if (other) throw new Error(`${where} has the number or the name of ${other.name}`);
    if (field.type in scalars) continue;
    const type = findMessage(schema, message, field.type);
    if (!type) throw new Error(`${where} has the unknown type ${field.type}`);
    field.type = type;
  }
}

const typeNames: Record<string, string> = { string: 'string', bool: 'boolean' };
const typeOf = ({ type }: Field): string => typeNames[type] ?? (type in scalars ? 'number' : type);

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
    '/** What is sent: everything may be left out. A message without fields takes none. */',
    'export type Body<T> = T extends readonly (infer Item)[]',
    '  ? readonly Body<Item>[]',
    '  : T extends object',
    '    ? [keyof T] extends [never]',
    '      ? { readonly [name: string]: never }',
    '      : { readonly [Name in keyof T]?: Body<T[Name]> }',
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

/** The same, read already: package 3 is N3, its message 5 is C5. Records that only others hold keep their names. */
export function precompile(packages: readonly Package[]): string {
  const names = new Map(
    packages.flatMap(({ name, id, messages }) =>
      messages.map(message => [
        `${name}.${message.name}`,
        id ? [`N${id}`, `C${message.id}`] : [name, message.name],
      ]),
    ),
  );
  const root: Record<string, Record<string, Field[]>> = {};
  for (const { name, messages } of packages) {
    for (const message of messages) {
      const [group, type] = names.get(`${name}.${message.name}`)!;
      (root[group!] ??= {})[type!] = message.fields.map(field => ({
        ...field,
        type: names.get(field.type)?.join('.') ?? field.type,
      }));
    }
  }
  return [
    '// Made from schema/: do not edit.',
    "import type { Field } from '../engine/schema.ts';",
    '',
    `export const root: Record<string, Record<string, Field[]>> = ${JSON.stringify(root)};`,
    '',
  ].join('\n');
}
