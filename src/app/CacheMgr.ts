import { Group } from '../engine/display/Group.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Skeleton } from '../engine/skeleton/Skeleton.ts';
import { BaseClass } from './BaseClass.ts';
import { EFFECT_NAME } from './effects.ts';
import { GameRootLayer } from './GameRootLayer.ts';
import { provide } from './Utils.ts';

function effectOf(component: DisplayObject): Skeleton | undefined {
  const found = component instanceof Group ? (component.childByName(EFFECT_NAME) ?? component) : component;
  return found instanceof Skeleton && found.name === EFFECT_NAME ? found : undefined;
}

/** Parks components that will be needed again. They stay on the stage, hidden: so they keep listeners and red dots. */
class CacheMgr extends BaseClass {
  readonly #parked = new Map<string, DisplayObject>();
  readonly #group = new Group();

  constructor() {
    super();
    this.#group.visible = false;
    GameRootLayer.gameLayer.add(this.#group);
  }

  setCacheComponent(key: string, component: DisplayObject): void {
    if (component.parent === this.#group) return;
    effectOf(component)?.animation.stop();
    this.#parked.set(key, component);
    this.#group.add(component);
  }

  getCacheComponent(key: string, parent: Group): DisplayObject | undefined {
    const component = this.#parked.get(key);
    this.#parked.delete(key);
    if (component?.parent !== this.#group) return undefined;
    parent.add(component);
    effectOf(component)?.animation.resume();
    return component;
  }

  checkInCacheComponent(key: string): DisplayObject | undefined {
    return this.#parked.get(key);
  }
}

declare module './Utils.ts' {
  interface Utils {
    CacheMgr: CacheMgr;
  }
}
provide('CacheMgr', CacheMgr);
