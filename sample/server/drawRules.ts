import type { Triple } from '../../src/data/tables.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { deedsOf, once, paid, refuse, renewed, rowWith, type Rules, type Visit } from './activityRules.ts';
import { huntRules } from './huntRules.ts';
import { newYearRules } from './newYearRules.ts';
import { type Player } from './World.ts';
import { now } from './days.ts';

// The rules of what luck decides.

const SLOTS = 8;
/** Common things come more often: the later a prize, the rarer. */
const draw = (): number => Math.floor(SLOTS * Math.random() ** 1.7);

/** Turns are earned by the day's first login and its first payment; five are a welcome. */
const turnsOf = ({ player }: Visit): number => 6 + Number(paid.today(player) > 0) + invitedBy(player);
const invitedBy = (player: Player): number => Math.min(3, deedsOf(player, A.InvitationCode).days);

const turntable: Rules = {
  renew({ deeds, player }) {
    deeds.clear();
    deeds.days = 5 + invitedBy(player);
  },
  state: visit => ({
    total: turnsOf(visit) - visit.deeds.days,
    loginTimes: 1,
    firstChargeTimes: Number(paid.today(visit.player) > 0),
    inviteTimes: invitedBy(visit.player),
    rewardId: visit.deeds.lastDay,
    nameList: [],
  }),
  take(visit) {
    if (turnsOf(visit) <= visit.deeds.days) refuse();
    const slot = draw();
    visit.deeds.days++;
    visit.deeds.lastDay = slot + 1;
    return visit.content[slot][1];
  },
};

/** Nothing to do here. */
const picture: Rules = { state: () => ({}) };

/** Counted by the forge. */
const suits: Rules = { state: ({ deeds }) => ({ num: deeds.days }) };

const [SET_WISH, WISH] = [1, 2];
const LUCKY = 100;

/** The price tells how often the chest is opened. */
const bookChest: Rules = {
  state: ({ deeds }) => ({ isBuy: deeds.boughtAt > 0 }),
  costs: ({ content: [, [prices]] }, { num }) => prices[num - 1] ?? refuse(),
  take: ({ content: [, [, [, prizes]]] }, { num }) =>
    Array.from({ length: num > 2 ? 10 : 1 }, (): Triple => {
      const [type, code, amount] =
        prizes[prizes.length - 1 - Math.floor(prizes.length * Math.random() ** 1.7)];
      return [type, code, amount];
    }),
};

export const drawRules: Partial<Record<number, Rules>> = {
  ...huntRules,
  ...newYearRules,
  [A.ProfessionSuit]: suits,
  [A.ProfessionSuitReplacement]: suits,
  [A.EverydayTurntable]: turntable,
  [A.BraveBook]: { ...bookChest, isTyped: true, push: 'activity.BraveBookBuyP' },
  [A.NewBraveBook]: bookChest,
  [A.NewTurntable]: turntable,
  [A.OneChoice]: {
    state: ({ deeds, day }) => ({ day, targeted: [...deeds.taken].map(key => [key]) }),
    take(visit, { id }) {
      const row = visit.content[visit.day - 1];
      once(visit, row[0], true);
      return row[id - 1];
    },
  },
  [A.NewHeroShow]: picture,
  [A.WchessShow]: picture,
  [A.DermaJump]: picture,
  [A.DrawCardRatioImprove]: picture,
  [A.DiamondLottery]: {
    renew: renewed.daily,
    state({ player, deeds }) {
      const recharge = paid.today(player);
      return {
        diamond: 60 + 20 * deeds.days,
        zoneDiamond: 38_600,
        recharge,
        count: recharge ? Math.max(0, 3 - deeds.days) : 0,
        rewardCode: deeds.lastDay,
        record: [
          { id: 8, name: '云上客', num: 7200, dt: now() - 4000 },
          { id: 4, name: '阿绯', num: 180, dt: now() - 9000 },
        ],
      };
    },
    take({ player, deeds, content: [slots] }) {
      if (!paid.today(player) || deeds.days >= 3) refuse();
      const slot = draw();
      const [, rewards, , zoneShare, ownShare] = slots[slot];
      deeds.days++;
      deeds.lastDay = slot + 1;
      const won = Math.ceil(zoneShare ? 38_600 * zoneShare : (40 + 20 * deeds.days) * ownShare);
      return won ? [[1, 1, won]] : rewards;
    },
  },
  // The wish is kept as the day, its nearness as the count.
  [A.WishTree]: {
    state: ({ deeds }) => ({ wishId: deeds.lastDay, wishGrade: deeds.days }),
    costs: ({ content }, { id, num }) => (id === WISH ? content[num === 10 ? 2 : 1] : []),
    take({ deeds, content: [rows] }, { id, num }) {
      if (id === SET_WISH) {
        deeds.lastDay = num;
        return [];
      }
      if (!deeds.lastDay) refuse();
      const others = rows.filter((row: any[]) => !row[5]);
      return Array.from({ length: num }, (): Triple => {
        deeds.days += 3;
        if (deeds.days < LUCKY) return others[Math.floor(Math.random() * others.length)][1][0];
        deeds.days = 0;
        return rowWith(rows, deeds.lastDay)[1][0];
      });
    },
  },
  [A.ActivityGashapon]: {
    state: ({ deeds }) => ({
      records: [...deeds.bought].map(([code, dt]) => ({
        name: '你',
        rewards: [{ type: 4, code, num: 1 }],
        dt,
      })),
    }),
    costs: ({ content }, { num }) => content[num > 1 ? 2 : 0],
    take({ deeds, content }, { num }) {
      return Array.from({ length: num }, (): Triple => {
        const [[type, code]] = content[3][Math.floor(Math.random() * content[3].length)];
        deeds.bought.set(code, now());
        return [type, code, 1];
      });
    },
  },
};
