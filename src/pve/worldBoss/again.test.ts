import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { online } from '../../../sample/server/handlers.ts';
import { makeMatchless } from '../../../sample/server/heroes.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { serverTime, wallClock } from '../../data/calendar.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { clock } from '../../engine/clock.ts';
import { settle, texts } from '../../engine/testing.ts';

test('whoever fights by themselves goes from one battle into the next, until they stop it', async () => {
  const game = await playGame(makeMatchless);
  Utils.UnlockMgr.forceChangeUnlockInfo(MODULE.ServerBoss, true);
  MainJumpConfig.jumpTo(MODULE.ServerBoss);
  await settle(2000);
  await game.tap('WorldBossMainSkin#cb_autoFight');
  await game.winBattle();
  await game.winBattle();
  await settle(1000);
  await game.tap('WorldBossMainSkin#cb_autoFight');
  await settle(30_000);
  expect(GameMVC.fightPy.isInFight).toBe(false);
  expect(GameMVC.worldBossPy.playerInfo!.cTimes).toBe(3);
});

test('a refused battle is not asked for again and again', async () => {
  const game = await playGame();
  Utils.UnlockMgr.forceChangeUnlockInfo(MODULE.ServerBoss, true);
  MainJumpConfig.jumpTo(MODULE.ServerBoss);
  await settle(2000);
  game.refuse(name => name === 'serverBoss.Challenge');
  await game.tap('WorldBossMainSkin#cb_autoFight');
  await settle(30_000);
  expect(game.sent.filter(([name]) => name === 'serverBoss.Challenge')).toHaveLength(1);
});

test('whoever has used up the challenges is called when one comes back', async () => {
  const { player } = await playGame();
  const isCalled = () => NoticeManager.isNoticeShow(NT.WORLD_BOSS);
  const info = { cTimes: 0, reTimesDt: serverTime() + 5 };
  online.get(player.id)!.push('serverBoss.PushPlayerBossInfoP', { info });
  await settle();
  expect(isCalled()).toBe(false);
  await settle(21_000);
  expect(isCalled()).toBe(true);
});

test('whoever reaches the level for the boss is called without a new login', async () => {
  const { player } = await playGame(newcomer => (newcomer.level = 4));
  const isCalled = () => NoticeManager.isNoticeShow(NT.WORLD_BOSS);
  expect(isCalled()).toBe(false);
  online.get(player.id)!.push('playerInfo.PlayerInfoP', { playerId: player.id, level: 5 });
  await settle(16_000);
  expect(isCalled()).toBe(true);
});

test('nobody pays for a boss who goes while they are asked', async () => {
  const game = await playGame();
  Utils.UnlockMgr.forceChangeUnlockInfo(MODULE.ServerBoss, true);
  MainJumpConfig.jumpTo(MODULE.ServerBoss);
  await settle(2000);
  await game.tap('WorldBossMainSkin#btn_add');
  clock.sleep((GameMVC.worldBossPy.getOpenInfo().endTimeDt - wallClock()) * 1000);
  await settle(1000);
  game.sent.length = 0;
  await game.tap('CommonBuyTimesPanelSkin#btn_confirm');
  expect(game.toasts()).toContain('世界boss未开启');
  expect(game.sent.map(([name]) => name)).not.toContain('serverBoss.BuyChanllengeTimes');
});

test('who has hurt the boss too little for a place still reads how much', async () => {
  await playGame(undefined, body => ('ranks' in body ? { ...body, selfRank: { rank: 0, key: 5000 } } : body));
  Utils.UnlockMgr.forceChangeUnlockInfo(MODULE.ServerBoss, true);
  MainJumpConfig.jumpTo(MODULE.ServerBoss);
  await settle(2000);
  expect(texts()).toContain('我的排名:未上榜  伤害:5000');
});
