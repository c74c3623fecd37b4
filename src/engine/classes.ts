type Class<T = any> = new (...args: any[]) => T;

const byName = new Map<string, Class>();

/** Tables, skins and pools name classes as text; a release build renames them, so the name is given here. */
export function registerClass<T extends Class>(name: string, type: T): T {
  byName.set(name, type);
  return type;
}

export function classByName<T = any>(name: string): Class<T> {
  const type = byName.get(name);
  if (!type) throw new Error(`No class is registered as "${name}"`);
  return type;
}
