/*
 * Gives the benchmarks the conditions of a phone: a slower processor, a slower line, a server that
 * packs and caches files, and counters inside the page. The plugin works at two moments: it puts a
 * script into the page's HTML that makes parts of the game reachable by name, and it answers the
 * preview server's requests from the build folders. The counters wrap the browser's frame and
 * texture functions, so they have to be in the page before the game's own scripts.
 */
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, statSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import type { CDPSession, Page } from 'playwright-core';
import type { Plugin } from 'vite';
import { PARTS } from '../../e2e/game.ts';

/** How many times slower a phone's processor is. */
export const SLOWER = 4;

/** Bits a second and milliseconds of lines that players have. */
export const lines = {
  'fast line': { speed: 10e6, latency: 60 },
  'slow line': { speed: 1.6e6, latency: 150 },
} as const;

export type Line = keyof typeof lines;

/**
 * Sorts a copy, so the caller's order stays. With an even count it takes the upper of the two
 * middle values: 1, 2, 3, 4 gives 3. An empty list gives NaN.
 */
export const median = (values: readonly number[]): number =>
  values.toSorted((a, b) => a - b)[Math.floor(values.length / 2)] ?? Number.NaN;

/**
 * Sets processor and network together, so each call replaces both: without a line, an earlier
 * limit of the network is lifted.
 */
export async function throttle(devtools: CDPSession, line?: Line, slower = SLOWER): Promise<void> {
  await devtools.send('Emulation.setCPUThrottlingRate', { rate: slower });
  // The protocol wants bytes a second, and -1 there means no limit: -8 / 8 gives it, while 10e6
  // bits become 1,250,000 bytes.
  const { speed, latency } = line ? lines[line] : { speed: -8, latency: 0 };
  await devtools.send('Network.enable');
  await devtools.send('Network.emulateNetworkConditions', {
    offline: false,
    latency,
    downloadThroughput: speed / 8,
    uploadThroughput: speed / 8,
  });
}

const types: Record<string, string> = {
  html: 'text/html; charset=utf-8',
  js: 'text/javascript',
  json: 'application/json',
  txt: 'text/plain; charset=utf-8',
  webp: 'image/webp',
};

/** Serves the release as a channel does, and lets it be driven by the names of its parts. */
export const asServed: Plugin = {
  name: 'as-served',
  enforce: 'pre',
  transformIndexHtml: {
    order: 'pre',
    // Every part becomes a function in gameParts. Early ones are imported with the page and
    // returned directly; the others are fetched at the first call and come as a promise, so the
    // caller has to await them.
    handler: html => {
      // What comes behind the title must not come earlier because of us.
      const isEarly = (file: string) => /^\/src\/(app|engine)\//.test(file);
      const parts = Object.entries(PARTS);
      const imports = parts.map(([name, file]) =>
        isEarly(file) ? `import { ${name} } from '${file}';` : '',
      );
      const ways = parts.map(([name, file]) =>
        isEarly(file)
          ? `${name}: () => ${name}`
          : `${name}: () => import('${file}').then(all => all.${name})`,
      );
      const script = `${imports.join('\n')}\nglobalThis.gameParts = { ${ways.join(', ')} };`;
      // Only the first script tag is matched, so the parts' module stands before the page's own
      // scripts. HTML without a script tag stays as it is.
      return html.replace('<script', `<script type="module">${script}</script><script`);
    },
  },
  // Registered directly and not in a returned function, so it runs before the preview server's own
  // handlers; what it passes on with next() is left to them.
  configurePreviewServer({ middlewares }) {
    // Each file is read and packed once, at its first request. A build made while the server runs
    // doesn't change what has already been asked for.
    const packed = new Map<string, Buffer>();
    middlewares.use((request, response, next) => {
      const url = request.url!;
      const path = decodeURIComponent(url.replace(/\?.*/, '')).slice(1);
      // For resources the world's folder wins over the general one: resource/a.json is looked for
      // as .build/world/a.json, then as .build/resource/a.json.
      const folders = path.startsWith('resource/') ? ['.build/world', '.build/resource'] : ['.build/release'];
      const file = folders
        .map(folder => `${folder}/${path.replace(/^resource\//, '')}`)
        .find(found => existsSync(found) && statSync(found).isFile());
      const type = types[path.split('.').pop()!];
      if (!file || !type) return next();
      let body = packed.get(file);
      // WebP is compressed already; gzip would cost time and save next to nothing.
      if (!body)
        packed.set(file, (body = type === types.webp ? readFileSync(file) : gzipSync(readFileSync(file))));
      const tag = createHash('sha1').update(body).digest('hex');
      // Assets and addresses with ?v= are kept for a year without asking. All others are asked for
      // again at each use, and the tag turns an unchanged one into an empty 304.
      const isForEver = /^assets\/|\?v=/.test(url.slice(1));
      response.setHeader('Cache-Control', isForEver ? 'max-age=31536000, immutable' : 'no-cache');
      response.setHeader('ETag', tag);
      if (request.headers['if-none-match'] === tag) return void response.writeHead(304).end();
      response.setHeader('Content-Type', type);
      if (type !== types.webp) response.setHeader('Content-Encoding', 'gzip');
      response.end(body);
    });
  },
};

/** Runs in the page before the game: the longest frame, what the graphics card holds, the last tap. */
const METERS = `
  const meters = (globalThis.meters = {
    longest: 0, pictures: 0, uploads: 0, textures: 0, peak: 0, tapped: 0,
    begin: () => void (meters.longest = meters.pictures = 0),
  });
  addEventListener('pointerup', () => (meters.tapped = performance.now()), true);
  const ask = globalThis.requestAnimationFrame.bind(globalThis);
  globalThis.requestAnimationFrame = draw => ask(now => {
    const [start, sent] = [performance.now(), meters.uploads];
    draw(now);
    const took = performance.now() - start;
    if (took > meters.longest) Object.assign(meters, { longest: took, pictures: meters.uploads - sent });
  });
  const sizes = new Map();
  const hold = (texture, bytes) => {
    meters.textures += bytes - (sizes.get(texture) ?? 0);
    sizes.set(texture, bytes);
    meters.peak = Math.max(meters.peak, meters.textures);
  };
  const send = upload => {
    const start = performance.now();
    upload();
    meters.uploads += performance.now() - start;
  };
  const { texImage2D, texSubImage2D, deleteTexture } = WebGL2RenderingContext.prototype;
  Object.assign(WebGL2RenderingContext.prototype, {
    texImage2D(...given) {
      const [width, height] = given.length > 6 ? [given[3], given[4]] : [given[5].width, given[5].height];
      hold(this.getParameter(this.TEXTURE_BINDING_2D), width * height * 4);
      return send(() => texImage2D.apply(this, given));
    },
    texSubImage2D(...given) {
      return send(() => texSubImage2D.apply(this, given));
    },
    deleteTexture(texture) {
      hold(texture, 0);
      sizes.delete(texture);
      return deleteTexture.call(this, texture);
    },
  });
`;

/**
 * Call it before the page is opened, as the script takes effect from the next navigation. It runs
 * anew at each one, so a reload starts all counters at zero. Texture memory is reckoned as width ×
 * height × 4: 512 by 512 is 1 MB, and a second upload to the same texture replaces its size
 * instead of adding to it.
 */
export const addMeters = (page: Page): Promise<unknown> => page.addInitScript(METERS);
