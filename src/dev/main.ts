import '../engine/kit.ts';
import { AppFacade } from '../app/AppFacade.ts';
import { installAssetAdapter } from '../app/AssetAdapter.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { Utils } from '../app/Utils.ts';
import { stage } from '../engine/display/Stage.ts';
import { Ev } from '../engine/events.ts';
import { device } from '../engine/fetch.ts';
import { installPixi } from '../engine/pixi/install.ts';
import { resources } from '../engine/resources.ts';
import { theme } from '../engine/skin/theme.ts';
import { enterOffline, initServices } from '../net/services.ts';
import { roster } from '../roster.ts';
import { Gallery } from './Gallery.ts';

// The game without a server: its tables, stores and pop-ups are there, so that every component works.
const screen = await installPixi(document.getElementById('game')!);
stage.on(Ev.PAGE_RESIZE, () => screen.fit('fixedWidth'));
await resources.loadConfig('default.res.json', 'resource/');
theme.load(await device.fetch('resource/default.thm.json', 'json'));
for (const name of ['kit_json', 't_error_code_json', 't_const_json', 'package_json', 'game_proto'])
  await resources.loadAsync(name);
Utils.agentConfig = await resources.loadAsync('agent_json');
await initServices();
installAssetAdapter();
AppFacade.getInstance().startUp(GameRootLayer.gameLayer, roster);
await enterOffline();
const gallery = stage.add(new Gallery());
stage.add(GameRootLayer.gameLayer);
// For tests in the real browser.
Object.assign(globalThis, { gallery, stage });
