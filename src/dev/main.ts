import '../engine/kit.ts';
import '../gen/widgets.ts';
import { stage } from '../engine/display/Stage.ts';
import { Ev } from '../engine/events.ts';
import { installPixi } from '../engine/pixi/install.ts';
import { resources } from '../engine/resources.ts';
import { theme } from '../engine/skin/theme.ts';
import { Gallery } from './Gallery.ts';

const screen = await installPixi(document.getElementById('game')!);
stage.on(Ev.PAGE_RESIZE, () => screen.fit('fixedWidth'));
await resources.loadConfig('default.res.json', 'resource/');
theme.load(await (await fetch('resource/default.thm.json')).json());
const gallery = stage.add(new Gallery());
// For tests in the real browser.
Object.assign(globalThis, { gallery, stage });
