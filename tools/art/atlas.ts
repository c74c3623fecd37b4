import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { availableParallelism } from 'node:os';
import { dirname } from 'node:path';
import { renderAsync } from '@resvg/resvg-js';
import sharp, { type WebpOptions } from 'sharp';

/** A picture to be: its size in points, its SVG, and the edges that don't stretch (top, right, bottom, left). */
export interface Drawing {
  name: string;
  width: number;
  height: number;
  svg: string;
  scale9?: readonly number[];
}

interface Pixels {
  width: number;
  height: number;
  data: Buffer;
}

const wrap = (width: number, height: number, body: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${body}</svg>`;

const lettering = new Map<string, string>();

/** The machine's own Chinese font for a picture's words; without one the renderer searches through all fonts. */
function chineseFont(svg: string): string {
  const family = /font-family=\\?"serif/.test(svg) ? 'serif' : '';
  let file = lettering.get(family);
  if (file === undefined) {
    const pattern = `${family}:lang=zh-cn:bold`;
    file = spawnSync('fc-match', ['-f', '%{file}', pattern], { encoding: 'utf8' }).stdout ?? '';
    lettering.set(family, file);
  }
  return file;
}

async function rasterize({ width, height, svg }: Omit<Drawing, 'name'>, density: number): Promise<Pixels> {
  const font = svg.includes('<text') ? chineseFont(svg) : 'none';
  const image = await renderAsync(wrap(width, height, svg), {
    fitTo: { mode: 'zoom', value: density },
    font: { loadSystemFonts: !font, fontFiles: font && font !== 'none' ? [font] : [] },
  });
  const data = Buffer.from(image.pixels);
  // The renderer multiplies colours by their opacity; files want them plain.
  for (let i = 0; i < data.length; i += 4) {
    const alpha = data[i + 3]!;
    if (alpha === 0 || alpha === 255) continue;
    for (let c = i; c < i + 3; c++) data[c] = Math.min(255, Math.round((data[c]! * 255) / alpha));
  }
  return { width: image.width, height: image.height, data };
}

/** What may lose a little becomes a third as large, if it is a painted scene; plain ones are smaller without loss. */
async function encode({ width, height, data }: Pixels, mayLose = false): Promise<Buffer> {
  const as = (options: WebpOptions) =>
    sharp(data, { raw: { width, height, channels: 4 } })
      .webp(options)
      .toBuffer();
  const exact = await as({ lossless: true, effort: 1 });
  if (!mayLose) return exact;
  const lossy = await as({ quality: 86, alphaQuality: 95, effort: 2 });
  return lossy.length < exact.length ? lossy : exact;
}

/** Painting and packing take place beside this thread: as many pictures are under way as there are cores. */
const waiting: (() => Promise<void>)[] = [];

function makeLater(picture: () => Promise<void>): void {
  const work = async () => {
    for (let next = waiting.shift(); next; next = waiting.shift()) await next();
  };
  if (waiting.push(picture) <= availableParallelism()) setImmediate(work);
}

/** Each picture's edge is repeated around it: smooth scaling looks one pixel further. */
const EDGE = 1;
const GAP = 2 + 2 * EDGE;

/** Shelves from the highest picture down; returns the places and the size of the whole. */
function pack(pictures: readonly Pixels[]): {
  places: { x: number; y: number }[];
  width: number;
  height: number;
} {
  const area = pictures.reduce((sum, { width, height }) => sum + (width + GAP) * (height + GAP), 0);
  const widest = Math.max(...pictures.map(picture => picture.width)) + GAP;
  const width = Math.min(4096, Math.max(widest, 2 ** Math.ceil(Math.log2(Math.sqrt(area)))));
  const order = pictures.map((_, index) => index).sort((a, b) => pictures[b]!.height - pictures[a]!.height);
  const places: { x: number; y: number }[] = [];
  let [x, y, shelf] = [EDGE, EDGE, 0];
  for (const index of order) {
    const picture = pictures[index]!;
    if (x + picture.width + GAP > width) {
      x = EDGE;
      y += shelf;
      shelf = 0;
    }
    places[index] = { x, y };
    x += picture.width + GAP;
    shelf = Math.max(shelf, picture.height + GAP);
  }
  return { places, width, height: y + shelf };
}

/** A change of how pictures are drawn and packed makes them anew too. */
const method = readFileSync(new URL(import.meta.url));

/** Gradients and clips are counted through all pictures: one more in the first would make all others anew. */
function countedAnew(svg: string): string {
  const names = new Map<string, number>();
  return svg.replace(/(?<=id=\\"|url\(#)\w+/g, name => {
    if (!names.has(name)) names.set(name, names.size);
    return `${names.get(name)}`;
  });
}

function write(path: string, content: string | Buffer): void {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
}

/** Makes a file unless it was made from the same sources already. */
function makeAnew(path: string, sources: unknown, make: () => Promise<void>): void {
  const text = countedAnew(JSON.stringify(sources));
  const hash = createHash('sha1').update(method).update(text);
  // Words painted before the font was installed are boxes.
  const stamp = (text.includes('<text') ? hash.update(chineseFont(text)) : hash).digest('hex');
  // Not beside the file: releases take its whole folder along.
  const known = path.replace('.build', '.build/stamps');
  if (existsSync(path) && existsSync(known) && readFileSync(known, 'utf8') === stamp) return;
  makeLater(async () => {
    await make();
    write(known, stamp);
  });
}

interface Frame {
  x: number;
  y: number;
  w: number;
  h: number;
  scale9?: readonly number[];
}

/** Writes PATH.webp and PATH.json, the sheet that the client loads; `format` may give the text another form. */
export function writeSheet(
  path: string,
  drawings: readonly Drawing[],
  density = 2,
  format = (frames: Record<string, Frame>, file: string, _density: number): object => ({ file, frames }),
): void {
  makeAnew(`${path}.json`, [drawings, density, String(format)], async () => {
    const pictures = await Promise.all(drawings.map(drawing => rasterize(drawing, density)));
    const { places, width, height } = pack(pictures);
    const data = Buffer.alloc(width * height * 4);
    const frames: Record<string, Frame> = {};
    pictures.forEach((picture, index) => {
      const { x, y } = places[index]!;
      for (let row = -EDGE; row < picture.height + EDGE; row++) {
        const from = Math.max(0, Math.min(picture.height - 1, row)) * picture.width * 4;
        const to = ((y + row) * width + x) * 4;
        const line = picture.data.subarray(from, from + picture.width * 4);
        line.copy(data, to);
        line.copy(data, to - 4, 0, 4);
        line.copy(data, to + line.length, line.length - 4);
      }
      const { name, scale9 } = drawings[index]!;
      frames[name] = { x, y, w: picture.width, h: picture.height, ...(scale9 && { scale9 }) };
    });
    const file = `${path.split('/').pop()}.webp`;
    write(`${path}.webp`, await encode({ width, height, data }));
    write(`${path}.json`, JSON.stringify(format(frames, file, density)));
  });
}

/** Pixels from which on a picture is a scene. */
const SCENE = 250_000;

/** One picture in a file of its own. */
export function writeImage(
  path: string,
  drawing: Omit<Drawing, 'name'>,
  density = 1,
  mayLose = drawing.width * drawing.height * density ** 2 >= SCENE,
): void {
  makeAnew(path, [drawing, density, mayLose], async () =>
    write(path, await encode(await rasterize(drawing, density), mayLose)),
  );
}
