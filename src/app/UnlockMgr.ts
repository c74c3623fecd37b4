import { BaseClass } from './BaseClass.ts';
import { GameMVC } from './GameMVC.ts';
import type { TimeWindow } from '../data/calendar.ts';
import { provide, Utils } from './Utils.ts';
import { readCell } from '../data/cells.ts';
import { Config } from '../data/Config.ts';
import { UnlockType } from '../data/enums/unlock.ts';
import { tell } from './tell.ts';

interface Extras {
  /** Why it is closed, for the player. */
  tips?: string;
  requestLevel?: number;
  needOpen?: number;
  openDt?: number;
}

export interface UnlockResult {
  id: number | string;
  allow: boolean;
  condition?: number;
  ext?: Extras;
}

/** Below a closed place: its level. What else it waits for is told by a tap. */
export const lockLabel = ({ allow, ext }: Pick<UnlockResult, 'allow' | 'ext'>): string =>
  allow || !ext?.requestLevel ? '' : `LV ${ext.requestLevel}`;

interface Facts {
  level: number;
  vip: number;
  /** Nothing outside of a guild. */
  guild: number | undefined;
  /** Floors passed, or nothing before the tower is known. */
  floors: number | undefined;
  days: number;
}

function facts(): Facts {
  const { playerPy, guildPy, championPy } = GameMVC;
  const { level, playerVip } = playerPy.playerInfoVO;
  return {
    level,
    vip: playerVip.vipLevel,
    guild: guildPy?.isInGuild() ? guildPy.guildDetail?.level : undefined,
    floors: championPy?.championInfo.id ? championPy.championInfo.passed : undefined,
    days: Utils.TimerManager.getServerOpenDays(),
  };
}

const openDt = (days: number) => Utils.TimerManager.getTimeInDaysAfterServerOpen(days);

/** How each kind of condition is judged; a kind without a rule is always met. */
const rules: Partial<
  Record<number, (facts: Facts, a: number, b: number) => { allow: boolean | undefined; ext: Extras }>
> = {
  [UnlockType.Level]: ({ level }, a) => ({
    allow: level >= a,
    ext: { tips: `角色等级${a}级解锁`, requestLevel: a },
  }),
  [UnlockType.VipLevel]: ({ vip }, a) => ({ allow: vip >= a, ext: { tips: `VIP${a}解锁` } }),
  [UnlockType.LevelOrVipLevel]: ({ level, vip }, a, b) => ({
    allow: level >= a || vip >= b,
    ext: { tips: `${a}级或VIP${b}解锁`, requestLevel: a },
  }),
  [UnlockType.LevelAndVipLevel]: ({ level, vip }, a, b) => ({
    allow: level >= a && vip >= b,
    ext: { tips: `${a}级及VIP${b}解锁`, requestLevel: a },
  }),
  [UnlockType.GuildLevel]: ({ guild }, a) => ({
    allow: guild !== undefined && guild >= a,
    ext: { tips: `公会${a}级解锁`, requestLevel: a },
  }),
  [UnlockType.ChampionNum]: ({ floors }, a) => ({
    allow: floors === undefined ? undefined : floors >= a,
    ext: { tips: `爬塔通关至${a}关解锁`, requestLevel: a },
  }),
  [UnlockType.ServerOpenDay]: ({ days }, a) => ({
    allow: days > a,
    ext: { tips: `开服第${a + 1}天解锁`, needOpen: a, openDt: openDt(a) },
  }),
  [UnlockType.LevelAndServerOpenDay]: ({ days, level }, a, b) => ({
    allow: days > a && level >= b,
    ext: { tips: `开服第${a + 1}天且角色等级${b}级解锁`, needOpen: a, requestLevel: b, openDt: openDt(a) },
  }),
  [UnlockType.Enable]: () => ({ allow: false, ext: { tips: '敬请期待' } }),
};

/** Whether modules are open to the player. Answers are kept until the facts behind their kind change. */
export class UnlockMgr extends BaseClass {
  /** The offline test mode opens everything. */
  skipAllCheckForDebug = false;
  readonly #forced = new Map<string, boolean>();
  readonly #cache = new Map<number, Map<string, UnlockResult>>(
    Object.values(UnlockType).map(type => [type, new Map()]),
  );

  checkPass(id: number | string, showTips = true): UnlockResult {
    const result = this.#judge(id);
    if (showTips && !result.allow) tell(result.ext?.tips);
    return { ...result, ext: result.ext && { ...result.ext } };
  }

  isUnlocked(id: number | string): boolean {
    return this.checkPass(id, false).allow;
  }

  /** The module's time window of today together with its unlock. */
  getOpenInfo(id: number) {
    const [window] = readCell<TimeWindow[]>(Config.entranceTimeConfig()[id]?.timeConfig);
    return { ...Utils.TimerManager.checkIsOpen_FormatA(window), ...this.checkPass(id, false) };
  }

  forceChangeUnlockInfo(id: number | string, open: boolean): void {
    this.#forced.set(String(id), open);
  }

  clearCacheByType(types: readonly number[]): void {
    for (const type of types) this.#cache.get(type)?.clear();
  }

  #judge(id: number | string): UnlockResult {
    const open: UnlockResult = { id, allow: true };
    if (this.skipAllCheckForDebug || this.#forced.get(String(id))) return open;
    const condition = Config.unlockConfig(id as number)?.condition;
    if (condition === undefined) return open;
    const [type = 0, a = 0, b = 0] = readCell(condition);
    const cached = this.#cache.get(type)?.get(String(id));
    if (cached) return cached;
    const found = rules[type]?.(facts(), a, b);
    const result = { id, allow: found?.allow ?? true, condition: type, ext: found?.ext };
    // What is not known yet must be asked again, and what opens at its time: a server's days begin at any hour.
    const isKept = !found || found.allow || (found.allow === false && !found.ext.openDt);
    if (isKept) this.#cache.get(type)?.set(String(id), result);
    return result;
  }
}

declare module '../app/Utils.ts' {
  interface Utils {
    UnlockMgr: UnlockMgr;
  }
}
provide('UnlockMgr', UnlockMgr);
