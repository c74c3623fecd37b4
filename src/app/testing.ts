import '../engine/kit.ts';
import { pageParams } from '../net/pageParams.ts';
import { netState } from '../net/netState.ts';
import '../net/services.ts';
import { Config } from '../data/Config.ts';
import type { TableName } from '../data/tables.ts';
import { stage } from '../engine/display/Stage.ts';
import { device } from '../engine/fetch.ts';
import { socketDevice } from '../engine/socket.ts';
import { startStage } from '../engine/testing.ts';
import { Component } from '../engine/ui/Component.ts';
import type { AgentConfig } from './agentConfig.ts';
import { AppFacade } from './AppFacade.ts';
import { instances } from './BaseClass.ts';
import { serverClock } from '../data/calendar.ts';
import { GameMVC } from './GameMVC.ts';
import { GameRootLayer } from './GameRootLayer.ts';
import { history } from './history.ts';
import { layers } from './layers.ts';
import { MainJumpConfig } from './MainJumpConfig.ts';
import { NoticeManager } from './NoticeManager.ts';
import { PopUpManager } from './PopUpManager.ts';
import { Utils } from './Utils.ts';

const { fetch } = device;
const { open } = socketDevice;

/** As before the start of the page: nothing is registered, and no service remembers anything. */
export function forgetGame(): void {
  // Screens end while their stores are still there.
  stage.removeAll();
  if (Utils.agentConfig) {
    Utils.Socket.close();
    netState.switchNetChecking(false);
  }
  // Without doors nothing waits for them.
  Object.assign(GameRootLayer.gameLayer, {
    loadingUI: undefined,
    loadingUIEasy: undefined,
    touchChildren: true,
  });
  instances.clear();
  serverClock.offset = 0;
  device.fetch = fetch;
  socketDevice.open = open;
  for (const table of Object.keys(Config.pack)) delete Config.pack[table as TableName];
  for (const registry of [AppFacade, NoticeManager, MainJumpConfig, PopUpManager]) registry.forget();
  for (const alias of Object.keys(GameMVC)) delete GameMVC[alias as keyof typeof GameMVC];
}

/** The game goes on on a phone of this height, of which the notch and the bar at the foot cover so much. */
export function usePhone({ height = 1280, top = 0, bottom = 0 }): void {
  stage.setScreen(720, height);
  Object.assign(pageParams(), { statusBarHeight: top, statusBottomHeight: bottom });
  GameRootLayer.gameLayer.fillPage();
}

/** The game's root on an empty stage, its services ready, no server. Screens of an earlier test are gone. */
export function startShell(config: Partial<AgentConfig> = {}, height = 1280): void {
  startStage(height);
  Utils.agentConfig = { AgentCode: 'test', HttpSerever: 'http://game.test/api/', isChecking: {}, ...config };
  Object.assign(history, { lastEvent: '', lastEvents: [] });
  for (const layer of Object.values(layers)) {
    for (const child of layer.children.slice()) {
      if (child instanceof Component) child.removeSelf();
      // The mask of the pop-ups stays in its layer.
      else child.visible = false;
    }
  }
  // The door of a game that was played before.
  stage.add(Object.assign(GameRootLayer.gameLayer, { loadingUI: undefined, loadingUIEasy: undefined }));
  usePhone({ height });
}
