import { DAY, isOddWeek, wallClock, weekdayOf } from '../data/calendar.ts';

interface Entry<Status> {
  status: Status;
  /** 1 is Monday, 7 Sunday. */
  days: readonly number[];
  /** [hour, minute] on the server's clock; the end may be [24, 0]. */
  interval: readonly [begin: readonly number[], end: readonly number[]];
  /** None: every week. */
  isOddWeek: boolean | undefined;
}

/** With odd and even weeks everything comes again after so many days. */
const CYCLE = 14;

const minutes = ([hour = 0, minute = 0]: readonly number[]) => hour * 60 + minute;

/** Weekly time windows, from which modes derive their phase. All times are wall-clock seconds. */
export class WeeklySchedule<Status = number> {
  #entries: Entry<Status>[] = [];

  addSchedule(
    status: Status,
    days: number | readonly number[],
    interval: Entry<Status>['interval'],
    oddWeek?: boolean,
  ): void {
    this.#entries.push({ status, days: [days].flat(), interval, isOddWeek: oddWeek });
  }

  /** The statuses in force, each once, in the order in which they were added. */
  checkCurrentStatus(time = wallClock()): Status[] {
    return [...new Set(this.#inForce(time).map(entry => entry.status))];
  }

  /** `endDt` is the end of the interval in force. */
  getCurrentTimeInterval(time = wallClock()): { endDt: number } {
    const [entry] = this.#inForce(time);
    const midnight = time - (time % DAY);
    return { endDt: entry ? midnight + minutes(entry.interval[1]) * 60 : 0 };
  }

  /** When one of the sought statuses begins next; 0: never. */
  nextBegin(isSought: (status: Status) => boolean, time = wallClock()): number {
    for (let day = 0; day <= CYCLE; day++) {
      const midnight = time - (time % DAY) + day * DAY;
      const begins = this.#entriesOn(midnight)
        .filter(({ status }) => isSought(status))
        .map(({ interval: [begin] }) => midnight + minutes(begin) * 60)
        .filter(begin => begin > time);
      if (begins.length) return Math.min(...begins);
    }
    return 0;
  }

  resetSchedule(): void {
    this.#entries = [];
  }

  #inForce(time: number): Entry<Status>[] {
    const minute = Math.floor((time % DAY) / 60);
    return this.#entriesOn(time).filter(
      ({ interval: [begin, end] }) => minute >= minutes(begin) && minute < minutes(end),
    );
  }

  #entriesOn(time: number): Entry<Status>[] {
    return this.#entries.filter(
      ({ days, isOddWeek: odd }) =>
        days.includes(weekdayOf(time)) && (odd === undefined || odd === isOddWeek(time)),
    );
  }
}
