import { EActivityType as A } from '../../../src/data/enums/EActivityType.ts';
import { RankingType as R } from '../../../src/data/enums/ranking.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import { blessing } from '../../tables/festivals.ts';
import {
  contentOf,
  daily,
  deedsOf,
  once,
  paid,
  refuse,
  rowWith,
  tookToday,
  type Rules,
  type Visit,
} from '../activityRules.ts';
import { neighbours } from '../neighbours.ts';
import { type Player } from '../World.ts';
import { now } from '../days.ts';
import { amongAll, inOrder, type Board, type Standing } from '../standings.ts';

// ---- Who is popular

/** By how much somebody's fans have raised them. */
const fansOf = new Map<number, Map<number, number>>(
  neighbours
    .slice(2, 12)
    .map(({ playerId }, place) => [
      playerId!,
      new Map(
        neighbours
          .filter((_fan, index) => index !== place + 2 && index % (place + 2) === 0)
          .map((fan, index) => [fan.playerId!, 10 * (1 + ((index + place) % 4))]),
      ),
    ]),
);

function raise(idol: number, fan: number, by: number): void {
  const fans = fansOf.get(idol) ?? new Map<number, number>();
  fansOf.set(idol, fans.set(fan, (fans.get(fan) ?? 0) + by));
}

const popularityOf = (fans: Map<number, number>): number =>
  [...fans.values()].reduce((sum, by) => sum + by, 0);

const popular = (): Standing => inOrder([...fansOf].map(([idol, fans]) => [idol, popularityOf(fans)]));

const fansOfPlace = (place: number) => (): Standing =>
  inOrder(fansOf.get(popular()[place - 1]?.[0] ?? 0) ?? []);

/** Leaderboards that the festivals fill, by their type. */
export const festivalStandings: Partial<Record<number, Board>> = {
  [R.RankingTypeActivityRechargeRank]: amongAll(paid.total, (_card, place) => 6480 * 0.74 ** place),
  [R.RankingTypeActivityNewZoneConsumeRank1]: amongAll(
    ({ counts }) => counts.get(TaskSubType.ActivityConsumeDiamond) ?? 0,
    (_card, place) => 86_000 * 0.74 ** place,
  ),
  [R.RankingTypeActivityNewZoneNewYear2020Rank]: popular,
  [R.RankingTypeActivityNewZoneNewYear2020FansRank1]: fansOfPlace(1),
  [R.RankingTypeActivityNewZoneNewYear2020FansRank2]: fansOfPlace(2),
  [R.RankingTypeActivityNewZoneNewYear2020FansRank3]: fansOfPlace(3),
  [R.RankingTypeActivityNewZoneNewYear2020SelfFansRank]: (_world, player) =>
    inOrder(fansOf.get(player?.id ?? 0) ?? []),
  [R.RankingTypeActivityNewZoneNewYear2020SelfDaKaRank]: (_world, player) =>
    popular().filter(([idol]) => fansOf.get(idol)!.has(player?.id ?? 0)),
};

// ---- What is done at the festivals

/** The operation that raises an ornament. */
const ORNAMENT = 1;
/** Every second ornament hangs already when the festival begins. */
const levelsOf = ({ deeds: { bought } }: Visit) =>
  new Map([1, 2, 3, 4, 5, 6].map(id => [id, bought.get(id) ?? id % 2] as const));

/** Who has just come finds a blessing. */
const FIRST_SAVINGS = 76 * 60;

/** Seconds since the last harvest bring the blessing on. */
function savedBy(player: Player): number {
  const [period, step, limit] = contentOf(A.SF2020GuaJi);
  const since = deedsOf(player, A.SF2020GuaJi).boughtAt || player.created - FIRST_SAVINGS;
  return Math.min(limit, Math.floor((now() - since) / period) * step);
}

export const festivalRules: Partial<Record<number, Rules>> = {
  [A.WorldRechargeRank]: { state: () => ({}) },
  [A.NewYear2020]: { state: () => ({}) },
  [A.NewYear2020Rank]: {
    state: visit => ({ dayTimes: 1 - tookToday(visit) }),
    costs(visit, { id }) {
      if (id === visit.player.id) refuse();
      return tookToday(visit) ? JSON.parse(visit.content[3]) : [];
    },
    take(visit, { id }) {
      if (!tookToday(visit)) daily(visit);
      raise(id, visit.player.id, 10);
      // Who is worshipped is grateful.
      raise(visit.player.id, id, 5);
      return [[1, 2, 3000]];
    },
  },
  // Ornaments rise by 1, rewards for all together are taken by 2.
  [A.SF2020SnowyCottage]: {
    state: visit => ({ ornament: [...levelsOf(visit)], targeted: [...visit.deeds.taken] }),
    costs(visit, { id, num }) {
      if (id !== ORNAMENT) return [];
      return (rowWith(visit.content[0], num)[1][levelsOf(visit).get(num)! + 1] ?? refuse())[1];
    },
    take(visit, { id, num }) {
      const { deeds, content } = visit;
      if (id === ORNAMENT) {
        const level = levelsOf(visit).get(num)! + 1;
        deeds.bought.set(num, level);
        return rowWith(content[0], num)[1][level][2];
      }
      const [, need, rewards] = rowWith(content[1], num);
      once(visit, num, [...levelsOf(visit).values()].reduce((sum, level) => sum + level, 0) >= need);
      return rewards;
    },
  },
  [A.SF2020GuaJi]: {
    state: ({ player }) => ({ gExp: savedBy(player) }),
    take({ player, deeds }) {
      const saved = savedBy(player) || refuse();
      deeds.boughtAt = now();
      return blessing(saved) as any;
    },
  },
};
