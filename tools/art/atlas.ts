import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { Resvg } from '@resvg/resvg-js';
import { PNG } from 'pngjs';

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

let lettering: string | undefined;

/** The machine's own Chinese font; without one the renderer searches through all fonts. */
function chineseFont(): string {
  lettering ??=
    spawnSync('fc-match', ['-f', '%{file}', ':lang=zh-cn:bold'], { encoding: 'utf8' }).stdout ?? '';
  return lettering;
}

function rasterize({ width, height, svg }: Omit<Drawing, 'name'>, density: number): Pixels {
  const font = svg.includes('<text') ? chineseFont() : 'none';
  const image = new Resvg(wrap(width, height, svg), {
    fitTo: { mode: 'zoom', value: density },
    font: { loadSystemFonts: !font, fontFiles: font && font !== 'none' ? [font] : [] },
  }).render();
  const data = Buffer.from(image.pixels);
  // The renderer multiplies colours by their opacity; PNG wants them plain.
  for (let i = 0; i < data.length; i += 4) {
    const alpha = data[i + 3]!;
    if (alpha === 0 || alpha === 255) continue;
    for (let c = i; c < i + 3; c++) data[c] = Math.min(255, Math.round((data[c]! * 255) / alpha));
  }
  return { width: image.width, height: image.height, data };
}

const encode = ({ width, height, data }: Pixels): Buffer => {
  const png = new PNG({ width, height });
  png.data = data;
  return PNG.sync.write(png, { deflateLevel: 9, deflateStrategy: 0, filterType: 0 });
};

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

/** True if the file was made from the same sources already. */
function isFresh(path: string, sources: unknown): { fresh: boolean; stamp: string } {
  const text = countedAnew(JSON.stringify(sources));
  const hash = createHash('sha1').update(method).update(text);
  // Words painted before the font was installed are boxes.
  const stamp = (text.includes('<text') ? hash.update(chineseFont()) : hash).digest('hex');
  const fresh =
    existsSync(path) && existsSync(`${path}.stamp`) && readFileSync(`${path}.stamp`, 'utf8') === stamp;
  return { fresh, stamp };
}

function write(path: string, content: string | Buffer, stamp?: string): void {
  mkdirSync(dirname(path), { recursive: true });
  writeFileSync(path, content);
  if (stamp) writeFileSync(`${path}.stamp`, stamp);
}

interface Frame {
  x: number;
  y: number;
  w: number;
  h: number;
  scale9?: readonly number[];
}

/** Writes PATH.png and PATH.json, the sheet that the client loads; `format` may give the text another form. */
export function writeSheet(
  path: string,
  drawings: readonly Drawing[],
  density = 2,
  format = (frames: Record<string, Frame>, file: string, _density: number): object => ({ file, frames }),
): void {
  const { fresh, stamp } = isFresh(`${path}.json`, [drawings, density, String(format)]);
  if (fresh) return;
  const pictures = drawings.map(drawing => rasterize(drawing, density));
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
  write(`${path}.png`, encode({ width, height, data }));
  write(`${path}.json`, JSON.stringify(format(frames, `${path.split('/').pop()}.png`, density)), stamp);
}

/** One picture in a file of its own. */
export function writeImage(path: string, drawing: Omit<Drawing, 'name'>, density = 1): void {
  const { fresh, stamp } = isFresh(path, [drawing, density]);
  if (!fresh) write(path, encode(rasterize(drawing, density)), stamp);
}
