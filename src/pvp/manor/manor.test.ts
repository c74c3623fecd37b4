import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { ManorPlayerCoordinateChangeType as Change } from '../../data/enums/pvp.ts';
import { resources } from '../../engine/resources.ts';
import { MovieClipTools } from '../../app/effects.ts';
import { advance, settle } from '../../engine/testing.ts';
import type { manor as wire } from '../../gen/messages.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { serverClock } from '../../data/calendar.ts';
import { clock } from '../../engine/clock.ts';
import { ManorMediator } from './ManorMediator.ts';
import { ManorProcessor, ManorProxy } from './ManorProxy.ts';
import type { ManorTargetPanel } from './ManorTargetPanel.ts';
import type { ManorView } from './ManorView.ts';
import { outputOf } from './MineSummary.ts';

loadGenerated();

const ME = 1;
const NOW = 10_000;
const { N, SV } = ManorMediator;
const send = vi.fn();
const toast = vi.fn();
let store: ManorProxy;
let saved: { teamNo: number; heros: { uuid: string }[]; petUuid: string; magicalUuid: string }[];

// Four columns and three rows; the first column is a safe area, and a mine stands at 3, 1.
const land = {
  layers: [{ name: 'tiled', data: Array<number>(12).fill(1) }],
  tilesets: [{ firstgid: 1, tiles: [] }],
};

const team = (entityIndex: number, more: Partial<wire.PlayerEntityInfo> = {}): wire.PlayerEntityInfo => ({
  entityIndex,
  baseInfo: { playerId: ME },
  blood: 100,
  coordinateInfo: { x: 0, y: 1 },
  rewards: [],
  manorId: 0,
  captureDt: 0,
  coordinateStatus: Change.Normal,
  teamInfo: { heroBaseInfoList: [{ code: 1 }], petList: [], magicalList: [] },
  ...more,
});
const record = (...playerEntityList: wire.PlayerEntityInfo[]): wire.PlayerProxyInfo => ({
  baseInfo: { playerId: ME },
  lastEntityIndex: 1,
  playerEntityList,
});
const told = (name: string) =>
  vi.mocked(facade().sendNotification).mock.calls.flatMap(([sent, body]) => (sent === name ? [body] : []));
const asked = () => send.mock.calls.map(([, message]) => message);

beforeEach(() => {
  startShell();
  vi.restoreAllMocks();
  const constants = {
    ManorBirthPlace: [[0, 0, 1], [0, 1, 1], [0, 2, 1]], // prettier-ignore
    ManorInitBlood: 100,
    ManorEnterIntoManorArenaMinBlood: 20,
    ManorEnterIntoManorArenaHintBlood: 50,
    ManorResurgenceCycle: 60,
    ManorResurgenceRound: [10, 300],
    ManorRedPointHintCycle: 500,
  };
  Object.assign(Config.pack, {
    t_const: Object.fromEntries(
      Object.entries(constants).map(([name, value]) => [name, { constValue: JSON.stringify(value) }]),
    ),
    t_manor_layer: { 1: { tiled: 'land', theme: 1, wide: 4, long: 3 } },
    t_manor: { 1: { name: '铜矿坑', model: 'mine', num: 3, maxCollectTime: 1000, collectCycle: 1 } },
    t_risk_layer_theme: { 1: { deep: '[[],[],[],[],["grass"]]', hinder: '[]', bg: 'sky' } },
    t_risk_event: {},
    t_hero: { 1: { code: 1, avatar: 'face' } },
  });
  saved = [1, 2, 3].map(teamNo => ({
    teamNo,
    heros: [{ uuid: `hero${teamNo}` }],
    petUuid: `pet${teamNo}`,
    magicalUuid: '',
  }));
  Object.assign(GameMVC, {
    loginPy: { isSelf: (id: number) => id === ME },
    playerPy: { playerInfoVO: {}, playerGuildVO: { guildId: 0 } },
    backpackPy: { getModuleTeam: () => ({ teams: saved }), getInfoByCode: () => ({ haveNum: 0 }) },
    fightPy: { isInFight: false },
    heroPy: { allHeroByUuid: new Map() },
    petPy: { allPetByUuid: new Map() },
    magicalArtifactPy: { allMagicalArtifactByUuid: new Map() },
  });
  vi.spyOn(Utils.Socket, 'send').mockImplementation(send.mockReset().mockResolvedValue(undefined) as never);
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(toast.mockReset());
  serverClock.offset = NOW * 1000 - clock.now();
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ allow: true } as never);
  vi.spyOn(Utils.UnlockMgr, 'getOpenInfo').mockReturnValue({
    isOpen: true,
    allow: true,
    openTimeDt: 0,
    endTimeDt: NOW + 60,
  } as never);
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockReturnValue();
  vi.spyOn(resources, 'load').mockImplementation((name, done) => void (name === 'land' && done?.(land)));
  vi.spyOn(facade(), 'sendNotification');
  store = GameMVC.manorPy = new ManorProxy();
});

