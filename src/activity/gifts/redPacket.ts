import { nextMidnight, serverTime } from '../../app/calendar.ts';
import { readList } from '../../engine/json.ts';
import type { ActivityVO } from '../ActivityVO.ts';

const DAY = 86_400;

/** Server time of a time of today. */
const todayAt = ([hour = 0, minute = 0, second = 0]: number[]): number =>
  nextMidnight(serverTime()) - DAY + hour * 3600 + minute * 60 + second;

/** One red packet in each window of the day: it is there, was taken, is still to come, or the day's last is over. */
export function redPacketNow({ content, data }: ActivityVO): 'ready' | 'taken' | 'coming' | 'over' {
  const now = serverTime();
  const windows = (content[0] as number[][][]).map(window => window.map(todayAt) as [number, number]);
  const open = windows.find(([begin, end]) => now >= begin && now <= end);
  if (!open) return windows.some(([begin]) => begin > now) ? 'coming' : 'over';
  const isTaken = readList<number>(data.targeted).some(time => time >= open[0] && time <= open[1]);
  return isTaken ? 'taken' : 'ready';
}
