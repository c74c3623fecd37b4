import sharp, { type Region } from 'sharp';
import { ColorMatrixFilter, type Filter } from '../../src/engine/display/filters.ts';
import type {
  ImageKind,
  ImageStyle,
  Matrix,
  Peer,
  PeerFactory,
  ShapeCommand,
  TextPiece,
} from '../../src/engine/display/Peer.ts';
import type { Picture } from '../../src/engine/display/Picture.ts';
import type { FileImage } from '../generated.ts';
import { Canvas, escaped } from './canvas.ts';
import { svgFont } from './fonts.ts';

// The display tree as SVG. Glows are left out, and what bends stays flat.

const FAINT = 0.004;
const FAR = 4000;

/** Colours by the filter above, which the renderer can't bear where it hides all. */
let tone: readonly number[] | undefined;
/** As pictures are greyed that have no filter. */
const GREY = [0, 1, 2].flatMap(() => [0.26, 0.51, 0.1, 0, 0]);

const toned = (matrix: readonly number[], color: readonly number[]): number[] =>
  [0, 5, 10].map(row => {
    const sum = color.reduce((light, value, index) => light + value * matrix[row + index]!, matrix[row + 4]!);
    return Math.max(0, Math.min(255, sum));
  });

const partsOf = (color: number): number[] => [color >> 16, (color >> 8) & 255, color & 255];

function css(color: number): string {
  const parts = tone ? toned(tone, partsOf(color)) : partsOf(color);
  return `rgb(${parts.map(Math.round).join()})`;
}

let ids = 0;
/** Defines something and uses it on what it holds. */
function using(tag: string, attributes: string, definition: string, use: string, inner: string): string {
  const id = `${tag}${++ids}`;
  return `<${tag} id="${id}" ${attributes}>${definition}</${tag}><g ${use}="url(#${id})">${inner}</g>`;
}