test('a list of mines is complete: what it lacks is gone', () => {
  store.updateAllManorEntityInfo([1, 2].map(manorId => ({ manorId, id: 1, playerManorList: [] })));
  const [, second] = store.manorList;
  store.updateAllManorEntityInfo([{ manorId: 2, id: 1, playerManorList: [] }]);
  expect(store.manorList).toEqual([second]);
  store.updateAllManorEntityInfo([]);
  expect(store.manorList).toEqual([]);
});

test('a rich mine yields its bonus and no more', () => {
  Object.assign(Config.pack.t_manor![1]!, { oneDayRewards: '[[1,2,50]]', improveRatio: '[0,0,100]' });
  expect(outputOf({ id: 1, isSpecial: true } as never)).toEqual([[1, 2, 55]]);
});

test('only the team that the player leads tells that it has taken a mine, and only once', () => {
  store.updatePlayerProxyInfo(record(team(1, { manorId: 4 }), team(2)));
  expect(told(CN.MANOR_CAPTURE_SUCCESS)).toEqual([]);
  store.updateAllPlayerEntityInfo([team(1, { manorId: 7 }), team(2, { manorId: 7 })]);
  store.updatePlayerProxyInfo(record(team(1, { manorId: 7 }), team(2, { manorId: 7 })));
  expect(told(CN.MANOR_CAPTURE_SUCCESS)).toHaveLength(1);
});

test('a message that leaves out who goes with a team, or where a mine lies, changes nothing of that', () => {
  store.updatePlayerProxyInfo(record(team(1)));
  const { teamInfo, ...rest } = team(1, { blood: 40 });
  store.updatePlayerInfo(rest);
  expect(store.selfEntity).toMatchObject({ blood: 40, teamInfo });
  const mine = { manorId: 4, id: 1, playerManorList: [] };
  const coordinateInfo = { x: 3, y: 1 };
  store.updateManorInfo({ ...mine, coordinateInfo });
  store.updateManorInfo({ ...mine, num: 2 });
  expect(store.manorList[0]).toMatchObject({ num: 2, coordinateInfo });
});

test.each([
  [[0, NOW], true],
  [[4, NOW - 400], false],
  [[4, NOW - 501], true],
])('a team at mine and since %j calls the player: %s', ([manorId, captureDt], isCalling) => {
  store.updatePlayerProxyInfo(
    record(team(1, { manorId, captureDt }), team(2, { manorId: 3, captureDt: NOW })),
  );
  expect(store.checkEntranceNotice()).toBe(isCalling);
});

test('what teams have brought home is told until it is claimed', async () => {
  const gold = (num: number) => [{ type: 1, code: 2, num }];
  const home = record(
    team(1, { coordinateStatus: Change.NoHero, rewards: gold(5) }),
    team(2, { coordinateStatus: Change.Battle, rewards: [] }),
    team(3, { coordinateStatus: Change.Battle, rewards: gold(7) }),
  );
  store.updatePlayerProxyInfo(home);
  const [notice] = told(CN.MANOR_COLLECT_REWARD_SHOW);
  expect(notice).toMatchObject({ rewards: gold(12), entityList: [3, 1] });
  const claims = [1, 3].map(index => store.AccountRewards(index));
  store.updatePlayerProxyInfo(home);
  await Promise.all(claims);
  expect(told(CN.MANOR_COLLECT_REWARD_SHOW)).toHaveLength(1);
});

test.each([
  [
    'nobody is outside',
    [],
    { 1: ['hero2', 'pet1'], 2: ['hero1', 'pet2'] },
    ['hero2', 'hero1', 'hero3'],
    '保存成功!',
  ],
  [
    'a team outside keeps its hero, and whoever took it their own',
    [2],
    { 1: ['hero2', 'pet1'], 2: ['hero9', 'pet2'] },
    ['hero1', 'hero2', 'hero3'],
    '队伍2不在安全区,未保存成功!',
  ],
  [
    'what follows from that is kept as well',
    [2],
    { 1: ['hero2', 'pet1'], 2: ['hero9', 'pet2'], 3: ['hero1', 'pet3'] },
    ['hero1', 'hero2', 'hero3'],
    '队伍2不在安全区,未保存成功!',
  ],
  [
    'a pet isn’t in two teams',
    [2],
    { 1: ['hero8', 'pet2'], 2: ['hero2', ''] },
    ['hero1', 'hero2', 'hero3'],
    '队伍2不在安全区,未保存成功!',
  ],
] as [string, number[], Record<number, [string, string]>, string[], string][])(
  'teams are edited while %s',
  (_case, outside, changes, heroes, text) => {
    const at = (index: number) => ({ coordinateInfo: { x: outside.includes(index) ? 2 : 0, y: 1 } });
    store.updatePlayerProxyInfo(record(...[1, 2, 3].map(index => team(index, at(index)))));
    const edited = saved.map(one => {
      const [uuid, petUuid] = changes[one.teamNo] ?? [one.heros[0]!.uuid, one.petUuid];
      return { ...one, heros: [{ uuid }], petUuid };
    });
    const { teams, savedTips } = store.checkFormation(edited);
    expect(teams.map(({ heros }) => heros![0]!.uuid)).toEqual(heroes);
    expect(savedTips).toBe(text);
  },
);

