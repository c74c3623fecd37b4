import type { Component } from '../ui/Component.ts';

/** Parts of every skin by its name; the skin compiler completes this type. */
export interface Skins {}

type Constructor<T> = new (...args: any[]) => T;

/** Parts whose names the base uses for something else: a part `hide` would make `hide()` a button. */
type Hiding<Parts, Instance> = {
  [Id in keyof Parts & keyof Instance]: Parts[Id] extends NonNullable<Instance[Id]> ? never : Id;
}[keyof Parts & keyof Instance];

type Check<Parts, Instance> = [Hiding<Parts, Instance>] extends [never]
  ? unknown
  : { partHidesMember: Hiding<Parts, Instance> };

/** The base with a skin: its parts are members. `class BagView extends skinned('BagViewSkin', BaseFull)` */
export function skinned<Name extends keyof Skins, Base extends Constructor<Component>>(
  name: Name & Check<Skins[Name], InstanceType<Base>>,
  base: Base,
): Base & Constructor<Skins[Name]> {
  class Skinned extends (base as Constructor<Component>) {
    constructor(...args: any[]) {
      super(...args);
      this.skinName = name as string;
    }
  }
  return Skinned as Base & Constructor<Skins[Name]>;
}
