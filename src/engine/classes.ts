/** The registered classes by name; the skin compiler completes this type. */
export interface Classes {}

type Class<T = any> = new (...args: any[]) => T;

const byName = new Map<string, Class>();

/** Tables, skins and pools name classes as text; a release build renames them, so the name is given here. */
export function registerClass<T extends Class>(name: string, type: T): T {
  byName.set(name, type);
  return type;
}

export function classByName<Name extends keyof Classes>(name: Name): Classes[Name];
/** For a name that comes from a table. */
export function classByName<T>(name: string): Class<T>;
export function classByName(name: string): Class {
  const type = byName.get(name);
  if (!type) throw new Error(`No class is registered as "${name}"`);
  return type;
}
