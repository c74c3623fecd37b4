import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { guilds } from '../../../sample/server/guilds.ts';
import { Config } from '../../data/Config.ts';

test.each([0, 70])('a guild at its highest level has a full bar, also with %i points', async exp => {
  const guild = guilds[0]!;
  const game = await playGame(player => {
    guild.admit(player.id);
    guild.exp = exp;
  });
  Config.pack.t_guild_level_upgrade = { [guild.level]: { mLimit: 60, exp: 0 } };
  const { pb_exp } = (await game.open('GuildMediator', 'MAIN_MAP')).gp_head;
  expect([pb_exp.value / pb_exp.maximum, pb_exp.labelDisplay!.text]).toEqual([1, '已满级']);
});
