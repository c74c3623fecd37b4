/*
 * Maps activity types to rules that report what a player has already had and hand out the reward.
 * What was given is remembered in `deeds`: `taken` for things that come once, `bought` for the day
 * a daily gift was last taken or, in the money activity, a running sum of cents. `state` only
 * reads these, while `take` checks its condition before it records and returns anything.
 */
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { TaskSubType } from '../../src/data/enums/task.ts';
import { once, refuse, rowWith, type Rules, type Visit } from './activityRules.ts';
import { guildOf } from './guilds.ts';
import { type Player } from './World.ts';
import { dayOf, now } from './days.ts';

// The rules of what the platform gives.

/** For registering and for levels once, the last ones every day. */
const gifts: Rules = {
  // A daily gift is listed only while its stored day is today, so it opens again the next day
  // without anything being cleared.
  state: ({ deeds }) => ({
    targeted: [
      ...deeds.taken,
      ...[...deeds.bought].filter(([, day]) => day === dayOf(now())).map(([id]) => id),
    ],
  }),
  take(visit, { id }) {
    const { player, deeds, content } = visit;
    const [, levels, daily] = content;
    const [, rewards, level] = rowWith(content.flat(), id);
    // Ids in the third table are daily. Others come once, and the level is checked only for ids in
    // the second table.
    if (daily.some((row: number[]) => row[0] === id)) {
      if (deeds.bought.get(id) === dayOf(now())) refuse();
      deeds.bought.set(id, dayOf(now()));
    } else once(visit, id, !levels.some((row: number[]) => row[0] === id) || player.level >= level);
    return rewards;
  },
};

/**
 * A kind used in the rows of `content[0]` needs an entry here, since `done` calls whatever it
 * finds.
 */
const progress: Record<number, (player: Player) => number> = {
  [TaskSubType.LevelUpTeam]: ({ level }) => level,
  [TaskSubType.JoinGuild]: ({ id }) => Number(Boolean(guildOf(id))),
  [TaskSubType.HeroNum]: ({ heroes }) => heroes.size,
};

/**
 * Worked out afresh each time: who leaves their guild loses that row again, and `purse` its cents.
 */
const done = ({ player, content }: Visit): number[][] =>
  content[0].filter(([, target, , kind]: number[]) => progress[kind!]!(player) >= target!);

/** In cents; what was paid out is counted under 0. */
const purse = (visit: Visit): number =>
  done(visit).reduce((sum, [, , cents]) => sum + cents!, 0) - (visit.deeds.bought.get(0) ?? 0);

export const sharingRules: Partial<Record<number, Rules>> = {
  [A.FriendShare]: { state: () => ({}) },
  [A.QQZoneVipGift]: { state: () => ({}) },
  [A.GameHallGift]: gifts,
  [A.BlueDiamondGift]: gifts,
  [A.CertificationReward]: {
    state: ({ deeds }) => ({ isTargeted: deeds.taken.has(1) }),
    take(visit) {
      once(visit, 1, true);
      return visit.content[0];
    },
  },
  [A.RedBag1]: {
    state: visit => ({ totalMoney: purse(visit), targeted: done(visit).map(([id]) => id) }),
    take(visit) {
      const cents = purse(visit);
      if (cents < visit.content[1]) refuse();
      // With rows worth 300 and 200 done and 300 paid out, 200 are due; afterwards 0 holds 500 and
      // `purse` gives 0.
      visit.deeds.bought.set(0, (visit.deeds.bought.get(0) ?? 0) + cents);
      return [];
    },
  },
};
