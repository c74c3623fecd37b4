import { clock, guard, Timer } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import type { TouchInfo } from '../engine/display/Stage.ts';
import { Ev } from '../engine/events.ts';
import { random } from '../engine/random.ts';
import { Tween } from '../engine/tween.ts';
import { Component } from '../engine/ui/Component.ts';
import { BaseView } from './BaseView.ts';
import { viewStack } from './viewStack.ts';

type TapHandler = (event: TouchInfo) => void;

const globalHandlers = new Map<string, TapHandler>();

/** Hears every tap of the game. */
export const TouchUtils = {
  activateGlobalTouch(root: DisplayObject): void {
    root.onTap((event: TouchInfo) => {
      const present = [...globalHandlers];
      for (const [key, handler] of present)
        if (globalHandlers.get(key) === handler) guard(() => handler(event));
    });
  },

  addGlobalTouch(handler: TapHandler, key: string): void {
    globalHandlers.set(key, handler);
  },

  removeGlobalTouch(key: string): void {
    globalHandlers.delete(key);
  },

  hasGlobalTouch: (key: string): boolean => globalHandlers.has(key),
};

/** The member name under which an object is held: the id of a part, or a field of the class. */
function memberName(owner: DisplayObject, wanted: DisplayObject): string {
  if (!(owner instanceof Component)) return '';
  return Object.keys(owner).find(name => !engineMembers.has(name) && (owner as any)[name] === wanted) ?? '';
}

/** What a bare component has is no member of a screen. */
const engineMembers = new Set(Object.keys(new Component()));

/** A member by its name; screens hand their parts on to components, the nearest of which may have it as well. */
function memberOf(object: DisplayObject, name: string): DisplayObject | undefined {
  const inner = [object];
  for (const part of inner) {
    const member = (part as any)[name];
    if (member !== undefined) return member;
    if (part instanceof Group) inner.push(...part.children);
  }
  return undefined;
}

export const ComponentUtils = {
  getBaseView(object: DisplayObject | undefined): BaseView | undefined {
    for (let above = object; above; above = above.parent) if (above instanceof BaseView) return above;
    return undefined;
  },

  /**
   * A path from a screen to a component, as the tutorial's tables hold it: the skin's name, then member names and
   * child indexes, each behind a "#". It ends with the member name under which the nearest holder keeps it.
   */
  getNameOfComponent(component: DisplayObject): string {
    const view = ComponentUtils.getBaseView(component);
    if (!view) return '';
    const found: string[] = [];
    let owner: DisplayObject = view;
    let cursor = component;
    let level = 0;
    let hostName = '';
    let hostLevel = 0;
    let indexes: number[] = [];
    while (owner !== cursor) {
      if (!hostName && cursor !== component) {
        hostName = memberName(cursor, component);
        if (hostName) hostLevel = level;
      }
      const name = memberName(owner, cursor);
      if (name) {
        found.push(name);
        owner = cursor;
        cursor = component;
        level = 0;
        if (owner === component) break;
        continue;
      }
      indexes[level] = cursor.parent!.indexOf(cursor);
      level++;
      cursor = cursor.parent!;
    }
    indexes = owner === component ? [] : indexes.slice(hostLevel, level).reverse();
    const path = [...found, ...indexes, ...(indexes.length && hostName ? [hostName] : [])];
    return path.length ? [view.skinName, ...path].join('#') : '';
  },

  getComponentByName(path: string): DisplayObject | undefined {
    const [skinName = '', ...steps] = path.split('#');
    let object: DisplayObject | undefined = viewStack.bySkinName(skinName);
    for (const step of steps) {
      if (!object) return undefined;
      const index = Number(step);
      object =
        step !== '' && index >= 0
          ? object instanceof Group
            ? object.childAt(index)
            : undefined
          : memberOf(object, step);
    }
    return object;
  },

  getPosInView(
    component: DisplayObject,
    point = { x: 0, y: 0 },
    view: DisplayObject | undefined = ComponentUtils.getBaseView(component),
  ) {
    const onStage = component.localToStage(point.x, point.y);
    return view ? view.stageToLocal(onStage.x, onStage.y) : onStage;
  },
};

let shaking: { target: DisplayObject; x: number; y: number; timer: Timer } | undefined;

export const ShakeUtils = {
  /** One shake at a time: a new one ends the other first, so that its target stands where it stood. */
  shakeObj(target: DisplayObject, seconds: number, rate: number, distance: number): void {
    ShakeUtils.stop();
    const { x, y } = target;
    const timer = new Timer(1000 / rate, Math.max(1, Math.round(seconds * rate)));
    const shake = { target, x, y, timer };
    shaking = shake;
    const away = () => (random.next() * 2 - 1) * distance;
    timer.on('tick', () => {
      Tween.removeTweens(target);
      target.x = x + away();
      target.y = y + away();
      // It is seen there once, however fast the shakes follow each other.
      clock.nextFrame(() => {
        if (shaking === shake) Tween.get(target).to({ x, y }, 999 / rate);
      });
    });
    timer.on(Ev.COMPLETE, ShakeUtils.stop);
    timer.start();
  },

  stop(): void {
    if (!shaking) return;
    const { target, x, y, timer } = shaking;
    shaking = undefined;
    timer.stop();
    Tween.removeTweens(target);
    Object.assign(target, { x, y });
  },
};
