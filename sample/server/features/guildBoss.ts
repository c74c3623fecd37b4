/*
 * Lets a guild fight one shared boss per day. hillOf supplies the guild's current Hill, which
 * collects damage from real challenges and from a timer that strikes on behalf of made-up members.
 * Both paths finish in tell, which pushes the boss and the blow to online members. Each player's
 * remaining and bought challenges are kept apart from the boss, in challengesOf.
 */
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { gameDef, guildBoss as wire } from '../../../src/gen/messages.ts';
import { guildOf, type Guild } from '../guilds.ts';
import { online, type Handlers } from '../handlers.ts';
import { everybody } from '../neighbours.ts';
import { priceOf } from '../prices.ts';
import { SharedBoss } from '../SharedBoss.ts';
import { Refusal, Refused, type Player } from '../World.ts';
import { today } from '../days.ts';
import { every, perDay } from '../life.ts';

const CHALLENGES = 3;
const LIFE = 60_000;

/** Each weekday has its boss. */
class Hill extends SharedBoss {
  constructor() {
    super(LIFE);
  }

  get info(): wire.BossInfo {
    const { bossId, day, lives, totalLife, killed } = this;
    // Turns the running day number into 1 to 7: day 10 gives 10 % 7 + 1 = 4. Challenge uses the
    // same number as its table key.
    return { day: (day % 7) + 1, bossId, count: killed, lives, totalLife };
  }
}

const hills = new WeakMap<Guild, Hill>();
const challengesOf = perDay(() => ({ challengeTimes: CHALLENGES, hasBuyTimes: 0 }));

/**
 * Replaces the boss at the first access on a new day, so damage and kills start over without a
 * midnight job. A guild with no boss yet takes the same path, as its day reads undefined.
 */
function hillOf(guild: Guild | undefined): Hill {
  if (!guild) throw new Refusal(Refused.guild);
  let hill = hills.get(guild);
  if (hill?.day !== today()) hills.set(guild, (hill = new Hill()));
  return hill;
}

const stateOf = (player: Player): wire.PlayerBossInfo => {
  const { challengeTimes, hasBuyTimes } = challengesOf(player);
  return { challengeTimes, hasBuyTimes, hurt: hillOf(guildOf(player.id)).damage.get(player.id) ?? 0 };
};

function tell(guild: Guild, challenger: gameDef.BaseInfo, hurt: number): void {
  const bossInfo = hillOf(guild).info;
  for (const id of guild.members.keys())
    online.get(id)?.push('guildBoss.PushFinishBattleInfoP', { bossInfo, hurt, challenger });
}

every(20, () => {
  // guildOf may put undefined into this Set; the optional access and the continue below step over
  // it.
  for (const guild of new Set([...online.keys()].map(guildOf))) {
    const others = everybody.filter(({ playerId }) => guild?.members.has(playerId!));
    const member = others[Math.floor(Math.random() * others.length)];
    if (!guild || !member) continue;
    // Between 800 and 3799.
    const hurt = 800 + Math.floor(Math.random() * 3000);
    hillOf(guild).hit(member.playerId!, hurt);
    tell(guild, member, hurt);
  }
});

export const guildBossOf = ({ id }: Player): SharedBoss => hillOf(guildOf(id));

export const guildBoss: Handlers<'guildBoss'> = {
  GetBossInfo: (_body, { player }) => ({
    bossInfo: hillOf(guildOf(player.id)).info,
    playerBossInfo: stateOf(player),
  }),
  Challenge(_body, { player, world, push }) {
    // The assertion holds because hillOf on the next line throws for a player without a guild.
    const guild = guildOf(player.id)!;
    const hill = hillOf(guild);
    const own = challengesOf(player);
    if (!own.challengeTimes) throw new Refusal(Refused.condition);
    own.challengeTimes--;
    const { level = 1, hurtReward, guildReward } = world.tables.t_guild_boss![hill.info.day!]!;
    const { record, hurt } = hill.fight(player, '公会首领', level);
    const rewards = JSON.parse(String(hurtReward));
    // Must be read before hit, which may count the kill. When hit reports success, the first kill
    // of the day adds the first guildReward list and later ones add the second.
    const isFirst = !hill.killed;
    if (hill.hit(player.id, hurt)) rewards.push(...JSON.parse(String(guildReward))[isFirst ? 0 : 1]);
    Object.assign(record, { hurt, clientReward: player.earn(rewards) });
    push('battle.SBattleResultP', record);
    push('guildBoss.PushPlayerBossInfoP', { playerBossInfo: stateOf(player) });
    tell(guild, player.card, hurt);
  },
  BuyChallengeTimes({ num = 1 }, { player }) {
    const own = challengesOf(player);
    // Priced from the number bought before this purchase, so the counters may only move
    // afterwards.
    const clientCost = player.spend(priceOf(MODULE.GuildBoss, own.hasBuyTimes, num));
    own.challengeTimes += num;
    own.hasBuyTimes += num;
    return { playerBossInfo: stateOf(player), clientCost };
  },
};
