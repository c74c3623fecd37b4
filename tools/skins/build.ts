import { readFileSync } from 'node:fs';
import { dirname, relative } from 'node:path';
import { kit } from '../../src/engine/kit.ts';
import { findFiles, update } from '../files.ts';
import { versionOf } from '../resources.ts';
import { compile, type Compiled, type Source, type Widget } from './compile.ts';

// Skins stand beside their classes. Out of all of them come the theme, which the client loads, and the types of
// their parts, which the compiler checks.

const THEME = '.build/resource/default.thm.json';
const TYPES = 'src/gen/skins.ts';
const WIDGETS = 'src/gen/widgets.ts';
const ADDRESS = 'src/gen/theme.ts';
const STYLES = 'src/ui/skins/styles.xml';

const read = (file: string): Source => ({ file, text: readFileSync(file, 'utf8') });

/** Classes that say `registerClass('Name', Name)` can stand in skins. */
function findWidgets(): Widget[] {
  return findFiles('src', '.ts')
    .filter(file => !/^src\/(engine|gen)\/|\.test\.ts$/.test(file))
    .flatMap(file =>
      [...readFileSync(file, 'utf8').matchAll(/^registerClass\('(\w+)', \1\)/gm)].map(([, name]) => ({
        name: name!,
        file,
      })),
    );
}

/** Where the engine's component of this name stands. */
function kitFiles(): Map<string, string> {
  const text = readFileSync('src/engine/kit.ts', 'utf8');
  const imports = [...text.matchAll(/import \{([^}]+)\} from '\.\/([^']+)'/g)];
  return new Map(
    imports.flatMap(([, names, file]) =>
      names!.split(',').map(name => [name.trim(), `src/engine/${file}`] as const),
    ),
  );
}

function types({ parts, given }: Compiled, widgets: readonly Widget[]): string {
  const files = new Map([...kitFiles(), ...widgets.map(({ name, file }) => [name, file] as const)]);
  const used = [
    ...new Set([
      ...Object.values(parts).flatMap(ids => Object.values(ids)),
      ...given.map(({ widget }) => widget),
    ]),
  ].sort();
  const imports = used.map(
    name => `import type { ${name} } from '${relative(dirname(TYPES), files.get(name)!)}';`,
  );
  const classes = Object.entries(parts).map(
    ([skin, ids]) =>
      `declare class ${skin} {\n${Object.entries(ids)
        .map(([id, tag]) => `  ${id}: ${tag};\n`)
        .join('')}}`,
  );
  const settings = given.map(
    ({ widget, values, place }) => `  ${JSON.stringify(values)} satisfies Partial<${widget}>, // ${place}`,
  );
  const all = Object.keys(parts).map(skin => `    ${skin}: ${skin};`);
  return [
    '// Made from the skins: do not edit.',
    ...imports,
    '',
    ...classes,
    '',
    `declare module '../engine/skin/skinned.ts' {\n  interface Skins {\n${all.join('\n')}\n  }\n}`,
    '',
    '// What skins set on components beyond the engine.',
    `export const given = [\n${settings.join('\n')}\n];`,
    '',
  ].join('\n');
}

/** Skins, tables and other features know classes by name only, so somebody has to import them. */
function imports(widgets: readonly Widget[]): string {
  const files = [...new Set(widgets.map(({ file }) => file))].map(file => relative(dirname(WIDGETS), file));
  const classes = widgets.map(
    ({ name, file }) => `    ${name}: typeof import('${relative(dirname(WIDGETS), file)}').${name};`,
  );
  return [
    '// Made from the classes that are registered: do not edit.',
    ...files.map(file => `import '${file}';`),
    '',
    `declare module '../engine/classes.ts' {\n  interface Classes {\n${classes.join('\n')}\n  }\n}`,
    '',
  ].join('\n');
}

try {
  const widgets = findWidgets().filter(({ name }) => !(name in kit));
  const compiled = compile(findFiles('src', '.skin.xml').map(read), read(STYLES), widgets);
  const theme = JSON.stringify({ skins: compiled.skins });
  update(THEME, theme);
  // Scripts ask for the skins that were made with them.
  update(ADDRESS, `export const THEME = 'resource/default.thm.json${versionOf(theme)}';\n`);
  update(TYPES, types(compiled, widgets));
  update(WIDGETS, imports(widgets));
} catch (error) {
  console.error((error as Error).message);
  process.exit(1);
}
