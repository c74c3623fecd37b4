/*
 * Runs a boss shared by all players, together with each player's own daily count of challenges,
 * purchases and claimed rewards. Players hit the boss through Challenge, neighbours through a
 * timer, and both work on the same object. The handlers fetch the player's record through a
 * function that first credits recovered challenges, so the numbers are current whenever they are
 * checked or sent. Beginning anew replaces the boss object and leaves the players' records alone.
 */
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { serverBoss as wire } from '../../../src/gen/messages.ts';
import { online, type Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import { priceOf } from '../prices.ts';
import { SharedBoss } from '../SharedBoss.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { now } from '../days.ts';
import { every, perDay } from '../life.ts';

const LIFE = 400_000;
const CHALLENGES = 5;
/** A challenge comes back after so many seconds. */
const RECOVERY = 600;

const visits = perDay(() => ({
  cTimes: CHALLENGES,
  hasBuyTimes: 0,
  challengeTimes: 0,
  reTimesDt: 0,
  got: [] as number[],
}));

/** Each has the life that the table's only row names. */
class WorldBoss extends SharedBoss {
  override get totalLife(): number {
    return LIFE;
  }
}

let boss = new WorldBoss(LIFE);

/**
 * Ask for the boss each time instead of keeping the result, since a new beginning puts another
 * object in its place.
 */
export const worldBoss = (): SharedBoss => boss;
export const beginWorldBoss = (): void => void (boss = new WorldBoss(LIFE));

function of(player: Player): ReturnType<typeof visits> {
  const own = visits(player);
  // Recovery is worked out on access, not by a timer. With 2 challenges and a return due 700
  // seconds ago, the loop credits that one and another due 100 seconds ago, making 4, and leaves
  // the next one 500 seconds ahead. A full count sets the time to 0, and the break keeps the
  // loop's step from adding to it.
  for (; own.reTimesDt && own.reTimesDt <= now(); own.reTimesDt += RECOVERY)
    if (++own.cTimes >= CHALLENGES) {
      own.reTimesDt = 0;
      break;
    }
  return own;
}

const playerInfo = (player: Player): wire.PlayerBossInfo => {
  // The claimed ids are taken out of the record because the message carries them as JSON text in
  // timesReward.
  const { got, ...own } = of(player);
  return { ...own, hurt: worldBoss().damage.get(player.id) ?? 0, timesReward: JSON.stringify(got) };
};

function bossInfo(): wire.BossInfo {
  const { bossId, lives } = worldBoss();
  return { configId: 1, bossId, lives };
}

every(10, () => {
  // While nobody is online, neighbours leave the boss alone.
  if (!online.size) return;
  const { playerId = 0 } = neighbours[Math.floor(Math.random() * neighbours.length)]!;
  // Between 2000 and 10,999 damage a time.
  worldBoss().hit(playerId, 2000 + Math.floor(Math.random() * 9000));
  for (const { push } of online.values()) push('serverBoss.PushBossInfoP', { bossInfo: bossInfo() });
});

export const serverBoss: Handlers<'serverBoss'> = {
  GetServerBossInfo: (_body, { player }) => ({ playerBossInfo: playerInfo(player), bossInfo: bossInfo() }),
  Challenge(_body, { player, world, push }) {
    const own = of(player);
    if (!own.cTimes) throw new Refusal(Refused.condition);
    own.cTimes--;
    own.challengeTimes++;
    // Starts the clock only if it is not running, so a further challenge does not push back the
    // return already under way.
    own.reTimesDt ||= now() + RECOVERY;
    const { level = 1, killReward } = world.tables.t_server_boss![1]!;
    const { record, hurt } = worldBoss().fight(player, '世界首领', Number(level));
    // The damage of the fight is applied to the shared boss here, before the messages below read
    // its state.
    const isKilled = worldBoss().hit(player.id, hurt);
    // The killing blow brings the table's reward, any other challenge a fixed one.
    const rewards = isKilled ? JSON.parse(String(killReward)) : [[1, 2, 20_000]];
    Object.assign(record, { hurt, clientReward: player.earn(rewards) });
    push('battle.SBattleResultP', record);
    push('serverBoss.PushFinishBattleInfoP', {
      bossInfo: bossInfo(),
      playerBossInfo: playerInfo(player),
      challengeId: player.id,
      challengeName: player.name,
      hurt,
    });
  },
  BuyChanllengeTimes({ times = 1 }, { player }) {
    const own = of(player);
    // The price depends on how many were bought before, so it is worked out before the count
    // rises.
    const clientCost = player.spend(priceOf(MODULE.ServerBoss, own.hasBuyTimes, times));
    own.hasBuyTimes += times;
    own.cTimes += times;
    return { playerBossInfo: playerInfo(player), clientCost };
  },
  PlayerTimesReward({ id = 0 }, { player, world }) {
    const own = of(player);
    // Id 0 claims everything due. The first number of a row's key is how many challenges it asks
    // for, and rows already claimed are left out.
    const rows = Object.values(world.tables.t_server_boss_reward!).filter(
      row =>
        row.type === 2 &&
        (!id || row.id === id) &&
        JSON.parse(String(row.key))[0] <= own.challengeTimes &&
        !own.got.includes(Number(row.id)),
    );
    if (!rows.length) throw new Refusal(Refused.condition);
    // Noted before the answer is built, so playerInfo already lists them as claimed.
    own.got.push(...rows.map(row => Number(row.id)));
    const clientReward = player.earn(rows.flatMap(({ rewards }) => JSON.parse(String(rewards))));
    return { clientReward, playerBossInfo: playerInfo(player), bossInfo: bossInfo() };
  },
};
