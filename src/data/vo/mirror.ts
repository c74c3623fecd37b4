import { BaseVO } from './BaseVO.ts';

/**
 * Base of records whose fields repeat their message: `mirror({ rank: 0 })`. What a message lacks falls back to
 * its start value, so that nothing of an older message stays.
 */
export function mirror<Start extends object>(start: Start) {
  class Mirror extends BaseVO<any> {
    constructor() {
      super();
      Object.assign(this, start);
    }

    override update(message: object): void {
      super.update(message);
      Object.assign(this, start, message);
    }
  }
  return Mirror as unknown as new () => BaseVO<any> & Start;
}
