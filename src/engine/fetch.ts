import type { Bitmap } from './display/Picture.ts';
import { pictureSize } from './pictureSize.ts';

export type FetchKind = 'json' | 'text' | 'bytes' | 'image' | 'portrait';

/** It did not come, or came damaged: another try may bring it. */
export class LostError extends Error {
  constructor(
    message?: string,
    readonly cause?: unknown,
  ) {
    super(message);
  }
}

/** Nothing came for so long that asking again at once would only take as long again. */
export class SilentError extends LostError {}

/** A server that stays silent for so long must not hold up the game; a slow one may go on. */
const PATIENCE = 20_000;
/** Nothing tells how far an image is, and up to twenty share the line. */
const IMAGE_PATIENCE = 60_000;
/** Pixels from which on unpacking a picture in the midst of a frame costs more than asking for its file. */
const LARGE = 100_000;

/** What stands behind an address may hold passwords and tokens: errors never repeat it. */
const placeOf = (url: string): string => url.replace(/[?#].*/, '');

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
    timer = setTimeout(() => aborter.abort(), PATIENCE);
  };
  try {
    wait();
    const response = await fetch(url, { ...options, signal: aborter.signal });
    if (!response.ok)
      throw new (response.status < 500 ? Error : LostError)(`${response.status} ${placeOf(url)}`);
    const watch = new TransformStream<Uint8Array, Uint8Array>({
      transform(part, next) {
        wait();
        next.enqueue(part);
      },
    });
    return await read(new Response(response.body?.pipeThrough(watch)));
  } catch (error) {
    if (aborter.signal.aborted) throw new SilentError(`No answer from ${placeOf(url)}`);
    const isLost = error instanceof TypeError || error instanceof SyntaxError;
    throw isLost ? new LostError(`${placeOf(url)} was lost`, error) : error;
  } finally {
    clearTimeout(timer);
  }
}

const asFile = (answer: Response): Promise<Blob> => answer.blob();

async function image(url: string): Promise<Bitmap> {
  const loaded = new Image();
  // Asked for in the same way as its file: otherwise a cache may take them for two answers.
  if (new URL(url, document.baseURI).origin !== location.origin) loaded.crossOrigin = 'anonymous';
  let timer: ReturnType<typeof setTimeout> | undefined;
  try {
    await new Promise((done, reject) => {
      const fail = (Kind: new (message: string) => Error) => () =>
        reject(new Kind(`No picture from ${placeOf(url)}`));
      timer = setTimeout(fail(SilentError), IMAGE_PATIENCE);
      Object.assign(loaded, { onload: done, onerror: fail(LostError), src: url });
    });
  } finally {
    clearTimeout(timer);
  }
  const { naturalWidth: width, naturalHeight: height } = loaded;
  const file = width * height < LARGE ? undefined : await fileOf(url);
  return { width, height, image: loaded, file, density: 1 };
}

/** The browser has it in its cache. Without it the picture is unpacked only when it is drawn. */
async function fileOf(url: string): Promise<Blob | undefined> {
  try {
    return await request(url, asFile, { cache: 'force-cache' });
  } catch (error) {
    console.warn('A large picture will hold up the game', error);
    return undefined;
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
  /** `again`: past all caches, which may keep what came damaged. */
  async fetch(url: string, kind: FetchKind, again = false): Promise<any> {
    if (again) await request(url, asFile, { cache: 'reload' });
    return readers[kind](url);
  },
};
