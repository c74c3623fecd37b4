import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { guard, pause } from '../engine/clock.ts';
import { host } from '../engine/page.ts';
import { resources } from '../engine/resources.ts';

type Report = (loaded: number, total: number) => void;

/** The group that brings the game's tables. */
const TABLES = 'preload_pack';

/** Loads resource groups behind the loading screen, one after the other. What fails counts as loaded. */
export class LoadingMediator extends BaseMediator {
  static readonly N = 'LoadingMediator';

  protected override readonly closesOnJumps = false;
  override readonly interests = {
    [CN.SHOW_LOADING]: (body: { groupNames: string[]; resDoneCB: () => void }) => {
      this.#queue = this.#queue
        .then(() => this.#load(body.groupNames))
        .then(() => void guard(body.resDoneCB));
    },
  };

  #queue = Promise.resolve();

  constructor() {
    super(LoadingMediator.N);
    // For developers, at the browser's console.
    if (Utils.agentConfig?.IsDebug) host._clm = this;
  }

  async #load(groups: readonly string[]): Promise<void> {
    const root = GameRootLayer.gameLayer;
    const cover = root.loadingUIEasy ?? root.loadingUI;
    const steps = groups.flatMap(name => [
      (report: Report) => this.#loadGroup(name, report),
      ...(name === TABLES ? [(report: Report) => this.#unpackTables(report, groups)] : []),
    ]);
    for (const [index, run] of steps.entries())
      await run((loaded, total) => cover?.setProgress(index * total + loaded, steps.length * total)).catch(
        error => console.error(error),
      );
  }

  async #loadGroup(name: string, onProgress: Report): Promise<void> {
    if (!(await resources.loadGroup(name, { onProgress }))) console.warn(`Group:${name} has failed to load`);
  }

  async #unpackTables(onProgress: Report, groups: readonly string[]): Promise<void> {
    // The line would be idle meanwhile.
    for (const name of groups) void resources.loadGroup(name);
    for (let tries = 0; !Config.unzipFinish; tries++) {
      const complete = await new Promise<boolean>(resolve =>
        Config.unzipSync(({ itemsLoaded, itemsTotal }) => onProgress(itemsLoaded, itemsTotal), resolve),
      );
      if (complete) return;
      // Without its tables the game can't go on: the player sees why, and it tries again.
      if (tries % 3 === 0) tell('游戏数据加载失败，正在重试');
      await pause(2000);
      await resources.loadGroup(TABLES, { onProgress });
    }
  }
}
