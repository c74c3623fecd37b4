/*
 * Builds like scenes with bare PixiJS objects and with the engine's own, and times the script that
 * a frame of each costs. Loading comes first, at the top level: renderer, resources, theme, then
 * one shared texture; after that the engine's clock is held and frames are made by hand. Every
 * scene builds its objects, hands the root to raw() or ours(), and these run it through measure()
 * and clear it away. At the very end the functions are put on globalThis.bench, where the caller
 * outside the page finds them.
 */
import { BitmapText, Container, Graphics, Mesh, Sprite, Text, type Texture } from 'pixi.js';
import '../../src/gen/widgets.ts';
import { Group } from '../../src/engine/display/Group.ts';
import { stage } from '../../src/engine/display/Stage.ts';
import { clock } from '../../src/engine/clock.ts';
import { device } from '../../src/engine/fetch.ts';
import { installPixi } from '../../src/engine/pixi/install.ts';
import { resources } from '../../src/engine/resources.ts';
import { theme } from '../../src/engine/skin/theme.ts';
import { BitmapLabel } from '../../src/engine/text/BitmapLabel.ts';
import { Label } from '../../src/engine/text/Label.ts';
import { Image } from '../../src/engine/ui/Image.ts';
import { ItemRenderer } from '../../src/engine/ui/ItemRenderer.ts';
import { List } from '../../src/engine/ui/List.ts';
import { Scroller } from '../../src/engine/ui/Scroller.ts';
import '../../src/net/services.ts';
import type { EffectDisplay } from '../../src/app/effects.ts';
import { Utils } from '../../src/app/Utils.ts';

// The same scenes twice, drawn by the same renderer into the same small canvas: with the renderer's own objects,
// and through the engine layer.

const FRAMES = 100;
/** The browser's clock is too coarse for a single frame. */
const BLOCK = 20;
const PICTURE = 'kit_json.coin';

const screen = await installPixi(document.getElementById('game')!);
await resources.loadConfig('default.res.json', '/resource/');
theme.load(await device.fetch('/resource/default.thm.json', 'json'));
await resources.loadAsync('kit_json');

/** The texture that an image of ours has made. */
const probe = stage.add(new Image(PICTURE));
// The probe stays on the stage for a while before its texture is read, and the clock is held only
// afterwards. The raw sprites then draw with the very texture that the engine made for the
// picture.
await new Promise(resolve => setTimeout(resolve, 300));
const texture = (probe.peer as Sprite).texture as Texture;
probe.removeSelf();

// From here on frames of the engine are asked for with clock.advance, so that exactly one step of
// 1000 / 60 ms falls into each timed stretch.
clock.hold();
clock.frameRate = 60;

const { gl } = screen.renderer as unknown as { gl: WebGL2RenderingContext };
/**
 * One buffer for all calls, so that waiting makes no garbage between the frames.
 */
const pixel = new Uint8Array(4);
/** Waits for what was drawn: else the next frame would wait for it. */
const finish = (): void => gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, pixel);

/**
 * Sorts the given array itself, so pass one that nobody else needs. It must not be empty.
 */
const median = (values: number[]): number => values.sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

/** The script of a frame; drawing is the graphics card's, and software has none. */
function measure(frame: (index: number) => void, frames = FRAMES): number {
  const times: number[] = [];
  // 100 frames make 5 blocks, and each counts with its mean. A number that is no multiple of 20 is
  // rounded up to whole blocks.
  for (let index = 0; index < frames; index += BLOCK) {
    let spent = 0;
    for (let i = 0; i < BLOCK; i++) {
      const start = performance.now();
      frame(index + i);
      spent += performance.now() - start;
      // Outside the timed stretch: the wait for the drawing is not script.
      finish();
    }
    times.push(spent / BLOCK);
  }
  // The first fifth is dropped as warming up: of 5 blocks 4 remain, and the third smallest is the
  // result. With a single block 1 / 5 is cut down to 0, so that block is kept.
  return median(times.slice(times.length / 5));
}

/** Draws with the renderer alone, as large as the stage does. */
function raw(root: Container, move: (index: number) => void = () => {}): number {
  root.scale.set(stage.contentScale);
  const time = measure(index => {
    move(index);
    screen.renderer.render(root);
  });
  // The children go, but not their texture, which later scenes still use.
  root.destroy({ children: true });
  return time;
}

/**
 * The counterpart of raw(): the stage scales the root by itself, and a step of the clock takes the
 * place of the direct call to the renderer. The move is timed too, so what the engine does when a
 * property is set counts.
 */
function ours(root: Group, move: (index: number) => void = () => {}): number {
  stage.add(root);
  const time = measure(index => {
    move(index);
    clock.advance(1000 / 60);
  });
  root.removeSelf();
  return time;
}

