/** A decoded image. Several pictures share one when they come from a sheet. */
export interface Bitmap {
  readonly width: number;
  readonly height: number;
  /** What the browser draws; none in tests. */
  readonly image?: TexImageSource;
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
    const alpha = alphaOf(bitmap);
    return (
      !alpha || alpha[(Math.floor(frame.y + top) * bitmap.width + Math.floor(frame.x + left)) * 4 + 3]! > 16
    );
  }
}

const pixels = new WeakMap<Bitmap, Uint8ClampedArray>();

function alphaOf(bitmap: Bitmap): Uint8ClampedArray | undefined {
  if (!bitmap.image || typeof OffscreenCanvas === 'undefined') return undefined;
  let data = pixels.get(bitmap);
  if (!data) {
    const context = new OffscreenCanvas(bitmap.width, bitmap.height).getContext('2d', {
      willReadFrequently: true,
    })!;
    context.drawImage(bitmap.image as CanvasImageSource, 0, 0);
    data = context.getImageData(0, 0, bitmap.width, bitmap.height).data;
    pixels.set(bitmap, data);
  }
  return data;
}
