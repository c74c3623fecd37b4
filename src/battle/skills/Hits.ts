import type { battleDef } from '../../gen/messages.ts';

/** Results of the present attack that have not hit yet. */
export class Hits {
  #waiting: battleDef.SBattleRes[] = [];
  #total = 0;

  push(result: battleDef.SBattleRes): void {
    this.#waiting.push(result);
    this.#total = this.#waiting.length;
  }

  /** Spreads the results evenly over the hits of an attack; the last one brings the rest. */
  take(hit = 1, count = 1): battleDef.SBattleRes[] {
    if (count <= 1 || hit === count) return this.#waiting.splice(0);
    const every = Math.max(1, Math.floor(count / this.#total));
    return hit % every ? [] : this.#waiting.splice(0, 1);
  }

  clear(): void {
    this.#waiting = [];
  }
}