/**
 * Gives every object a new place in each frame, the same for both sides. Object 10 in frame 5 gets
 * x = (370 + 15) % 720 = 385 and y = (910 + 10) % 1280 = 920.
 */
const drift = (objects: readonly { x: number; y: number }[]) => (index: number) => {
  for (let i = 0; i < objects.length; i++) {
    objects[i]!.x = (i * 37 + index * 3) % 720;
    objects[i]!.y = (i * 91 + index * 2) % 1280;
  }
};

const many = <T>(count: number, make: (index: number) => T): T[] =>
  Array.from({ length: count }, (_, i) => make(i));

const rawRow = (index: number): Container => {
  const row = new Container();
  row.addChild(new Sprite(texture));
  const text = new Text({ text: `第${index % 20}行`, style: { fontSize: 24 } });
  text.x = 60;
  row.addChild(text);
  row.y = index * 60;
  return row;
};

/**
 * The engine's twin of rawRow: same picture, same text at x 60, same height of 60. If one changes,
 * the other has to follow, or the ratio compares different work.
 */
class Row extends ItemRenderer<number> {
  readonly #label = Object.assign(new Label(), { x: 60, size: 24 });

  constructor() {
    super();
    Object.assign(this, { width: 700, height: 60 });
    this.add(new Image(PICTURE));
    this.add(this.#label);
  }

  /**
   * Only 20 different texts occur in 200 rows, as in the raw list.
   */
  protected override dataChanged(): void {
    this.#label.text = `第${this.data % 20}行`;
  }
}

function makeScreen(): Group {
  const group = new Group();
  for (let index = 0; index < 150; index++) {
    group.add(Object.assign(new Image(PICTURE), { x: (index % 10) * 70, y: Math.floor(index / 10) * 80 }));
    group.add(
      Object.assign(new Label(), {
        text: `${index % 20}`,
        size: 20,
        x: (index % 10) * 70,
        y: Math.floor(index / 10) * 80,
      }),
    );
  }
  return group;
}

/**
 * The same grid as makeScreen, and to be changed together with it. The root is not scaled here;
 * that is left to the caller.
 */
function rawScreen(): Container {
  const root = new Container();
  for (let index = 0; index < 150; index++) {
    const sprite = root.addChild(new Sprite(texture));
    const text = root.addChild(new Text({ text: `${index % 20}`, style: { fontSize: 20 } }));
    for (const part of [sprite, text]) part.position.set((index % 10) * 70, Math.floor(index / 10) * 80);
  }
  return root;
}

/** A screen of 300 parts: made, moved for some frames, thrown away. */
function openAndClose(isRaw: boolean): number {
  // What measure() calls a frame is here one whole opening: building, ten drawn frames and
  // removal. So the result is milliseconds for an opening, the mean of 20.
  return measure(() => {
    if (isRaw) {
      const root = rawScreen();
      root.scale.set(stage.contentScale);
      for (let frame = 0; frame < 10; frame++) {
        root.y = -frame * 10;
        screen.renderer.render(root);
      }
      return root.destroy({ children: true });
    }
    const root = stage.add(makeScreen());
    for (let frame = 0; frame < 10; frame++) {
      root.y = -frame * 10;
      clock.advance(1000 / 60);
    }
    root.removeSelf();
  }, 20);
}

/**
 * Six in a line: index 7 stands at x 170, y 800.
 */
const placeOf = (index: number): [number, number] => [
  60 + (index % 6) * 110,
  500 + Math.floor(index / 6) * 300,
];

/**
 * Resolves when the last model has arrived, in the order of the indices and not of arrival. A
 * callback that never comes keeps the scene waiting.
 */
const fighters = (count: number): Promise<EffectDisplay[]> =>
  Promise.all(
    many(count, () => new Promise<EffectDisplay>(done => Utils.DragonBoneTools.create('hero_001_01', done))),
  );

/**
 * Goes through the tree depth first. A texture used by several parts is listed once for each, so
 * the raw fighter gets as many sprites as the model shows pictures.
 */
function texturesIn(peer: Container): Texture[] {
  const own = peer instanceof Sprite || peer instanceof Mesh ? [peer.texture] : [];
  return [...own, ...peer.children.flatMap(child => texturesIn(child as Container))];
}

const scenes: Record<string, { raw: () => number | Promise<number>; ours: () => number | Promise<number> }> =
  {
    '2,000 moving sprites': {
      raw() {
        const sprites = many(2000, () => new Sprite(texture));
        const root = new Container();
        root.addChild(...sprites);
        return raw(root, drift(sprites));
      },
      ours() {
        const images = many(2000, () => new Image(PICTURE));
        const root = new Group();
        for (const image of images) root.add(image);
        return ours(root, drift(images));
      },
    },
    'a screen of 300 parts, opened, scrolled and closed': {
      raw: () => openAndClose(true),
      ours: () => openAndClose(false),
    },
    'a list of 200 rows, scrolling': {
      raw() {
        const root = new Container();
        const rows = root.addChild(new Container());
        rows.addChild(...many(200, rawRow));
        // The mask is a sibling of the rows and not their child: it stays in place while they
        // scroll beneath it.
        rows.mask = root.addChild(new Graphics().rect(0, 0, 720, 1280).fill(0));
        // 20 units a frame, as with scrollY below; after 99 frames both lists have moved by 1,980.
        return raw(root, index => (rows.y = -index * 20));
      },
      ours() {
        const list = Object.assign(new List<number>(), { itemRenderer: Row });
        list.dataProvider = many(200, index => index);
        const scroller = Object.assign(new Scroller(), { width: 720, height: 1280 });
        scroller.add(list);
        const root = new Group();
        root.add(scroller);
        return ours(root, index => (list.scrollY = index * 20));
      },
    },
    '12 fighters with 50 floating numbers': {
      async raw() {
        // One model is loaded only to learn its pictures. It is shown, started and moved on by 100
        // ms first, because the list holds just what is in the tree at that moment.
        const [model] = await fighters(1);
        stage.add(model!).animation.play('daiji', 0);
        clock.advance(100);
        const pictures = texturesIn(model!.peer as Container);
        model!.removeSelf();
        const root = new Container();
        const bones = many(12, () => pictures.map(picture => new Sprite(picture)));
        bones.forEach((parts, index) => {
          const fighter = root.addChild(new Container());
          fighter.position.set(...placeOf(index));
          fighter.addChild(...parts);
        });
        const numbers = many(
          50,
          index => new BitmapText({ text: `-${index * 37}`, style: { fontSize: 30 } }),
        );
        root.addChild(...numbers);
        return raw(root, index => {
          // The raw side plays no animation, so each sprite is turned and moved by hand: up to a
          // quarter of a radian, and on a circle of radius 5. The running number over all fighters
          // gives each its own phase.
          bones.flat().forEach((bone, at) => {
            bone.rotation = Math.sin(index / 9 + at) / 4;
            bone.position.set(-60 + 5 * Math.sin(index / 7 + at), -120 + 5 * Math.cos(index / 7 + at));
          });
          drift(numbers)(index);
        });
      },
      async ours() {
        const root = new Group();
        for (const [index, fighter] of (await fighters(12)).entries()) {
          [fighter.x, fighter.y] = placeOf(index);
          root.add(fighter);
          fighter.animation.play('daiji', 0);
        }
        const numbers = many(50, index =>
          Object.assign(new BitmapLabel(), { font: 'white_num_fnt', text: `-${index * 37}` }),
        );
        for (const number of numbers) root.add(number);
        // Real time, not the clock's: what loads meanwhile stays out of the measured frames.
        await new Promise(resolve => setTimeout(resolve, 200));
        return ours(root, drift(numbers));
      },
    },
  };

/** Stays on the screen until the next call. */
let kept: { destroy(options: object): void } | { removeSelf(): void } | undefined;

/**
 * First clears what the last call left, then shows 5 × 300 = 1,500 parts of the wanted kind. With
 * "nothing" it only clears, which gives the empty state that sizes are compared with.
 */
function keep(what: 'raw' | 'ours' | 'nothing'): void {
  if (kept && 'removeSelf' in kept) kept.removeSelf();
  else kept?.destroy({ children: true });
  kept = undefined;
  if (what === 'raw') {
    const root = new Container();
    for (let copy = 0; copy < 5; copy++) root.addChild(rawScreen());
    // Drawn once, so that what PixiJS makes only at the first drawing is in the memory too. The
    // engine's side gets its drawing from the step of the clock below.
    screen.renderer.render(root);
    kept = root;
  } else if (what === 'ours') {
    const root = new Group();
    for (let copy = 0; copy < 5; copy++) root.add(makeScreen());
    kept = stage.add(root);
  }
  clock.advance(100);
}

// Stands after all the loading, so the presence of bench tells the caller that everything is
// ready.
Object.assign(globalThis, {
  bench: {
    keep,
    scenes: Object.keys(scenes),
    // Raw is run to its end before ours begins, so neither side's objects are on the screen during
    // the other's frames.
    run: async (name: string) => ({ raw: await scenes[name]!.raw(), ours: await scenes[name]!.ours() }),
    openAndClose,
  },
});
