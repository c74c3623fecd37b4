import {
  GlTextureSystem,
  ImageSource,
  WebGLRenderer,
  type GLTextureUploader,
  type GlTexture,
  type Renderer,
} from 'pixi.js';
import type { Bitmap } from '../display/Picture.ts';
import { IN_STRIPS, makeRoom } from './memory.ts';

/** Milliseconds for which pictures on their way to the graphics card may hold up frames and touches. */
const SHARE = 6;
/** Pixels that go in one piece: a large picture in a single one would take longer than a frame. */
const STRIP = 100_000;
/** How often the sides of a picture that has left the card are halved: this is seen until it is back. */
const BLUR = 3;

let renderer: WebGLRenderer<HTMLCanvasElement> | undefined;
let begun = 0;
let last: Promise<void> = Promise.resolve();

/** Settles when the next piece may go. */
const turn = (): Promise<void> =>
  (last = last.then(async () => {
    // A hidden page has no frames to hold up, and its timers are slow.
    if (document.hidden || performance.now() - begun < SHARE) return;
    await new Promise(done => setTimeout(done));
    begun = performance.now();
  }));

const files = new WeakMap<ImageSource, Blob>();
const blurred = new WeakMap<ImageSource, ImageBitmap>();
const sending = new WeakMap<ImageSource, Promise<void>>();

/** Unpacks a large picture beside the game, whenever the card needs it. */
const inStrips: GLTextureUploader = {
  id: IN_STRIPS,
  upload(source, texture, gl) {
    const { pixelWidth: width, pixelHeight: height } = source;
    const { target, internalFormat, format, type } = texture;
    gl.texImage2D(target, 0, internalFormat, width, height, 0, format, type, null);
    Object.assign(texture, { width, height });
    const image = source as ImageSource;
    const small = blurred.get(image);
    if (small) {
      gl.texImage2D(target, BLUR, internalFormat, small.width, small.height, 0, format, type, small);
      gl.texParameteri(target, renderer!.gl.TEXTURE_BASE_LEVEL, BLUR);
    }
    const done = send(image, texture).catch(error => {
      console.warn('A picture goes to the card in one piece', error);
      image.uploadMethodId = 'image';
      // Into a new texture: this one may show the blurred picture only.
      image.unload();
    });
    sending.set(image, done);
  },
};

async function send(source: ImageSource, texture: GlTexture): Promise<void> {
  const { gl, uid, texture: textures } = renderer!;
  const { target, format, type } = texture;
  const bitmap = await createImageBitmap(files.get(source)!);
  const { width, height } = bitmap;
  const rows = Math.ceil(STRIP / width);
  for (let top = 0; top < height; top += rows) {
    await turn();
    // The card may have thrown it out meanwhile, or was lost itself.
    if (source._gpuData[uid] !== texture) break;
    // What is bound already may lie on another unit than the active one: the strip would land in another picture.
    textures.unbind(source);
    textures.bindSource(source);
    gl.pixelStorei(gl.UNPACK_SKIP_ROWS, top);
    gl.texSubImage2D(target, 0, 0, top, width, Math.min(rows, height - top), format, type, bitmap);
    gl.pixelStorei(gl.UNPACK_SKIP_ROWS, 0);
    if (top + rows >= height) gl.texParameteri(target, gl.TEXTURE_BASE_LEVEL, 0);
  }
  bitmap.close();
}

GlTextureSystem.uploadExtensions[IN_STRIPS] = inStrips;

/** For a picture that leaves the card. */
async function blur(source: ImageSource): Promise<void> {
  if (blurred.has(source)) return;
  const [resizeWidth, resizeHeight] = [source.pixelWidth >> BLUR, source.pixelHeight >> BLUR];
  blurred.set(source, await createImageBitmap(files.get(source)!, { resizeWidth, resizeHeight }));
}

export function installUploads(installed: Renderer): void {
  if (!(installed instanceof WebGLRenderer) || installed.context.webGLVersion !== 2) return;
  renderer = installed;
}

const sources = new WeakMap<Bitmap, ImageSource>();

export function sourceOf(bitmap: Bitmap): ImageSource {
  let source = sources.get(bitmap);
  if (!source) {
    source = new ImageSource({ resource: bitmap.image as HTMLImageElement, resolution: bitmap.density });
    if (renderer && bitmap.file) {
      source.uploadMethodId = IN_STRIPS;
      files.set(source, bitmap.file);
      source.on('unload', () => void blur(source!).catch(() => {}));
    }
    sources.set(bitmap, source);
  }
  return source;
}

/** Settles when the card has the picture: what is shown from then on is there at once. */
export async function sendImage(bitmap: Bitmap): Promise<void> {
  if (!renderer) return;
  await turn();
  const source = sourceOf(bitmap);
  makeRoom(renderer, source);
  renderer.texture.initSource(source);
  await sending.get(source);
}
