/*
 * Turns skin XML into the nodes of the theme, the tags of the parts by id, and the widget values
 * that are left to the type checker. Each source is parsed to a tree of elements, skins with
 * `like` are merged with their model, and the result is read recursively: `readElement` handles a
 * component and its children, `readAttributes` its styles and attributes. The types of values come
 * from sample components rather than from a list. Faults stop the run as errors with file and
 * line. Names in `skinName` and `itemSkin` wait until the sources are read.
 */
import { SaxesParser } from 'saxes';
import { kit } from '../../src/engine/kit.ts';
import { layouts, type SkinFile, type SkinNode } from '../../src/engine/skin/theme.ts';
import { Component } from '../../src/engine/ui/Component.ts';
import { colors } from '../../src/data/display/colors.ts';
import { kitDrawings } from '../art/kit.ts';

/** An element as it stands in the file. */
interface Element {
  tag: string;
  attributes: Record<string, string>;
  children: Element[];
  line: number;
}

export interface Source {
  file: string;
  text: string;
}

/** A component outside the engine that skins may use, and where its class stands. */
export interface Widget {
  name: string;
  file: string;
}

export interface Compiled {
  skins: Record<string, SkinFile>;
  /** Parts by id with the tags of their elements, for each skin. */
  parts: Record<string, Record<string, string>>;
  /** What skins set on widgets: only the type checker knows their members. */
  given: { widget: string; values: Record<string, Value>; place: string }[];
}

type Value = NonNullable<SkinNode['values']>[string];

class SkinError extends Error {
  constructor(source: Source, element: Element, message: string) {
    const id = element.attributes.id ? ` id="${element.attributes.id}"` : '';
    super(`${source.file}:${element.line}: <${element.tag}${id}> ${message}`);
  }
}

function parse(source: Source): Element {
  const parser = new SaxesParser({ position: true });
  // Stands above the document so that the outermost element has a parent to be pushed to; it is
  // not returned itself.
  const root: Element = { tag: '', attributes: {}, children: [], line: 0 };
  const open = [root];
  let line = 1;
  parser.on('error', error => {
    throw new Error(`${source.file}:${parser.line}: ${error.message.replace(/^\d+:\d+: /, '')}`);
  });
  // Noted here because `opentag` comes only after the attributes, and for a tag written over
  // several lines that would be too far down.
  parser.on('opentagstart', () => (line = parser.line));
  parser.on('opentag', ({ name, attributes }) => {
    const element = { tag: name, attributes: attributes as Record<string, string>, children: [], line };
    open.at(-1)!.children.push(element);
    open.push(element);
  });
  parser.on('closetag', () => open.pop());
  parser.write(source.text).close();
  return root.children[0]!;
}

/** A skin that is `like` another one of its file, above it, holds only what differs: parts by their ids, and more parts. */
function completed(source: Source, skin: Element, above: readonly Element[]): Element {
  const { like, ...attributes } = skin.attributes;
  if (!like) return skin;
  // The skins above are already completed, so a model may itself be like another one.
  const model = above.find(each => each.attributes.name === like);
  if (!model) throw new SkinError(source, skin, `is like "${like}", which does not stand above it`);
  const more = new Set(skin.children);
  const changed = (part: Element): Element => {
    const { id } = part.attributes;
    // Only direct children of the skin count as changes, but they reach parts at any depth of the
    // model. With the same id and another tag nothing matches: the child is added, and
    // `readElement` then refuses the id as standing twice.
    const change = skin.children.find(each => id && each.attributes.id === id && each.tag === part.tag);
    if (change) more.delete(change);
    return {
      ...part,
      ...change,
      attributes: { ...part.attributes, ...change?.attributes },
      children: [...part.children.map(changed), ...(change?.children ?? [])],
    };
  };
  // Has to run before `more` is spread below, since it removes the changes it has used.
  const children = model.children.map(changed);
  // The skin needs a `name` of its own: it would otherwise take over the model's and be refused as
  // a duplicate.
  return { ...skin, attributes: { ...model.attributes, ...attributes }, children: [...children, ...more] };
}

// What a component can be given is what it has: one of each kind is looked at.
const samples = new Map<string, object>();

function sampleOf(tag: string): Record<string, unknown> | undefined {
  const Kind = kit[tag as keyof typeof kit];
  if (!Kind) return undefined;
  if (!samples.has(tag)) samples.set(tag, new Kind());
  return samples.get(tag) as Record<string, unknown>;
}

