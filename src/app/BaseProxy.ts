import type { Proxy } from '../engine/mvc.ts';

/** Holds what the server said about a feature, asks for more, and tells by notifications what changed. */
export abstract class BaseProxy implements Proxy {
  constructor(readonly name: string) {}

  getProxyName(): string {
    return this.name;
  }

  log(...values: unknown[]): void {
    console.log(`【${this.name}】：`, ...values);
  }
}
