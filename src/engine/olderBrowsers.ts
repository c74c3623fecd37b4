// What iOS 15 and Chrome 89 lack. Every page imports it first. The compiler knows JavaScript as of 2021, and newer
// functions from here only: none gets in without being brought along.
export {};

/**
 * Merged into both array types below and also the type of `ofLists`, so a signature added here
 * without its function does not compile.
 */
interface Newer<T> {
  findLast<S extends T>(test: (item: T, index: number, all: readonly T[]) => item is S): S | undefined;
  findLast(test: (item: T, index: number, all: readonly T[]) => unknown): T | undefined;
  findLastIndex(test: (item: T, index: number, all: readonly T[]) => unknown): number;
  toReversed(): T[];
  toSorted(compare?: (one: T, other: T) => number): T[];
  toSpliced(start: number, count: number, ...items: T[]): T[];
}

declare global {
  interface Array<T> extends Newer<T> {}
  interface ReadonlyArray<T> extends Newer<T> {}
  interface ObjectConstructor {
    hasOwn(record: object, key: PropertyKey): boolean;
  }
}

/**
 * A negative index counts from the end: with length 5, -2 reads index 3. It needs only a length
 * and indexes, so arrays, strings and typed arrays can share it.
 */
function at<T>(this: ArrayLike<T>, index: number): T | undefined {
  return this[index < 0 ? this.length + index : index];
}

const ofLists: Newer<unknown> & ThisType<unknown[]> = {
  findLast(test: (item: unknown, index: number, all: readonly unknown[]) => unknown) {
    // Without a match, or in an empty list, the index is -1, and reading that gives undefined.
    return this[this.findLastIndex(test)];
  },
  findLastIndex(test) {
    let index = this.length - 1;
    while (index >= 0 && !test(this[index], index, this)) index--;
    return index;
  },
  toReversed() {
    return [...this].reverse();
  },
  toSorted(compare) {
    return [...this].sort(compare);
  },
  toSpliced(...change) {
    const copy = [...this];
    copy.splice(...change);
    return copy;
  },
};

function bring(owner: object, functions: object): void {
  // What the browser already has stays, inherited functions included. Defined this way the
  // additions are not enumerable, so a for...in loop over an array doesn't meet them.
  for (const [name, value] of Object.entries(functions))
    if (!(name in owner)) Object.defineProperty(owner, name, { value, configurable: true, writable: true });
}

bring(Array.prototype, { at, ...ofLists });
bring(String.prototype, { at });
// The prototype that all typed arrays inherit from, so one call serves every kind.
bring(Object.getPrototypeOf(Uint8Array.prototype), { at });
bring(Object, {
  hasOwn: (record: object, key: PropertyKey) => Object.prototype.hasOwnProperty.call(record, key),
});
