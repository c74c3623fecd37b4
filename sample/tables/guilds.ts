import { byCell, range, type Tables } from './table.ts';

export const guildConstants = {
  CreateGuildCosts: [[1, 1, 500]],
  GuildInviteCD: 600,
  ModiyGuildNameCosts: [[[3, 30_000_008, 1]], [[1, 1, 300]]],
};

export const guildTables: Tables = {
  t_guild_level_upgrade: byCell(
    'level',
    range(1, 15, level => ({ level, mLimit: 15 + 3 * level, exp: 100 * level * (level + 1) })),
  ),
};
