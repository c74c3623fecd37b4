import { GameMVC } from '../app/GameMVC.ts';
import { serverTime, wallClock } from '../data/calendar.ts';
import { Utils } from '../app/Utils.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { readList } from '../engine/json.ts';

/** What the main screen asks about activities. What is not known is not open. */
export const isOpen = (code: number): boolean => GameMVC.activityPy.isOpen(code);
export const recordOf = (code: number) => GameMVC.activityPy.allActivityData[code];
/** It still has something for the player. */
export const hasOffer = (code: number): boolean => GameMVC.activityPy.hasOffer(code);
const packets = () => GameMVC.activityPy.allActivityData[A.TimerLuckyMoney];

/** Not done, as far as the server has told. */
export const isOperationDue = (operation: number): boolean =>
  !GameMVC.activityPy.platform.operationHasExec(operation);

export const showActivity = (code: number, params?: object): void =>
  GameMVC.activityMed.showViewByCode(code, params);

export const isActivityUnlocked = (code: number): boolean =>
  Utils.UnlockMgr.checkPass(MODULE.Activity + code, false).allow;

/** Seconds until an activity ends. */
export const timeLeft = (code: number): number => (recordOf(code)?.endDt ?? 0) - serverTime();

/** Of a family at most one runs: the open one, else the first. */
export const families = {
  luxury: [93, 1093, 2093, 3093, 4093],
  supply: [154, 1154, 2154, 3154],
  premium: [10_101, 20_101],
  oneYuan: [A.OneYuanGifts],
  newOneYuan: [A.NewOneYuanGifts],
} as const;
export const pick = (family: readonly number[]): number => family.find(isOpen) ?? family[0]!;

const DAY = 86_400;

/** Midnight, then begin and end of each window of the day, in seconds of the server's day. */
function packetTimes(): number[] {
  const seconds = ([hour = 0, minute = 0, second = 0]: number[]) => hour * 3600 + minute * 60 + second;
  const [windows = []] = packets()?.content ?? [];
  return [0, ...windows.flat().map(seconds)];
}

/** Red packets are given out in windows of the day. */
export const redPackets = {
  isShown: (): boolean => {
    if (!packets()?.data) return false;
    const times = packetTimes();
    const now = wallClock() % DAY;
    const [begin = 0, end = 0] = times.slice(-2);
    return times.length > 2 && now <= times.at(-1)! && !takenBetween(begin, end);
  },

  /** Seconds to the next packet; nothing while one can be taken. */
  wait: (): number | undefined => {
    const times = packetTimes();
    const now = wallClock() % DAY;
    const at = times.findIndex((time, index) => now >= time && now <= (times[index + 1] ?? -1));
    const inWindow = at % 2 === 1;
    if (at < 0 || (inWindow && !takenBetween(times[at]!, times[at + 1]!))) return undefined;
    const next = times[at + (inWindow ? 2 : 1)];
    return next === undefined ? undefined : next - now;
  },
};

function takenBetween(begin: number, end: number): boolean {
  const midnight = serverTime() - (wallClock() % DAY);
  return readList<number>(packets()?.data?.targeted).some(
    time => time >= midnight + begin && time <= midnight + end,
  );
}
