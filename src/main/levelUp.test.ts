import { expect, test } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { online } from '../../sample/server/handlers.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { Config } from '../data/Config.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { settle } from '../engine/testing.ts';

test('what a level opens is known as after a new login; the next level asks for none of it again', async () => {
  const game = await playGame(player => {
    player.level = 4;
    Config.pack['t_unlock'] = { ...Config.pack['t_unlock'], [MODULE.Title]: { condition: '[0,5]' } };
  });
  const rise = async (level: number) => {
    game.sent.length = 0;
    game.player.level = level;
    game.push('playerInfo.PlayerInfoP', { playerId: game.player.id, level });
    await settle(1000);
    return game.sent.map(([name]) => name);
  };
  const opened = [
    'title.GetTitleInfo',
    'manor.GetPlayerManorInfo',
    'worldKing.GetInfo',
    'peakWar.GetPeakWarFreedomInfo',
    'teamExpedition.GetTeamExpeditionInfo',
  ];
  expect(await rise(5)).toEqual(expect.arrayContaining(opened));
  expect(GameMVC.titlePy.titleInfo.titleList).toHaveLength(1);
  expect(NoticeManager.isNoticeShow(NT.MANOR_ENTRANCE)).toBe(true);
  const later = await rise(6);
  expect(opened.filter(name => later.includes(name))).toEqual([]);
});

test('what was open before is not announced as new, though a reward comes before the own record', async () => {
  const game = await playGame(
    player => (player.level = 60),
    (body: any) => {
      const rewards = [{ type: 1, code: 2, num: 10 }];
      if (!GameMVC.playerPy.playerInfoVO.playerId && body.playerVip)
        [...online.values()].at(-1)!.push('playerInfo.PushRewardP', { clientReward: { rewards } as never });
      return body;
    },
  );
  // Panels that open by themselves hold the announcement back.
  for (let panel = 0; panel < 6; panel++) {
    await game.clear();
    await settle(1500);
    expect(game.toasts()).not.toContain('英雄召唤');
  }
});
