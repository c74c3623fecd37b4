import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { PlayerInfoVO } from '../../data/vo/player.ts';
import { advance, settle } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { serverClock } from '../../data/calendar.ts';
import { clock } from '../../engine/clock.ts';
import { WorldBossMediator } from './WorldBossMediator.ts';
import { WorldBossProcessor, WorldBossPy } from './WorldBossPy.ts';

loadGenerated();

let worldBossPy: WorldBossPy;
let isOpen = true;

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  isOpen = true;
  vi.spyOn(Utils.UnlockMgr, 'getOpenInfo').mockImplementation(
    () => ({ isOpen, allow: true, openTimeDt: 0, endTimeDt: 0 }) as never,
  );
  Config.pack['t_server_boss_reward'] = {
    1: { id: 1, type: 2, key: '[3]', rewards: '[]' },
    2: { id: 2, type: 2, key: '[5]', rewards: '[]' },
    3: { id: 3, type: 1, key: '[1]', rewards: '[]' },
  };
  WorldBossProcessor.registerAll();
  worldBossPy = GameMVC.worldBossPy = new WorldBossPy();
});

test('rewards for challenges wait until they are taken, while the boss can be fought', () => {
  const waits = (info: object) => {
    worldBossPy.updatePlayerInfo(info);
    return worldBossPy.checkNotice();
  };
  expect(waits({ challengeTimes: 2, timesReward: '[]' })).toBe(false);
  expect(waits({ challengeTimes: 3, timesReward: '' })).toBe(true);
  expect(waits({ challengeTimes: 4, timesReward: '[1]' })).toBe(false);
  expect(waits({ challengeTimes: 5, timesReward: '[1]' })).toBe(true);
  isOpen = false;
  expect(worldBossPy.checkNotice()).toBe(false);
});

test('a boss that falls during the own battle is shown falling afterwards', async () => {
  const afterwards = vi.fn();
  GameMVC.fightPy = { addDelayCBAfterFightExit: afterwards } as never;
  facade().sendNotification('serverBoss.PushBossInfoP', { bossInfo: { configId: 1, lives: 50 } });
  expect(worldBossPy.bossInfo).toBeUndefined();
  vi.spyOn(Utils.Socket, 'send').mockResolvedValue({
    bossInfo: { configId: 1, lives: 50 },
    playerBossInfo: { cTimes: 2 },
  });
  await worldBossPy.GetServerBossInfo();
  expect(worldBossPy.bossInfo).toMatchObject({ lives: 50, isDeadAndReBoth: false });
  facade().sendNotification('serverBoss.PushFinishBattleInfoP', {
    bossInfo: { configId: 1, lives: 900 },
    playerBossInfo: { cTimes: 1 },
  });
  expect(worldBossPy.bossInfo!.isDeadAndReBoth).toBe(true);
  expect(worldBossPy.playerInfo!.cTimes).toBe(1);
  expect(afterwards.mock.calls.map(([, name]) => name)).toEqual(['WORLD_BOSS']);
});

/** Opens the screen when only the player's record is known; gives what it asks for. */
async function visit(info: object, GetCoordinateInfo: () => Promise<void>): Promise<string[]> {
  const send = vi.spyOn(Utils.Socket, 'send').mockResolvedValue(undefined);
  GameMVC.fightPy = { isInFight: false } as never;
  GameMVC.loginPy = { loginGameVO: {} } as never;
  GameMVC.playerPy = { playerInfoVO: new PlayerInfoVO() } as never;
  GameMVC.mainPy = { GetCoordinateInfo } as never;
  GameMVC.rankPy = { GetRankList: async () => {} } as never;
  facade().registerMediator(new WorldBossMediator());
  facade().sendNotification('serverBoss.PushPlayerBossInfoP', { info });
  facade().showSubView(WorldBossMediator.N, 'MAIN');
  for (let second = 0; second < 3; second++) {
    advance(1000);
    await settle(0);
  }
  facade().hideSubView(WorldBossMediator.N, 'MAIN');
  return send.mock.calls.map(([, message]) => message);
}

test('the screen asks for the boss when only the player is known', async () => {
  expect(await visit({ cTimes: 3 }, async () => {})).toEqual(['GetServerBossInfo']);
});

test('a challenge that has come back is asked for once', async () => {
  const never = () => new Promise<void>(() => {});
  serverClock.offset = 100_000 - clock.now();
  expect(await visit({ reTimesDt: 110 }, never)).toEqual([]);
  expect(await visit({ reTimesDt: 99 }, never)).toEqual(['GetServerBossInfo']);
});

test('no dot stays when the window has closed', () => {
  facade().registerMediator(new WorldBossMediator());
  worldBossPy.updatePlayerInfo({ cTimes: 3 });
  expect(NoticeManager.isNoticeShow(NT.WORLD_BOSS)).toBe(true);
  isOpen = false;
  notify(CN.GAME_HEARTBEAT);
  expect(NoticeManager.isNoticeShow(NT.WORLD_BOSS)).toBe(false);
});
