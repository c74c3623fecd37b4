import { EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { gameDef, guildBoss as wire } from '../../../src/gen/messages.ts';
import { heroCode } from '../../tables/heroes.ts';
import { fight } from '../fight.ts';
import { guildOf, today, type Guild } from '../guilds.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeHero } from '../heroes.ts';
import { everybody } from '../neighbours.ts';
import { priceOf } from '../prices.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { remember, teamOf } from './battle.ts';

const CHALLENGES = 3;
const BOSSES = 20;
/** How often one of the other members fights it. */
const PULSE = 20_000;

/** Who stands on the hill, and who has hit them. */
class Hill {
  readonly day = today();
  killed = 0;
  lives = this.totalLife;
  readonly damage = new Map<number, number>();

  /** Each one is stronger than the one before. */
  get totalLife(): number {
    return 60_000 * (1 + this.killed);
  }

  get info(): wire.BossInfo {
    const { lives, totalLife, killed } = this;
    return {
      day: (this.day % 7) + 1,
      bossId: ((this.day + 3 * killed) % BOSSES) + 1,
      count: killed,
      lives,
      totalLife,
    };
  }

  /** True if that was the end. */
  hit(playerId: number, hurt: number): boolean {
    this.damage.set(playerId, (this.damage.get(playerId) ?? 0) + hurt);
    this.lives -= hurt;
    if (this.lives > 0) return false;
    this.killed++;
    this.lives = this.totalLife;
    return true;
  }
}

const hills = new WeakMap<Guild, Hill>();
const challenges = new WeakMap<Player, { day: number; challengeTimes: number; hasBuyTimes: number }>();
/** Who has looked at the boss, by the connection that they came with last. */
const watchers = new Map<Player, Context>();

function hillOf(guild: Guild | undefined): Hill {
  if (!guild) throw new Refusal(Refused.guild);
  let hill = hills.get(guild);
  if (hill?.day !== today()) hills.set(guild, (hill = new Hill()));
  return hill;
}

function challengesOf(player: Player) {
  let own = challenges.get(player);
  if (own?.day !== today())
    challenges.set(player, (own = { day: today(), challengeTimes: CHALLENGES, hasBuyTimes: 0 }));
  return own;
}

const stateOf = (player: Player): wire.PlayerBossInfo => {
  const { challengeTimes, hasBuyTimes } = challengesOf(player);
  return { challengeTimes, hasBuyTimes, hurt: hillOf(guildOf(player.id)).damage.get(player.id) ?? 0 };
};

function tell(guild: Guild, challenger: gameDef.BaseInfo, hurt: number): void {
  const bossInfo = hillOf(guild).info;
  for (const [{ id }, { push }] of watchers)
    if (guild.members.has(id)) push('guildBoss.PushFinishBattleInfoP', { bossInfo, hurt, challenger });
}

setInterval(() => {
  for (const guild of new Set([...watchers.keys()].map(({ id }) => guildOf(id)))) {
    const others = everybody.filter(({ playerId }) => guild?.members.has(playerId!));
    const member = others[Math.floor(Math.random() * others.length)];
    if (!guild || !member) continue;
    const hurt = 800 + Math.floor(Math.random() * 3000);
    hillOf(guild).hit(member.playerId!, hurt);
    tell(guild, member, hurt);
  }
}, PULSE).unref();

/** Damage of the guild's members, the most first. */
export const bossRanks = (world: World, player: Player): gameDef.CommonRankItem[] =>
  [...hillOf(guildOf(player.id)).damage]
    .sort(([, a], [, b]) => b - a)
    .map(([id, key], index) => ({ rank: index + 1, key, playerBaseInfo: world.cardOf(id)! }));

export const guildBoss: Handlers<'guildBoss'> = {
  GetBossInfo(_body, context) {
    const { player } = context;
    const bossInfo = hillOf(guildOf(player.id)).info;
    watchers.set(player, context);
    return { bossInfo, playerBossInfo: stateOf(player) };
  },
  Challenge(_body, { player, world, push }) {
    const guild = guildOf(player.id)!;
    const hill = hillOf(guild);
    const own = challengesOf(player);
    if (!own.challengeTimes) throw new Refusal(Refused.condition);
    own.challengeTimes--;
    const { bossId = 1, day = 1 } = hill.info;
    const { level = 1, hurtReward, guildReward } = world.tables.t_guild_boss![day]!;
    const card = { playerId: 0, name: '公会首领', level, avatar: 'head_008_1' };
    const boss = makeHero(heroCode(bossId, 5), { level: 10 + level / 10, battlePos: 2 });
    const record = fight(
      { card: player.card, heroes: teamOf(player) },
      { card, heroes: [boss] },
      EBattleType.EBattleTypeServerBoss,
    );
    remember(record);
    const hurt = record.entityResults
      .filter(({ entityId = 0 }) => entityId < 200)
      .reduce((total, { totalHurt = 0 }) => total + totalHurt, 0);
    const rewards = JSON.parse(String(hurtReward));
    const isFirst = !hill.killed;
    if (hill.hit(player.id, hurt)) rewards.push(...JSON.parse(String(guildReward))[isFirst ? 0 : 1]);
    Object.assign(record, { hurt, clientReward: player.earn(rewards) });
    push('battle.SBattleResultP', record);
    push('guildBoss.PushPlayerBossInfoP', { playerBossInfo: stateOf(player) });
    tell(guild, player.card, hurt);
  },
  BuyChallengeTimes({ num = 1 }, { player }) {
    const own = challengesOf(player);
    const clientCost = player.spend(priceOf(MODULE.GuildBoss, own.hasBuyTimes, num));
    own.challengeTimes += num;
    own.hasBuyTimes += num;
    return { playerBossInfo: stateOf(player), clientCost };
  },
};
