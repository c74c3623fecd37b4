import { BaseClass } from './BaseClass.ts';
import { provide } from './Utils.ts';

class DebugUtils extends BaseClass {
  /** Screens show their test buttons. */
  isDebug = false;

  setDebug(on: boolean): void {
    this.isDebug = on;
  }

  dumpPbMsg(message: unknown): void {
    if (this.isDebug) console.log(JSON.stringify(message, undefined, '\t'));
  }
}

declare module './Utils.ts' {
  interface Utils {
    DebugUtils: DebugUtils;
  }
}
provide('DebugUtils', DebugUtils);
