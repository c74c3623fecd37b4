import {
  autoDetectRenderer,
  Container,
  Graphics,
  isWebGLSupported,
  Matrix,
  WebGLRenderer,
  type Renderer,
} from 'pixi.js';
import 'pixi.js/filters';
// Otherwise it makes code from text, which a strict page refuses.
import 'pixi.js/unsafe-eval';
import { clock } from '../clock.ts';
import { installPeers, type Peer, type PeerFactory, type ShapeCommand } from '../display/Peer.ts';
import { stage, type ScaleMode } from '../display/Stage.ts';
import { Ev } from '../events.ts';
import { drawLabels } from '../text/Label.ts';
import { textEditor } from '../text/TextInput.ts';
import { makeEditor } from './editor.ts';
import { pixiFilter } from './filters.ts';
import './lean.ts';
import { sparesMemory } from './memory.ts';
import { makeImage, setImage } from './pictures.ts';
import { renewStills, setStill } from './stills.ts';
import { makeText, releaseText, setText, setTextDensity } from './texts.ts';
import { installUploads, sendImage } from './uploads.ts';

const container = (peer: Peer) => peer as Container;

function setShape(peer: Peer, commands: readonly ShapeCommand[]): void {
  const graphics = peer as Graphics;
  graphics.clear();
  for (const command of commands) {
    const { color, alpha } = command;
    if (command.kind === 'rect') {
      const { x, y, width, height, radius } = command;
      graphics.roundRect(x, y, width, height, radius).fill({ color, alpha });
    } else if (command.kind === 'polygon') graphics.poly([...command.points]).fill({ color, alpha });
    else
      graphics
        .poly([...command.points], false)
        .stroke({ color, alpha, width: command.width, cap: 'round', join: 'round' });
  }
}

const matrix = new Matrix();

const clips = new WeakMap<Peer, Graphics>();

const factory: PeerFactory = {
  group: () => new Container(),
  image: makeImage,
  sendImage,
  text: makeText,
  shape: () => new Graphics(),
  setImage,
  setText,
  releaseText,
  setShape,
  setFilters: (peer, filters) => {
    container(peer).filters = filters.map(pixiFilter);
  },
  setMask: (peer, mask) => {
    if (mask) container(peer).setMask({ mask: container(mask), channel: 'alpha' });
    else container(peer).mask = null;
  },
  setClip(peer, clip) {
    let mask = clips.get(peer);
    if (!clip) {
      mask?.destroy();
      clips.delete(peer);
      container(peer).mask = null;
      return;
    }
    if (!mask) {
      // Drawn once: it is moved and stretched over what is shown.
      clips.set(peer, (mask = new Graphics().rect(0, 0, 1, 1).fill(0)));
      // Behind all children: their places count from 0.
      container(peer).addChild(mask);
      container(peer).mask = mask;
    }
    mask.position.set(clip.x, clip.y);
    mask.scale.set(clip.width, clip.height);
  },
  setMatrix: (peer, { a, b, c, d, x, y }) => container(peer).setFromMatrix(matrix.set(a, b, c, d, x, y)),
  setBlend: (peer, blend) => {
    container(peer).blendMode = blend;
  },
  setStill,
};

const OPTIONS = {
  autoDensity: true,
  antialias: true,
  backgroundColor: 0x0b1a21,
  // All that we need of them is imported above; touches are our own.
  skipExtensionImports: true,
};

/** By itself PixiJS fetches its parts one after the other, and only when it runs. */
async function makeRenderer(): Promise<Renderer> {
  if (!isWebGLSupported()) return autoDetectRenderer(OPTIONS);
  const renderer = new WebGLRenderer();
  await renderer.init(OPTIONS);
  return renderer;
}

/** Sharper than this, phones only get slower. */
const MOST_DENSITY = 2;

/** Points of the page for each line, by which some browsers count a wheel. */
const LINE = 30;

/** Milliseconds until the page has its full height again. */
const KEYBOARD_LEAVES = 600;

export interface Screen {
  renderer: Renderer;
  canvas: HTMLCanvasElement;
  /** Fits the stage to the page. */
  fit(mode: ScaleMode): void;
}

