const MOST = 8;

/** What a key has opened. */
interface Screen {
  close?: () => void;
  isClosed?: () => boolean;
  /** Something without a step of its own lies over it. */
  isCovered?: () => boolean;
}

const screens = new Map<string, Screen>();
/** How often the player has gone somewhere. */
let moves = 0;

/** The way that the player came: keys of the screens that were opened, the present one last. */
export const history = {
  /** Set by a jump, taken by the view that it shows, recorded when that really opens. */
  lastEvent: '' as string,
  lastEvents: [] as string[],

  current: (): string | undefined => history.lastEvents.at(-1),

  /** The player is there, and nothing lies over it. */
  isAt: (key: string | undefined): boolean =>
    key === history.current() && !screens.get(key ?? '')?.isCovered?.(),

  /** Its screen has closed below another one: nobody is there, though the way still leads there. */
  isClosed: (key: string): boolean => screens.get(key)?.isClosed?.() ?? false,

  /** The player goes somewhere else, even if nothing has opened there yet. */
  move(): void {
    moves++;
  },

  /** Whether the player has gone nowhere since. Panels that open by themselves don't count. */
  watch(): () => boolean {
    const before = moves;
    return () => moves === before;
  },

  /** The key of the jump that is pending; from now on it isn't. */
  take(): string | undefined {
    const key = history.lastEvent;
    history.lastEvent = '';
    return key || undefined;
  },

  /** For a destination with something to do before it opens: no other view is taken for it. The result ends that. */
  hold(): () => void {
    const key = history.take();
    return () => void (history.lastEvent = key ?? '');
  },

  /** The jump opened nothing: the server refused, for instance. */
  drop(key: string): void {
    if (history.lastEvent === key) history.lastEvent = '';
  },

  /** A view has opened: it belongs to the jump that is pending, if one is. */
  confirmPush: (): string | undefined => history.push(history.take()),

  /** For a view that took its key before it loaded. */
  push(key: string | undefined, screen: Screen = {}): string | undefined {
    if (!key) return undefined;
    history.lastEvents = [...history.lastEvents, key].slice(-MOST);
    screens.set(key, screen);
    return key;
  },

  close: (key: string): void => screens.get(key)?.close?.(),

  /** The way back leads there no more. */
  forget(key: string): void {
    history.lastEvents = history.lastEvents.filter(step => step !== key);
  },

  confirmSpliceIfTop(key: string): void {
    if (history.current() === key) history.lastEvents.pop();
  },
};
