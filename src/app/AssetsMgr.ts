import { resources } from '../engine/resources.ts';
import { BaseClass } from './BaseClass.ts';
import { provide } from './Utils.ts';

/**
 * Counts who uses a resource and frees it when nobody does. The files of one animation are counted together,
 * under its name.
 */
export class AssetsMgr extends BaseClass {
  readonly #counts = new Map<string, number>();
  readonly #groups = new Map<string, Set<string>>();

  getResAsync(
    key: string,
    callback: (data: any, key: string) => void,
    context?: unknown,
    group?: string,
  ): void {
    void this.load(key, group).then(data => callback.call(context, data, key));
  }

  /** One user more, from now on; nothing if it can't be loaded, and then nobody uses it. */
  async load(key: string, group?: string): Promise<any> {
    const known = resources.has(key);
    if (!known) console.log('该资源不支持:', key);
    else {
      if (group) this.#groups.set(group, (this.#groups.get(group) ?? new Set()).add(key));
      this.#counts.set(key, (this.#counts.get(key) ?? 0) + 1);
    }
    try {
      return await resources.loadAsync(key);
    } catch {
      if (known) this.reduceRes(key);
      return undefined;
    }
  }

  raiseRes(key: string): void {
    for (const member of this.#membersOf(key)) {
      const count = this.#counts.get(member);
      if (count !== undefined) this.#counts.set(member, count + 1);
    }
  }

  /** True if nobody uses any of it any more. */
  reduceRes(key: string): boolean {
    const members = this.#membersOf(key);
    const freed = members.map(member => {
      const count = this.#counts.get(member);
      if (count === undefined) return false;
      this.#counts.set(member, count - 1);
      return count <= 1 && this.destoryRes(member);
    });
    return freed.length > 0 && freed.every(Boolean);
  }

  destoryRes(key: string): boolean {
    if (this.#groups.has(key)) {
      for (const member of this.#membersOf(key)) this.destoryRes(member);
      return true;
    }
    if (!this.#counts.delete(key)) return false;
    resources.destroy(key);
    for (const [group, members] of this.#groups)
      if (members.delete(key) && !members.size) this.#groups.delete(group);
    return true;
  }

  checkNeed(key: string): boolean {
    return resources.has(key);
  }

  #membersOf(key: string): string[] {
    const group = this.#groups.get(key);
    return group ? [...group] : [key];
  }
}

declare module './Utils.ts' {
  interface Utils {
    AssetsMgr: AssetsMgr;
  }
}
provide('AssetsMgr', AssetsMgr);