/** What an attribute holds wherever the kit has it: a widget's `label` is a text too. */
function anywhere(name: string): unknown {
  // The first component of the kit with such a member decides. Without one the result is
  // undefined, and `readValue` then compares no types.
  const tag = Object.keys(kit).find(each => name in sampleOf(each)!);
  return tag && sampleOf(tag)![name];
}

const hexColor = /^#[\dA-Fa-f]{6}$/;
const pictures = new Set(kitDrawings.map(({ name }) => `kit_json.${name}`));
/**
 * These stay text even where the sample holds no string: a `name` of `12` must not turn into a
 * number.
 */
const textual = new Set(['source', 'itemSkin', 'skinName', 'name', 'itemRenderer']);
const alignments = new Set(['left', 'center', 'right', 'top', 'middle', 'bottom', 'justify']);

/**
 * `true` becomes a boolean, `#ff0000` becomes 16711680 and `24` a number. Blank text stays text,
 * although `Number` would make 0 of it.
 */
function untyped(text: string): string | number | boolean {
  if (text === 'true' || text === 'false') return text === 'true';
  if (hexColor.test(text)) return parseInt(text.slice(1), 16);
  return text.trim() !== '' && Number.isFinite(Number(text)) ? Number(text) : text;
}

/**
 * `vertical gap=8` gives the layout `vertical` with the gap 8. Faults are returned, not thrown,
 * because `readAttributes` knows the element they belong to.
 */
function readLayout(text: string): Value | Error {
  const [layout = '', ...rest] = text.trim().split(/\s+/);
  const Kind = layouts[layout];
  if (!Kind) return new Error(`layout="${text}": there are ${Object.keys(layouts).join(', ')}`);
  // Its defaults tell which settings exist and of what type; `padding` alone is exempt from the
  // type check.
  const has = new Kind({}) as unknown as Record<string, unknown>;
  const values: Record<string, string | number | boolean> = {};
  for (const part of rest) {
    const [name = '', given = ''] = part.split('=');
    const value = untyped(given);
    if (!(name in has) || (name !== 'padding' && typeof value !== typeof has[name]))
      return new Error(`layout="${text}": ${part} means nothing`);
    if (name.endsWith('Align') && !alignments.has(given))
      return new Error(`layout="${text}": ${name} is one of ${[...alignments].join(', ')}`);
    values[name] = value;
  }
  return { layout, ...values };
}

/** Attributes become values of the type that the component has there. */
function readValue(name: string, text: string, has: unknown): Value | Error {
  if (name === 'layout') return readLayout(text);
  if (name === 'scale9') return text.split(/[\s,]+/).map(Number);
  if (text.startsWith('kit_json.') && !pictures.has(text))
    return new Error(`${name}="${text}": the kit has no such picture`);
  if (typeof has === 'string' || textual.has(name)) return text;
  const value =
    /color|tint/i.test(name) && text in colors ? colors[text as keyof typeof colors] : untyped(text);
  if (has === undefined || typeof value === typeof has) return value;
  return new Error(`${name}="${text}" should be a ${typeof has}`);
}

const shared = ['app', 'ui', 'net'];

/** Features share no components; what several need stands in the shared layers. */
function mayUse(skin: string, widget: string): boolean {
  // The tile map lies in its feature's folder, and six features stand on it.
  const layer = (file: string) => (file.startsWith('src/map/engine/') ? 'ui' : file.split('/')[1]!);
  // A skin in `src/bag` may use widgets of `app`, `ui`, `net` and `bag`; one in `src/dev` may use
  // any.
  return shared.includes(layer(widget)) || layer(skin) === layer(widget) || layer(skin) === 'dev';
}

