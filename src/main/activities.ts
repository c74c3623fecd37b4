import { GameMVC } from '../app/GameMVC.ts';
import { serverTime, wallClock } from '../data/calendar.ts';
import { Utils } from '../app/Utils.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { readJson, readList } from '../engine/json.ts';

/** What the main screen asks about activities. What is not known is not open. */
export const isOpen = (code: number): boolean => GameMVC.activityPy.isOpen(code);
export const recordOf = (code: number) => GameMVC.activityPy.allActivityData[code];
export const dataOf = (code: number): any => recordOf(code)?.data;
const contentOf = (code: number): any[] => readList(recordOf(code)?.content);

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

const idsIn = (targeted: unknown): unknown[] => readList(targeted).map((entry: any) => entry?.id ?? entry);

/** [day, id, …]: the rows of the player's day, and whether each has been received. */
function rowsOfToday(code: number, capped = false): boolean[] | undefined {
  const data = dataOf(code);
  if (!data) return undefined;
  const rows = contentOf(code);
  const day = capped ? Math.min(data.day, rows.length) : data.day;
  const received = idsIn(data.targeted);
  return rows.filter(([rowDay]) => rowDay === day).map(([, id]) => received.includes(id));
}

const hasTriggeredGift = (): boolean => {
  const [rows = []] = contentOf(A.TriggerGifts);
  return readList(dataOf(A.TriggerGifts)?.gifts).some(({ code, buyDt, triggerDt }: any) => {
    const lifetime = rows.find(([gift]: any[]) => gift === code)?.[3] ?? 0;
    return !buyDt && serverTime() < triggerDt + lifetime;
  });
};

/** Whether an offer still has something for the player. */
export const offers = {
  /** Vanishes with the first gift of the day. */
  todaysGift: (code: number, capped = false): boolean => {
    const rows = rowsOfToday(code, capped);
    return rows !== undefined && !rows.includes(true);
  },

  luxury: (): boolean => rowsOfToday(pick(families.luxury))?.includes(false) ?? false,

  superValue: (): boolean => {
    const isRunning = timeLeft(A.BasicHeroGifts) > 0;
    return (isRunning && dataOf(A.BasicHeroGifts)?.gifts?.length > 0) || hasTriggeredGift();
  },

  /** Rows are [id, …, amount, …, days]; days are counted for each amount. */
  firstRecharge: (): boolean => {
    const data = dataOf(A.FirstRecharge1);
    if (!data) return false;
    const received = readJson(data.rewardTargeted);
    const days = new Map<number, number>(readJson(data.rechargeTargeted));
    return contentOf(A.FirstRecharge1)
      .slice(0, 12)
      .some(row => !received.includes(row[0]) || row[4] > (days.get(row[2]) ?? 0));
  },

  supply: (): boolean => {
    const code = pick(families.supply);
    const data = dataOf(code);
    if (!data) return false;
    const cycles: [number, any[]][] = contentOf(code)[1] ?? [];
    const rows = cycles.find(([cycle]) => cycle === (data.curCycle ?? 1))?.[1] ?? [];
    const received = readJson(data.targeted);
    return rows.some(([id]) => !received.includes(id));
  },

  vipGift: (): boolean => {
    const data = dataOf(A.VipPreferentialGift);
    const steps: any[] = contentOf(A.VipPreferentialGift)[0]?.[2] ?? [];
    return Boolean(data) && steps.some(([number]) => number === (data[0]?.times ?? 0) + 1);
  },

  /** The next step shows from its day on. */
  skinGift: (): boolean => {
    const data = dataOf(A.SecondDailyGifts);
    if (!data) return false;
    const received = idsIn(data.targeted);
    let next = 1;
    while (received.includes(next)) next++;
    return next <= contentOf(A.SecondDailyGifts).length && data.day >= next;
  },

  surpriseBox: (): boolean => {
    const data = dataOf(A.PushGiftBag);
    if (!data || data.purchaseTime > 0 || !isActivityUnlocked(A.PushGiftBag)) return false;
    const today = Utils.TimerManager.getServerOpenDays();
    const entries: [number, number][] =
      contentOf(A.PushGiftBag).find(([day]: any[]) => day === today)?.[1] ?? [];
    return entries.some(([gift, vip]) => gift !== 0 && vip === data.vipLevel);
  },

  dailyLogin: (): boolean => {
    const data = dataOf(A.DailyLogin);
    const isReceived = (id: unknown) => data.targeted?.some((row: any) => row.id === id && row.num > 0);
    const cycles: [number, [id: number][]][] = contentOf(A.DailyLogin)[1] ?? [];
    const rows = cycles.find(([cycle]) => cycle === (data?.curCycle ?? 1))?.[1] ?? [];
    return Boolean(data) && rows.some(([id]) => !isReceived(id));
  },
};

const DAY = 86_400;

/** Midnight, then begin and end of each window of the day, in seconds of the server's day. */
function packetTimes(): number[] {
  const seconds = ([hour = 0, minute = 0, second = 0]: number[]) => hour * 3600 + minute * 60 + second;
  const windows: number[][][] = contentOf(A.TimerLuckyMoney)[0] ?? [];
  return [0, ...windows.flat().map(seconds)];
}

/** Red packets are given out in windows of the day. */
export const redPackets = {
  isShown: (): boolean => {
    if (!dataOf(A.TimerLuckyMoney)) return false;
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
  return readList<number>(dataOf(A.TimerLuckyMoney)?.targeted).some(
    time => time >= midnight + begin && time <= midnight + end,
  );
}
