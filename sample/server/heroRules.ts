import type { Triple } from '../../src/data/tables.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { sideTasks } from '../tables/sideHall.ts';
import { count, listOf, once, refuse, rowWith, type Rules, type Visit } from './activityRules.ts';
import { rowOf } from './heroes.ts';

// Activities that look at the player's heroes, relics and level.

/** Starts of the goals: how many the player has of each. */
type Counts = Map<number, number>;

const heroStars = ({ player: { heroes } }: Visit): Counts => {
  const counts: Counts = new Map();
  for (const hero of heroes.values()) count(counts, rowOf(hero).subType * 10_000 + hero.starLevel! * 100);
  return counts;
};

const relicStars = ({ player: { gear } }: Visit): Counts => {
  const counts: Counts = new Map();
  for (const { code = 0, num = 0 } of gear.relics.values())
    count(counts, (code % 10) * 10_000 + (Math.floor(code / 10) % 100) * 1000, num);
  return counts;
};

/** The screen knows best what a goal asks for; here whoever asks for a reward has earned it. */
const counting = (countsOf: (visit: Visit) => Counts): Rules => ({
  state: visit => ({
    keyList: [...countsOf(visit)].map(([taskType, key]) => ({ taskType, key })),
    targeted: [...visit.deeds.taken],
  }),
  take(visit, { id }) {
    once(visit, id, true);
    return rowWith(visit.content, id)[2];
  },
});

const two = (value: number) => String(value).padStart(2, '0');

/** Whatever the other tasks count, a little of it is done: so there is something to take. */
const begun = ({ content }: Visit): Counts =>
  new Map(
    content.flatMap(([, goal, , kind]: number[]) => [kind, goal! - (goal! % 10_000)].map(key => [key, 3])),
  );

/** How many heroes fit, by the key that the client looks for. */
const kindsOf = ({ player, content }: Visit): Record<string, number> =>
  Object.fromEntries(
    content
      .filter(([, [[kind]]]: any[]) => kind === 1)
      .map(([, [[, race, profession, star]]]: any[]) => [
        two(race) + two(profession) + two(star),
        [...player.heroes.values()].filter(hero => {
          const row = rowOf(hero);
          return (
            (!race || row.race === race) &&
            (!profession || row.profession === profession) &&
            (!star || hero.starLevel! >= star)
          );
        }).length,
      ]),
  );

export const heroRules: Partial<Record<number, Rules>> = {
  [A.HeroStarSubTypeNumTask]: counting(heroStars),
  [A.HeroArtifactUpStarTask]: counting(relicStars),
  ...Object.fromEntries(sideTasks.map(code => [code, counting(begun)])),
  [A.LevelReward]: {
    isTyped: true,
    push: 'activity.ActivityBaseInfoP',
    state: ({ deeds }) => ({ targeted: [...deeds.taken].map(id => ({ id, num: 1 })) }),
    take(visit, { id }) {
      once(visit, id, visit.player.level >= id);
      return rowWith(visit.content, id)[1];
    },
  },
  [A.CollectHero]: {
    isTyped: true,
    push: 'activity.CollectHeroInfoP',
    state: visit => ({
      targeted: [...visit.deeds.taken].map(id => ({ id, num: 1 })),
      specialList: visit.content
        .filter(([, [[kind]]]: any[]) => kind === 2)
        .map(([, [[, code]]]: any[]) => ({ code, num: visit.player.items.get(code) ?? 0 })),
      genericityList: JSON.stringify(kindsOf(visit)),
    }),
    take(visit, { id }) {
      once(visit, id, true);
      return rowWith(visit.content, id)[2];
    },
  },
  [A.HeroConvert]: { state: ({ deeds }) => ({ targeted: listOf(deeds.bought) }) },
};

/** What an exchange of heroes costs beside them, and brings. */
export function convertRow({ deeds, content }: Visit, id: number): { costs: Triple[]; rewards: Triple[] } {
  const [, requirements, rewards, limit] = rowWith(content, id);
  if ((deeds.bought.get(id) ?? 0) >= limit) refuse();
  const costs = requirements.flatMap(([kind, things]: any[]) => (kind === 1 ? things : []));
  return { costs, rewards };
}
