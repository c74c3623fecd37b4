import { ImageSource, Rectangle, Sprite, Texture } from 'pixi.js';
import type { Peer, TextPiece } from '../display/Peer.ts';

type Content = readonly [pieces: readonly TextPiece[], width: number, height: number];

interface Drawn {
  key: string;
  texture: Texture;
  users: number;
}

/** The same text in the same style is drawn once, however many labels show it. */
const drawn = new Map<string, Drawn>();
/** Which of them each label on the stage shows, and what it was given. */
const shown = new Map<Peer, { entry: Drawn; whole: Content }>();
/** Room for outlines and overhanging letters. */
const MARGIN = 6;
/** Unused textures that wait for the next label. */
const SPARE = 200;

/** Pixels: many phones draw no higher picture. */
const TALLEST = 4096;

let density = 2;

/** Pixels for each point; all texts are drawn anew when it changes. */
export function setTextDensity(value: number): void {
  if (value === density) return;
  density = value;
  const texts = [...shown];
  for (const [peer, { whole }] of texts) if (shown.has(peer)) setText(peer, ...whole);
}

/** The rest of a long text hangs below its first picture, as a text of its own. */
export const makeText = (): Peer => Object.assign(new Sprite(Texture.EMPTY), { allowChildren: true });

export function setText(peer: Peer, ...whole: Content): void {
  releaseText(peer);
  const sprite = peer as Sprite;
  const most = TALLEST / density - 2 * MARGIN;
  const content = whole[2] > most ? hangRest(sprite, most, ...whole) : whole;
  const [pieces, width, height] = content;
  if (!pieces.some(piece => piece.text.trim())) {
    sprite.texture = Texture.EMPTY;
    return;
  }
  const key = `${density}|${width}|${height}|${pieces.map(piece => Object.values(piece).join('\u0001')).join('\u0002')}`;
  let entry = drawn.get(key);
  if (!entry) drawn.set(key, (entry = { key, texture: draw(...content), users: 0 }));
  entry.users++;
  shown.set(peer, { entry, whole });
  sprite.texture = entry.texture;
}

/** What stands within the height stays. */
function hangRest(sprite: Sprite, most: number, ...[pieces, width, height]: Content): Content {
  const isBelow = ({ y, size }: TextPiece) => y + size * 0.3 > most;
  const rest = pieces.filter(isBelow);
  if (rest.length) {
    const top = Math.min(...rest.map(({ y, size }) => y - size));
    const below = makeText();
    below.y = top;
    sprite.addChild(below as Sprite);
    const hung = rest.map(piece => ({ ...piece, y: piece.y - top }));
    setText(below, hung, width, height - top);
  }
  return [pieces.filter(piece => !isBelow(piece)), width, most];
}

export function releaseText(peer: Peer): void {
  for (const below of (peer as Sprite).removeChildren()) releaseText(below as Peer);
  const entry = shown.get(peer)?.entry;
  if (!entry) return;
  shown.delete(peer);
  (peer as Sprite).texture = Texture.EMPTY;
  entry.users--;
  if (drawn.size > SPARE * 2) dropUnused();
}

function dropUnused(): void {
  const unused = [...drawn.values()].filter(({ users }) => !users);
  for (const { key, texture } of unused.slice(0, Math.max(0, unused.length - SPARE))) {
    drawn.delete(key);
    texture.destroy(true);
  }
}

const css = (color: number) => `#${color.toString(16).padStart(6, '0')}`;

function draw(pieces: readonly TextPiece[], width: number, height: number): Texture {
  const [w, h] = [Math.ceil(width) + 2 * MARGIN, Math.ceil(height) + 2 * MARGIN];
  const canvas = document.createElement('canvas');
  canvas.width = w * density;
  canvas.height = h * density;
  const context = canvas.getContext('2d')!;
  context.scale(density, density);
  context.translate(MARGIN, MARGIN);
  context.lineJoin = 'round';
  context.fontKerning = 'none';
  // Outlines first: a piece's must not cover its neighbour's letters.
  for (const { text, x, y, font, stroke, strokeColor } of pieces) {
    if (!stroke) continue;
    Object.assign(context, { font, lineWidth: stroke * 2, strokeStyle: css(strokeColor) });
    context.strokeText(text, x, y);
  }
  for (const { text, x, y, font, color, underline, width: length, size } of pieces) {
    Object.assign(context, { font, fillStyle: css(color) });
    context.fillText(text, x, y);
    if (underline) context.fillRect(x, y + size * 0.12, length, Math.max(1, size / 16));
  }
  return new Texture({
    source: new ImageSource({ resource: canvas, resolution: density }),
    orig: new Rectangle(0, 0, width, height),
    trim: new Rectangle(-MARGIN, -MARGIN, w, h),
  });
}
