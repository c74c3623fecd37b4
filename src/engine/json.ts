import { guard } from './guard.ts';

/**
 * For tables: their texts must be JSON. A list passes unchanged; nothing, "", 0 and false are an empty list.
 * What devices, servers and players wrote is read by `readJson` and its like.
 */
export function parseJson<T = any>(value: unknown, reviver?: (key: string, value: unknown) => unknown): T {
  if (Array.isArray(value)) return value as T;
  if (!value) return [] as T;
  const text = String(value);
  try {
    return JSON.parse(text.trim() || text, reviver);
  } catch {
    // Never what it was: errors are reported, and a text may hold a secret.
    throw new Error(`Json解析失败：${text.length}字`);
  }
}

/** Servers write an empty list as an empty object, and some write null for what others leave out of a record. */
function plainly(this: unknown, key: string, value: unknown): unknown {
  // In a list it keeps its place.
  if (value === null && !Array.isArray(this)) return undefined;
  return key && value && typeof value === 'object' && !Object.keys(value).length ? [] : value;
}

/**
 * What devices, servers and players wrote, by the rules for tables, but never a reason to stop: what can't be read
 * is the fallback. It may be private, so no message repeats it.
 */
export function readJson<T = any>(value: unknown, fallback: T = [] as T): T {
  if (typeof value === 'object' && value) return value as T;
  try {
    return parseJson(value, plainly) ?? fallback;
  } catch {
    console.warn(`Unreadable JSON of ${String(value).length} characters`);
    return fallback;
  }
}

/** The same where a list belongs; entries that don't fit are left out. */
export function readList<T = any>(value: unknown, fits: (entry: any) => unknown = () => true): T[] {
  const list = readJson(value);
  return Array.isArray(list) ? list.filter(entry => fits(entry)) : [];
}

/** The same where values stand under names. */
export function readRecord<T = any>(value: unknown): Record<string, T> {
  const record = readJson(value);
  return typeof record === 'object' && !Array.isArray(record) ? record : {};
}

/** Reads entry by entry: one that throws is reported and left out. */
export function readEach<From, To>(entries: readonly From[] | undefined, read: (entry: From) => To): To[] {
  const all: To[] = [];
  for (const entry of entries ?? []) guard(() => void all.push(read(entry)));
  return all;
}

/** Replaces each "%s" in order; what has no value stays. */
export function format(text: string, values: readonly unknown[]): string {
  let index = 0;
  return text.replace(/%s/g, mark => (index < values.length ? String(values[index++]) : mark));
}
