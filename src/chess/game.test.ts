import { expect, test } from 'vitest';
import { facade } from '../app/AppFacade.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { viewStack } from '../app/viewStack.ts';
import { Config } from '../data/Config.ts';
import { EWchessRoomStatus } from '../data/enums/chess.ts';
import { clock } from '../engine/clock.ts';
import type { Group } from '../engine/display/Group.ts';
import { settle, texts } from '../engine/testing.ts';
import type { wchess } from '../gen/messages.ts';
import { playGame } from '../../sample/playGame.ts';
import type { CommonRewardPanel } from '../ui/ranks/panels.ts';
import type { ZzqChessResult } from './ZzqChessResult.ts';
import { ZzqMediator } from './ZzqMediator.ts';

const { SV } = ZzqMediator;
const { Handle, Battle, ChickenDinner } = EWchessRoomStatus;
/** Lives from here on are below zero. */
const DEBT = 1001;

test('a game goes on after a lost connection, a result makes room for the next round, and the last battle is seen to its end', async () => {
  const game = await playGame(player => (player.level = 60));
  const { zzqPy, zzqMed, fightPy } = GameMVC;
  const until = async (isThere: () => unknown, what: string) => {
    for (let second = 0; second < 90 && !isThere(); second++) await settle(1000);
    expect(isThere(), what).toBeTruthy();
  };
  MainJumpConfig.jumpTo('ZZQ');
  await settle(1000);
  await zzqPy.StartMatch();
  await until(
    () => zzqPy.curRoomInfo!.status === Handle && zzqMed.chessRootView?.blb_tips.text,
    'the first round',
  );
  const countdown = () => Number(zzqMed.chessRootView!.blb_tips.text.split('\n')[1]);
  await settle(5000);
  const before = countdown();
  await zzqPy.BuyCard(zzqPy.curCards[0]!);
  expect(zzqPy.curHeroList).toHaveLength(1);

  await game.disconnect();
  // The next board may be that of another game.
  expect([zzqMed.chessRootView, zzqPy.curHeroList]).toEqual([undefined, []]);
  MainJumpConfig.jumpTo('ZZQ');
  await settle(2000);
  expect(countdown()).toBeLessThan(before);

  // The end of the battle leads nobody back to the board that has closed.
  await until(() => fightPy.isInFight, 'the first battle');
  await game.disconnect();
  await settle(2000);
  expect([fightPy.isInFight, zzqMed.chessRootView]).toEqual([false, undefined]);
  MainJumpConfig.jumpTo('ZZQ');

  const result = () => zzqMed.getSubView(SV.STATISTICS);
  await until(result, 'the result of a battle');
  expect(zzqPy.curRoomInfo!.status).toBe(Battle);
  // How the battles have ended is told once this one was seen.
  expect(zzqPy.battleDetailBarrageInfo).not.toEqual([]);
  await until(() => !result(), 'the next round');
  await settle(2000);
  expect([fightPy.isInFight, zzqPy.curRoomInfo!.status]).toEqual([false, Handle]);

  const question = () => viewStack.bySkinName('CommonTipsDialogSkin');
  // Friends may have sent something meanwhile.
  PopUpManager.closeAll();
  await settle(600);
  await game.tap('ZzqChessSkin#btn_6');
  expect(question()).toBeDefined();
  await until(() => fightPy.isInFight, 'the next battle');
  expect(question()).toBeUndefined();
  const info = { ...zzqPy.curRoomInfo!, status: ChickenDinner };
  for (let times = 0; times < 2; times++) facade().sendNotification('wchess.WchessRoomInfoP', { info });
  // Won with the last battle: it is still there when the board has gone.
  const trophy = { code: 8, key: 1, isTarget: true };
  facade().sendNotification('wchess.WchessTaskP', { allTask: [trophy] });
  await settle(1000);
  expect([fightPy.isInFight, zzqMed.getSubView(SV.RESULT)]).toEqual([true, undefined]);
  await until(result, 'the result of the last battle');
  zzqMed.hideSubView(SV.STATISTICS);
  await settle(1500);
  expect([fightPy.isInFight, zzqMed.chessRootView]).toEqual([false, undefined]);
  expect(zzqMed.getSubView<ZzqChessResult>(SV.RESULT)!.gp_players.numChildren).toBe(6);
  expect(zzqMed.getSubView(SV.GETACHIEVEMENT)).toBeDefined();
});

