import type { Bitmap } from './display/Picture.ts';

export type FetchKind = 'json' | 'text' | 'bytes' | 'image';

/** A server that says nothing must not hold up the game. */
const TIMEOUT = 20_000;

async function request(url: string): Promise<Response> {
  const response = await fetch(url, { signal: AbortSignal.timeout(TIMEOUT) });
  if (!response.ok) throw new Error(`${response.status} ${url}`);
  return response;
}

async function image(url: string): Promise<Bitmap> {
  const loaded = new Image();
  loaded.crossOrigin = 'anonymous';
  loaded.src = url;
  await Promise.race([
    loaded.decode(),
    new Promise((_, reject) => setTimeout(() => reject(new Error(`No answer from ${url}`)), TIMEOUT)),
  ]);
  return { width: loaded.naturalWidth, height: loaded.naturalHeight, image: loaded, density: 1 };
}

const readers: Record<FetchKind, (url: string) => Promise<any>> = {
  json: async url => (await request(url)).json(),
  text: async url => (await request(url)).text(),
  bytes: async url => new Uint8Array(await (await request(url)).arrayBuffer()),
  image,
};

/** Where everything that the game loads comes from; tests put their own here. */
export const device = {
  fetch: (url: string, kind: FetchKind): Promise<any> => readers[kind](url),
};
