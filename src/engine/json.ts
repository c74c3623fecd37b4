/**
 * The client's one way to read JSON: tables and messages keep many values as text, and some arrive parsed.
 * A list passes unchanged; nothing, "", 0 and false are an empty list.
 */
export function parseJson<T = any>(value: unknown, reviver?: (key: string, value: unknown) => unknown): T {
  if (Array.isArray(value)) return value as T;
  if (!value) return [] as T;
  const text = String(value);
  try {
    return JSON.parse(text.trim() || text, reviver);
  } catch {
    throw new Error(`Json解析失败：${text}`);
  }
}

/** Replaces each "%s" in order; what has no value stays. */
export function format(text: string, values: readonly unknown[]): string {
  let index = 0;
  return text.replace(/%s/g, mark => (index < values.length ? String(values[index++]) : mark));
}
