import type { Triple } from '../../src/data/tables.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { paid, refuse, type Rules, type Visit } from './activityRules.ts';
import { now } from './days.ts';

// Boards on which something runs to what was drawn.

interface Hunt {
  records: { name: string; dt: number; rewards: { code: number; num: number }[] }[];
  /** The numbers of the places that were drawn last. */
  shown: number[];
}

const hunts = new WeakMap<Visit['deeds'], Hunt>();
const KEPT = 20;

/** Others have tried their luck before. */
function huntOf({ deeds, content: [, places] }: Visit): Hunt {
  let hunt = hunts.get(deeds);
  if (!hunt) {
    const records = ['云上客', '阿绯', '北山樵夫'].map((name, index) => {
      const [, code, num] = rewardOf(places[2 * index + 1]!);
      return { name, dt: now() - 3600 * (3 - index), rewards: [{ code, num }] };
    });
    hunts.set(deeds, (hunt = { records, shown: [] }));
  }
  return hunt;
}

/** The first list in a place's row. */
const rewardOf = (place: any[]): Triple => place.find(Array.isArray)![0].slice(0, 3);

function draw(visit: Visit, times: number, isFree: (place: any[]) => boolean = () => true): Triple[] {
  const hunt = huntOf(visit);
  const places: any[][] = visit.content[1];
  hunt.shown = [];
  return Array.from({ length: times }, (): Triple => {
    const free = places.filter(isFree);
    const place = free[Math.floor(free.length * Math.random())] ?? refuse();
    const reward = rewardOf(place);
    hunt.shown.push(places.indexOf(place) + 1);
    hunt.records.push({
      name: visit.player.name || '你',
      dt: now(),
      rewards: [{ code: reward[1], num: reward[2] }],
    });
    hunt.records = hunt.records.slice(-KEPT);
    return reward;
  });
}

/** [prices of one draw and of ten, places]; the claim's number is 1 or 2. */
const hunt: Rules = {
  state: visit => ({ records: huntOf(visit).records, rewardShow: huntOf(visit).shown }),
  costs: ({ content: [prices] }, { num }) => prices[num - 1] ?? refuse(),
  take: (visit, { num }) => draw(visit, num === 2 ? 10 : 1),
};

const turnsOf = ({ player, deeds, content: [amounts] }: Visit): number =>
  amounts.filter(([amount]: number[]) => paid.total(player) >= amount!).length - deeds.taken.size;

export const huntRules: Partial<Record<number, Rules>> = {
  [A.HuntTreasure]: hunt,
  [A.SF2020TurnTable]: hunt,
  [A.RechargeRotate]: {
    state: visit => ({
      records: huntOf(visit).records,
      rewardShow: huntOf(visit).shown,
      times: turnsOf(visit),
      amounts: paid.total(visit.player),
      targeted: [...visit.deeds.taken],
    }),
    take(visit) {
      const { taken } = visit.deeds;
      if (turnsOf(visit) <= 0) refuse();
      const rewards = draw(visit, 1, ([id]) => !taken.has(id));
      taken.add(visit.content[1][huntOf(visit).shown[0]! - 1][0]);
      return rewards;
    },
  },
};
