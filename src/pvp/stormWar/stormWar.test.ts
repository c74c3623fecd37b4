import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { settle, texts } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { StormWarMediator } from './StormWarMediator.ts';
import { winReward } from './StormWarDialog.ts';
import { StormWarProxy } from './StormWarProxy.ts';
import { hasWon } from './StormWarRecordPanel.ts';
import type { StormWarView } from './StormWarView.ts';

loadGenerated();

const ME = 1;
const layer = (layerCode: number, ...ids: number[]) => ({
  layerCode,
  creeps: [],
  players: ids.map(playerId => ({ playerId })),
});

let store: StormWarProxy;

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  vi.spyOn(Utils.UnlockMgr, 'getOpenInfo').mockReturnValue({ isOpen: true, allow: true } as never);
  GameMVC.loginPy = { isSelf: (id: number) => id === ME } as never;
  GameMVC.fightPy = { queueExceExitCB() {} } as never;
  Object.assign(Config.pack, {
    t_storm_war_rewards: { 1: { code: 1, score: 20 } },
    t_storm_war_layer: { 2: { winScore: '[[1,22,10],[1,2,5]]' } },
    t_storm_war_double_hit: {
      1: { num: 1, battleScore: '[]' },
      2: { num: 2, battleScore: '[[1,22,3]]' },
      3: { num: 3, battleScore: '[[1,22,7]]' },
    },
  });
  store = GameMVC.stormWarPy = new StormWarProxy();
});

test('while a battle is played the old layer stays, but the player’s own score doesn’t', () => {
  store.update({ layer: layer(1, ME, 2) });
  store.update({ layer: layer(2, ME, 3), selfPlayer: { score: 40 } as never });
  expect([store.layer.layerCode, store.selfPlayer.score]).toEqual([1, 40]);
});

test('the layer is taken anew when the battle is over, and asked for without an answer it is left', async () => {
  const send = vi.spyOn(Utils.Socket, 'send').mockResolvedValue({ layer: layer(2, ME, 3) });
  const heard = vi.spyOn(facade(), 'sendNotification');
  store.update({ layer: layer(1, ME, 2) });
  await store.GetStormWarInfo();
  expect(store.players.map(({ playerId }) => playerId)).toEqual([ME, 3]);
  send.mockResolvedValue(undefined);
  await store.GetStormWarInfo();
  expect(heard.mock.lastCall?.[0]).toBe(CN.STORM_WAR_FORCE_EXIT);
});

test('whoever isn’t on their own layer goes home', async () => {
  vi.spyOn(Utils.Socket, 'send').mockResolvedValue({ layer: layer(2, 3) });
  const jump = vi.spyOn(MainJumpConfig, 'jumpTo').mockReturnValue(true);
  await store.GetStormWarInfo();
  expect([jump.mock.lastCall, store.layer.layerCode]).toEqual([['CITY'], 2]);
});

test('of a crowd fifty are shown, and the champion; who was shown stays', () => {
  const crowd = Array.from({ length: 80 }, (_, index) => index + 1);
  store.updateWar({ champion: { playerId: 77 } });
  store.update({ layer: layer(1, ...crowd) });
  expect([store.players.length, store.players.at(-1)!.playerId]).toEqual([51, 77]);
  store.update({ layer: layer(1, 90, ...crowd.slice(1)) });
  const ids = store.players.map(({ playerId }) => playerId);
  expect([ids[0], ids.includes(90), ids.length]).toEqual([2, false, 50]);
});

test('an achievement calls until it is taken', () => {
  store.updateSelfLayer({ score: 19 } as never);
  expect(store.checkAchieveNotice()).toBe(false);
  store.updateSelfLayer({ score: 20 } as never);
  expect(store.checkAchieveNotice()).toBe(true);
  store.updateSelfLayer({ score: 20, targeted: [{ rewardId: 1 }] } as never);
  expect(store.checkAchieveNotice()).toBe(false);
});

test.each([
  [0, 10],
  [1, 13],
  [2, 17],
  [9, 17],
])('after %i wins in a row the next one brings %i', (doubleHit, score) => {
  store.updateSelfLayer({ layerCode: 2, doubleHit } as never);
  expect(winReward()).toEqual([[1, 22, score]]);
});

test.each([
  [ME, 1, true],
  [ME, 2, false],
  [5, 2, true],
  [5, 1, false],
])('a battle that %i began with result %i was won: %s', (challengerId, result, isWon) => {
  expect(hasWon({ challengerId, result })).toBe(isWon);
});

test('a result that is closed before it is drawn ends the battle', () => {
  facade().registerMediator(new StormWarMediator());
  const doneCB = vi.fn();
  const info = { clientReward: { rewards: [] }, battleResultEach: [] };
  facade().showSubView('StormWarMediator', 'RESULT', { info, doneCB });
  facade().retrieveMediator<StormWarMediator>('StormWarMediator')!.hideAllSubView(true);
  expect(doneCB).toHaveBeenCalledOnce();
});

async function playWar() {
  vi.restoreAllMocks();
  const game = await playGame(player => (player.level = 60));
  game.world.tables.t_entrance_time![MODULE.StormWar]!.timeConfig = '[[[0,0],[24,0],[]]]';
  return game;
}

test('a ranking that comes before the screen is complete is shown with it', async () => {
  await playWar();
  facade().showSubView('StormWarMediator', 'MAIN');
  // The answer is there before the next frame.
  await settle(0);
  await settle(100);
  const view = facade().retrieveMediator<StormWarMediator>('StormWarMediator')!.getSubView<StormWarView>(1)!;
  expect(texts(view.gp_right_top)).not.toContain('暂无排名');
});

test('a war that begins at midnight is shown to who stands in the old one', async () => {
  const game = await playWar();
  const view = await game.open('StormWarMediator', 'MAIN');
  GameMVC.stormWarPy.updateSelfLayer({ ...GameMVC.stormWarPy.selfPlayer, doubleHit: 5 });
  expect(view.gp_win.visible).toBe(true);
  await game.passMidnight();
  expect(view.gp_win.visible).toBe(false);
});
