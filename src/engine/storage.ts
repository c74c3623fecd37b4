/**
 * Keeps texts by key in the browser's local storage, and in memory those that it refused. Reading
 * asks memory first, since a value there is newer than what the device may still hold.
 */
export interface TextStore {
  get(key: string): string | undefined;
  set(key: string, value: string): void;
  remove(key: string): void;
}

/** Falls back to memory where the device refuses: private windows, a full disk, tests. */
function deviceStore(): TextStore {
  const memory = new Map<string, string>();
  const device = <T>(use: (storage: Storage) => T): T | undefined => {
    try {
      return use(globalThis.localStorage);
    } catch {
      return undefined;
    }
  };
  return {
    get: key => memory.get(key) ?? device(storage => storage.getItem(key)) ?? undefined,
    set(key, value) {
      const kept = device(storage => {
        storage.setItem(key, value);
        return true;
      });
      // A copy left in memory would hide the new value from `get`.
      if (kept) memory.delete(key);
      else memory.set(key, value);
    },
    remove(key) {
      memory.delete(key);
      device(storage => storage.removeItem(key));
    },
  };
}

export const storage: TextStore = deviceStore();
