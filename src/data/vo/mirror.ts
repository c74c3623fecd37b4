import { BaseVO } from './BaseVO.ts';

/**
 * Base of records whose fields repeat their message: `mirror({ rank: 0 })`. The wire leaves out zeros and what is
 * empty, so what a message lacks falls back to its start value. Messages that tell only what has changed need an
 * update of their own: there `undefined` is unchanged.
 */
export function mirror<Start extends object>(start: Start) {
  const nested = Object.entries(start).filter(([, value]) => typeof value === 'object');

  class Mirror extends BaseVO<any> {
    constructor() {
      super();
      this.#take({});
    }

    override update(message: object): void {
      super.update(message);
      this.#take(message);
    }

    #take(message: object): void {
      const record = Object.assign(this, start, message) as Record<string, unknown>;
      // Each record has lists of its own.
      for (const [key, value] of nested)
        if (record[key] === value) record[key] = Array.isArray(value) ? [...value] : { ...value };
    }
  }
  return Mirror as unknown as new () => BaseVO<any> & Start;
}
