type Class<T = any> = new (...args: any[]) => T;

const byName = new Map<string, Class>();
const names = new Map<Class, string>();

/** Tables, skins and pools name classes as text; a release build renames them, so the name is given here. */
export function registerClass<T extends Class>(name: string, type: T): T {
  byName.set(name, type);
  names.set(type, name);
  return type;
}

export function classByName<T = any>(name: string): Class<T> {
  const type = byName.get(name);
  if (!type) throw new Error(`No class is registered as "${name}"`);
  return type;
}

export function nameOfClass(type: Class): string {
  const name = names.get(type);
  if (!name) throw new Error(`The class ${type.name} is not registered`);
  return name;
}
