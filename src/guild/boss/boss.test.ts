import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { serverClock } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { clock } from '../../engine/clock.ts';
import { resources } from '../../engine/resources.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { PlayerNpc } from '../../map/engine/PlayerNpc.ts';
import { Terrain } from '../../map/engine/terrain.ts';
import { GuildBossMediator } from './GuildBossMediator.ts';
import { GuildBossPy } from './GuildBossPy.ts';
import { GuildBossMainView } from './GuildBossMainView.ts';

loadGenerated();

const boss = (lives: number) => ({ day: 1, bossId: 3, lives, totalLife: 100 });
const land = {
  layers: [{ name: 'tiled', data: Array.from({ length: 16 }, () => 1) }],
  tilesets: [{ firstgid: 1, tiles: [] }],
};

let challengeTimes: number;
let asked: string[];
let store: GuildBossPy;

/** The clock shows this time of the server's day. */
const setClock = (hour: number, minute: number) => {
  serverClock.offset = Date.UTC(2020, 0, 10, hour - 8, minute) - clock.now();
};

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  setClock(12, 0);
  const constants = {
    GuildBossStartDt: '[9,5]',
    GuildBossEndDt: '[21,30]',
    GuildBossUnlockServerOpenDt: '2',
    GuildBossUnlockLevel: '3',
  };
  Object.assign(Config.pack, {
    t_const: Object.fromEntries(
      Object.entries(constants).map(([name, constValue]) => [name, { constValue }]),
    ),
    t_guild_boss: {
      1: { day: 1, tiled: 'land', theme: 1, w: 4, h: 4, initLocation: '[3,3]', bossLocation: '[1,1]' },
    },
    t_risk_layer_theme: { 1: { deep: '[[],[],[],[],["grass"]]', hinder: '[]', bg: 'sky' } },
    t_creep: { 3: { heroId: 30 } },
    t_hero: { 30: { code: 30, name: '', model: '' } },
    t_risk_event: {},
    t_fashion: {},
    t_unlock: {},
  });
  vi.spyOn(Utils.DragonBoneTools, 'create').mockImplementation(() => {});
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(resources, 'load').mockImplementation((name, done) => void (name === 'land' && done?.(land)));
  [asked, challengeTimes] = [[], 2];
  vi.spyOn(Utils.Socket, 'send').mockImplementation(async (_package: string, message: string) => {
    asked.push(message);
    return message === 'GetBossInfo' ? { bossInfo: boss(80), playerBossInfo: { challengeTimes } } : undefined;
  });
  GameMVC.playerPy = { playerInfoVO: { playerVip: { vipLevel: 0 } } } as never;
  GameMVC.loginPy = {
    loginGameVO: { serverOpenDt: Date.UTC(2020, 0, 8) / 1000 },
    isSelf: () => false,
  } as never;
  GameMVC.guildPy = { guildDetail: { level: 3 }, isInGuild: () => true } as never;
  GameMVC.fightPy = { isInFight: false } as never;
  GameMVC.mainPy = {
    GetCoordinateInfo: async () => {},
    getMyCoordinateInfo: () => {},
    getOtherCoordinateInfo: () => {},
    SyncCoordinateInfo: async () => {},
  } as never;
  store = GameMVC.guildBossPy = new GuildBossPy();
  facade().removeMediator(GuildBossMediator.N);
  facade().registerMediator(new GuildBossMediator());
});

test.each([
  [9, 4, false],
  [9, 5, true],
  [21, 29, true],
  [21, 30, false],
])('at %i:%i the boss can be fought: %s', (hour, minute, isOpen) => {
  setClock(hour, minute);
  expect(store.getOpenInfo().isOpen).toBe(isOpen);
});

test('young guilds and young servers have no boss', () => {
  GameMVC.guildPy.guildDetail!.level = 2;
  expect(store.getOpenInfo().isOpen).toBe(false);
  GameMVC.guildPy.guildDetail!.level = 3;
  GameMVC.loginPy.loginGameVO.serverOpenDt = Date.UTC(2020, 0, 9) / 1000;
  expect(store.getOpenInfo().isOpen).toBe(false);
});

