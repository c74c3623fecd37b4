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
import { MODULE } from '../../data/enums/MODULE.ts';
import { UnlockType } from '../../data/enums/unlock.ts';
import { PlayerInfoVO } from '../../data/vo/player.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import type { expedition } from '../../gen/messages.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { CopyEntranceMediator } from './CopyEntranceMediator.ts';
import { CopyEntrancePy } from './CopyEntrancePy.ts';
import type { CopyEntranceView } from './CopyEntranceView.ts';
import type { DailyCopyListPanel } from './DailyCopyListPanel.ts';
import type { ExpeditionView } from './ExpeditionView.ts';

loadGenerated();

const { N, SV } = CopyEntranceMediator;
const view = <T>(id: number) => facade().retrieveMediator<CopyEntranceMediator>(N)!.getSubView<any>(id) as T;
let store: CopyEntrancePy;
let battle: any;
const send = vi.fn();
const toast = vi.fn();

beforeEach(() => {
  startShell();
  const stages = Array.from({ length: 10 }, (_, i) => ({
    id: 101 + i,
    fortressId: 1,
    name: i + 1,
    levelLimit: i + 1,
    rewards: '[]',
  }));
  Object.assign(Config.pack, {
    t_daily_fortress: {
      1: {
        id: 1,
        name: '经验树窟',
        levelLimit: 1,
        initTimes: 2,
        stages: JSON.stringify(stages.map(({ id }) => id)),
      },
      2: { id: 2, name: '金币宝藏', levelLimit: 30, initTimes: 2, stages: '[]' },
    },
    t_daily_stage: Object.fromEntries(stages.map(stage => [stage.id, stage])),
    t_expedition_achievement: {},
  });
  send.mockReset().mockResolvedValue(undefined);
  vi.spyOn(Utils.Socket, 'send').mockImplementation(send);
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(toast.mockReset());
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  facade().registerMediator({
    getMediatorName: () => 'battles',
    listNotificationInterests: () => [CN.FIGHT_REQ_ANY_FIGHT],
    handleNotification: notification => (battle = notification.getBody()),
  });
  GameMVC.playerPy = { playerInfoVO: Object.assign(new PlayerInfoVO(), { level: 8 }) } as never;
  GameMVC.backpackPy = { getInfoByCode: () => ({ haveNum: 0 }) } as never;
  GameMVC.fightPy = { queueExceExitCB: vi.fn() } as never;
  store = GameMVC.copyEntrancePy = new CopyEntrancePy();
  facade().registerMediator(new CopyEntranceMediator());
});

test('a dungeon is fought as often as the day allows, up to the level of the player', () => {
  store.updateDailyFortressInfo([
    { fortressId: 1, leftChallenge: 1 },
    { fortressId: 2, leftChallenge: 2 },
  ]);
  expect(NoticeManager.isNoticeShow(NT.DAILY_COPY)).toBe(true);
  facade().showSubView(N, 'DAILY_COPY_LIST', { id: 1 });
  advance(700);
  const panel = view<DailyCopyListPanel>(SV.DAILY_COPY_LIST);
  const row = (index: number) => panel.list_item.cellAt(index) as any;
  expect([row(7).btn_enter.enabled, row(8).btn_enter.enabled]).toEqual([true, false]);
  expect(texts(row(8))).toContain('9级开启');
  // The hardest one that is open stands at the lower edge.
  const edge = panel.scroller.localToStage(0, panel.scroller.height).y;
  expect(row(7).localToStage(0, row(7).height).y).toBeCloseTo(edge);
  tap(row(7).btn_enter);
  expect(battle).toMatchObject({ pb1: 'fortress', params: { stageId: 108 } });

  store.updateDailyFortressInfo([{ fortressId: 1, leftChallenge: 0 }]);
  expect(panel.blb_remaining_times.text).toBe('0/2');
  battle.doneCB();
  expect(NoticeManager.isNoticeShow(NT.DAILY_COPY)).toBe(false);
  battle = undefined;
  tap(row(7).btn_enter);
  expect([battle, toast.mock.lastCall]).toEqual([undefined, ['次数不足']]);
  panel.hide();
});

test('attempts that come back are shown at once', async () => {
  Object.assign(Config.pack, { t_unlock: {} });
  store.updateDailyFortressInfo([{ fortressId: 1, leftChallenge: 0 }]);
  facade().showSubView(N, 'DAILY_COPY_LIST', { id: 1 });
  advance(700);
  send.mockImplementation(async (_package, message) =>
    message === 'GetDailyFortress' ? { dailyFortresses: [{ fortressId: 1, leftChallenge: 2 }] } : undefined,
  );
  notify(CN.GENERAL_PASS_DAY);
  await settle();
  const panel = view<DailyCopyListPanel>(SV.DAILY_COPY_LIST);
  expect(panel.blb_remaining_times.text).toBe('2/2');
  expect(NoticeManager.isNoticeShow(NT.DAILY_COPY)).toBe(true);
  panel.hide();
});

test('each locked mode of the hub tells what opens it', () => {
  Object.assign(Config.pack, {
    t_unlock: {
      [MODULE.DailyFortress]: { condition: `[${UnlockType.Level},30]` },
      [MODULE.Expedition]: { condition: `[${UnlockType.ChampionNum},40]` },
    },
  });
  GameMVC.championPy = { championInfo: { id: 4, passed: 3 } } as never;
  facade().showSubView(N, 'ENTRANCE');
  advance(600);
  const hub = view<CopyEntranceView>(SV.ENTRANCE);
  expect([0, 1, 2].map(row => texts(hub.list_entrances.cellAt(row)!))).toEqual([
    ['30级可开启'],
    ['爬塔通关至40关解锁'],
    ['可获取各种稀有道具和英雄'],
  ]);
  hub.hide();
});

const march = (sectionId?: number, targeted: number[] = []): expedition.ExpeditionInfo => ({
  sectionId,
  targeted,
  opponentList: [],
});

test('the map follows the march section by section', () => {
  store.updateExpeditionInfo(march(1));
  facade().showSubView(N, 'EXPEDITION');
  advance(100);
  const map = view<ExpeditionView>(SV.EXPEDITION);
  const markers = () => map.gp_road.children.filter(child => 'gp_next' in child && child.visible) as any[];
  const next = () => markers().findIndex(marker => marker.gp_next.visible);
  expect([markers().length, next()]).toEqual([2, 1]);
  store.updateExpeditionInfo(march(3));
  advance(100);
  expect(next()).toBe(2);
  advance(1500);
  expect(next()).toBe(3);
  store.updateExpeditionInfo(march(15));
  advance(12 * 1600);
  expect([markers().length, next()]).toEqual([15, -1]);
  expect(map.img_castle.source).toBe('yuanzheng_bg_chengbao1_png');
  // A new day.
  store.updateExpeditionInfo(march());
  expect([markers().length, next()]).toEqual([1, 0]);
  map.hide();
});

test('a march that nobody has begun is marked, until today’s first battle', () => {
  Object.assign(Config.pack, { t_unlock: { [MODULE.Expedition]: {} } });
  Utils.LocalStorageUtil.removeItem('expedtionNotice');
  store.updateExpeditionInfo(march());
  // The first one is refused.
  for (const totalC of [0, 1]) {
    expect(NoticeManager.isNoticeShow(NT.EXPEDITION_CHALLENGE)).toBe(true);
    store.ChallengeExpedtion();
    battle.doneCB({ totalC });
  }
  expect(NoticeManager.isNoticeShow(NT.EXPEDITION_CHALLENGE)).toBe(false);
});
