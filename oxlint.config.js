import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { defineConfig } from 'oxlint';

// Who may import whom. Each layer imports those before it; a folder of src that is named nowhere here is a feature,
// and features import each other not at all. They meet through the registries, notifications and sub-views in
// src/app; what several of them build on moves down into a shared layer.
const layers = ['engine', 'data', 'app', 'net', 'ui'];
const features = readdirSync(join(import.meta.dirname, 'src'), { withFileTypes: true })
  .filter(entry => entry.isDirectory() && ![...layers, 'dev', 'gen', 'launch'].includes(entry.name))
  .map(({ name }) => name);

const pixi = '^pixi\\.js$';
const layering =
  'A layer imports only those before it (see the list above): use GameMVC, a notification, or a sub-view.';
const above = (...upper) =>
  `^(\\.\\./)+(${[...upper, ...features.map(name => `${name}/`)].join('|')})|${pixi}`;

const restrict = (files, regex, message) => ({
  files,
  rules: { 'no-restricted-imports': ['error', { patterns: [{ regex, message }] }] },
});

const engine = 'The engine imports nothing of ours from outside src/engine.';

export default defineConfig({
  plugins: ['typescript', 'import', 'unicorn', 'oxc'],
  jsPlugins: ['./tools/lint.js'],
  categories: { correctness: 'error' },
  ignorePatterns: ['src/gen', 'dist', '.build'],
  rules: {
    'import/no-cycle': ['error', { ignoreTypes: false }],
    'typescript/consistent-type-imports': 'error',
    'typescript/no-explicit-any': 'off',
    // Walks up the tree begin with `this`.
    'typescript/no-this-alias': 'off',
    eqeqeq: ['error', 'smart'],
    // The compiler knows them, iOS 15 and Chrome 89 don't; src/engine/olderBrowsers.ts has more.
    'no-restricted-globals': ['error', 'structuredClone', 'OffscreenCanvas'],
    'phones/no-private-patterns': 'error',
    'phones/no-early-defaults': 'error',
    'no-restricted-imports': [
      'error',
      { patterns: [{ regex: pixi, message: 'PixiJS stays behind src/engine/pixi.' }] },
    ],
  },
  overrides: [
    {
      files: ['src/**/*.ts'],
      excludeFiles: ['**/*.test.ts', '**/testing.ts'],
      rules: { 'phones/only-own-code': 'error' },
    },
    // The benchmark has the bare renderer beside ours.
    { files: ['tools/bench/*.ts'], rules: { 'no-restricted-imports': 'off' } },
    restrict(['src/engine/*.ts'], `^\\.\\./|${pixi}`, engine),
    restrict(['src/engine/*/*.ts'], `^(\\.\\./){2}|${pixi}`, engine),
    restrict(['src/engine/pixi/*.ts'], '^(\\.\\./){2}', engine),
    restrict(['src/engine/*/*/*.ts'], `^(\\.\\./){3}|${pixi}`, engine),
    ...features.map(feature => {
      const message = 'A feature imports no other feature: use GameMVC, a notification, or a sub-view.';
      const others = features.filter(other => other !== feature && other !== 'map').join('|');
      const patterns = [{ regex: `^(\\.\\./)+(${others})/|${pixi}`, message }];
      // The tile map under six modes lies within its feature.
      if (feature !== 'map') patterns.push({ group: ['**/map/**', '!**/map/engine/*'], message });
      return {
        files: [`src/${feature}/**/*.ts`],
        rules: { 'no-restricted-imports': ['error', { patterns }] },
      };
    }),
    restrict(
      ['src/map/engine/*.ts'],
      `^\\.\\./[^.]|^(\\.\\./)+(${features.join('|')})/|${pixi}`,
      'The tile map knows nothing of the modes that stand on it.',
    ),
    restrict(['src/ui/**/*.ts'], above(), layering),
    restrict(['src/net/**/*.ts'], above('ui/'), layering),
    restrict(['src/app/**/*.ts'], above('net/', 'ui/', 'data/vo/'), layering),
    // Records notify when they change, so they stand above src/app.
    restrict(['src/data/vo/*.ts'], above('net/', 'ui/'), layering),
    // Tables know the registries of src/app: a VIP row is the player's own, and a channel may hide a module.
    {
      files: ['src/data/**/*.ts'],
      excludeFiles: ['src/data/vo/**'],
      rules: {
        'no-restricted-imports': [
          'error',
          {
            patterns: [
              { regex: above('net/', 'ui/'), message: layering },
              { group: ['**/app/*', '!**/app/{GameMVC,Utils}.ts'], message: layering },
            ],
          },
        ],
      },
    },
    // Tests of a layer may play with what stands on it.
    {
      files: ['src/{app,data,net}/*.test.ts', 'src/app/testing.ts'],
      rules: { 'no-restricted-imports': 'off' },
    },
  ],
});
