/*
 * Takes a guild through numbered stages that fall one after another. An Expedition holds how many
 * are cleared and who did how much damage to each, and expeditionOf creates it on first use with a
 * made-up past for the other members. challenge fights the next stage, adds the damage to the
 * shared total, and advances the guild once that covers the stage's life. Attempts are counted per
 * player in challengesOf. Nothing resets an Expedition here, so progress carries over from day to
 * day.
 */
import { EBattleType } from '../../../src/data/enums/battle.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import type { guildTranscript as wire } from '../../../src/gen/messages.ts';
import { fight, hurtBy } from '../fight.ts';
import { guildOf, type Guild } from '../guilds.ts';
import type { Context, Handlers } from '../handlers.ts';
import { makeHero, rowOf } from '../heroes.ts';
import { priceOf } from '../prices.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { remember, teamOf } from './battle.ts';
import { perDay } from '../life.ts';

const CHALLENGES = 3;

/** How far a guild has come, and who has helped. */
class Expedition {
  killed = 0;
  /** Damage to each stage, by player. */
  readonly damage = new Map<number, Map<number, number>>();

  /**
   * Creates the entry on first access, so merely looking at a stage also stores an empty map for
   * it.
   */
  damageTo(stage: number): Map<number, number> {
    let damage = this.damage.get(stage);
    if (!damage) this.damage.set(stage, (damage = new Map()));
    return damage;
  }
}

const expeditions = new WeakMap<Guild, Expedition>();
const challengesOf = perDay(() => ({ num: CHALLENGES, purchasedNum: 0 }));

const lifeOf = (stage: number): number => 40_000 * stage;
const sum = (damage: ReadonlyMap<number, number>): number => [...damage.values()].reduce((a, b) => a + b, 0);

/** Its other members have already tried their best. */
function expeditionOf(player: Player): Expedition {
  const guild = guildOf(player.id);
  if (!guild) throw new Refusal(Refused.guild);
  let expedition = expeditions.get(guild);
  if (expedition) return expedition;
  expeditions.set(guild, (expedition = new Expedition()));
  // The guild's level is read once, at creation: a guild of level 5 starts with stages 1 to 4
  // cleared and stage 5 under way.
  expedition.killed = guild.level - 1;
  // Up to twelve others get a history. The asking player is left out, so their own damage begins
  // at nothing.
  const others = [...guild.members.keys()].filter(id => id !== player.id).slice(0, 12);
  for (let stage = 1; stage <= guild.level; stage++)
    others.forEach((id, index) => {
      // Cleared stages share out the full life, while on the current one each member gets about 4
      // percent, so it stays open.
      const share = stage < guild.level ? 1 / others.length : 0.04;
      // Earlier members did more: at stage 5, with 200000 life, the first gets 8000 * 1.3 = 10400
      // and the twelfth 8000 * 0.75 = 6000. Twelve together reach 98400, about half.
      const own = Math.round(lifeOf(stage) * share * (1.3 - index / 20));
      expedition.damageTo(stage).set(id, own);
    });
  return expedition;
}

const infoOf = (player: Player): wire.GuildTranscriptInfo => ({
  ...challengesOf(player),
  killedId: expeditionOf(player).killed,
});

function detailOf(world: World, player: Player, stage: number): wire.GuildTranscriptBossInfo {
  const expedition = expeditionOf(player);
  const damage = expedition.damageTo(stage);
  // A cleared stage shows no life left whatever the recorded damage. In a guild of one there is no
  // such record, yet its lower stages still count as cleared.
  const isCleared = stage <= expedition.killed;
  return {
    sectionId: stage,
    killInfo: [...damage]
      .sort(([, a], [, b]) => b - a)
      .map(([id, num]) => ({ baseInfo: world.cardOf(id)!, num })),
    bossLifeInfo: [
      {
        pos: 1,
        code: 1,
        maxLife: lifeOf(stage),
        curLife: isCleared ? 0 : Math.max(0, lifeOf(stage) - sum(damage)),
      },
    ],
  };
}

/** The stage's creeps, as strong as they come at its number. */
const enemiesOf = ({ tables }: World, stage: number) =>
  Array.from({ length: 6 }, (_, index) => tables.t_guild_transcript![stage]![`creep${index + 1}`])
    .filter(Boolean)
    .map((cell, index) => {
      // The cell is a JSON list whose first entry is the creep's id. Empty cells are gone by now,
      // so positions close up: creep1 and creep3 alone stand at 1 and 2.
      const [creep] = JSON.parse(String(cell));
      const { heroId } = tables.t_creep![creep]!;
      return makeHero(Number(rowOf({ code: heroId } as never).code), {
        level: 10 + 4 * stage,
        battlePos: index + 1,
      });
    });

function challenge(stage: number, { player, world, push }: Context): void {
  const expedition = expeditionOf(player);
  const own = challengesOf(player);
  const row = world.tables.t_guild_transcript![stage];
  // Only the stage right after the last cleared one can be fought: with 4 killed, just 5. The
  // refusal comes before the attempt is used up.
  if (!row || stage !== expedition.killed + 1 || !own.num) throw new Refusal(Refused.condition);
  own.num--;
  const card = { playerId: 0, name: `第${stage}关守军`, level: 10 + 4 * stage, avatar: 'head_004_1' };
  const record = fight(
    { card: player.card, heroes: teamOf(player) },
    { card, heroes: enemiesOf(world, stage) },
    EBattleType.EBattleTypeGuildTranscript,
  );
  remember(record);
  const hurt = hurtBy(record);
  const damage = expedition.damageTo(stage);
  // Adds to earlier attempts, the player's own and, through the sum below, those of the whole
  // guild.
  damage.set(player.id, (damage.get(player.id) ?? 0) + hurt);
  const rewards = JSON.parse(String(row.challengeRewards));
  // One step is enough, since the check above made this stage killed + 1. Whoever deals the last
  // blow gets killRewards on top of the challenge rewards.
  if (sum(damage) >= lifeOf(stage)) {
    expedition.killed++;
    rewards.push(...JSON.parse(String(row.killRewards)));
  }
  Object.assign(record, { hurt, clientReward: player.earn(rewards) });
  // After a kill, killed + 1 is already the next stage, so the player sees the new boss. Otherwise
  // it is the same stage with less life.
  push('guildTranscript.GuildTranscriptInfoP', {
    info: infoOf(player),
    bossInfo: detailOf(world, player, expedition.killed + 1),
  });
  push('battle.SBattleResultP', record);
}

export const guildTranscript: Handlers<'guildTranscript'> = {
  GetGuildTranscriptInfo: (_body, { player }) => ({ info: infoOf(player) }),
  GetGuildTranscriptDetailInfo: ({ id = 0 }, { player, world }) => ({
    bossInfo: detailOf(world, player, id),
  }),
  ChallengeGuildTranscript: ({ id = 0 }, context) => challenge(id, context),
  PurchaseChallengeTime({ num = 1 }, { player }) {
    const own = challengesOf(player);
    // The price depends on the purchases before this one, so purchasedNum is raised only after
    // paying.
    const clientCost = player.spend(priceOf(MODULE.GuildTranscript, own.purchasedNum, num));
    own.num += num;
    own.purchasedNum += num;
    return { info: infoOf(player), clientCost };
  },
};
