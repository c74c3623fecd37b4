// Names of pictures, sounds and effects are text, in code and in skins. Each one that stands there has to be among those
// that the client and the sample world have: a misspelt one would stay blank and silent.
import { readFileSync } from 'node:fs';
import type { ResourceConfig } from '../src/engine/resources.ts';
import { findFiles } from './files.ts';

/** Only channels bring these. */
const elsewhere = [
  'bg_dengluditu_ditu2_png',
  'common_gg_01_png',
  'mflj_res_02_png',
  'common_chouka',
  'common_zhanbai_1',
];

const { resources }: ResourceConfig = JSON.parse(readFileSync('.build/world/default.res.json', 'utf8'));
const known = new Set([
  ...elsewhere,
  ...resources.flatMap(({ name, subkeys = '' }) => [
    name,
    ...subkeys.split(',').flatMap(part => [part, `${name}.${part}`]),
    // What an effect is made of, and a picture whose ending is added later.
    name.replace(/_(ske_json|tex_json|png)$/, ''),
  ]),
]);
const all = [...known];

/** A file with its ending, or a part of a sheet; and effects, but for skills: those are rows of a table. */
const names =
  /(?<=['"])([a-z]\w*_(?:png|jpg|mp3)|_\w+_json\.\w*[a-z0-9])(?=['"])|(?<=')common_(?!skill_)\w+(?=')|(?<=effectName: ')\w+(?=')/g;
/** The rest is added while the game runs. */
const beginnings = /(?<=`)common_\w*(?=\$\{)/g;

const unknownIn = (line: string): string[] => [
  ...(line.match(names) ?? []).filter(name => !known.has(name)),
  ...(line.match(beginnings) ?? []).filter(start => !all.some(name => name.startsWith(start))),
];

const unknown = ['.ts', '.skin.xml']
  .flatMap(ending => findFiles('src', ending))
  .filter(file => !/^src\/(gen|dev)\/|\.test\.ts$/.test(file))
  .flatMap(file =>
    readFileSync(file, 'utf8')
      .split('\n')
      .flatMap((line, index) =>
        unknownIn(line).map(name => `${file}:${index + 1}: there is no picture, sound or effect "${name}"`),
      ),
  );

console.log(unknown.join('\n'));
process.exit(unknown.length ? 1 : 0);
