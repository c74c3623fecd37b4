import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { DAY } from '../../data/calendar.ts';
import { readCell } from '../../data/cells.ts';
import { Config, constant } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import type { Json, Triple } from '../../data/tables.ts';

// The modes that open today.

type Window = Parameters<typeof Utils.TimerManager.checkIsOpen_FormatA>[0];

export interface TodayMode {
  module: number;
  banner: string;
  rewards: Json<Triple[]>;
  time: string;
  /** Players can get in now. */
  isOpen: boolean;
  /** It glows. */
  isNow: boolean;
  /** Locked, or not in its week: at the end, in grey. */
  isQuiet: boolean;
}

/** They run in odd or in even weeks, and are always listed. */
const biweekly: Record<number, { times: 'EliminateTeamArenaDt' | 'GuildWarDt'; isOpen: () => boolean }> = {
  [MODULE.TeamArena]: {
    times: 'EliminateTeamArenaDt',
    isOpen: () => GameMVC.battleZoneArenaPy.getOpenInfo().isOpen,
  },
  [MODULE.GuildWar]: { times: 'GuildWarDt', isOpen: () => GameMVC.guildWarPy.getOpenInfo().isOpen },
};

/** Of wall-clock seconds: "9:05". The end of a day is its 24:00. */
const clockOf = (seconds: number, isEnd = false): string => {
  const minutes = Math.floor((seconds % DAY || (isEnd ? DAY : 0)) / 60);
  return `${Math.floor(minutes / 60)}:${String(minutes % 60).padStart(2, '0')}`;
};

/** What is open comes first, then what will open, then what this player can't enter. */
export function modesOfToday(): TodayMode[] {
  const modes = Object.entries(Config.entranceTimeConfig()).flatMap(([key, row]): TodayMode[] => {
    const module = Number(key);
    const shown = { module, banner: row.imgBg, rewards: row.rewards };
    const info = Utils.UnlockMgr.getOpenInfo(module);
    const special = biweekly[module];
    if (special) {
      const [window] = readCell<Window[]>(row.timeGaoLiang);
      const isOpen = Boolean(special.isOpen());
      const isNow = info.allow && isOpen && Utils.TimerManager.checkIsOpen_FormatA(window).isOpen;
      const isOdd = constant(special.times)?.[2] === 0;
      const time = `${isOdd ? '单' : '双'}周周日00:00~下周周六21:00`;
      return [{ ...shown, time, isOpen, isNow, isQuiet: !(info.allow && isOpen) }];
    }
    const { allow, isOpen, isWillOpenToday, openDayTip, openTimeDt, endTimeDt } = info;
    if (!isWillOpenToday) return [];
    const time = `${openDayTip}${clockOf(openTimeDt)}~${clockOf(endTimeDt, true)}`;
    return [{ ...shown, time, isOpen, isNow: allow && isOpen, isQuiet: !allow }];
  });
  const groupOf = ({ isNow, isQuiet, isOpen }: TodayMode) => (isNow ? 0 : !isQuiet ? 1 : isOpen ? 2 : 3);
  return modes.sort((a, b) => groupOf(a) - groupOf(b));
}
