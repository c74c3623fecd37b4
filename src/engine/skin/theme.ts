import type { DisplayObject } from '../display/DisplayObject.ts';
import type { Group } from '../display/Group.ts';
import { HorizontalLayout, TileLayout, VerticalLayout, type Layout } from '../display/layout.ts';
import { classByName } from '../classes.ts';

type Value = string | number | boolean | readonly number[] | { layout: string; [key: string]: unknown };
type Values = Record<string, Value>;

/** One element of a skin, as the skin compiler writes it. */
export interface SkinNode {
  /** Name of a registered component. */
  type: string;
  id?: string;
  values?: Values;
  /** Values that hold in some states only. */
  states?: Record<string, Values>;
  children?: SkinNode[];
}

/** The root's values go to the component itself. */
export type SkinFile = Omit<SkinNode, 'type' | 'id'>;

/** What a skin made of a component: its parts by id, and how it looks in each state. */
export interface BuiltSkin {
  children: DisplayObject[];
  parts: Record<string, DisplayObject>;
  setState(state: string): void;
  hasState(state: string): boolean;
  /** Takes back the size that the skin gave its component, before another skin comes. */
  dropSize(): void;
}

/** Arrangements that skins can name. */
export const layouts: Record<string, new (values: object) => Layout> = {
  horizontal: HorizontalLayout,
  vertical: VerticalLayout,
  tile: TileLayout,
};

interface Change {
  target: any;
  state: string;
  name: string;
  value: Value;
  normal: unknown;
}

class Theme {
  #skins: Record<string, SkinFile> = {};

  /** Takes the skins of a theme file; later ones replace those of the same name. */
  load(file: { skins: Record<string, SkinFile> }): void {
    if (!file?.skins || typeof file.skins !== 'object') throw new Error('The theme holds no skins');
    this.#skins = { ...this.#skins, ...file.skins };
  }

  has(name: string): boolean {
    return name in this.#skins;
  }

  build(name: string, owner: Group): BuiltSkin {
    const skin = this.#skins[name];
    if (!skin) throw new Error(`The theme has no skin ${name}`);
    const parts: Record<string, DisplayObject> = {};
    const changes: Change[] = [];
    const sizes: [name: string, value: unknown][] = [];
    const apply = (target: any, node: SkinFile) => {
      for (const [key, value] of Object.entries(node.values ?? {})) {
        const side = target === owner && /^(?:percent)?(width|height)$/i.exec(key)?.[1]?.toLowerCase();
        // A size that the component was given before its skin came wins over the skin's default.
        if (side && hasSize(target, side === 'width')) continue;
        target[key] = read(value);
        if (side) sizes.push([key, value]);
      }
      for (const [state, values] of Object.entries(node.states ?? {})) {
        for (const [key, value] of Object.entries(values))
          changes.push({ target, state, name: key, value, normal: undefined });
      }
    };
    const make = (node: SkinNode): DisplayObject => {
      const object: DisplayObject = new (classByName<DisplayObject>(node.type))();
      if (node.id) {
        object.name = node.id;
        parts[node.id] = object;
      }
      apply(object, node);
      for (const child of node.children ?? []) (object as Group).add(make(child));
      return object;
    };
    apply(owner, skin);
    const children = (skin.children ?? []).map(make);
    let current = '';
    return {
      children,
      parts,
      dropSize() {
        for (const [key, value] of sizes) {
          const given =
            key === 'width' ? owner.explicitWidth : key === 'height' ? owner.explicitHeight : value;
          if (given === value) (owner as any)[key] = undefined;
        }
      },
      hasState: state => changes.some(change => change.state === state),
      setState(state) {
        if (state === current) return;
        for (const { state: left, target, name: key, normal } of changes)
          if (left === current) target[key] = normal;
        for (const change of changes) {
          if (change.state !== state) continue;
          change.normal = change.target[change.name];
          change.target[change.name] = read(change.value);
        }
        current = state;
      },
    };
  }
}

function hasSize(object: Group, horizontally: boolean): boolean {
  const given = horizontally
    ? [object.explicitWidth, object.percentWidth]
    : [object.explicitHeight, object.percentHeight];
  return given.some(size => size !== undefined);
}

function read(value: Value): unknown {
  if (typeof value !== 'object' || !('layout' in value)) return value;
  const { layout, ...values } = value;
  const Kind = layouts[layout];
  if (!Kind) throw new Error(`There is no layout "${layout}"`);
  return new Kind(values);
}

export const theme = new Theme();
