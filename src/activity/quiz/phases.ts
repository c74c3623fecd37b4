import { wallClock, type TimeWindow } from '../../data/calendar.ts';
import { Utils } from '../../app/Utils.ts';
import type { Json, Triple } from '../../data/tables.ts';
import type { ActivityVO } from '../ActivityVO.ts';

// The questions of a timed quiz follow each other on a beat that every client reads from the server's clock.

export const PHASE = { NONE: 0, WAITING: 1, ANSWERING: 2, SHOWING: 3, FINISHED: 4 } as const;
export type Phase = (typeof PHASE)[keyof typeof PHASE];

interface Moment {
  phase: Phase;
  /** The question's number; none outside of the quiz. */
  order?: number;
  /** Seconds left to answer. */
  left: number;
}

export interface Asked {
  order: number;
  quoraCode: number;
}
export interface Answered extends Asked {
  optionNum: number;
}

export type TimedQuizActivity = ActivityVO<
  [
    windows: [TimeWindow],
    questions: number,
    /** One entry for each second. */
    answering: unknown[],
    /** Seconds in which the right answer shows. */
    showing: number,
    rules: string[][],
  ],
  {
    quoras?: Asked[];
    selfPlayer?: {
      score?: number;
      records?: Json<Answered[]>;
      rewards?: Triple[];
      isTargeted?: boolean;
    };
  }
>;

export const isQuizOpen = ({ content }: TimedQuizActivity): boolean =>
  Utils.TimerManager.checkIsOpen_FormatA(content[0][0]).isOpen;

export function momentOf({ content, data }: TimedQuizActivity): Moment {
  const [[window], , { length: answering }, showing] = content;
  const { openTimeDt, endTimeDt } = Utils.TimerManager.checkIsOpen_FormatA(window);
  const now = wallClock();
  if (now > openTimeDt && now <= endTimeDt) {
    const beat = answering + showing;
    const [order, passed] = [Math.floor((now - openTimeDt) / beat) + 1, (now - openTimeDt) % beat];
    const phase = passed <= answering ? PHASE.ANSWERING : PHASE.SHOWING;
    return { phase, order, left: Math.max(0, answering - passed) };
  }
  const { isTargeted, rewards } = data.selfPlayer ?? {};
  const isDue = now >= openTimeDt && !isTargeted && Object.keys(rewards ?? {}).length > 0;
  return { phase: isDue ? PHASE.FINISHED : PHASE.WAITING, left: 0 };
}