export function compile(
  sources: readonly Source[],
  styleSource: Source,
  widgets: readonly Widget[],
): Compiled {
  const styles = new Map(
    parse(styleSource).children.map(style => [`${style.tag}.${style.attributes.name}`, style]),
  );
  const widgetFiles = new Map(widgets.map(({ name, file }) => [name, file]));
  const skins: Compiled['skins'] = {};
  const parts: Compiled['parts'] = {};
  const given: Compiled['given'] = [];
  // Stands for what every component has: it checks the attributes of a `<Skin>`, reserves ids and
  // tells a widget's own members from inherited ones.
  const reserved = new Component();
  // Collected now and checked at the end, since a skin may be named before it has been compiled.
  const itemSkins: [string, Source, Element][] = [];

  const readAttributes = (source: Source, element: Element, into: Omit<SkinNode, 'type'>) => {
    const { tag, attributes } = element;
    const component = reserved as unknown as Record<string, unknown>;
    const sample = tag === 'Skin' ? component : sampleOf(tag);
    const own: Record<string, Value> = {};
    // Styles go first, so that later writes win: a later style over an earlier one, and the
    // element's own attributes over both.
    for (const name of attributes.style?.split(' ') ?? []) {
      const style = styles.get(`${tag}.${name}`);
      if (!style) throw new SkinError(source, element, `there is no style "${name}" for ${tag}`);
      // `name` is the key of the style, not a value to set. Faults in the other values are
      // reported with their place in the style file.
      const { name: _, ...values } = style.attributes;
      readAttributes(styleSource, { ...style, attributes: values }, into);
    }
    for (const [full, text] of Object.entries(attributes)) {
      if (full === 'id' || full === 'style' || (tag === 'Skin' && full === 'name')) continue;
      let [name = '', state] = full.split('.');
      let plain = text;
      const percent = /^(width|height)$/.test(name) && /^[\d.]+%$/.test(text);
      if (percent) {
        // A `width` of `50%` sets `percentWidth` to 50.
        name = name === 'width' ? 'percentWidth' : 'percentHeight';
        plain = text.slice(0, -1);
      }
      // Widgets have no sample, so a wrong name passes here; if `Component` lacks it too, it lands
      // in `own` for the type checker.
      if (sample && !(name in sample)) throw new SkinError(source, element, `has no attribute "${name}"`);
      const value = readValue(name, plain, sample ? sample[name] : anywhere(name));
      if (value instanceof Error) throw new SkinError(source, element, value.message);
      if (!sample && !(name in component)) own[name] = value;
      if (/skinName|itemSkin/.test(name)) itemSkins.push([text, source, element]);
      if (state) ((into.states ??= {})[state] ??= {})[name] = value;
      else (into.values ??= {})[name] = value;
    }
    if (Object.keys(own).length)
      given.push({ widget: tag, values: own, place: `${source.file}:${element.line}` });
  };

  const readElement = (source: Source, element: Element, ids: Record<string, string>): SkinNode => {
    const { tag, attributes } = element;
    const file = widgetFiles.get(tag);
    if (!sampleOf(tag) && !file) throw new SkinError(source, element, 'is no known component');
    if (file && !mayUse(source.file, file))
      throw new SkinError(source, element, `belongs to another feature: ${file}`);
    const node: SkinNode = { type: tag };
    const { id } = attributes;
    if (id) {
      if (id in reserved)
        throw new SkinError(source, element, 'takes the name of a member that every component has');
      // One record serves the whole skin, so an id must be unique across its nested elements.
      if (id in ids) throw new SkinError(source, element, 'stands twice in this skin');
      ids[id] = tag;
      node.id = id;
    }
    readAttributes(source, element, node);
    if (element.children.length)
      node.children = element.children.map(child => readElement(source, child, ids));
    return node;
  };

  for (const source of sources) {
    const root = parse(source);
    const own = source.file
      .split('/')
      .pop()!
      .replace(/\.skin\.xml$/, 'Skin');
    // Starts empty for each file, so `like` cannot reach into another one.
    const whole: Element[] = [];
    for (const written of root.tag === 'Skins' ? root.children : [root]) {
      if (written.tag !== 'Skin') throw new SkinError(source, written, 'should be a <Skin>');
      const skin = completed(source, written, whole);
      whole.push(skin);
      const name = skin.attributes.name ?? own;
      // `skins` is shared by all sources, so names must be unique across files too.
      if (skins[name]) throw new SkinError(source, skin, `"${name}" stands twice`);
      const file: SkinFile = {};
      const ids: Record<string, string> = {};
      readAttributes(source, skin, file);
      file.children = skin.children.map(child => readElement(source, child, ids));
      skins[name] = file;
      parts[name] = ids;
    }
  }
  for (const [name, source, element] of itemSkins) {
    if (!skins[name]) throw new SkinError(source, element, `names a skin that does not exist: ${name}`);
  }
  return { skins, parts, given };
}
