/*
 * Defines the rules of three seasonal activities and exports them by activity number for the code
 * that runs activities. Race and feast count their progress in the days field of a player's deeds,
 * and the feast also adds metres to the race's deeds, so eating moves the boat. The boss is a
 * single Hunt object shared by all players and replaced when its period is over. Neighbours hit it
 * on a timer through the same method as players do.
 */
import type { Triple } from '../../../src/data/tables.ts';
import { EActivityType as A } from '../../../src/data/enums/EActivityType.ts';
import type { gameDef } from '../../../src/gen/messages.ts';
import { HUNT, STROKE } from '../../tables/seasons.ts';
import { deedsOf, once, refuse, rowWith, type Rules } from '../activityRules.ts';
import { every } from '../life.ts';
import { neighbours } from '../neighbours.ts';
import { type Player } from '../World.ts';
import { now } from '../days.ts';
import { amongAll } from '../standings.ts';

const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)]!;

// ---- The race: only strokes drive the boat

const START = 120;

/** In metres; what the player has rowed stands with the deeds. */
const metresOf = (player: Player): number => START + deedsOf(player, A.DragonBoatGrade).days;

const PAID = 2;

const race: Rules = {
  state: ({ player, deeds }) => ({ grade: metresOf(player), targeted: [...deeds.taken] }),
  // Id 2 buys strokes at a price multiplied by num; other ids claim a reward and cost nothing.
  costs: ({ content }, { id, num }) =>
    id === PAID ? content[2][1][0].map(([type, code, each]: Triple) => [type, code, each * num]) : [],
  take(visit, { id, num }) {
    if (id === PAID) {
      visit.deeds.days += STROKE * num;
      return [];
    }
    // The id names a row of distances here. The reward depends on the metres including the 120 of
    // the start, not only on those rowed.
    const [at, rewards] = rowWith(visit.content[3], id);
    once(visit, at, metresOf(visit.player) >= at);
    return rewards;
  },
};

/** The better the zongzi, the more points. */
const KINDS = 3;

const feast: Rules = {
  state: ({ deeds }) => ({ integral: deeds.days, targeted: [...deeds.taken] }),
  costs: ({ content }, { id, num }) =>
    id > 0 && id <= KINDS
      ? content[1][id - 1][1].map(([type, code, each]: Triple) => [type, code, each * num])
      : [],
  take(visit, { id, num }) {
    const { content, deeds, player } = visit;
    if (id > 0 && id <= KINDS) {
      const [, , pool, , metres] = content[1][id - 1];
      // Points are twice the kind for each piece: five of kind 3 give 30.
      deeds.days += id * 2 * num;
      deedsOf(player, A.DragonBoatGrade).days += metres * num;
      // One draw for each piece eaten, but 20 at most, while points and metres above count the
      // full num.
      return Array.from({ length: Math.min(num, 20) }, () => pick<[0, Triple[]]>(pool)[1]).flat();
    }
    // Id 0 collects each threshold that is reached and not yet taken. Another id picks just its
    // own row, and whether it is reached is left to the check below.
    const due = content[0].filter(([at]: [number]) =>
      id ? at === id : deeds.days >= at && !deeds.taken.has(at),
    );
    if (!due.length) refuse();
    for (const [at] of due) once(visit, at, deeds.days >= at);
    return due.flatMap(([, rewards]: [number, Triple[]]) => rewards);
  },
};

const POWER_OF_A_METRE = 220;

/**
 * A neighbour's distance comes from fighting strength alone: 22,000 gives 120 + 100 = 220 metres,
 * and a tenth of that, 22, as feast points.
 */
const drift = ({ fightCap = 0 }: gameDef.BaseInfo): number => START + fightCap / POWER_OF_A_METRE;

export const raceStanding = amongAll(metresOf, drift);
export const feastStanding = amongAll(
  player => deedsOf(player, A.EatingZongZi).days,
  card => drift(card) / 10,
);

// ---- The boss of the new year: all players fight the same one

const LIFE = 2400;
const HURT = 60;

interface Attack {
  playerId: number;
  name: string;
  dt: number;
  isKilled: boolean;
}

class Hunt {
  /**
   * The number of the period this hunt belongs to; huntNow compares it with the current one to see
   * when a new hunt is due.
   */
  readonly run = Math.floor(now() / HUNT);
  sectionId = 1;
  left = LIFE;
  readonly attackList: Record<number, Attack[]> = {};
  readonly redPockets = new Set<number>();

  /**
   * Grows with the section: the third one has 7200.
   */
  get life(): number {
    return LIFE * this.sectionId;
  }

  /** True if that was the end. */
  hit({ playerId, name }: { playerId: number; name: string }, num: number): boolean {
    // One throw takes between 42 and 78, with one random factor for the whole call.
    this.left -= Math.round(num * HURT * (0.7 + Math.random() * 0.6));
    const isKilled = this.left <= 0;
    // Written before the section moves on, so the killing blow stands in the list of the section
    // it ended.
    (this.attackList[this.sectionId] ??= []).push({ playerId, name, dt: now(), isKilled });
    if (!isKilled) return false;
    // The section must rise first because life is computed from it. Damage beyond the kill is not
    // carried over.
    this.sectionId++;
    this.left = this.life;
    return true;
  }
}

let hunt = new Hunt();
/**
 * Replaces the shared hunt on first use in a new period, which also empties the attack lists and
 * the set of red pockets.
 */
const huntNow = (): Hunt => (hunt.run === Math.floor(now() / HUNT) ? hunt : (hunt = new Hunt()));

// Others throw something as well.
every(20, () => {
  const { playerId = 0, name = '' } = pick(neighbours);
  // One to four throws, so 42 to 312 damage.
  huntNow().hit({ playerId, name }, 1 + Math.floor(Math.random() * 4));
});

const boss: Rules = {
  isLive: true,
  state({ player }) {
    const { sectionId, life, left, attackList, redPockets } = huntNow();
    return { sectionId, life: [life, left], attackList, targeted: redPockets.has(player.id) ? [0] : [] };
  },
  costs: ({ content }, { id, num }) => (id < 0 ? content[1][0][1].map(([type, code]: Triple) => [type, code, num]) : []), // prettier-ignore
  take({ player, content }, { id, num }) {
    // This call also brings the module's hunt up to date, which the hit further down relies on.
    // The section is copied before that hit, so finds and kill rewards belong to the section that
    // was attacked.
    const { sectionId, redPockets } = huntNow();
    if (id === 0) {
      // The red pocket needs at least one finished section and is given once per player and hunt.
      if (sectionId < 2 || redPockets.has(player.id)) refuse();
      redPockets.add(player.id);
      return [[1, 1, 88]];
    }
    if (num < 1) refuse();
    // Past the last row of the table, its rewards go on for all further sections.
    const section = content[1][Math.min(sectionId, content[1].length) - 1];
    const isKilled = hunt.hit({ playerId: player.id, name: player.name }, num);
    const finds = Array.from({ length: Math.min(num, 20) }, () => pick<[Triple[]]>(section[3])[0]).flat();
    return [...finds, ...(isKilled ? section[5] : [])];
  },
};

export const seasonRules: Partial<Record<number, Rules>> = {
  [A.DragonBoatGrade]: race,
  [A.EatingZongZi]: feast,
  [A.NewYearChallenge]: boss,
};