const open = async (): Promise<GuildBossMainView> => {
  const screen = layers.mainLayer.add(new GuildBossMainView());
  await settle(3000);
  return screen;
};

test('the player walks up to the boss and fights it, as long as there are challenges', async () => {
  const screen = await open();
  const challenge = vi.spyOn(store, 'Challenge').mockReturnValue();
  const buy = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  tap(screen.btn_challenge);
  advance(3000);
  expect([challenge.mock.calls.length, buy.mock.calls.length]).toEqual([1, 0]);
  store.updatePlayer({ challengeTimes: 0 });
  tap(screen.btn_challenge);
  expect([challenge.mock.calls.length, buy.mock.lastCall?.[1]]).toEqual([1, 'BUY_TIMES']);
});

test('the challenges are those of today, also when the server told of yesterday’s', async () => {
  challengeTimes = 0;
  await store.GetBossInfo();
  challengeTimes = 3;
  const screen = await open();
  expect(screen.blb_count.text).toBe('3');
});

test('who is there when the boss comes has the challenges of the new day', async () => {
  challengeTimes = 0;
  await store.GetBossInfo();
  challengeTimes = 3;
  for (const hour of [8, 10]) {
    setClock(hour, 0);
    notify(CN.GAME_HEARTBEAT);
    await settle();
  }
  expect(store.playerInfo!.challengeTimes).toBe(3);
});

test('others stand where they are, and go on when they move', async () => {
  const place = { x: 2, y: 3, playerBaseInfo: { playerId: 5 } };
  Object.assign(GameMVC.mainPy, { getOtherCoordinateInfo: () => [place] });
  const put = vi.spyOn(PlayerNpc.prototype, 'setTilePos');
  facade().showSubView(GuildBossMediator.N, 'MAIN');
  await settle(3000);
  expect(put.mock.lastCall).toMatchObject([{ x: 2, y: 3 }]);
  Object.assign(place, { x: 0, y: 1 });
  notify(CN.MAIN_COORDINATEINFO_UPDATE, { type: MODULE.GuildBoss });
  expect(put.mock.lastCall).toMatchObject([{ x: 0, y: 1 }]);
});

test('who has never moved stands somewhere on the land, not in its corner, and stays there', async () => {
  const place = { x: 0, y: 0, playerBaseInfo: { playerId: 5 } };
  Object.assign(GameMVC.mainPy, { getOtherCoordinateInfo: () => [place] });
  vi.spyOn(Terrain.prototype, 'getRandomValidPoint').mockReturnValueOnce({ x: 1, y: 2 });
  const put = vi.spyOn(PlayerNpc.prototype, 'setTilePos');
  facade().showSubView(GuildBossMediator.N, 'MAIN');
  await settle(3000);
  notify(CN.MAIN_COORDINATEINFO_UPDATE, { type: MODULE.GuildBoss });
  expect(put.mock.lastCall).toMatchObject([{ x: 1, y: 2 }]);
});

test('the boss falls once before the next one is shown', async () => {
  const screen = await open();
  const play = vi.mocked(Utils.DragonBoneTools.playOnce);
  play.mockClear();
  store.updateBoss(boss(20));
  screen.updateView();
  advance(3000);
  expect(play).not.toHaveBeenCalled();
  store.updateBoss(boss(100));
  screen.updateView();
  screen.updateView();
  await settle(5000);
  screen.updateView();
  expect([play.mock.calls.length, screen.gp_dark.visible]).toEqual([1, false]);
});

test('without an answer nothing is asked again and again', async () => {
  vi.mocked(Utils.Socket.send).mockImplementation(async (_package: string, message: string) => {
    asked.push(message);
    return undefined;
  });
  const screen = await open();
  screen.updateView();
  await settle(3000);
  expect(asked).toEqual(['GetBossInfo']);
});
