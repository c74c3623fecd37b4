export const instances = new Map<object, BaseClass>();

/** A service of which there is one: made at its first use. Each class has its own. */
export abstract class BaseClass {
  static getInstance<T extends BaseClass>(this: new () => T): T {
    let instance = instances.get(this) as T | undefined;
    if (!instance) instances.set(this, (instance = new this()));
    return instance;
  }
}
