// Names of pictures are text, in code and in skins. Each one that stands there has to be among the pictures that the
// client and the sample world have: a misspelt one would stay blank.
import { readFileSync } from 'node:fs';
import type { ResourceConfig } from '../src/engine/resources.ts';
import { findFiles } from './files.ts';

/** Only channels bring these. */
const elsewhere = ['common_gg_01_png', 'mflj_res_02_png'];

const { resources }: ResourceConfig = JSON.parse(readFileSync('.build/world/default.res.json', 'utf8'));
const known = new Set([
  ...elsewhere,
  ...resources.flatMap(({ name, subkeys = '' }) => [
    name,
    ...subkeys.split(',').flatMap(part => [part, `${name}.${part}`]),
  ]),
]);

const unknown = ['.ts', '.skin.xml']
  .flatMap(ending => findFiles('src', ending))
  .filter(file => !/^src\/(gen|dev)\/|\.test\.ts$/.test(file))
  .flatMap(file =>
    readFileSync(file, 'utf8')
      .split('\n')
      .flatMap((line, index) =>
        [...line.matchAll(/(?<=['"])([a-z]\w*_(?:png|jpg)|_\w+_json\.\w*[a-z0-9])(?=['"])/g)]
          .filter(([name]) => !known.has(name))
          .map(([name]) => `${file}:${index + 1}: there is no picture "${name}"`),
      ),
  );

console.log(unknown.join('\n'));
process.exit(unknown.length ? 1 : 0);
