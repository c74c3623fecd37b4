import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { readList } from '../../engine/json.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { isListed } from '../rows.ts';
import { getAllDayCount, getCurDay } from '../times.ts';

export interface Fortune {
  id: number;
  rewards: Json<Triple[]>;
  /** The picture of the lot, and that of what it says. */
  lot: string;
  saying: string;
}

export interface FortuneDay {
  /** Its number, from 1. */
  id: number;
  /** The number of the current day. */
  today: number;
  hasSign: boolean;
  /** None: not drawn, or claimed too late to be told one. */
  config: Fortune | undefined;
}

type Row = [id: number, unused: unknown, rewards: Json<Triple[]>, saying: string, lot: string];

export type FortuneActivity = ActivityVO<
  [fortunes: Row[], lateCosts: Json<Triple[]>],
  { dailyCode?: Json<[day: number, fortune: number][]> }
>;

export const fortunesOf = ({ content }: FortuneActivity): Fortune[] =>
  content[0].map(([id, , rewards, saying, lot]) => ({
    id,
    rewards,
    saying: `${saying}_png`,
    lot: `${lot}_png`,
  }));

/** What a day costs that has passed. */
export const lateCosts = ({ content }: FortuneActivity): Triple[] => readTriples(content[1]);

export function daysOf(activity: FortuneActivity): FortuneDay[] {
  const claims = new Map(readList<[day: number, fortune: number]>(activity.data.dailyCode));
  const fortunes = new Map(fortunesOf(activity).map(fortune => [fortune.id, fortune]));
  const today = getCurDay(activity);
  return Array.from({ length: getAllDayCount(activity) }, (_, index) => {
    const id = index + 1;
    return { id, today, hasSign: claims.has(id), config: fortunes.get(claims.get(id) ?? 0) };
  });
}

/** Days up to today can be signed later. */
export const hasUnsignedDay = (activity: FortuneActivity): boolean =>
  Array.from({ length: getCurDay(activity) }).some((_, day) => !isListed(activity.data.dailyCode, day + 1));
