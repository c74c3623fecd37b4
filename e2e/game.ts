import { randomUUID } from 'node:crypto';
import type { Page } from 'playwright-core';
import { PATIENCE } from './browser.ts';

/** Parts of the game that expressions can use, and their files. */
export const PARTS: Record<string, string> = {
  facade: '/src/app/AppFacade.ts',
  GameMVC: '/src/app/GameMVC.ts',
  GameRootLayer: '/src/app/GameRootLayer.ts',
  layers: '/src/app/layers.ts',
  MainJumpConfig: '/src/app/MainJumpConfig.ts',
  openings: '/sample/openings.ts',
  page: '/src/engine/page.ts',
  PopUpManager: '/src/app/PopUpManager.ts',
  resources: '/src/engine/resources.ts',
  roster: '/src/roster.ts',
  stage: '/src/engine/display/Stage.ts',
  classByName: '/src/engine/classes.ts',
  ComponentUtils: '/src/app/touch.ts',
  TabBar: '/src/engine/ui/TabBar.ts',
  Utils: '/src/app/Utils.ts',
};

/** Everybody arrives there, behind the door. */
export const ON_MAP =
  'GameMVC.guajiMed?.guajiUI?.map.me.visible && !GameRootLayer.gameLayer.loadingUIEasy && !GameRootLayer.gameLayer.isMenShow()';

/** Drives the game as a player would, by the names of its parts: "PlayerInfoSkin#btn_setting". */
export class Game {
  constructor(readonly page: Page) {}

  /**
   * The value of an expression about the game: `Utils.isNeedGuide`, `layers.panelLayer.numChildren`. A release has no
   * files to ask for: one that is to be driven brings `gameParts` along.
   */
  run<T = any>(expression: string): Promise<T> {
    const names = Object.keys(PARTS).filter(name => expression.includes(name));
    const imports = names.map(
      name => `globalThis.gameParts?.${name}() ?? import('${PARTS[name]}').then(module => module.${name})`,
    );
    return this.page.evaluate(
      `Promise.all([${imports}]).then(([${names}]) => (${expression}))`,
    ) as Promise<T>;
  }

  async until(expression: string, patience = PATIENCE): Promise<void> {
    const end = Date.now() + patience;
    while (!(await this.run(expression))) {
      if (Date.now() > end) throw new Error(`Not in ${patience / 1000} seconds: ${expression}`);
      await this.page.waitForTimeout(50);
    }
  }

  /** Waits until nothing covers the part. */
  async tap(path: string): Promise<void> {
    const centre = `(part => {
      const at = part?.stage && part.localToStage(part.width / 2, part.height / 2);
      if (at && part.contains(stage.hitTest(at.x, at.y))) return at;
    })(ComponentUtils.getComponentByName('${path}'))`;
    await this.until(centre);
    await this.touch(await this.run<{ x: number; y: number }>(centre));
  }

  /** A point of the stage; a small screen shows it smaller. */
  async touch({ x, y }: { x: number; y: number }): Promise<void> {
    const scale = this.page.viewportSize()!.width / (await this.run<number>('stage.width'));
    await this.page.touchscreen.tap(x * scale, y * scale);
  }

  /** Registers a new account; its player enters the game at once. */
  async register(password = 'secret'): Promise<void> {
    await this.until(`ComponentUtils.getComponentByName('NewLoginInputSkin')?.created`);
    // The name that is offered is the time: several players may come in the same second.
    const account = randomUUID().replaceAll('-', '').slice(0, 12);
    await this.run(
      `void (ComponentUtils.getComponentByName('NewLoginInputSkin#ed_account').text = '${account}')`,
    );
    await this.tap('NewLoginInputSkin#ed_password');
    await this.page.keyboard.type(password);
    await this.tap('NewLoginInputSkin#btn_conform');
  }

  /** A new player stands in the city. */
  async enter(): Promise<void> {
    await this.register();
    await this.arrive();
  }

  /** From the login to the city, without comic and tutorial. */
  async arrive(): Promise<void> {
    await this.run('void (Utils.isNeedGuide = false)');
    await this.until(ON_MAP);
    await this.closeAll();
    await this.run(`void MainJumpConfig.jumpTo('CITY')`);
    // The map's story may have begun.
    await this.closeAll();
  }

  /** A battle is skipped, and what it ends with closed as well. */
  async closeAll(): Promise<void> {
    await this.until('!openings.closePanels().length').catch(async () => {
      throw new Error(`These don't close: ${await this.run('openings.closePanels()')}`);
    });
  }
}
