import { ColorMatrixFilter, GlowFilter, type Filter } from '../engine/display/filters.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { HorizontalLayout } from '../engine/display/layout.ts';
import { Shape } from '../engine/display/Shape.ts';
import { Label } from '../engine/text/Label.ts';
import { Image } from '../engine/ui/Image.ts';

const SIZE = 100;
const RED = 0xb5402c;

const coin = (values: Partial<Image> = {}): Image =>
  Object.assign(new Image('kit_json.coin'), { width: SIZE, height: SIZE }, values);

function row(...objects: DisplayObject[]): Group {
  const group = new Group();
  group.layout = new HorizontalLayout({ gap: 24 });
  for (const object of objects) group.add(object);
  return group;
}

function masked(object: DisplayObject, mask: DisplayObject): Group {
  const group = new Group();
  group.add(object).mask = mask;
  group.add(mask);
  return group;
}

function clipped(): Group {
  const group = Object.assign(new Group(), {
    width: SIZE,
    height: SIZE,
    clip: true,
    scrollX: 50,
    scrollY: 50,
  });
  for (let i = 0; i < 4; i++) group.add(coin({ x: (i % 2) * SIZE, y: Math.floor(i / 2) * SIZE }));
  return group;
}

/** Light that adds up where it overlaps, beside the usual way. */
function overlapping(blend: 'normal' | 'add'): Group {
  const group = new Group();
  group.add(new Shape().rect(0, 0, 220, SIZE, 0x203040));
  for (let i = 0; i < 4; i++) group.add(coin({ x: i * 40, blend, alpha: 0.6 }));
  return group;
}

const ALPHA = [0, 0, 0, 1, 0];
const luminance = [0.3, 0.6, 0.1, 0, 0];

const grey: Filter = new ColorMatrixFilter([luminance, luminance, luminance, ALPHA].flat());
const dark: Filter = new ColorMatrixFilter(
  [[1, 0, 0, 0, -75], [0, 1, 0, 0, -75], [0, 0, 1, 0, -75], ALPHA].flat(),
);
const glow: Filter = new GlowFilter(0x33ccff, 0.8, 10, 10, 2, 1);

/** What the engine draws beside pictures and texts. */
export const drawings: Record<string, () => DisplayObject> = {
  '矩形、多边形、线、扇形': () =>
    row(
      new Shape().rect(0, 0, 80, 80, RED).rect(20, 20, 80, 80, 0x2c5fb5, 0.5, 16),
      new Shape().polygon([0, 0, SIZE, 0, SIZE / 2, SIZE], 0x3c8a4b),
      new Shape().line([4, 4, SIZE, 4, SIZE, SIZE], 6, 0x553311),
      new Shape().pie(50, 50, 50, -90, 0, RED),
      new Shape().pie(50, 50, 50, -90, 0, RED, 1, true),
    ),
  '遮罩：扇形、图片、滚动区': () =>
    row(
      masked(coin(), new Shape().pie(50, 50, 50, -90, 180)),
      masked(new Shape().rect(0, 0, SIZE, SIZE, RED), coin()),
      clipped(),
    ),
  '滤镜：灰、暗、外发光': () =>
    row(
      coin({ filters: [grey] }),
      coin({ filters: [dark] }),
      coin({ filters: [glow] }),
      Object.assign(new Label(), { text: '外发光', size: 40, filters: [glow] }),
    ),
  '叠加：普通、相加': () => row(overlapping('normal'), overlapping('add')),
};
