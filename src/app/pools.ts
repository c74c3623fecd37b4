import { classByName } from '../engine/classes.ts';
import { clock, guard } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Ev } from '../engine/events.ts';

/** What is used again instead of made again. Whatever a former use left is cleared when it comes back. */
export interface Pooled<Params = any> {
  onOPComeBack(params: Params | undefined, isNew: boolean): void;
  onOPReset(): void;
  onOPClean?(): void;
}

const idle = new Map<string, Pooled[]>();
/** A few rows of a list. Those of the fullest list that ever was would be kept for nothing. */
const MOST_IDLE = 16;
const classOf = new WeakMap<object, string>();

/** Idle objects by the registered names of their classes. */
export const ObjectPoolMgr = {
  pop<T extends Pooled>(name: string, params?: unknown): T {
    const pool = idle.get(name) ?? [];
    idle.set(name, pool);
    const held = pool.pop() as T | undefined;
    const object = held ?? new (classByName<T>(name))();
    classOf.set(object, name);
    object.onOPComeBack(params, !held);
    return object;
  },

  /** False if the object is from no pool, or its pool is full or was cleared meanwhile. */
  push(object: Pooled | undefined): boolean {
    const pool = object && idle.get(classOf.get(object) ?? '');
    if (!pool || pool.includes(object)) return false;
    object.onOPReset();
    return pool.length < MOST_IDLE && pool.push(object) > 0;
  },

  clearClass(name: string): void {
    for (const object of idle.get(name) ?? []) object.onOPClean?.();
    idle.delete(name);
  },
};

/** In the pool nothing keeps its old place: that would hold the whole closed screen. */
function detach(object: DisplayObject): void {
  const isIdle = idle.get(classOf.get(object) ?? '')?.includes(object as DisplayObject & Pooled);
  if (isIdle) object.removeSelf();
}

/** The next owner places it in another way. */
function forgetPlace(object: DisplayObject): void {
  Object.assign(object, { x: 0, y: 0, scaleX: 1, scaleY: 1, alpha: 1, visible: true });
  for (const side of ['left', 'right', 'top', 'bottom', 'horizontalCenter', 'verticalCenter'] as const)
    object[side] = undefined;
}

/** A factory of pooled widgets: each goes back when it first leaves the stage. */
export function pooledFactory<T extends DisplayObject & Pooled, Params>(name: string) {
  return {
    create(params?: Params): T {
      const object = ObjectPoolMgr.pop<T>(name, params);
      object.once(Ev.REMOVED, () => {
        if (!ObjectPoolMgr.push(object)) return;
        forgetPlace(object);
        clock.nextFrame(() => detach(object));
      });
      return object;
    },
  };
}

interface FrameUpdateItem {
  cb?: (params: any) => void;
  params?: unknown;
  /** Frames to wait; 1 is the next. */
  delayFrame?: number;
}

let queue: { item: FrameUpdateItem; wait: number }[] = [];

function frameUpdate(): void {
  queue = queue.filter(({ wait }) => wait > 0);
  // Callbacks may add to the queue: those count this frame as their first.
  for (const entry of queue) if (--entry.wait <= 0) guard(() => entry.item.cb!(entry.item.params));
}
clock.onFrame(frameUpdate);

/** Spreads work over frames. */
export const FrameUpdateMgr = {
  insert(item: FrameUpdateItem): void {
    if (!item.cb) return;
    queue.push({ item, wait: item.delayFrame ?? 1 });
  },
};
