import { createReadStream, cpSync, existsSync, mkdirSync, readFileSync, renameSync, statSync } from 'node:fs';
import { join } from 'node:path';
import type { Plugin, PreviewServer, ViteDevServer } from 'vite';
import { defineConfig } from 'vitest/config';
import { privateFields } from './tools/privateFields.ts';

// Resources of the client are generated into .build/resource; those of the sample world into .build/world.
// Both are served under /resource/ while developing; a release carries only the client's own.
const folders = ['.build/world', '.build/resource'].map(folder => join(import.meta.dirname, folder));
const types: Record<string, string> = {
  json: 'application/json',
  webp: 'image/webp',
  png: 'image/png',
  jpg: 'image/jpeg',
  txt: 'text/plain; charset=utf-8',
  mp3: 'audio/mpeg',
  wav: 'audio/wav',
};

function serveResources({ middlewares }: ViteDevServer | PreviewServer): void {
  middlewares.use('/resource/', (request, response, next) => {
    const path = decodeURIComponent(request.url!.replace(/[?#].*/, ''));
    const file = folders
      .map(folder => join(folder, path))
      .find(found => existsSync(found) && statSync(found).isFile());
    if (!file || path.includes('..')) return next();
    response.setHeader('Content-Type', types[file.split('.').pop()!] ?? 'application/octet-stream');
    createReadStream(file).pipe(response);
  });
}

const resources: Plugin = {
  name: 'resources',
  configureServer: serveResources,
  configurePreviewServer: serveResources,
  closeBundle() {
    const { mode, config } = this.environment;
    if (mode === 'build') cpSync(folders[1]!, join(config.build.outDir, 'resource'), { recursive: true });
  },
};

/** For the app's shell: all scripts of the game, its own last, and the packaged configuration. */
const manifest: Plugin = {
  name: 'manifest',
  generateBundle(_options, bundle) {
    const game = Object.values(bundle).find(chunk => chunk.type === 'chunk' && chunk.name === 'index');
    if (game?.type !== 'chunk') return;
    const scripts = new Set([game.fileName]);
    // What is added on the way is visited, too.
    for (const name of scripts) {
      const chunk = bundle[name];
      if (chunk?.type === 'chunk')
        for (const next of [...chunk.imports, ...chunk.dynamicImports]) scripts.add(next);
    }
    scripts.delete(game.fileName);
    const agentConfig = JSON.parse(readFileSync('src/launch/agent.json', 'utf8'));
    const source = JSON.stringify({ initial: [...scripts], game: [game.fileName], agentConfig });
    this.emitFile({ type: 'asset', fileName: 'manifest.json', source });
  },
};

/** Who reads the reports of errors needs them; players don't. */
const MAPS = join(import.meta.dirname, '.build/maps');

const maps: Plugin = {
  name: 'maps',
  writeBundle({ dir }, bundle) {
    mkdirSync(MAPS, { recursive: true });
    for (const file of Object.keys(bundle).filter(name => name.endsWith('.map')))
      renameSync(join(dir!, file), join(MAPS, file.split('/').pop()!));
  },
};

const ICONS = `Icons by Lorc, Delapouite and the other authors of https://game-icons.net, coloured and combined.
Creative Commons Attribution 3.0: https://creativecommons.org/licenses/by/3.0/
`;

const credits: Plugin = {
  name: 'credits',
  generateBundle() {
    this.emitFile({ type: 'asset', fileName: 'licenses/icons.txt', source: ICONS });
  },
};

/** Nothing but the release's own scripts run. The channel's configuration names the other hosts. */
const POLICY = [
  "default-src 'self'",
  "script-src 'self'",
  "object-src 'none'",
  "base-uri 'none'",
  'connect-src http: https: ws: wss: blob:',
  'img-src http: https: data: blob:',
].join('; ');

const policy: Plugin = {
  name: 'policy',
  apply: 'build',
  transformIndexHtml: () => [
    {
      tag: 'meta',
      attrs: { 'http-equiv': 'Content-Security-Policy', content: POLICY },
      injectTo: 'head-prepend',
    },
  ],
};

/** What the title needs comes right behind the scripts, which would ask for it only when they run. */
const early: Plugin = {
  name: 'early',
  apply: 'build',
  async transformIndexHtml(_, { path }) {
    if (path !== '/index.html') return [];
    const { THEME } = await import('./src/gen/theme.ts');
    const { resources: own } = JSON.parse(readFileSync('.build/resource/default.res.json', 'utf8'));
    const urlOf = (name: string) =>
      `resource/${own.find((item: { name: string }) => item.name === name).url}`;
    const kit = urlOf('kit_json');
    const link = (as: string, href: string) => ({
      tag: 'link',
      attrs: { rel: 'preload', as, href, ...(as === 'fetch' && { crossorigin: true }) },
      injectTo: 'head' as const,
    });
    // A channel's configuration may name another host for all but the skins.
    if (process.env.VITE_AGENT_CONFIG) return [link('fetch', THEME)];
    const others = [urlOf('package_json'), kit].map(url => link('fetch', url));
    return [link('fetch', THEME), ...others, link('image', kit.replace('.json', '.webp'))];
  },
};

export default defineConfig({
  base: './',
  publicDir: 'src/launch/public',
  cacheDir: '.build/vite',
  plugins: [resources, manifest, policy, early, maps, credits, privateFields],
  build: {
    // For Chrome 89 and iOS 15. Named here, they would turn every private field into a slow map; what they lack of
    // ES2022 is neither written (`static { … }`) nor left by `privateFields`. Functions: src/engine/olderBrowsers.ts.
    target: 'es2022',
    sourcemap: 'hidden',
    license: { fileName: 'licenses/libraries.md' },
    chunkSizeWarningLimit: 4000,
    rollupOptions: {
      input: ['index.html', 'native.html'],
      // Newer ones would bring `this.#x ??= y` back.
      output: { minify: { compress: { target: 'es2020' } } },
    },
  },
  server: { host: '127.0.0.1', watch: { ignored: ['**/.build/**'] } },
  test: {
    include: ['{src,tools,sample}/**/*.test.ts'],
    silent: 'passed-only',
    env: { TZ: 'Asia/Shanghai' },
    // Some play through hours; a busy machine needs longer for that.
    testTimeout: 30_000,
    hookTimeout: 30_000,
  },
});
