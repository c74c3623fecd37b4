import { expect, test, vi } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { guilds } from '../../sample/server/guilds.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { TIMEOUT } from '../app/oneAtATime.ts';
import { Utils } from '../app/Utils.ts';
import { clock } from '../engine/clock.ts';
import type { Group } from '../engine/display/Group.ts';
import { stage } from '../engine/display/Stage.ts';
import { settle, tap, texts } from '../engine/testing.ts';
import { pageParams } from '../net/pageParams.ts';
import type { CommonTipsDialog } from '../ui/dialogs/TipsDialog.ts';

const ASK = 'guild.GetPlayerGuild';
const QUESTION = '游戏数据加载失败，是否重新登录？';

test('whom web API and page call by a number gets in, also by a link with a full stop behind it', async () => {
  const game = await playGame();
  const { loginPy } = GameMVC;
  loginPy.userVO.uuid = '';
  vi.spyOn(Utils.Http, 'toGet').mockResolvedValueOnce({ success: 0, t_token: 8, game_uin: 7 });
  Object.assign(pageParams(), { recommendId: '10002。', recommendPlatform: 37 });
  await loginPy.goHttpLogin();
  loginPy.serverSelect = { area: 1, s_id: 1 } as never;
  void loginPy.goLoginLogin();
  const body = { username: '7', token: '8', recommendId: 10_002, recommendPlatform: '37' };
  expect(game.sent).toContainEqual(['login.Login', expect.objectContaining(body)]);
});

test.each([
  ['17', true],
  ['', false],
  [null, false],
])('after a long day an account of the age %j is sent to bed: %j', async (age, isMinor) => {
  await playGame();
  Utils.agentConfig.isChecking = { SWITCH_CERTIFICATE: true };
  vi.spyOn(Utils.Http, 'toGet').mockResolvedValueOnce({ success: 0, loginTime: 10_800, age });
  await GameMVC.loginPy.goHttpLogin();
  expect(GameMVC.loginPy.userVO.checkAddictive()).toBe(isMinor);
});

test('at the login a guild that was refused is asked for again', async () => {
  const game = await playGame(player => guilds[0]!.admit(player.id));
  GameMVC.playerPy.playerGuildVO.guildId = 0;
  let left = 1;
  game.refuse(name => name === ASK && left-- > 0);
  game.sent.length = 0;
  await game.disconnect();
  await settle(1000);
  const names = game.sent.map(([name]) => name);
  expect(names.filter(name => name === ASK)).toHaveLength(2);
  expect([GameMVC.guildPy.isInGuild(), names.includes('friend.GetFriendList')]).toEqual([true, true]);
  expect(texts()).not.toContain(QUESTION);
});

test.each([
  ['drop', 'loginGame.LoginGame'],
  ['drop', 'loginGame.GetGuideInfo'],
  ['refuse', 'loginGame.GetGuideInfo'],
  ['drop', 'playerInfo.GetPlayerInfo'],
  ['refuse', 'playerInfo.GetPlayerInfo'],
  ['drop', ASK],
  ['refuse', ASK],
] as const)('a server that would %s %s leaves a way out, also behind the door', async (how, request) => {
  const game = await playGame();
  const restart = vi.spyOn(Utils.SDKMgr, 'restart').mockImplementation(() => {});
  GameRootLayer.gameLayer.switchMenLoading(true);
  game[how](name => name === request);
  game.sent.length = 0;
  await game.disconnect();
  for (let tries = 0; tries < 2 && !texts().includes(QUESTION); tries++) {
    clock.sleep(TIMEOUT);
    await settle();
  }
  expect(texts()).toContain(QUESTION);
  expect(game.sent.map(([name]) => name)).not.toContain('friend.GetFriendList');
  const { children } = stage.children.at(-1) as Group;
  tap((children.at(-1) as CommonTipsDialog).btn_cancle);
  expect(restart).toHaveBeenCalled();
});
