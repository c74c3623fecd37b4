import { readCell } from '../data/cells.ts';
import type { Json } from '../data/tables.ts';
import { BaseClass } from './BaseClass.ts';
import {
  DAY,
  isOddWeek,
  nextMidnight,
  serverTime,
  wallClock,
  weekdayOf,
  type TimeWindow,
} from '../data/calendar.ts';
import { GameMVC } from './GameMVC.ts';
import { provide } from './Utils.ts';
import { WeeklySchedule } from './WeeklySchedule.ts';

const MINUTE = 60;
const HOUR = 3600;

interface Openness {
  isOpen: boolean;
  openTimeDt: number;
  endTimeDt: number;
  isWillOpenToday: boolean;
  /** The days on which it opens. */
  openDayTip: string;
}

const secondsOf = ([hour = 0, minute = 0, second = 0]: readonly number[]) =>
  hour * HOUR + minute * MINUTE + second;
const two = (value: number) => String(value).padStart(2, '0');
const daysText = (weekdays: readonly number[] = []): string =>
  weekdays.map(day => `周${'一二三四五六日'[day - 1]}`).join('、') || '每天';

/** Server time, the texts of spans, and weekly windows. */
class TimerManager extends BaseClass {
  #timeScale = 1;
  #timeScaleExtra = 1;

  /** Server time, or wall-clock seconds, whose days and hours are those of UTC+8. */
  getServerTime(utc = true): number {
    return utc ? serverTime() : wallClock();
  }

  /** The general countdown: "05:00:09", from one day on "2天05:00:09". */
  getFormatBySecond1(seconds: number): string {
    const left = Math.max(0, Math.floor(seconds || 0));
    const days = Math.floor(left / DAY);
    const clock = [Math.floor((left % DAY) / HOUR), Math.floor((left % HOUR) / MINUTE), left % MINUTE]
      .map(two)
      .join(':');
    return days ? `${days}天${clock}` : clock;
  }

  getFormatBySecond2(seconds = 0): string {
    if (!(seconds > 0)) return '0天0小时';
    const [days, hours, minutes] = [seconds / DAY, (seconds % DAY) / HOUR, (seconds % HOUR) / MINUTE].map(
      Math.floor,
    ) as [number, number, number];
    if (days) return `${days}天${hours}小时`;
    if (hours) return `${hours}小时${minutes}分`;
    return minutes ? `${minutes}分` : '小于1分钟';
  }

  /** Crops are ripe within hours: "5时09分", "9分05秒". */
  getFormatBySecond3(seconds: number): string {
    const left = Math.max(0, Math.floor(seconds || 0));
    const [hours, minutes] = [Math.floor(left / HOUR), Math.floor((left % HOUR) / MINUTE)];
    return hours ? `${hours}时${two(minutes)}分` : `${minutes}分${two(left % MINUTE)}秒`;
  }

  getOfflineDescBySecond(seconds = 0): string {
    return spanText(
      seconds,
      ['离线：', '离线：', '离线：', '离线：'],
      ['月', '天', '小时', '分钟'],
      '离线：1分钟',
      '在线',
    );
  }

  getTimeLeftDescBySecond(seconds = 0): string {
    return spanText(seconds, ['', '', '', ''], ['个月前', '天前', '小时前', '分钟前'], '1分钟前', '刚刚');
  }

  getOpenServerTime(): number {
    return GameMVC.loginPy?.loginGameVO.serverOpenDt ?? 0;
  }

  getTimeInDaysAfterServerOpen(days: number): number {
    return this.getOpenServerTime() + days * DAY;
  }

  /** The opening day is day 1; a day is a span of 24 hours since then. */
  getServerOpenDays(): number {
    return 1 + Math.floor((serverTime() - this.getOpenServerTime()) / DAY);
  }

  getNextDayTime(time: number): number {
    return nextMidnight(time);
  }

  /** Seconds until this time of today; negative when it is past. */
  getLeftTime(time: readonly number[]): number {
    return secondsOf(time) - (wallClock() % DAY);
  }

  checkIsOpen_FormatA(window: TimeWindow | undefined): Openness {
    if (!window?.length)
      return { isOpen: false, openTimeDt: 0, endTimeDt: 0, isWillOpenToday: false, openDayTip: '' };
    const now = wallClock();
    const [begin, end, weekdays] = window;
    const midnight = now - (now % DAY);
    const [openTimeDt, endTimeDt] = [midnight + secondsOf(begin), midnight + secondsOf(end)];
    const isWillOpenToday = !weekdays?.length || weekdays.includes(weekdayOf(now));
    return {
      isOpen: isWillOpenToday && now >= openTimeDt && now < endTimeDt,
      openTimeDt,
      endTimeDt,
      isWillOpenToday,
      openDayTip: daysText(weekdays),
    };
  }

  /** Windows of a constant, each [begin, end, weekdays]: the one that is open, or the next. */
  checkIsOpen_FormatB(text: Json<TimeWindow[]>): {
    isOpen: boolean;
    latestOpenDt: number;
    latestEndDt: number;
  } {
    const now = wallClock();
    const midnight = now - (now % DAY);
    const given = readCell<any>(text);
    const windows: TimeWindow[] = Array.isArray(given[0]?.[0]) ? given : [given];
    const spans = windows.flatMap(([begin = [], end = [], weekdays]) =>
      Array.from({ length: 8 }, (_, day) => midnight + day * DAY)
        .filter(start => !weekdays?.length || weekdays.includes(weekdayOf(start)))
        .map(start => ({ latestOpenDt: start + secondsOf(begin), latestEndDt: start + secondsOf(end) })),
    );
    const next = spans
      .filter(({ latestEndDt }) => latestEndDt > now)
      .sort((a, b) => a.latestOpenDt - b.latestOpenDt)[0];
    return { latestOpenDt: 0, latestEndDt: 0, ...next, isOpen: Boolean(next && next.latestOpenDt <= now) };
  }

  checkIsOpenForSingleServer(text: Json<TimeWindow[]>): {
    isOpen: boolean;
    latestOpenDt: number;
    latestEndDt: number;
  } {
    return this.checkIsOpen_FormatB(text);
  }

  isOddWeek(time?: number): boolean {
    const odd = isOddWeek(time || wallClock());
    console.log(`【TIME】：目前是${odd ? '单' : '双'}周`);
    return odd;
  }

  createWeeklySchedule<Status = number>(): WeeklySchedule<Status> {
    return new WeeklySchedule();
  }

  setTimeScale(factor: number): void {
    this.#timeScale = factor;
  }

  setTimeScaleExtra(factor: number): void {
    this.#timeScaleExtra = factor;
  }

  /** Speed of battles and of what is told meanwhile. */
  getTimeScale(): number {
    return this.#timeScale * this.#timeScaleExtra;
  }
}

/** The largest unit that is full, or a text for less than a minute. */
function spanText(
  seconds: number,
  before: string[],
  units: string[],
  oneMinute: string,
  none: string,
): string {
  const hours = Math.floor(seconds / HOUR);
  const minutes = Math.floor(seconds / MINUTE);
  const amounts: [boolean, number][] = [
    [hours > 720, hours / 24 / 30],
    [hours > 24, hours / 24],
    [hours > 0, hours],
    [minutes > 0, minutes],
  ];
  const found = amounts.findIndex(([applies]) => applies);
  if (found >= 0) return `${before[found]}${Math.floor(amounts[found]![1])}${units[found]}`;
  return seconds > 1 ? oneMinute : none;
}

declare module './Utils.ts' {
  interface Utils {
    TimerManager: TimerManager;
  }
}
provide('TimerManager', TimerManager);
