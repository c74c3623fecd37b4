/*
 * Plays the farm against a sample server that holds back its replies, and expects one collect
 * request per ripe plot, in plot order, although none has been answered yet.
 */
import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { guilds } from '../../../sample/server/guilds.ts';
import { tables } from '../../../sample/tables/index.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { settle, tap } from '../../engine/testing.ts';
import type { GuildFarmLeftTipItem } from './GuildFarmLeftTipItem.ts';

test('a slow line lets the player reap one plot after the other', async () => {
  const { code = 0, ripeTime = 0 } = Object.values(tables.t_topFarm_seed!)[0]!;
  const game = await playGame(player => {
    guilds[0]!.admit(player.id);
    player.earn([[3, code, 2]]);
  });
  const { guildFarmPy } = GameMVC;
  // Plots with a playerId are dropped. Of the others two are enough, as many as there are seeds.
  const free = guildFarmPy.farmInfo.land
    .flatMap(({ pos = 0, playerId }) => (playerId ? [] : pos))
    .slice(0, 2);
  for (const pos of free) await guildFarmPy.Plant(pos, code);
  await settle(ripeTime * 1000);
  const view = await game.open('GuildFarmMediator', 'MAIN');
  await game.clear(view);
  // Emptied so that the comparison at the end sees only what the taps send.
  game.sent.length = 0;
  game.holdReplies();
  for (const cell of view.list_own.shownCells as GuildFarmLeftTipItem[]) tap(cell.btn_work);
  expect(game.sent).toEqual(free.map(pos => ['topFarm.Collect', { pos }]));
});
