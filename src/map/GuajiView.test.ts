import { beforeEach, expect, test, vi } from 'vitest';
import '../gen/widgets.ts';
import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { resources } from '../engine/resources.ts';
import { advance, settle } from '../engine/testing.ts';
import { loadGenerated } from '../../tools/generated.ts';
import { serverClock } from '../data/calendar.ts';
import { clock } from '../engine/clock.ts';
import { GuajiMediator } from './GuajiMediator.ts';
import { GuajiPy } from './GuajiPy.ts';

loadGenerated();

const NOW = 10_000;
const { N, SV } = GuajiMediator;
/** Its first visitors are shown a picture. */
const LAYER = 3;
const land = {
  layers: [{ name: 'tiled', data: Array<number>(12).fill(1) }],
  tilesets: [{ firstgid: 1, tiles: [] }],
};
const replies: Record<string, object> = {
  GetLayerInfo: {
    info: { uuid: 'a', position: { x: 1, y: 1, type: 1, layerId: LAYER }, events: [], grids: [] },
  },
  GetMineInfo: { infos: [{ id: 1, uuid: 'm', lastGiveDt: NOW, rewards: [] }] },
  GetQuickBattleInfo: { info: { count: 1 } },
  GetPlayerDemonInfo: { info: { count: 1 } },
  GetDemonList: {
    list: [{ uuid: 'd', baseInfo: { playerId: 8 }, excapeDt: NOW + 90, leftLife: 1, creeps: [] }],
  },
};
let medium: GuajiMediator;

beforeEach(() => {
  startShell();
  vi.restoreAllMocks();
  Object.assign(Config.pack, {
    t_const: {},
    t_risk: { [LAYER]: { type: 0, chapterId: 1, name: '浅滩' } },
    t_risk_layer: { [LAYER]: { tiled: 'land', theme: 1, long: 4, wide: 3, rewards: '[]' } },
    t_risk_layer_theme: { 1: { deep: '[[],[],[],[],["grass"]]', hinder: '[]', bg: 'sky' } },
    t_risk_event: {},
    t_risk_mine: { 1: { type: 3, interval: 60, rewards: '[[1,2,500]]' } },
  });
  Object.assign(GameMVC, {
    loginPy: { isSelf: () => false, loginGameVO: { isCreated: true } },
    playerPy: { playerInfoVO: { level: 9 } },
    guidePy: { serverGuideInfo: {}, setGuideInfo: async () => {} },
    taskPy: { getCurGuideTask: () => undefined },
    fightPy: { isInFight: false },
  });
  vi.spyOn(Utils.Socket, 'send').mockImplementation((_package: string, message: string) =>
    Promise.resolve(replies[message]),
  );
  serverClock.offset = NOW * 1000 - clock.now();
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ allow: true } as never);
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockReturnValue();
  vi.spyOn(resources, 'load').mockImplementation((name, done) => void (name === 'land' && done?.(land)));
  GameMVC.guajiPy = new GuajiPy();
  facade().removeMediator(N);
  facade().registerMediator((medium = GameMVC.guajiMed = new GuajiMediator()));
});

async function open() {
  medium.showSubView(SV.MAIN, { isFromJump: true });
  advance(100);
  await settle();
  return medium.guajiUI!;
}

test('guardians and free hours that are known before the map opens are offered there', async () => {
  notify(CN.LOGIN_FINAL_DONE);
  await settle();
  const view = await open();
  expect([view.gp_demon.visible, view.img_notice.visible]).toEqual([true, true]);
});

test('the pile of gold goes on growing when its mines have not answered once', async () => {
  const send = vi.mocked(Utils.Socket.send);
  await open();
  send.mockClear().mockResolvedValue(undefined);
  for (const seconds of [10, 590]) {
    advance(seconds * 1000);
    await settle();
  }
  expect(send.mock.calls.filter(([, message]) => message === 'GetMineInfo')).toHaveLength(2);
});

test('who has gone elsewhere while a layer loads is taught about it when they come back', async () => {
  const isTaught = () => layers.panelLayer.children.some(({ visible }) => visible);
  const view = await open();
  notify(CN.HIDE_ALL_SUBVIEW);
  advance(3000);
  await settle();
  expect([view.visible, isTaught()]).toEqual([false, false]);
  await open();
  expect([view.visible, isTaught()]).toEqual([true, true]);
});

test('without a server testers walk on a layer of their own, all of which they see', async () => {
  Utils.agentConfig.OffLineTest = true;
  Config.pack.t_risk_layer![4] = Config.pack.t_risk_layer![LAYER]!;
  const { map } = await open();
  advance(1000);
  await settle();
  expect([map.mwArr.length, map.mwArr.includes(0)]).toEqual([12, false]);
});
