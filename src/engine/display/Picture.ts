import { page } from '../page.ts';

/** A decoded image. Several pictures share one when they come from a sheet. */
export interface Bitmap {
  readonly width: number;
  readonly height: number;
  /** What the browser draws; none in tests. */
  readonly image?: TexImageSource;
  /** A large image as it came: to be unpacked beside the game. */
  readonly file?: Blob | undefined;
  /** Pixels of the image for each point on the screen. */
  readonly density: number;
}

interface Frame {
  x: number;
  y: number;
  w: number;
  h: number;
  /** Where the trimmed frame lies in the original picture. */
  offX?: number;
  offY?: number;
  sourceW?: number;
  sourceH?: number;
}

/** What images, clips and skeletons draw: a bitmap or a part of one. Sizes are in points. */
export class Picture {
  readonly width: number;
  readonly height: number;
  /** Edges that don't stretch, when the picture itself knows them: top, right, bottom, left. */
  scale9?: readonly number[];
  /** The drawing library's texture, made at the first use. */
  texture?: unknown;

  constructor(
    readonly bitmap: Bitmap,
    readonly frame: Frame = { x: 0, y: 0, w: bitmap.width, h: bitmap.height },
  ) {
    this.width = (frame.sourceW ?? frame.w) / bitmap.density;
    this.height = (frame.sourceH ?? frame.h) / bitmap.density;
  }

  /** Whether something is painted at this point; without pixels at hand, everywhere. */
  opaqueAt(x: number, y: number): boolean {
    const { frame, bitmap } = this;
    const left = x * bitmap.density - (frame.offX ?? 0);
    const top = y * bitmap.density - (frame.offY ?? 0);
    if (left < 0 || top < 0 || left >= frame.w || top >= frame.h) return false;
    const painted = paintedOf(bitmap);
    if (!painted) return true;
    const pixel = Math.floor(frame.y + top) * bitmap.width + Math.floor(frame.x + left);
    return (painted[pixel >> 3]! & (1 << (pixel & 7))) !== 0;
  }
}

/** Fainter than this counts as empty. */
const FAINT = 16;

/** A bit for each pixel. */
const painted = new WeakMap<Bitmap, Uint8Array>();

function paintedOf(bitmap: Bitmap): Uint8Array | undefined {
  let bits = painted.get(bitmap);
  if (!bits && bitmap.image) {
    const { width, height } = bitmap;
    const context = page.canvas(width, height)?.getContext('2d', { willReadFrequently: true });
    if (!context) return undefined;
    context.drawImage(bitmap.image as CanvasImageSource, 0, 0);
    const { data } = context.getImageData(0, 0, width, height);
    bits = new Uint8Array(Math.ceil((width * height) / 8));
    for (let pixel = 0; pixel < width * height; pixel++)
      if (data[pixel * 4 + 3]! > FAINT) bits[pixel >> 3]! |= 1 << (pixel & 7);
    painted.set(bitmap, bits);
  }
  return bits;
}
