import { storage } from '../engine/storage.ts';
import { BaseClass } from './BaseClass.ts';
import { GameMVC } from './GameMVC.ts';
import { provide, Utils } from './Utils.ts';

const HTTP = 'http://';

/** Texts that survive a restart, by player or for the whole device. */
class LocalStorageUtil extends BaseClass {
  readonly #prefix = prefix();

  getItem(key: string, deviceWide = false): string | undefined {
    return storage.get(this.#key(key, deviceWide));
  }

  setItem(key: string, value: string, deviceWide = false): void {
    storage.set(this.#key(key, deviceWide), value);
  }

  removeItem(key: string, deviceWide = false): void {
    storage.remove(this.#key(key, deviceWide));
  }

  /** Whether `setTodayVaild` was called today: the day of the month is kept. */
  getTodayVaild(key: string): boolean {
    return Number(this.getItem(key)) === new Date().getDate();
  }

  setTodayVaild(key: string): void {
    this.setItem(key, String(new Date().getDate()));
  }

  // Entries written before the player is known are found again under the same key at the next start.
  #key(key: string, deviceWide: boolean): string {
    return deviceWide
      ? `${this.#prefix}_${key}`
      : `${this.#prefix}_${GameMVC.playerPy?.playerInfoVO.playerId}_${key}`;
  }
}

/** Part of every key that devices hold already: only plain addresses give their host, others their beginning. */
function prefix(): string {
  const { HttpSerever: address, AgentCode } = Utils.agentConfig;
  const start = address.startsWith(HTTP) ? HTTP.length : 0;
  const end = address.indexOf('/', start);
  const host = end < 0 ? address.slice(0, start) : address.slice(start, end);
  return `${host}_${AgentCode}`;
}

declare module './Utils.ts' {
  interface Utils {
    LocalStorageUtil: LocalStorageUtil;
  }
}
provide('LocalStorageUtil', LocalStorageUtil);
