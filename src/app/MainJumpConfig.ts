import type { MODULE } from '../data/enums/MODULE.ts';
import { notify, showing } from './AppFacade.ts';
import { CN } from './CN.ts';
import type { Mediators, OpenKey } from './GameMVC.ts';
import { history } from './history.ts';
import { tell } from './tell.ts';
import { Utils } from './Utils.ts';

/** Which parts of the main screen stay visible, as bits; none or 0 changes nothing. */
export const ModuleStyle = {
  LOADING: {},
  LOGIN: {},
  MAIN: { mainUIStyle: 65535 },
  CITY: { mainUIStyle: 65535 },
  GUAJI: { mainUIStyle: 83 },
  HERO: { mainUIStyle: 2 },
  BACKPACK: { mainUIStyle: 3 },
  GUILD: { mainUIStyle: 2 },
  FIGHT: { mainUIStyle: 0 },
  ZZQ: { mainUIStyle: 0 },
  DUNGEON: { mainUIStyle: 0 },
} as const satisfies Record<string, { mainUIStyle?: number }>;

type Key = string | number;

interface JumpEntry {
  /** If it asks the server first, it gives the promise of that: see `asking`. */
  clickFunc: (param?: any) => unknown;
  /** May refuse, and says why itself. */
  isOpen?: (param?: any) => boolean;
  /** Marks a main screen: all others close. */
  moduleStyle?: { mainUIStyle?: number };
  /** `isOpen` does the checking instead of the unlock rules. */
  noCheck?: boolean;
  /** Stays out of the history. */
  ignoreStack?: boolean;
}

const ACTIVITY = 100_000;
const table = new Map<string, JumpEntry>();

function add(key: Key, entry: JumpEntry): void {
  const name = String(key);
  // Whoever asks for one would see the other.
  if (table.has(name)) console.error(`Two screens are registered as destination ${name}`);
  table.set(name, entry);
}

const log = (...values: unknown[]) => console.log('【MainJumpConfig】：', ...values);

/** Leads to every screen of the game by key: a name, a module id, or 100,000 and an activity code. */
export const MainJumpConfig = {
  /** For tests: there is nowhere to go. */
  forget(): void {
    table.clear();
  },

  /** Features register their own destinations. */
  register(entries: Record<Key, JumpEntry>): void {
    for (const [key, entry] of Object.entries(entries)) add(key, entry);
  },

  /** Sub-views that need not be told what to show are destinations: the module's hundreds and their own number. */
  registerViews<Name extends keyof Mediators>(
    module: MODULE,
    { N, SV }: { readonly N: Name; readonly SV: Record<string, number> },
    ...views: readonly OpenKey<Name>[]
  ): void {
    for (const view of views)
      add(100 * Math.floor(module / 100) + SV[view]!, { clickFunc: showing(N, view) });
  },

  getCurEvent: history.current,

  /** True if the destination's action ran. Without a key it goes back. */
  jumpTo(key?: Key, _isBack = false, param?: unknown): boolean {
    if (!key) return back();
    if (typeof key === 'object') {
      console.warn('暂不支持对象跳转');
      return false;
    }
    const name = String(key);
    const entry = table.get(name) ?? activity(name);
    // Nothing is closed for a destination that does not exist.
    if (!entry) {
      log('暂不支持当前跳转模式', key);
      tell('敬请期待');
      return false;
    }
    if (!entry.noCheck && !Utils.UnlockMgr.checkPass(name).allow) return false;
    if (entry.isOpen && !entry.isOpen(param)) return false;
    if (history.isAt(name) && !history.isClosed(name)) {
      log('重复点击');
      return false;
    }
    history.move();
    // Whoever comes back to a covered screen takes no second step.
    history.confirmSpliceIfTop(name);
    if (!entry.ignoreStack) history.lastEvent = name;
    if (entry.moduleStyle) {
      if (entry.moduleStyle.mainUIStyle) notify(CN.CHANGE_STYLE, entry.moduleStyle.mainUIStyle);
      notify(CN.HIDE_ALL_SUBVIEW);
    }
    const opening = entry.clickFunc(param);
    const isStillHere = history.watch();
    if (opening instanceof Promise) void opening.finally(() => isStillHere() && history.drop(name));
    return true;
  },
};

/** The screen that is left closes. So does one on the way whose time is over: it is passed by. */
function back(): boolean {
  // The player may turn back before anything has opened.
  const pending = history.take();
  const left = pending ? [] : [history.lastEvents.pop()];
  let previous = history.lastEvents.pop();
  if (previous && isMain(pending ?? left[0]) && !isMain(previous)) layGround();
  while (previous && !MainJumpConfig.jumpTo(previous, true)) {
    left.push(previous);
    previous = history.lastEvents.pop();
  }
  if (!previous) MainJumpConfig.jumpTo('GUAJI', true);
  // Main screens make room for each other by themselves.
  for (const key of left) if (key && key !== previous && !isMain(key)) history.close(key);
  return true;
}

const isMain = (key = ''): boolean => Boolean(table.get(key)?.moduleStyle);

/** A main screen has closed the one that the player's last steps lay over: it comes back below them. */
function layGround(): void {
  const steps = history.lastEvents;
  const at = steps.findLastIndex(isMain);
  history.lastEvents = steps.slice(0, Math.max(at, 0));
  MainJumpConfig.jumpTo(steps[at] ?? 'GUAJI', true);
  history.lastEvents.push(...steps.slice(at + 1));
}

/** An activity that has no entry of its own. */
function activity(name: string): JumpEntry | undefined {
  const number = Number(name);
  const hall = Number.isInteger(number) && number >= 10_000 && table.get(String(ACTIVITY));
  if (!hall) return undefined;
  return {
    isOpen: () => hall.isOpen?.(number) ?? true,
    clickFunc: () => hall.clickFunc(number),
  };
}