test('the season’s reward is promised by the present place, beside the best one ever', async () => {
  const game = await playGame(
    player => (player.level = 60),
    body => ('ranks' in body ? { ...body, selfRank: { rank: 40 } } : body),
  );
  MainJumpConfig.jumpTo('ZZQ');
  await settle(1000);
  GameMVC.zzqPy.curPlayer!.maxRank = 1;
  const { gp_content } = await game.open('RankMediator', 'COMMON', { module: 'ZZQ_RANK', index: 1 });
  const panel = gp_content.childAt(0) as CommonRewardPanel;
  expect(panel.lb_bestRank.text).toBe('1');
  const promised = texts(panel.gp_target);
  expect(promised).not.toEqual([]);
  expect(texts(panel.list_reward.cellAt(0) as Group)).not.toEqual(expect.arrayContaining(promised));
});

test('the level that a reward asks for stands beside all its things', async () => {
  const game = await playGame();
  for (const row of Config.chessAchieveLevelList())
    Object.assign(row, { playerLevel: 100, rewards: JSON.stringify(Array(8).fill([1, 1, 1])) });
  const { gp_reward, lb_needLevel } = await game.open('ZzqMediator', 'ACHIEVEMENT', {
    info: { level: 1, received: [] },
  });
  expect([gp_reward.numChildren, lb_needLevel.text]).toEqual([8, '人物达到100级']);
  expect(gp_reward.x + gp_reward.width).toBeLessThan(lb_needLevel.x);
});

test('who is out and is asked whether to leave can answer in every phase', async () => {
  let isOut = false;
  const out = (player: object) => ({ ...player, life: DEBT });
  const game = await playGame(
    player => (player.level = 60),
    (body: { info?: wchess.SWchessRoom }) =>
      isOut && body.info?.players ? { info: { ...body.info, players: body.info.players.map(out) } } : body,
  );
  const { zzqPy, zzqMed } = GameMVC;
  const until = async (phase: number) => {
    for (let second = 0; second < 90 && zzqPy.curRoomInfo!.status !== phase; second++) await settle(1000);
    expect(zzqPy.curRoomInfo!.status).toBe(phase);
  };
  MainJumpConfig.jumpTo('ZZQ');
  await settle(1000);
  await zzqPy.StartMatch();
  await until(Handle);
  isOut = true;
  await until(Battle);
  await until(Handle);
  await settle(1000);
  await game.clear(zzqMed.chessRootView);
  await game.tap('ZzqChessSkin#btn_fanhui');
  const question = viewStack.bySkinName('CommonTipsDialogSkin');
  expect(question).toBeDefined();
  await until(Battle);
  expect(viewStack.bySkinName('CommonTipsDialogSkin')).toBe(question);
});

test('whoever comes back from another app when the battle is over finds the board, not the last result', async () => {
  await playGame(player => (player.level = 60));
  const { zzqPy, zzqMed, fightPy } = GameMVC;
  const waitFor = async (isThere: () => boolean) => {
    for (let second = 0; second < 90 && !isThere(); second++) await settle(1000);
    expect(isThere()).toBe(true);
  };
  MainJumpConfig.jumpTo('ZZQ');
  await settle(1000);
  await zzqPy.StartMatch();
  await waitFor(() => fightPy.isInFight);
  clock.sleep(zzqPy.CONFIG.BATTLE_TM * 1000);
  await waitFor(() => !fightPy.isInFight || Boolean(zzqMed.getSubView(SV.STATISTICS)));
  expect([zzqPy.isPreparing, fightPy.isInFight]).toEqual([true, false]);
});
