import { guard } from './guard.ts';

/** Names of the engine's events. */
export const Ev = {
  /** The object, or a parent of it, came onto the stage. */
  ADDED: 'added',
  /** The object left the stage. Changing places in the tree is not leaving. */
  REMOVED: 'removed',
  /** A component is complete: after `childrenCreated`, at its place in the frame. */
  CREATED: 'created',
  RESIZE: 'resize',
  CHANGE: 'change',
  COMPLETE: 'complete',
  LOOP: 'loop',
  FRAME_LABEL: 'frameLabel',
  ERROR: 'error',
  /** An image's picture has arrived; its size is known now. */
  LOADED: 'loaded',
  TOUCH_BEGIN: 'touchBegin',
  TOUCH_MOVE: 'touchMove',
  TOUCH_END: 'touchEnd',
  TOUCH_CANCEL: 'touchCancel',
  /** The finger was lifted over another object than the one touched first. */
  TOUCH_RELEASE_OUTSIDE: 'touchReleaseOutside',
  /** The finger slid off the object touched first. */
  TOUCH_LEAVE: 'touchLeave',
  TAP: 'tap',
  WHEEL: 'wheel',
  ITEM_TAP: 'itemTap',
  LINK: 'link',
  FOCUS_IN: 'focusIn',
  FOCUS_OUT: 'focusOut',
  SCROLL: 'scroll',
  SCROLL_START: 'scrollStart',
  SCROLL_END: 'scrollEnd',
  ACTIVATE: 'activate',
  DEACTIVATE: 'deactivate',
  PAGE_RESIZE: 'pageResize',
} as const;

export class GameEvent {
  currentTarget: unknown;
  stopped = false;

  constructor(
    readonly type: string,
    readonly target: unknown,
    readonly data?: any,
  ) {
    this.currentTarget = target;
  }

  stopPropagation(): void {
    this.stopped = true;
  }
}

export type Listener = (event: any) => void;

interface Entry {
  listener: Listener;
  context: unknown;
  once: boolean;
}

export class Emitter {
  #listeners: Map<string, readonly Entry[]> | undefined;

  /** The same listener with the same context is held once. */
  on(type: string, listener: Listener, context?: unknown): this {
    return this.#add(type, { listener, context, once: false });
  }

  once(type: string, listener: Listener, context?: unknown): this {
    return this.#add(type, { listener, context, once: true });
  }

  off(type: string, listener: Listener, context?: unknown): this {
    const entries = this.#listeners?.get(type);
    const left = entries?.filter(entry => entry.listener !== listener || entry.context !== context);
    if (left?.length) this.#listeners!.set(type, left);
    else this.#listeners?.delete(type);
    return this;
  }

  has(type: string): boolean {
    return this.#listeners?.has(type) ?? false;
  }

  emit(type: string, data?: unknown): void {
    if (this.has(type)) this.deliver(new GameEvent(type, this, data));
  }

  /** Hands an event to this object's listeners, in order of registration; one that throws stops no other. */
  deliver(event: GameEvent): void {
    // Lists are replaced, never changed: whoever is added while the event runs waits for the next one.
    const entries = this.#listeners?.get(event.type);
    if (!entries) return;
    event.currentTarget = this;
    for (const entry of entries) {
      // Removed by a listener before it.
      if (!this.#listeners!.get(event.type)?.includes(entry)) continue;
      if (entry.once) this.off(event.type, entry.listener, entry.context);
      guard(() => entry.listener.call(entry.context, event));
    }
  }

  #add(type: string, added: Entry): this {
    this.#listeners ??= new Map();
    const entries = this.#listeners.get(type) ?? [];
    if (!entries.some(({ listener, context }) => listener === added.listener && context === added.context)) {
      this.#listeners.set(type, [...entries, added]);
    }
    return this;
  }
}