function begin(): ManorMediator {
  const medium = new ManorMediator();
  facade().removeMediator(N);
  facade().registerMediator(medium);
  return medium;
}

// ---- The map

/** The player's first team on the land, with one mine. */
async function enter(own: Partial<wire.PlayerEntityInfo> = {}): Promise<ManorView> {
  saved = [];
  const medium = begin();
  const teams = [team(1, own), team(2), team(3)];
  const mine = { manorId: 4, id: 1, coordinateInfo: { x: 3, y: 1 }, playerManorList: [], num: 0 };
  send.mockImplementation(async (_package, message, { isSelf } = {}) =>
    message === 'GetManorInfo'
      ? { manorEntityList: [mine], playerProxyInfo: record(...teams) }
      : message === 'GetPlayerManorInfo'
        ? isSelf
          ? { playerProxyInfo: record(...teams) }
          : { playerEntityList: teams }
        : undefined,
  );
  medium.showSubView(SV.MAIN);
  advance(100);
  await settle();
  advance(2000);
  send.mockReset().mockResolvedValue(undefined);
  return medium.getSubView<ManorView>(SV.MAIN)!;
}

test('a walk begins when the server has agreed, and ends at the mine', async () => {
  const view = await enter();
  const show = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  const there = team(1, { coordinateInfo: { x: 2, y: 1 } });
  send.mockResolvedValueOnce({ playerEntityList: [there], playerProxyInfo: record(there) });
  view.map.handleTouchTap({ x: 3, y: 1 });
  const walk = { originalInfo: { x: 0, y: 1 }, info: { x: 2, y: 1 }, walkNum: 2, safeAreaWalkNum: 0 };
  expect(send.mock.calls[0]?.slice(0, 3)).toEqual(['manor', 'Walk', { ...walk, entityIndex: 1 }]);
  expect(view.map.me.isMoving).toBe(false);
  await settle();
  advance(1500);
  expect(view.map.me.tile).toEqual({ x: 2, y: 1 });
  expect(show.mock.calls.map(([, id]) => id)).toContain('DETAIL');
  expect(toast).toHaveBeenCalledWith('你已离开安全区');
});

test('a mine that takes the place of an empty one is seen', async () => {
  await enter();
  const play = vi.spyOn(MovieClipTools, 'play').mockResolvedValue(undefined as never);
  Config.pack.t_manor![2] = { ...Config.pack.t_manor![1]!, model: 'goldmine' };
  store.updateAllManorEntityInfo([{ manorId: 4, id: 2, coordinateInfo: { x: 3, y: 1 } } as never]);
  await settle();
  expect(play.mock.calls.map(([{ effectName }]) => effectName)).toEqual(['goldmine']);
});

test.each([
  ['nobody', { teamInfo: { heroBaseInfoList: [] } }, '当前队伍没有英雄上阵,不可移动'],
  ['work to do', { manorId: 4 }, '你已经占领了矿点,不可移动!'],
  ['to rise first', { blood: 0, revivalBeginDt: NOW - 10 }, '等待复活或者直接购买复活!'],
  ['little stamina', { blood: 19 }, '体力不足20不能进入矿区'],
] as [string, object, string][])('a team with %s stays', async (_case, own, text) => {
  const view = await enter(own);
  view.map.handleTouchTap({ x: 2, y: 1 });
  expect(toast.mock.lastCall?.[0]).toBe(text);
  expect(asked()).not.toContain('Walk');
});

test('a team that was led home is there at once', async () => {
  const view = await enter({ coordinateInfo: { x: 2, y: 1 } });
  ManorProcessor.registerAll();
  const home = team(1, { coordinateStatus: Change.Battle });
  facade().sendNotification('manor.PlayerEntityListP', { playerEntityList: [home], entityIndex: 2 });
  expect(view.map.me.tile).toEqual({ x: 2, y: 1 });
  facade().sendNotification('manor.PlayerEntityListP', { playerEntityList: [home], entityIndex: 1 });
  expect(view.map.me.tile).toEqual({ x: 0, y: 1 });
  expect(toast.mock.lastCall?.[0]).toBe('由于体力归0，你已传送回安全区');
});

// ---- Help

test('help is switched for all teams, each with its own settings', () => {
  const medium = begin();
  store.updatePlayerProxyInfo(
    record(team(1, { manorId: 4 }), team(2, { autoCaptureInfo: { isAutoChallenge: true } }), team(3)),
  );
  medium.showSubView(SV.TARGET);
  advance(100);
  const panel = medium.getSubView<ManorTargetPanel>(SV.TARGET)!;
  panel.cb_0.emit('tap');
  expect(send).not.toHaveBeenCalled();
  panel.btn_start.emit('tap');
  const sent = send.mock.calls.map(([, , { entityIndex, autoCaptureInfo }]) => [
    entityIndex,
    autoCaptureInfo,
  ]);
  expect(sent).toMatchObject([
    [1, { isOpen: true, isAutoCapture: true, manorId: 4 }],
    [2, { isOpen: true, isAutoChallenge: true }],
    [3, { isOpen: true }],
  ]);
});
