import { openings } from './openings.ts';
import type { DisplayObject } from '../src/engine/display/DisplayObject.ts';
import { Group } from '../src/engine/display/Group.ts';
import { texts } from '../src/engine/testing.ts';
import { Label } from '../src/engine/text/Label.ts';
import { everyScreen } from './everyScreen.ts';

// Every screen of the game meets a server that has outgrown this client.

/** As long as players may choose it. */
const NAME = '威震天下的无敌大将军霸王';
const BILLIONS = 2_000_000_000;
const [NAMES, AMOUNTS, KINDS] = [
  /^(name|\w+Name)$/,
  /^(num|exp|fightCap)$/,
  /^(code|\w+Code|type|\w+Type|chapter)$/,
];
const FAULTS = /undefined|NaN|\[object|Infinity/;

/** Of a kind for which this client has no table. */
const unknown = (thing: object): object =>
  Object.fromEntries(
    Object.entries(thing).map(([name, value]) => {
      if (name === 'uuid') return [name, `${value}+`];
      return [name, typeof value === 'number' && KINDS.test(name) ? value + 1000 : value];
    }),
  );

/** Names are long, there is much of everything, and each list has something new. */
function outgrow(value: any, key = ''): any {
  if (typeof value === 'number') return AMOUNTS.test(key) ? BILLIONS : value;
  // Operators write the titles of mails.
  if (key === 'theme') return NAME;
  // Servers write an empty list as an empty object.
  if (typeof value === 'string') return NAMES.test(key) && value ? NAME : value.replaceAll('[]', '{}');
  if (typeof value !== 'object' || !value) return value;
  if (!Array.isArray(value))
    return Object.fromEntries(Object.entries(value).map(([name, inner]) => [name, outgrow(inner, name)]));
  const list = value.map(entry => outgrow(entry));
  return typeof list[0] === 'object' ? [...list, unknown(list.at(-1))] : list;
}

const isNothing = (value: unknown): boolean => !value || (Array.isArray(value) && !value.length);

/** What is zero or empty is not told, neither in messages nor in texts that hold records. */
function terse(value: any): any {
  if (typeof value === 'string' && /^[[{]/.test(value)) {
    try {
      return JSON.stringify(terse(JSON.parse(value)));
    } catch {
      return value;
    }
  }
  if (typeof value !== 'object' || !value) return value;
  if (Array.isArray(value)) return value.map(terse);
  return Object.fromEntries(
    Object.entries(value)
      .map(([name, inner]) => [name, terse(inner)])
      .filter(([, inner]) => !isNothing(inner)),
  );
}

/** Names that run into what is written below them. */
function wrappedNames(root: DisplayObject): DisplayObject[] {
  if (!root.visible) return [];
  if (root instanceof Label) return root.text === NAME && root.numLines > 1 && !root.fit ? [root] : [];
  return root instanceof Group ? root.children.flatMap(wrappedNames) : [];
}

everyScreen(
  'the server knows more, gives more, leaves out what is zero or empty, and has players with long names',
  async (_game, screen, say) => {
    const view = openings.viewOf(screen)!;
    for (const text of texts(view)) if (FAULTS.test(text)) say(`shows ${text}`);
    for (const { name } of wrappedNames(view)) say(`wraps the name in ${name}`);
  },
  body => terse(outgrow(body)),
);
