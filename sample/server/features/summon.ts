import { GashaponType } from '../../../src/data/enums/hero.ts';
import { TaskSubType } from '../../../src/data/enums/task.ts';
import type { gashapon } from '../../../src/gen/messages.ts';
import { online, type Handlers } from '../handlers.ts';
import { every } from '../life.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { now } from '../days.ts';

const HERO = 4;
const DAY = 24 * 60 * 60;
const GOAL = 100;
const BEST = 5;

/** Free summons a day, fewest stars, and the task that counts. */
const rules: Record<number, { free: number; least: number; task: number }> = {
  [GashaponType.Lower]: { free: 1, least: 3, task: TaskSubType.LowerGashaponTimes },
  [GashaponType.High]: { free: 1, least: 4, task: TaskSubType.HighGashaponTimes },
  [GashaponType.Race]: { free: 0, least: 4, task: TaskSubType.RaceGashaponTimes },
  [GashaponType.Friend]: { free: 0, least: 3, task: TaskSubType.FriendGashaponHeroStarTimes },
};

type Pool = Required<gashapon.GashaponInfo>;
const pools = new WeakMap<Player, Record<number, Pool>>();

function poolsOf(player: Player): Record<number, Pool> {
  let own = pools.get(player);
  if (!own) {
    const fresh = ([type, { free }]: [string, { free: number }]): [string, Pool] => [
      type,
      {
        type: Number(type),
        freeTimes: free,
        nextFreeDt: 0,
        hTimes: 0,
        progress: 0,
        dailyHTimes: 0,
        timesTargeted: [],
      },
    ];
    pools.set(player, (own = Object.fromEntries(Object.entries(rules).map(fresh))));
  }
  renew(own);
  return own;
}

/** Gives the free summons that have come due, and the pools that have them. */
function renew(own: Record<number, Pool> = {}): Pool[] {
  const due = Object.values(own).filter(({ nextFreeDt }) => nextFreeDt && nextFreeDt <= now());
  return due.map(pool => Object.assign(pool, { freeTimes: 1, nextFreeDt: 0 }));
}

every(1, () => {
  for (const { player, push } of online.values())
    for (const info of renew(pools.get(player))) push('gashapon.ReFreeTimesP', { info });
});

/** One in eight has five stars. */
function drawHero({ tables }: World, least: number, door = 0): number {
  const stars = Math.random() < 1 / 8 ? BEST : least;
  const kinds = Object.values(tables.t_hero!).filter(
    // The last door leads to two races.
    ({ initStar, race = 0 }) => initStar === stars && (!door || Math.min(race, 5) === door),
  );
  return kinds[Math.floor(Math.random() * kinds.length)]!.code!;
}

export const summon: Handlers<'gashapon'> = {
  GetUserGashaponInfos: (_body, { player }) => ({ infos: Object.values(poolsOf(player)) }),

  MakeGashapon({ entryCode = 0 }, { player, world }) {
    const entry = world.tables.t_gashapon_entry![entryCode];
    const info = poolsOf(player)[entry?.type ?? 0];
    if (!entry || !info) throw new Refusal(Refused.parameter);
    const { least, task } = rules[info.type]!;
    const { times = 1 } = entry;
    const isFree = info.freeTimes >= times;
    const pay = (cell: string) => player.spend(JSON.parse(cell));
    const buy = () => {
      try {
        return pay(entry.itemCosts as string);
      } catch (error) {
        if (entry.moneyCosts === '[]') throw error;
        return pay(entry.moneyCosts as string);
      }
    };
    const clientCost = isFree ? player.spend([]) : buy();
    if (isFree) Object.assign(info, { freeTimes: info.freeTimes - times, nextFreeDt: now() + DAY });
    info.hTimes += times;
    info.dailyHTimes += times;
    info.progress += times;
    player.count(task, times);
    const codes = Array.from({ length: times }, () => drawHero(world, least, entry.subType));
    const heroes = codes.map((code): [number, number, number] => [HERO, code, 1]);
    return {
      clientReward: player.earn([...heroes, ...JSON.parse(entry.fixedRewards as string)]),
      info,
      clientCost,
      rewardShow: codes.map(code => ({ type: HERO, code, num: 1 })),
    };
  },

  MakeProgressGashapon(_body, { player, world }) {
    const info = poolsOf(player)[GashaponType.High]!;
    if (info.progress < GOAL) throw new Refusal(Refused.unusable);
    info.progress -= GOAL;
    return { info, clientReward: player.earn([[HERO, drawHero(world, BEST), 1]]) };
  },

  GetTimesRewards({ type = 0, code = 0 }, { player, world }) {
    const info = poolsOf(player)[type];
    const rows = Object.values(world.tables.t_gashapon_times!).filter(
      row =>
        row.type === type &&
        (!code || row.code === code) &&
        row.times! <= (info?.hTimes ?? 0) &&
        !info?.timesTargeted.includes(row.code!),
    );
    if (!info || !rows.length) throw new Refusal(Refused.unusable);
    info.timesTargeted.push(...rows.map(row => row.code!));
    return { info, clientReward: player.earn(rows.flatMap(({ rewards }) => JSON.parse(rewards as string))) };
  },
};
