import { nextMidnight, serverTime } from '../../data/calendar.ts';
import { readList } from '../../engine/json.ts';
import type { ActivityVO } from '../ActivityVO.ts';

const DAY = 86_400;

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

/** One red packet in each window of the day: it is there, was taken, is still to come, or the day's last is over. */
export function redPacketNow({ content, data }: PacketActivity): 'ready' | 'taken' | 'coming' | 'over' {
  const now = serverTime();
  const windows = content[0].map(([begin, end]) => [todayAt(begin), todayAt(end)] as const);
  const open = windows.find(([begin, end]) => now >= begin && now <= end);
  if (!open) return windows.some(([begin]) => begin > now) ? 'coming' : 'over';
  const isTaken = readList<number>(data.targeted).some(time => time >= open[0] && time <= open[1]);
  return isTaken ? 'taken' : 'ready';
}