/** Draws the stage into an element of the page and feeds it with frames, touches and the page's events. */
export async function installPixi(parent: HTMLElement): Promise<Screen> {
  const renderer = await makeRenderer();
  const { canvas } = renderer;
  Object.assign(canvas.style, { display: 'block', margin: '0 auto' });
  parent.append(canvas);
  // When a phone gives the graphics card back, PixiJS still believes textures to be where they were.
  canvas.addEventListener('webglcontextrestored', () => renderer.resetState());
  installPeers(factory);
  textEditor.current = makeEditor(canvas);
  stage.attachPeer(0);
  const root = new Container();
  root.addChild(container(stage.peer!));

  const fit = (mode: ScaleMode) => {
    stage.setScreen(parent.clientWidth, parent.clientHeight, mode);
    // Browsers that zoom, and windows that move to another screen, change it.
    const resolution = Math.min(MOST_DENSITY, globalThis.devicePixelRatio || 1);
    renderer.resize(stage.displayWidth, stage.displayHeight, resolution);
    root.scale.set(stage.contentScale);
    setTextDensity(Math.max(1, Math.min(3, Math.ceil(stage.contentScale * resolution * 2) / 2)));
  };
  fit('fixedWidth');

  clock.phases.draw = () => {
    drawLabels();
    renewStills(clock.time, stage.contentScale * renderer.resolution);
    renderer.render(root);
  };
  installUploads(renderer);
  sparesMemory(renderer);
  clock.start(frame => requestAnimationFrame(frame));
  listen(canvas);
  return { renderer, canvas, fit };
}

function listen(canvas: HTMLCanvasElement): void {
  canvas.style.touchAction = 'none';
  let finger: number | undefined;
  let box = canvas.getBoundingClientRect();
  const pass = (type: 'begin' | 'move' | 'end' | 'cancel') => (event: PointerEvent) => {
    if (type === 'begin' && (finger === undefined || event.isPrimary)) {
      // The first finger on the screen, while another is held to be there: its end got lost.
      if (finger !== undefined) stage.touch('cancel', 0, 0);
      finger = event.pointerId;
    }
    if (event.pointerId !== finger) return;
    if (type === 'end' || type === 'cancel') finger = undefined;
    // For the whole touch: the canvas may move under the finger when a text field closes.
    if (type === 'begin') box = canvas.getBoundingClientRect();
    stage.touch(
      type,
      (event.clientX - box.left) / stage.contentScale,
      (event.clientY - box.top) / stage.contentScale,
    );
  };
  const [begin, move, cancel] = [pass('begin'), pass('move'), pass('cancel')];
  // The other buttons of a mouse open the browser's menus.
  canvas.addEventListener('pointerdown', event => event.button || begin(event));
  // The mouse that browsers imitate after a touch would take the focus from a text field again.
  // A busy page can't refuse it any more.
  const refuse = (event: TouchEvent) => event.cancelable && event.preventDefault();
  canvas.addEventListener('touchend', refuse, { passive: false });
  // A mouse may be let go where we don't hear of it: over the page around the game.
  const isFree = ({ pointerType, buttons }: PointerEvent) => pointerType === 'mouse' && !buttons;
  globalThis.addEventListener('pointermove', event => (isFree(event) ? cancel : move)(event));
  globalThis.addEventListener('pointerup', pass('end'));
  globalThis.addEventListener('pointercancel', cancel);
  // What scrolls in the game keeps the wheel from the page around it.
  const scroll = (event: WheelEvent) => {
    const { left, top } = canvas.getBoundingClientRect();
    const scale = stage.contentScale;
    const [x, y] = [(event.clientX - left) / scale, (event.clientY - top) / scale];
    const unit = (event.deltaMode ? LINE : 1) / scale;
    if (stage.wheel(x, y, event.deltaX * unit, event.deltaY * unit)) event.preventDefault();
  };
  canvas.addEventListener('wheel', event => event.ctrlKey || scroll(event), { passive: false });
  // The keyboard of a phone takes half of the page; the game stays as it is behind it.
  const resized = () => {
    if (!document.activeElement?.matches('input, textarea')) stage.emit(Ev.PAGE_RESIZE);
  };
  globalThis.addEventListener('resize', resized);
  // Before the field itself hears of it and leaves the page: from there nothing reaches the document.
  document.addEventListener('blur', () => clock.setTimeout(resized, KEYBOARD_LEAVES), { capture: true });
  document.addEventListener('visibilitychange', () =>
    stage.emit(document.hidden ? Ev.DEACTIVATE : Ev.ACTIVATE),
  );
}
