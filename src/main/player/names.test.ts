import { expect, test, vi } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { clock } from '../../engine/clock.ts';
import { settle } from '../../engine/testing.ts';

test('a name that the platform reads slowly is paid for once, however often it is confirmed', async () => {
  const game = await playGame();
  Utils.agentConfig.isChecking = { CheckTextVaildRename: true };
  vi.spyOn(Utils.SDKMgr, 'cmd').mockImplementation((_command, answer?: (allowed: never) => void) => {
    clock.setTimeout(() => answer?.({ vaild: true } as never), 500);
  });
  await game.open('PlayerMediator', 'ROLE_NAME');
  await game.tap('ModifyRoleNameSkin#btn_confirm');
  await settle(300);
  await game.tap('ModifyRoleNameSkin#btn_confirm');
  await settle(1000);
  expect(game.sent.filter(([name]) => name === 'playerInfo.ChangeName')).toHaveLength(1);
});

test('a name is made of the words in the tables, be they alone or in rows', async () => {
  await playGame();
  Config.pack['t_perfix_name_list'] = ['勇敢'] as never;
  Config.pack['t_next_name_list'] = [{ id: 1, name: '旅人' }] as never;
  expect(GameMVC.playerPy.getRandomName()).toBe('勇敢的旅人');
});
