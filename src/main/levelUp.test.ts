import { expect, test } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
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
