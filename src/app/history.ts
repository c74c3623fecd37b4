const MOST = 8;

/** The way that the player came: keys of the screens that were opened, the present one last. */
export const history = {
  /** Set by a jump, recorded when a view really opens. */
  lastEvent: '' as string,
  lastEvents: [] as string[],

  current: (): string | undefined => history.lastEvents.at(-1),

  /** A view has opened: it belongs to the jump that is pending, if one is. */
  confirmPush(): string | undefined {
    const key = history.lastEvent;
    if (!key) return undefined;
    history.lastEvents = [...history.lastEvents, key].slice(-MOST);
    history.lastEvent = '';
    return key;
  },

  confirmSpliceIfTop(key: string): void {
    if (history.current() === key) history.lastEvents.pop();
  },
};
