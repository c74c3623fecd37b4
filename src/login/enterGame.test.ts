import { expect, test } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { guilds } from '../../sample/server/guilds.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { settle, texts } from '../engine/testing.ts';

const ASK = 'guild.GetPlayerGuild';

test.each([
  ['a refusal is asked again', 1, true],
  ['without an answer nobody plays as if they had no guild', 2, false],
])('at the login %s', async (_name, refusals, isIn) => {
  const game = await playGame(player => guilds[0]!.admit(player.id));
  GameMVC.playerPy.playerGuildVO.guildId = 0;
  let left = refusals;
  game.refuse(name => name === ASK && left-- > 0);
  game.sent.length = 0;
  await game.disconnect();
  await settle(1000);
  const names = game.sent.map(([name]) => name);
  expect(names.filter(name => name === ASK)).toHaveLength(2);
  expect([GameMVC.guildPy.isInGuild(), names.includes('friend.GetFriendList')]).toEqual([isIn, isIn]);
  const shown = texts(layers.panelLayer.parent!);
  expect(shown.includes('游戏数据加载失败，是否重新登录？')).toBe(!isIn);
});
