import { Mesh, MeshGeometry, NineSliceSprite, Rectangle, Sprite, Texture, TilingSprite } from 'pixi.js';
import type { ImageKind, ImageStyle, Peer } from '../display/Peer.ts';
import { Picture } from '../display/Picture.ts';
import { sourceOf } from './uploads.ts';

export function textureOf(picture: Picture): Texture {
  return (
    (picture.texture as Texture) ?? (picture.texture = makeTexture(picture, picture.width, picture.height))
  );
}

/** The quad of a sprite is as large as the original size says: so a stretched picture keeps its own scale free. */
function makeTexture({ bitmap, frame, width, height }: Picture, toWidth: number, toHeight: number): Texture {
  if (!bitmap.image) return Texture.EMPTY;
  const { density } = bitmap;
  const [stretchX, stretchY] = [toWidth / (width || 1) / density, toHeight / (height || 1) / density];
  const trimmed = frame.sourceW !== undefined || frame.sourceH !== undefined;
  const source = sourceOf(bitmap);
  const texture = new Texture({
    source,
    frame: new Rectangle(frame.x / density, frame.y / density, frame.w / density, frame.h / density),
    orig: new Rectangle(0, 0, toWidth, toHeight),
    trim: trimmed
      ? new Rectangle(
          (frame.offX ?? 0) * stretchX,
          (frame.offY ?? 0) * stretchY,
          frame.w * stretchX,
          frame.h * stretchY,
        )
      : undefined,
  });
  // Images keep their size, and the listener would keep every texture that was ever cut out of them.
  source.off('resize', texture.update, texture);
  return texture;
}

const kinds: Record<ImageKind, () => Peer> = {
  plain: () => new Sprite(Texture.EMPTY),
  sliced: () => new NineSliceSprite(Texture.EMPTY),
  tiled: () => new TilingSprite({ texture: Texture.EMPTY }),
  bent: () => new Mesh({ geometry: new MeshGeometry({}), texture: Texture.EMPTY }),
};

const greys = new WeakMap<Picture, Picture>();

/** As the grey filter shows it: without colours and a little darker. */
function greyOf(picture: Picture): Picture {
  let grey = greys.get(picture);
  if (!grey) {
    const { bitmap, frame } = picture;
    const [width, height] = [frame.w, frame.h];
    const canvas = Object.assign(document.createElement('canvas'), { width, height });
    const context = canvas.getContext('2d')!;
    const draw = () =>
      context.drawImage(
        bitmap.image as CanvasImageSource,
        frame.x,
        frame.y,
        width,
        height,
        0,
        0,
        width,
        height,
      );
    draw();
    for (const [mode, color] of [
      ['saturation', '#808080'],
      ['multiply', '#dedede'],
    ] as const) {
      context.globalCompositeOperation = mode;
      context.fillStyle = color;
      context.fillRect(0, 0, width, height);
    }
    context.globalCompositeOperation = 'destination-in';
    draw();
    grey = new Picture({ width, height, image: canvas, density: bitmap.density }, { ...frame, x: 0, y: 0 });
    greys.set(picture, grey);
  }
  return grey;
}

export const makeImage = (kind: ImageKind): Peer => kinds[kind]();

export function setImage(peer: Peer, given: Picture | undefined, style: ImageStyle): void {
  const picture = style.grey && given?.bitmap.image ? greyOf(given) : given;
  const sprite = peer as Sprite;
  const { width, height, scale9, tint } = style;
  sprite.tint = tint;
  if (sprite instanceof Sprite) {
    const isNatural = picture?.width === width && picture.height === height;
    sprite.texture = !picture?.bitmap.image
      ? Texture.EMPTY
      : isNatural
        ? textureOf(picture)
        : makeTexture(picture, width, height);
    return;
  }
  const view = sprite as NineSliceSprite | TilingSprite | Mesh<MeshGeometry>;
  view.texture = picture && picture.bitmap.image ? textureOf(picture) : Texture.EMPTY;
  if (view instanceof Mesh) {
    const { corners, uvs, triangles } = style.net!;
    const { geometry } = view;
    // However many corners it has, a draw call of its own would cost more.
    geometry.batchMode = 'batch';
    geometry.positions = corners;
    if (geometry.uvs !== uvs) Object.assign(geometry, { uvs, indices: triangles });
    return;
  }
  if (view instanceof NineSliceSprite && picture) {
    const [top = 0, right = 0, bottom = 0, left = 0] = scale9 ?? [];
    // A box smaller than its corners shrinks them instead of folding over.
    const fit = Math.min(1, width / (left + right || 1), height / (top + bottom || 1));
    Object.assign(view, {
      topHeight: top * fit,
      rightWidth: right * fit,
      bottomHeight: bottom * fit,
      leftWidth: left * fit,
    });
  }
  view.width = width;
  view.height = height;
}