interface Box {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

const boxOf = (
  { a, b, c, d, x, y }: Matrix,
  area: { x: number; y: number; width: number; height: number },
): Box => {
  const corners = [0, 1].flatMap(right =>
    [0, 1].map(bottom => [area.x + right * area.width, area.y + bottom * area.height] as const),
  );
  const xs = corners.map(([left, top]) => a * left + c * top + x);
  const ys = corners.map(([left, top]) => b * left + d * top + y);
  return { left: Math.min(...xs), top: Math.min(...ys), right: Math.max(...xs), bottom: Math.max(...ys) };
};

const overlap = (one: Box, other: Box): Box => ({
  left: Math.max(one.left, other.left),
  top: Math.max(one.top, other.top),
  right: Math.min(one.right, other.right),
  bottom: Math.min(one.bottom, other.bottom),
});

const isEmpty = ({ left, top, right, bottom }: Box): boolean => right - left < 0.01 || bottom - top < 0.01;

const areaOf = ({ left, top, right, bottom }: Box) => ({
  x: left,
  y: top,
  width: right - left,
  height: bottom - top,
});

function inverse({ a, b, c, d, x, y }: Matrix): Matrix {
  const size = a * d - b * c;
  const [ia, ib, ic, id] = [d / size, -b / size, -c / size, a / size];
  return { a: ia, b: ib, c: ic, d: id, x: -ia * x - ic * y, y: -ib * x - id * y };
}

const times = (one: Matrix, other: Matrix): Matrix => ({
  a: one.a * other.a + one.c * other.b,
  b: one.b * other.a + one.d * other.b,
  c: one.a * other.c + one.c * other.d,
  d: one.b * other.c + one.d * other.d,
  x: one.a * other.x + one.c * other.y + one.x,
  y: one.b * other.x + one.d * other.y + one.y,
});

class Node implements Peer {
  x = 0;
  y = 0;
  rotation = 0;
  alpha = 1;
  visible = true;
  #scale = [1, 1] as [number, number];
  #pivot = [0, 0] as [number, number];
  readonly scale = { set: (x: number, y: number) => void (this.#scale = [x, y]) };
  readonly pivot = { set: (x: number, y: number) => void (this.#pivot = [x, y]) };
  readonly children: Node[] = [];
  parent: Node | undefined;
  matrix: Matrix | undefined;
  clip: { x: number; y: number; width: number; height: number } | undefined;
  mask: Node | undefined;
  isMask = false;
  blend = 'normal';
  filters: readonly Filter[] = [];
  draw: (seen: Box) => string = () => '';
  constructor(readonly kind: ImageKind = 'plain') {}

  addChildAt(child: Node, index: number): void {
    child.parent?.removeChild(child);
    this.children.splice(index, 0, child);
    child.parent = this;
  }

  removeChild(child: Node): void {
    const index = this.children.indexOf(child);
    if (index >= 0) this.children.splice(index, 1);
    child.parent = undefined;
  }

  get #matrix(): Matrix {
    if (this.matrix) return this.matrix;
    const [cos, sin] = [Math.cos(this.rotation), Math.sin(this.rotation)];
    const [[sx, sy], [px, py]] = [this.#scale, this.#pivot];
    const [a, b, c, d] = [cos * sx, sin * sx, -sin * sy, cos * sy];
    return { a, b, c, d, x: this.x - a * px - c * py, y: this.y - b * px - d * py };
  }

  /** The renderer can't bear what has no size, nor layers of which nothing is seen. */
  svg(above: Matrix, seen: Box, asMask = false): string {
    if (!this.visible || this.alpha < FAINT || (this.isMask && !asMask)) return '';
    const own = this.#matrix;
    const all = times(above, own);
    if (Math.abs(all.a * all.d - all.b * all.c) < 1e-6) return '';
    const within = this.clip ? overlap(seen, boxOf(all, this.clip)) : seen;
    if (isEmpty(within)) return '';
    const before = tone;
    for (const filter of this.filters) if (filter instanceof ColorMatrixFilter) tone = filter.matrix;
    let inner =
      this.draw(boxOf(inverse(all), areaOf(within))) +
      this.children.map(child => child.svg(all, within)).join('');
    tone = before;
    if (!inner) return '';
    if (this.clip) {
      const { x, y, width, height } = this.clip;
      const box = `<rect x="${x}" y="${y}" width="${width}" height="${height}"/>`;
      inner = using('clipPath', '', box, 'clip-path', inner);
    }
    const light = this.blend === 'add' ? ' style="mix-blend-mode:screen"' : '';
    const { a, b, c, d, x, y } = own;
    const place = [a, b, c, d, x, y].map(value => value.toFixed(4)).join(' ');
    inner = `<g transform="matrix(${place})" opacity="${this.alpha}"${light}>${inner}</g>`;
    if (!this.mask) return inner;
    const everywhere = `mask-type="alpha" maskUnits="userSpaceOnUse" x="${-FAR}" y="${-FAR}" width="${2 * FAR}" height="${2 * FAR}"`;
    return using('mask', everywhere, this.mask.svg(above, seen, true), 'mask', inner);
  }
}

/** Pieces of pictures, in their colours. They are cut beside the game: until then a mark holds their place. */
const cuts: Promise<string>[] = [];
const marks = new Map<string, string>();

function cut(
  { file, width, height }: FileImage,
  frame: readonly number[],
  { tint, grey }: ImageStyle,
): string {
  const [x, y, w, h] = frame.map(Math.round) as [number, number, number, number];
  // Of a picture's last half pixel, the whole one.
  const [left, top] = [Math.min(x, width - 1), Math.min(y, height - 1)];
  const colors = grey ? GREY : tone;
  const key = [file, left, top, w, h, tint, colors].join();
  let mark = marks.get(key);
  if (!mark) {
    const area = {
      left,
      top,
      width: Math.min(Math.max(1, w), width - left),
      height: Math.min(Math.max(1, h), height - top),
    };
    mark = `{cut ${cuts.push(paintCut(file, area, tint, colors)) - 1}}`;
    marks.set(key, mark);
  }
  return mark;
}

async function paintCut(
  file: string,
  area: Region,
  tint: number,
  colors: readonly number[] | undefined,
): Promise<string> {
  const { data, info } = await sharp(file)
    .ensureAlpha()
    .extract(area)
    .raw()
    .toBuffer({ resolveWithObject: true });
  const shares = partsOf(tint).map(share => share / 255);
  if (colors || tint !== 0xffffff)
    for (let at = 0; at < data.length; at += 4) {
      const tinted = shares.map((share, index) => data[at + index]! * share);
      data.set(colors ? toned(colors, tinted) : tinted, at);
    }
  const png = await sharp(data, { raw: info }).png({ compressionLevel: 1 }).toBuffer();
  return `data:image/png;base64,${png.toString('base64')}`;
}

/** Puts the pieces in their places. */
export async function withCuts(svg: string): Promise<string> {
  const parts = await Promise.all(
    svg.split(/\{cut (\d+)\}/).map((part, index) => (index % 2 ? cuts[Number(part)]! : part)),
  );
  return parts.join('');
}

function drawPicture(
  { bitmap, frame, width, height }: Picture,
  kind: ImageKind,
  style: ImageStyle,
  seen: Box,
): string {
  const image = bitmap.image as unknown as Canvas | FileImage;
  const [toWidth, toHeight] = [style.width / (width || 1), style.height / (height || 1)];
  const { density } = bitmap;
  if (image instanceof Canvas) {
    const [x, y] = [(frame.offX ?? 0) / density, (frame.offY ?? 0) / density];
    return `<g transform="scale(${toWidth} ${toHeight}) translate(${x} ${y}) scale(${1 / density})">${image.drawing}</g>`;
  }
  /** Only what is seen of it: layers that reach far beyond the canvas break the renderer. */
  const place = (from: readonly number[], x: number, y: number, w: number, h: number): string => {
    const to = overlap({ left: x, top: y, right: x + w, bottom: y + h }, seen);
    const [fromX, fromY, fromW, fromH] = from as [number, number, number, number];
    if (isEmpty(to) || fromW < 1 || fromH < 1) return '';
    const [perX, perY] = [fromW / w, fromH / h];
    const area = areaOf(to);
    const part = [
      fromX + (area.x - x) * perX,
      fromY + (area.y - y) * perY,
      area.width * perX,
      area.height * perY,
    ];
    return `<image href="${cut(image, part, style)}" x="${area.x}" y="${area.y}" width="${area.width}" height="${area.height}" preserveAspectRatio="none"/>`;
  };
  const whole = [frame.x, frame.y, frame.w, frame.h];
  if (kind === 'sliced') {
    const [top = 0, right = 0, bottom = 0, left = 0] = style.scale9 ?? [];
    const fit = Math.min(1, style.width / (left + right || 1), style.height / (top + bottom || 1));
    const [xs, ys] = [[0, left, width - right, width], [0, top, height - bottom, height]] as const; // prettier-ignore
    const [toX, toY] = [
      [0, left * fit, style.width - right * fit, style.width],
      [0, top * fit, style.height - bottom * fit, style.height],
    ] as const;
    const slices = [0, 1, 2].flatMap(i =>
      [0, 1, 2].map(j => {
        const from = [xs[i]!, ys[j]!, xs[i + 1]! - xs[i]!, ys[j + 1]! - ys[j]!].map(value => value * density);
        const [x, y] = [toX[i]!, toY[j]!];
        // A little over the next one, else a seam shines through.
        const [w, h] = [toX[i + 1]! - x + (i < 2 ? 0.3 : 0), toY[j + 1]! - y + (j < 2 ? 0.3 : 0)];
        return place([frame.x + from[0]!, frame.y + from[1]!, from[2]!, from[3]!], x, y, w, h);
      }),
    );
    return slices.join('');
  }
  if (kind === 'tiled') {
    let tiles = '';
    for (let x = 0; x < style.width; x += width)
      for (let y = 0; y < style.height; y += height) tiles += place(whole, x, y, width, height);
    return tiles;
  }
  const corners = style.net?.corners;
  const [x, y] = [0, 1].map(axis => (corners ? Math.min(...corners.filter((_, i) => i % 2 === axis)) : 0));
  const [right, bottom] = [0, 1].map(axis =>
    corners ? Math.max(...corners.filter((_, i) => i % 2 === axis)) : [style.width, style.height][axis]!,
  );
  const [scaleX, scaleY] = [(right! - x!) / (width || 1) / density, (bottom! - y!) / (height || 1) / density];
  return place(
    whole,
    x! + (frame.offX ?? 0) * scaleX,
    y! + (frame.offY ?? 0) * scaleY,
    frame.w * scaleX,
    frame.h * scaleY,
  );
}

function drawText(piece: TextPiece, outlined: boolean): string {
  const { text, x, y, width, font, size, color, stroke, strokeColor, underline } = piece;
  const style = outlined
    ? `fill="none" stroke="${css(strokeColor)}" stroke-width="${stroke * 2}" stroke-linejoin="round"`
    : `fill="${css(color)}"`;
  const line =
    underline && !outlined
      ? `<rect x="${x}" y="${y + size * 0.12}" width="${width}" height="1.5" fill="${css(color)}"/>`
      : '';
  return `<text xml:space="preserve" x="${x}" y="${y}" ${svgFont(font, size)} ${style}>${escaped(text)}</text>${line}`;
}

function drawShape(command: ShapeCommand): string {
  const look = `opacity="${command.alpha}" fill="${css(command.color)}"`;
  if (command.kind === 'polygon') return `<polygon points="${command.points.join(' ')}" ${look}/>`;
  if (command.kind === 'line')
    return `<polyline points="${command.points.join(' ')}" fill="none" stroke="${css(command.color)}" stroke-width="${command.width}" opacity="${command.alpha}" stroke-linecap="round"/>`;
  const { x, y, width, height, radius } = command;
  if (width <= 0 || height <= 0) return '';
  return `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${radius}" ${look}/>`;
}

const node = (peer: Peer): Node => peer as Node;

export const svgPeers: PeerFactory = {
  group: () => new Node(),
  image: kind => new Node(kind),
  text: () => new Node(),
  shape: () => new Node(),
  sendImage: async () => {},
  setImage(peer, picture, style) {
    const own = node(peer);
    const held = { ...style };
    own.draw = seen => (picture?.bitmap.image ? drawPicture(picture, own.kind, held, seen) : '');
  },
  setText(peer, pieces) {
    const held = [...pieces];
    const outlined = held.filter(({ stroke }) => stroke);
    node(peer).draw = () =>
      [...outlined.map(piece => drawText(piece, true)), ...held.map(piece => drawText(piece, false))].join(
        '',
      );
  },
  releaseText(peer) {
    node(peer).draw = () => '';
  },
  setShape(peer, commands) {
    const held = [...commands];
    node(peer).draw = () => held.map(drawShape).join('');
  },
  setFilters: (peer, filters) => void (node(peer).filters = filters),
  setMask(peer, mask) {
    const own = node(peer);
    if (own.mask) own.mask.isMask = false;
    own.mask = mask && node(mask);
    if (own.mask) own.mask.isMask = true;
  },
  setClip: (peer, clip) => void (node(peer).clip = clip && { ...clip }),
  setMatrix: (peer, matrix) => void (node(peer).matrix = { ...matrix }),
  setBlend: (peer, blend) => void (node(peer).blend = blend),
  setStill() {},
};

const HERE: Matrix = { a: 1, b: 0, c: 0, d: 1, x: 0, y: 0 };

export const toSvg = (peer: Peer, width: number, height: number): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><rect width="100%" height="100%" fill="#0b1a21"/>${node(peer).svg(HERE, { left: 0, top: 0, right: width, bottom: height })}</svg>`;
