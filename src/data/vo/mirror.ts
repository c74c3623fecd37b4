import { BaseVO } from './BaseVO.ts';

/**
 * Base of records whose fields repeat their message: `mirror({ rank: 0 })`. The wire leaves out zeros and what is
 * empty, so what a message lacks falls back to its start value. Messages that tell only what has changed need an
 * update of their own: there `undefined` is unchanged.
 */
export function mirror<Start extends object>(start: Start) {
  /** Lists and records of its own for each. */
  const begin = () =>
    Object.entries(start).map(([key, value]) => [
      key,
      typeof value === 'object' ? structuredClone(value) : value,
    ]);
  class Mirror extends BaseVO<any> {
    constructor() {
      super();
      Object.assign(this, Object.fromEntries(begin()));
    }

    override update(message: object): void {
      super.update(message);
      Object.assign(this, Object.fromEntries(begin()), message);
    }
  }
  return Mirror as unknown as new () => BaseVO<any> & Start;
}
