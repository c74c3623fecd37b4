import { DAY, nextMidnight, serverTime } from '../../data/calendar.ts';
import { readList } from '../../engine/json.ts';
import type { ActivityVO } from '../ActivityVO.ts';

/** Server time of a time of today. */
const todayAt = ([hour = 0, minute = 0, second = 0]: number[]): number =>
  nextMidnight(serverTime()) - DAY + hour * 3600 + minute * 60 + second;

/** What somebody found in theirs, and when. */
export interface Packet {
  name: string;
  rewards: { code: number; num: number }[];
  /** In server seconds. */
  dt: number;
}

/** Times are hours, minutes and seconds; the player's claims are told by their time. */
export type PacketActivity = ActivityVO<
  [windows: [begin: number[], end: number[]][]],
  { targeted?: number[]; records?: Packet[] }
>;

/** Begin and end of today's windows, in server seconds. */
const windowsOf = ({ content }: PacketActivity) =>
  content[0].map(([begin, end]) => [todayAt(begin), todayAt(end)] as const);

const isTaken = ({ data }: PacketActivity, [begin, end]: readonly [number, number]): boolean =>
  readList<number>(data.targeted).some(time => time >= begin && time <= end);

/** One red packet in each window of the day: it is there, was taken, is still to come, or the day's last is over. */
export function redPacketNow(activity: PacketActivity): 'ready' | 'taken' | 'coming' | 'over' {
  const now = serverTime();
  const windows = windowsOf(activity);
  const open = windows.find(([begin, end]) => now >= begin && now <= end);
  if (open) return isTaken(activity, open) ? 'taken' : 'ready';
  return windows.some(([begin]) => begin > now) ? 'coming' : 'over';
}

export function hasPacketLeft(activity: PacketActivity): boolean {
  const last = windowsOf(activity).at(-1);
  return last !== undefined && serverTime() <= last[1] && !isTaken(activity, last);
}

/** Seconds; nothing while one can be taken. */
export function untilPacket(activity: PacketActivity): number | undefined {
  const now = serverTime();
  const next = windowsOf(activity).find(([begin]) => begin > now);
  return next && redPacketNow(activity) !== 'ready' ? next[0] - now : undefined;
}
