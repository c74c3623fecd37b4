import type { Bitmap } from './display/Picture.ts';
import { pictureSize } from './pictureSize.ts';

export type FetchKind = 'json' | 'text' | 'bytes' | 'image' | 'portrait';

/** A server that stays silent for so long must not hold up the game; a slow one may go on. */
const PATIENCE = 20_000;
/** Nothing tells how far an image is, and up to twenty share the line. */
const IMAGE_PATIENCE = 60_000;
/** Pixels from which on unpacking a picture for the graphics card would hold up a frame. */
const LARGE = 250_000;
/** Milliseconds between two such pictures: on their way to the card in one frame they would hold it up together. */
const APART = 34;
/** Milliseconds; an unpacked picture takes much memory. */
const KEEP_UNPACKED = 30_000;

/** What stands behind an address may hold passwords and tokens: errors never repeat it. */
const placeOf = (url: string): string => url.replace(/[?#].*/, '');

/** Large pictures that have just come, ready for the graphics card. */
const unpacked = new WeakMap<TexImageSource, ImageBitmap>();

/** For who closes it after use. */
export function takeUnpacked(image: TexImageSource): ImageBitmap | undefined {
  const bitmap = unpacked.get(image);
  unpacked.delete(image);
  return bitmap;
}

/** Reads the answer beside the game: gathering it here would hold up a frame for each file. */
async function request<T>(
  url: string,
  read: (answer: Response) => Promise<T>,
  options?: RequestInit,
): Promise<T> {
  const aborter = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const wait = () => {
    clearTimeout(timer);
    timer = setTimeout(() => aborter.abort(new Error(`No answer from ${placeOf(url)}`)), PATIENCE);
  };
  try {
    wait();
    const response = await fetch(url, { ...options, signal: aborter.signal });
    if (!response.ok) throw new Error(`${response.status} ${placeOf(url)}`);
    const watch = new TransformStream<Uint8Array, Uint8Array>({
      transform(part, next) {
        wait();
        next.enqueue(part);
      },
    });
    return await read(new Response(response.body?.pipeThrough(watch)));
  } finally {
    clearTimeout(timer);
  }
}

const asFile = (answer: Response): Promise<Blob> => answer.blob();

async function image(url: string): Promise<Bitmap> {
  const loaded = new Image();
  loaded.crossOrigin = 'anonymous';
  loaded.src = url;
  let timer: ReturnType<typeof setTimeout> | undefined;
  try {
    await Promise.race([
      loaded.decode(),
      new Promise((_, reject) => (timer = setTimeout(() => reject(new Error('no answer')), IMAGE_PATIENCE))),
    ]);
  } catch (error) {
    throw new Error(`No picture from ${placeOf(url)}`, { cause: error });
  } finally {
    clearTimeout(timer);
  }
  const { naturalWidth: width, naturalHeight: height } = loaded;
  if (width * height >= LARGE) {
    await unpack(loaded, url);
    await turn();
  }
  return { width, height, image: loaded, density: 1 };
}

let nextTurn = 0;

async function turn(): Promise<void> {
  const now = performance.now();
  const wait = Math.max(0, nextTurn - now);
  nextTurn = now + wait + APART;
  if (wait) await new Promise(done => setTimeout(done, wait));
}

/** Beside the game. The browser has the file in its cache; without it the card's driver waits for the unpacking. */
async function unpack(loaded: HTMLImageElement, url: string): Promise<void> {
  try {
    unpacked.set(loaded, await createImageBitmap(await request(url, asFile, { cache: 'force-cache' })));
    setTimeout(() => takeUnpacked(loaded)?.close(), KEEP_UNPACKED);
  } catch (error) {
    console.warn('A picture is unpacked only when it is drawn', error);
  }
}

const MOST_POINTS = 512;

/** A picture that players chose: the smallest file may fill the whole memory, so its size is read first. */
async function portrait(url: string): Promise<Bitmap> {
  const file = await request(url, asFile);
  const size = pictureSize(new Uint8Array(await file.arrayBuffer()));
  if (!size || Math.max(...size) > MOST_POINTS) throw new Error(`No small picture at ${placeOf(url)}`);
  const local = URL.createObjectURL(file);
  try {
    return await image(local);
  } finally {
    URL.revokeObjectURL(local);
  }
}

const readers: Record<FetchKind, (url: string) => Promise<any>> = {
  json: url => request(url, answer => answer.json()),
  text: url => request(url, answer => answer.text()),
  bytes: async url => new Uint8Array(await request(url, answer => answer.arrayBuffer())),
  image,
  portrait,
};

/** Where everything that the game loads comes from; tests put their own here. */
export const device = {
  fetch: (url: string, kind: FetchKind): Promise<any> => readers[kind](url),
};
