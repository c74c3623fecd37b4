/*
 * Teaches guild skills to a player, profession by profession, and refunds them on reset. lessonsOf
 * checks guild membership and holds the levels, which belong to the player and not to the guild,
 * so they outlast a change of guild. Each level is one table row found through rowOf, and
 * learning, checking and refunding all depend on that key.
 */
import type { gameDef } from '../../../src/gen/messages.ts';
import { guildOf } from '../guilds.ts';
import type { Handlers } from '../handlers.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';

const PROFESSIONS = [1, 2, 3, 5];

class Lessons {
  /** Levels by type, of each profession. */
  readonly learned = new Map(PROFESSIONS.map(profession => [profession, {} as Record<number, number>]));
  resets = 0;
}

const all = new WeakMap<Player, Lessons>();

function lessonsOf(player: Player): Lessons {
  if (!guildOf(player.id)) throw new Refusal(Refused.guild);
  let lessons = all.get(player);
  if (!lessons) all.set(player, (lessons = new Lessons()));
  return lessons;
}

const infoOf = ({ learned, resets }: Lessons): gameDef.GuildSkill => ({
  skillList: [...learned].map(([professionType, levels]) => ({
    professionType,
    skill: JSON.stringify(levels),
  })),
  resetNum: resets,
});

/**
 * The key packs three numbers: profession 2, type 3, level 15 gives 203015. A level must stay
 * below 1000 to keep clear of the next type.
 */
const rowOf = ({ tables }: World, profession: number, type: number, level: number) =>
  tables.t_guild_skill![profession * 100_000 + type * 1000 + level];

export const guildSkill: Handlers<'guildSkill'> = {
  GetGuildSkillInfo: (_body, { player }) => ({ info: infoOf(lessonsOf(player)) }),
  LearnGuildSkill({ professionType = 0, type = 0 }, { player, world }) {
    const lessons = lessonsOf(player);
    const levels = lessons.learned.get(professionType);
    // Missing for an unknown profession or type and also past the highest level, so one check
    // refuses all three.
    const row = levels && rowOf(world, professionType, type, (levels[type] ?? 0) + 1);
    if (!row) throw new Refusal(Refused.parameter);
    const [needed] = JSON.parse(String(row.condition));
    // The condition's first entry is a type and the level it must have reached within the same
    // profession. An empty list means no condition.
    if (needed && (levels[needed[0]] ?? 0) < needed[1]) throw new Refusal(Refused.condition);
    const clientCost = player.spend(JSON.parse(String(row.costs)));
    levels[type] = row.level!;
    return { info: infoOf(lessons), clientCost };
  },
  ResetGuildSkill({ professionType = 0 }, { player, world }) {
    const lessons = lessonsOf(player);
    const levels = lessons.learned.get(professionType);
    if (!levels) throw new Refusal(Refused.parameter);
    const prices = Object.values(world.tables.t_guild_skill_reset!);
    // Resets are counted across all professions together, and past the last row the price stays
    // the same.
    const price = prices[Math.min(lessons.resets, prices.length - 1)]!;
    const clientCost = player.spend(JSON.parse(String(price.costs || '[]')));
    // Gathers the costs of every level ever learned: a skill at level 3 returns rows 1, 2 and 3.
    const paid = Object.entries(levels).flatMap(([type, level]) =>
      Array.from({ length: level }, (_, index) =>
        JSON.parse(String(rowOf(world, professionType, Number(type), index + 1)!.costs)),
      ).flat(),
    );
    lessons.learned.set(professionType, {});
    lessons.resets++;
    return { info: infoOf(lessons), clientCost, clientReward: player.earn(paid) };
  },
};
