import { guard } from './guard.ts';

/** What travels: a name and, mostly, a body. */
export class Notification {
  constructor(
    private readonly name: string,
    private readonly body?: any,
  ) {}

  getName(): string {
    return this.name;
  }

  getBody<T = any>(): T {
    return this.body;
  }
}

export abstract class SimpleCommand {
  abstract execute(notification: Notification): void;
}

/** Runs its parts in order, each a fresh instance with the same notification. */
export abstract class MacroCommand extends SimpleCommand {
  protected abstract readonly parts: readonly (new () => SimpleCommand)[];

  execute(notification: Notification): void {
    for (const Part of this.parts) new Part().execute(notification);
  }
}

export interface Proxy {
  getProxyName(): string;
  onRegister?(): void;
  onRemove?(): void;
}

export interface Mediator {
  getMediatorName(): string;
  listNotificationInterests(): readonly string[];
  handleNotification(notification: Notification): void;
  onRegister?(): void;
  onRemove?(): void;
}

interface Observer {
  owner: unknown;
  notify: (notification: Notification) => void;
}

/** Holds proxies, mediators and commands by name, and hands notifications to whoever observes them. */
export class Facade {
  readonly #proxies = new Map<string, Proxy>();
  readonly #mediators = new Map<string, Mediator>();
  readonly #observers = new Map<string, readonly Observer[]>();

  constructor() {
    this.initializeController();
  }

  protected initializeController(): void {}

  /** Each notification gets a fresh command. */
  registerCommand(name: string, Command: new () => SimpleCommand): void {
    this.removeCommand(name);
    this.#observe(name, { owner: this, notify: notification => new Command().execute(notification) });
  }

  removeCommand(name: string): void {
    this.#forget(name, this);
  }

  registerProxy(proxy: Proxy): void {
    this.#proxies.set(proxy.getProxyName(), proxy);
    proxy.onRegister?.();
  }

  retrieveProxy<T extends Proxy = any>(name: string): T | undefined {
    return this.#proxies.get(name) as T | undefined;
  }

  removeProxy(name: string): void {
    const proxy = this.#proxies.get(name);
    this.#proxies.delete(name);
    proxy?.onRemove?.();
  }

  registerMediator(mediator: Mediator): void {
    const name = mediator.getMediatorName();
    if (this.#mediators.has(name)) return;
    this.#mediators.set(name, mediator);
    for (const interest of mediator.listNotificationInterests()) {
      this.#observe(interest, {
        owner: mediator,
        // The others hear the notification too.
        notify: notification => guard(() => mediator.handleNotification(notification)),
      });
    }
    mediator.onRegister?.();
  }

  retrieveMediator<T extends Mediator = any>(name: string): T | undefined {
    return this.#mediators.get(name) as T | undefined;
  }

  removeMediator(name: string): void {
    const mediator = this.#mediators.get(name);
    if (!mediator) return;
    this.#mediators.delete(name);
    for (const interest of mediator.listNotificationInterests()) this.#forget(interest, mediator);
    mediator.onRemove?.();
  }

  /** Returns when all observers have run, in order of registration. What a command throws reaches the sender. */
  sendNotification(name: string, body?: unknown): void {
    const observers = this.#observers.get(name);
    if (!observers) return;
    const notification = new Notification(name, body);
    for (const observer of observers) {
      if (this.#observers.get(name)?.includes(observer)) observer.notify(notification);
    }
  }

  // Lists are replaced, never changed, so that observers may come and go while a notification runs.
  #observe(name: string, observer: Observer): void {
    const observers = this.#observers.get(name) ?? [];
    if (!observers.some(({ owner }) => owner === observer.owner))
      this.#observers.set(name, [...observers, observer]);
  }

  #forget(name: string, owner: unknown): void {
    const left = (this.#observers.get(name) ?? []).filter(observer => observer.owner !== owner);
    if (left.length) this.#observers.set(name, left);
    else this.#observers.delete(name);
  }
}
