import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { serverTime } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { resources } from '../../engine/resources.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import type { champion } from '../../gen/messages.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import type { ChampionFloorItem } from './ChampionFloorItem.ts';
import { ChampionMediator } from './ChampionMediator.ts';
import { ChampionPy } from './ChampionPy.ts';
import { CHAMPION_PACK, type ChampionView } from './ChampionView.ts';
import { floorsFrom } from './floors.ts';

loadGenerated();

const { N, SV } = ChampionMediator;
let tower: ChampionPy;
let battle: any;
const send = vi.fn();
const toast = vi.fn();

beforeEach(() => {
  startShell();
  resources.createGroup(CHAMPION_PACK, [], true);
  const constants = {
    ChampionMaxCount: 10,
    ChampionRecoveryCD: 60,
    ChampionHelpCount: 3,
    ChampionHelpNumLimit: 5,
  };
  Object.assign(Config.pack, {
    t_const: Object.fromEntries(
      Object.entries(constants).map(([name, constValue]) => [name, { constValue }]),
    ),
    t_champion: Object.fromEntries(
      Array.from({ length: 12 }, (_, i) => [
        i + 1,
        { id: i + 1, creep1: '[1]', achievementReward: (i + 1) % 5 ? '' : '[[1,1,10]]' },
      ]),
    ),
  });
  send.mockReset().mockResolvedValue(undefined);
  vi.spyOn(Utils.Socket, 'send').mockImplementation(send);
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(toast.mockReset());
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'create').mockReturnValue();
  facade().registerMediator({
    getMediatorName: () => 'battles',
    listNotificationInterests: () => [CN.FIGHT_REQ_ANY_FIGHT],
    handleNotification: notification => (battle = notification.getBody()),
  });
  battle = undefined;
  GameMVC.fightPy = { isInFight: false, queueExceExitCB: vi.fn() } as never;
  GameMVC.mainPy = { cooldown: 0, startCooldown: vi.fn() } as never;
  GameMVC.backpackPy = { handleClientReward: vi.fn((_reward, { onCloseCB }) => onCloseCB()) } as never;
  tower = GameMVC.championPy = new ChampionPy();
  facade().registerMediator(new ChampionMediator());
});

const info = (id: number, more: Partial<champion.ChampionInfo> = {}): champion.ChampionInfo => ({
  id,
  targeted: [],
  challengeInfo: { count: 10 },
  ...more,
});

test.each([
  { focus: 7, clear: [7, 8, 9, 10] },
  { focus: 10, clear: [10] },
  // Above the top there is nothing but clouds.
  { focus: 12, clear: [12] },
  { focus: 13, clear: [] },
])('from floor $focus', ({ focus, clear }) => {
  const floors = floorsFrom(focus, 'fighting').toReversed();
  expect(floors.filter(({ hasGuard }) => hasGuard).map(({ id }) => id)).toEqual(clear);
  expect(floors.filter(({ isClouded }) => isClouded)).toHaveLength(10 - clear.length);
  expect(floors.find(({ isCur }) => isCur)?.id).toBe(clear[0]);
});

function open(): ChampionView {
  facade().showSubView(N, 'MAIN');
  advance(1200);
  return facade().retrieveMediator<ChampionMediator>(N)!.getSubView<ChampionView>(SV.MAIN)!;
}

const floorOf = (view: ChampionView, id: number) =>
  (view.list_floors.shownCells as ChampionFloorItem[]).find(({ data }) => data.id === id)!;

test('a victory leads up a floor and into the next battle; a chest has to be opened first', async () => {
  tower.updateInfo(info(4));
  const view = open();
  expect(floorOf(view, 4).gp_light.visible).toBe(true);

  tower.ChampionBattle();
  tower.updateInfo(info(5));
  tower.isTwo = true;
  battle.doneCB({ result: EBattleResult.EBattleResultWin });
  battle = undefined;
  advance(500);
  expect(view.touchChildren).toBe(false);
  advance(1000);
  expect([view.touchChildren, floorOf(view, 5).gp_light.visible]).toEqual([true, true]);
  expect(battle).toMatchObject({ pb1: 'champion', pb2: 'ChampionBattle' });

  tower.isTwo = true;
  tower.updateInfo(info(6));
  const { doneCB } = battle;
  battle = undefined;
  doneCB({ result: EBattleResult.EBattleResultWin });
  advance(3000);
  expect([battle, NoticeManager.isNoticeShow(NT.CHAMPION)]).toEqual([undefined, true]);
  const { gp_chest } = floorOf(view, 5);
  send.mockResolvedValue({ info: info(6, { targeted: [{ id: 5, num: 1 }] }), clientReward: {} });
  tap(gp_chest);
  await settle();
  expect(send).toHaveBeenCalledWith('champion', 'ChampionAchievement', { id: 5 }, undefined);
  advance(3000);
  expect(floorOf(view, 6).gp_light.visible).toBe(true);
  expect([tower.isTwo, NoticeManager.isNoticeShow(NT.CHAMPION)]).toEqual([false, false]);
  view.hide();
});

test('challenges come back with time', async () => {
  const lRCD = serverTime() - 50;
  tower.updateInfo(info(2, { challengeInfo: { count: 3, lRCD } }));
  const view = open();
  expect(view.lb_time.text).toMatch(/^00:00:0[89]$/);
  send.mockResolvedValue({ info: info(2, { challengeInfo: { count: 10, lRCD } }) });
  advance(9000);
  await settle();
  expect(send).toHaveBeenCalledWith('champion', 'Champion', undefined, undefined);
  expect([view.lb_count.text, view.gp_time.isPresent]).toEqual(['10', false]);
  view.hide();
});

test.each([
  { floor: 4, text: '5关后可求助' },
  { floor: 5, requestCount: 1, text: '求助冷却中' },
  { floor: 5, cooldown: 3000, text: '口干舌燥，请休息一会' },
  { floor: 5, text: '求助成功', isSent: true },
])('help: $text', async ({ floor, requestCount = 0, cooldown = 0, text, isSent = false }) => {
  tower.updateInfo(info(floor, { challengeInfo: { requestCount } }));
  Object.assign(GameMVC.mainPy, { cooldown });
  send.mockResolvedValue({});
  await tower.RequestHelp();
  expect(toast.mock.calls).toEqual([[text]]);
  expect(send).toHaveBeenCalledTimes(Number(isSent));
});
