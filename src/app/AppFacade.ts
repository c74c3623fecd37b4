import { Facade, MacroCommand, SimpleCommand, type Mediator, type Proxy } from '../engine/mvc.ts';
import type { CN } from './CN.ts';
import {
  GameMVC,
  type BodyArgs,
  type Mediators,
  type ViewArgs,
  type ViewKey,
  type ViewParams,
} from './GameMVC.ts';
import { tell } from './tell.ts';

type Named<T> = (new () => T) & { readonly N: string };

interface SubViews {
  showSubView(id: number, params?: unknown): void;
  hideSubView(id: number): void;
  updateView(id: number, params?: unknown): void;
}

/** What start-up registers, in its fixed order. The order decides who hears a notification first. */
export interface Roster {
  processors: readonly { registerAll(): void }[];
  proxies: readonly (readonly [type: Named<Proxy>, alias: string])[];
  mediators: readonly (readonly [type: Named<Mediator>, alias: string])[];
}

let roster: Roster = { processors: [], proxies: [], mediators: [] };

const members = GameMVC as Record<string, unknown>;

class ControllerPrepCommand extends SimpleCommand {
  execute(): void {
    for (const group of roster.processors) group.registerAll();
  }
}

class ModelPrepCommand extends SimpleCommand {
  execute(): void {
    for (const [Type, alias] of roster.proxies) {
      if (facade().retrieveProxy(Type.N)) continue;
      facade().registerProxy(new Type());
      members[alias] = facade().retrieveProxy(Type.N);
    }
  }
}

class ModelRemoveCommand extends SimpleCommand {
  execute(): void {
    for (const [{ N }] of roster.proxies) facade().removeProxy(N);
  }
}

class ViewPrepCommand extends SimpleCommand {
  execute(): void {
    for (const [Type, alias] of roster.mediators) {
      if (facade().retrieveMediator(Type.N)) continue;
      facade().registerMediator(new Type());
      members[alias] = facade().retrieveMediator(Type.N);
    }
  }
}

class ViewRemoveCommand extends SimpleCommand {
  execute(): void {
    for (const [{ N }] of roster.mediators) facade().removeMediator(N);
  }
}

class StartupCommand extends MacroCommand {
  protected readonly parts = [ControllerPrepCommand, ModelPrepCommand, ViewPrepCommand];
}

class RestartCommand extends MacroCommand {
  protected readonly parts = [ModelRemoveCommand, ViewRemoveCommand, ModelPrepCommand, ViewPrepCommand];
}

export class AppFacade extends Facade {
  static #instance: AppFacade | undefined;

  #loadRest: (() => Promise<Roster>) | undefined;
  #whole: Promise<void> | undefined;

  static getInstance(): AppFacade {
    return (AppFacade.#instance ??= new AppFacade());
  }

  /** For tests: nothing is registered any more. */
  static forget(): void {
    AppFacade.#instance = undefined;
  }

  /** Registers everything of the roster, once; or what the first screen needs of it, and the rest when it is asked for. */
  startUp(rootLayer: unknown, startRoster?: Roster, loadRest?: () => Promise<Roster>): void {
    if (startRoster) roster = startRoster;
    this.#loadRest = loadRest;
    this.sendNotification('startup', rootLayer);
    if (!loadRest) this.removeCommand('startup');
  }

  /** Resolves when all features are there. */
  whole(): Promise<void> {
    return (this.#whole ??= this.#complete());
  }

  /** How any code opens a screen of any feature. What is not there yet is said to be still to come. */
  showSubView<Name extends keyof Mediators, Key extends ViewKey<Name>>(
    mediator: Name,
    view: Key,
    ...args: ViewArgs<Name, Key>
  ): void {
    if (!this.retrieveMediator(mediator)) {
      if (this.#loadRest) return void this.whole().then(() => this.showSubView(mediator, view, ...args));
      tell('敬请期待');
    }
    this.#view(mediator, view, (owner, id) => owner.showSubView(id, args[0] ?? {}));
  }

  hideSubView<Name extends keyof Mediators>(mediator: Name, view: ViewKey<Name>): void {
    this.#view(mediator, view, (owner, id) => owner.hideSubView(id));
  }

  updateView<Name extends keyof Mediators, Key extends ViewKey<Name>>(
    mediator: Name,
    view: Key,
    params?: ViewParams<Name, Key>,
  ): void {
    this.#view(mediator, view, (owner, id) => owner.updateView(id, params ?? {}));
  }

  protected override initializeController(): void {
    this.registerCommand('startup', StartupCommand);
    this.registerCommand('restart', RestartCommand);
  }

  async #complete(): Promise<void> {
    const rest = await this.#loadRest?.();
    if (rest) this.startUp(undefined, rest);
  }

  #view(mediator: string, view: string, act: (owner: SubViews, id: number) => void): void {
    const owner = this.retrieveMediator<Mediator & SubViews>(mediator);
    if (!owner) return console.log('AppFacade', mediator, view, 'no such mediator');
    const { SV } = owner.constructor as unknown as { SV: Record<string, number> };
    act(owner, SV[view]!);
  }
}

export const facade = (): AppFacade => AppFacade.getInstance();

/** The same as a listener: `btn_rank.onTap(showing('RankMediator', 'COMMON', { module }))`. */
export const showing =
  <Name extends keyof Mediators, Key extends ViewKey<Name>>(
    mediator: Name,
    view: Key,
    ...params: ViewArgs<Name, Key>
  ) =>
  (): void =>
    facade().showSubView(mediator, view, ...params);

/** For code that opens many views of one mediator: `const show = showIn('ZzqMediator')`. */
export const showIn =
  <Name extends keyof Mediators>(mediator: Name) =>
  <Key extends ViewKey<Name>>(view: Key, ...params: ViewArgs<Name, Key>): void =>
    facade().showSubView(mediator, view, ...params);

export const notify = <Name extends CN>(name: Name, ...[body]: BodyArgs<Name>): void =>
  facade().sendNotification(name, body);
