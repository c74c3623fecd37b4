import { defineConfig } from 'oxlint';

// Who may import whom. Features meet through the registries, notifications and sub-views in src/app;
// what several of them build on moves down into a shared layer.
const features = 'main economy hero battle map gear social guild pve pvp chess activity'.split(' ');

const restrict = (files, regex, message) => ({
  files,
  rules: { 'no-restricted-imports': ['error', { patterns: [{ regex, message }] }] },
});

const engine = 'The engine imports nothing of ours from outside src/engine.';
const pixi = '^pixi\\.js$';

export default defineConfig({
  plugins: ['typescript', 'import', 'unicorn', 'oxc'],
  categories: { correctness: 'error' },
  ignorePatterns: ['src/gen', 'dist', '.build'],
  rules: {
    'import/no-cycle': ['error', { ignoreTypes: false }],
    'typescript/consistent-type-imports': 'error',
    'typescript/no-explicit-any': 'off',
    // Walks up the tree begin with `this`.
    'typescript/no-this-alias': 'off',
    eqeqeq: ['error', 'smart'],
    'no-restricted-imports': [
      'error',
      { patterns: [{ regex: pixi, message: 'PixiJS stays behind src/engine/pixi.' }] },
    ],
  },
  overrides: [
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
    restrict(
      ['src/{app,data,net,ui}/**/*.ts'],
      `^(\\.\\./)+(${features.join('|')})/|${pixi}`,
      'Shared layers import no feature: use GameMVC, a notification, or a sub-view.',
    ),
  ],
});
