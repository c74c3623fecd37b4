/*
 * Rules for two activities, a daily sign-in with a random fortune and the breaking of eggs.
 * `costs` names the price of a claim, `take` checks or records it in the visit's `deeds` and
 * returns the rewards, and `state` shows what was recorded.
 */
import type { Triple } from '../../src/data/tables.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { refuse, type Rules, type Visit } from './activityRules.ts';

const any = <T>(list: readonly T[]): T => list[Math.floor(list.length * Math.random())] ?? refuse();

/** Every so many times something special comes out. */
const SELDOM = 4;

/**
 * Ids start at 1. Slots 3 and 4 hold the two prices for a single try, 5 and 6 those for ten.
 */
const pricesOf = ({ content }: Visit, { id, num }: { id: number; num: number }): Triple[][] =>
  content[id - 1]?.slice(num === 10 ? 5 : 3, num === 10 ? 7 : 5) ?? refuse();

export const newYearRules: Partial<Record<number, Rules>> = {
  // The claim's number is the day.
  [A.DailySignIn]: {
    state: ({ deeds }) => ({ dailyCode: [...deeds.bought] }),
    costs: ({ day, content }, { num }) => (num < day ? content[1] : []),
    take({ day, deeds: { bought }, content: [fortunes] }, { num }) {
      if (num < 1 || num > day || bought.has(num)) refuse();
      const [id, , rewards] = any<any[]>(fortunes);
      // A day claimed late is stored with 0 instead of its fortune; it still counts as claimed.
      bought.set(num, num === day ? id : 0);
      return rewards;
    },
  },
  [A.BreakEggs]: {
    state: ({ deeds }) => ({ specialCode: deeds.lastDay }),
    costs(visit, claim) {
      const [hammers, money] = pricesOf(visit, claim);
      return hammers!.every(([, code, num]) => (visit.player.items.get(code) ?? 0) >= num)
        ? hammers!
        : money!;
    },
    take({ deeds, content }, { id, num }) {
      const [prizes, , events] = content[id - 1];
      // Counts claims, not eggs: ten eggs at once move it by one, and claims 4, 8, 12 bring an
      // event.
      const event = ++deeds.days % SELDOM === 0 && any<any[]>(events);
      deeds.lastDay = event ? event[0] : 0;
      const rewards = Array.from({ length: num }, (): Triple => any<any[]>(prizes)[2][0]);
      return event ? [...rewards, ...event[2]] : rewards;
    },
  },
};
