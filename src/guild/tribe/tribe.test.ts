import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { serverClock } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { history } from '../../app/history.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { clock } from '../../engine/clock.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import type { tribeBattle } from '../../gen/messages.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { TribeBattleMed } from './TribeBattleMed.ts';
import type { TribeBattleMainView } from './TribeBattleMainView.ts';
import { TribeBattlePy } from './TribeBattlePy.ts';

loadGenerated();

const { N, SV } = TribeBattleMed;
const CYCLE = 600;
/** Seconds of server time at the beginning: 12:00 of the game's day. */
const NOON = Date.UTC(2020, 0, 10, 4) / 1000;

let store: TribeBattlePy;
let requested: any;
let sent: [message: string, body: any][];
let own: tribeBattle.PlayerEntityInfo;
const told = vi.fn();

const guild = (id: number, players: tribeBattle.PlayerEntityInfo[] = []): tribeBattle.GuildEntityInfo => ({
  baseInfo: { id, name: `g${id}`, serverId: 3 },
  totalGoods: 9000,
  maxPlayerGoods: 900,
  playerEntityList: players,
});
const member = (playerId: number, holdGoods: number, lastBeLootedDt = 0) => ({
  baseInfo: { playerId, name: `p${playerId}` },
  holdGoods,
  lastBeLootedDt,
});

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  serverClock.offset = NOON * 1000 - clock.now();
  const constants = {
    TribeBattleChallengeTimeRefreshCycle: CYCLE,
    TribeBattleForbidLootCycle: 60,
    TribeBattleInitChallengeTime: 5,
    TribeBattleInitRevengeTime: 1,
    TribeBattleColorNumPersion: 500,
    TribeBattleChallengeGoodsReduceRatio: 20,
  };
  Object.assign(Config.pack, {
    t_const: Object.fromEntries(
      Object.entries(constants).map(([name, value]) => [name, { constValue: String(value) }]),
    ),
    t_entrance_time: { [MODULE.TribeBattle]: { timeConfig: '[[[0,0],[13,0],[]]]' } },
    t_tribeBattle_achieveRewards: {
      1: { code: 1, rewardsType: 1, goods: 100, rewards: '[]' },
      2: { code: 2, rewardsType: 2, goods: 5000, rewards: '[]' },
    },
    t_vip: { 0: { tribeBattleChallengePurchaseTime: 2 } },
    t_unlock: {},
  });
  own = { holdGoods: 700, hasChallengedTime: 4 };
  sent = [];
  vi.spyOn(Utils.Socket, 'send').mockImplementation(async (_package: string, message: string, body: any) => {
    sent.push([message, body]);
    const guilds = [guild(1), guild(2), guild(9)];
    if (message === 'GetTribeBattleInfo') return { info: { playerEntityInfo: own, guildEntityList: guilds } };
    if (message === 'GetTribeBattleDetailInfo')
      return {
        guildEntityInfo: guild(2, [member(21, 100), member(22, 3000, NOON - 30), member(23, 900, NOON - 65)]),
      };
    if (message === 'RefreshGuildEntityList') return { playerEntityInfo: own, guildEntityList: guilds };
    return undefined;
  });
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(told.mockReset());
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  facade().registerMediator({
    getMediatorName: () => 'battles',
    listNotificationInterests: () => [CN.FIGHT_REQ_ANY_FIGHT],
    handleNotification: notification => (requested = notification.getBody()),
  });
  GameMVC.playerPy = {
    playerGuildVO: { guildId: 9 },
    playerInfoVO: { playerVip: { vipLevel: 0 } },
  } as never;
  GameMVC.guildPy = { isInGuild: () => true } as never;
  GameMVC.fightPy = { queueExceExitCB: vi.fn() } as never;
  GameMVC.rankPy = { GetRankList: async () => ({ ranks: [] }) } as never;
  store = GameMVC.tribeBattlePy = new TribeBattlePy();
  facade().removeMediator(N);
  facade().registerMediator(new TribeBattleMed());
});

async function open(): Promise<TribeBattleMainView> {
  MainJumpConfig.jumpTo(MODULE.TribeBattle);
  await settle(200);
  return facade().retrieveMediator<TribeBattleMed>(N)!.getSubView<TribeBattleMainView>(SV.MAIN)!;
}

test('a panel that opens before the screen behind it is not the step of the way', async () => {
  await store.GetTribeBattleInfo();
  MainJumpConfig.jumpTo(MODULE.TribeBattle);
  facade().showSubView(N, 'CHALLENGE', { guildId: 2 });
  await settle(600);
  facade().hideSubView(N, 'CHALLENGE');
  expect(history.current()).toBe(String(MODULE.TribeBattle));
});

test('challenges that came back while nobody looked are counted at once', async () => {
  own = { ...own, lastChallengeRefreshDt: NOON - 3.5 * CYCLE };
  const view = await open();
  expect([view.blb_count.text, view.lb_recover.text]).toEqual(['4', '00:05:00后回复一次']);
  // The server knows better.
  store.updateInfo({ holdGoods: 700, hasChallengedTime: 3 });
  expect([view.blb_count.text, view.lb_recover.isPresent]).toEqual(['2', false]);
  view.hide();
});

test('who has just been plundered is left alone for a while', async () => {
  const view = await open();
  tap(view.camp_1);
  await settle(700);
  const panel = facade().retrieveMediator<TribeBattleMed>(N)!.getSubView<any>(SV.CHALLENGE)!;
  const cells = panel.list_members.shownCells;
  expect(cells.map((cell: any) => cell.lb_name.text)).toEqual(['p22', 'p23', 'p21']);
  tap(cells[0].btn_challenge);
  expect(told).toHaveBeenLastCalledWith('该玩家刚被掠夺过，请等待35秒');
  tap(cells[1].btn_challenge);
  expect(requested.params).toEqual({ guildId: 2, tPlayerId: 23 });
  // The battle's answer names the members; the next list of guilds doesn't.
  requested.doneCB({
    cbRet: { playerEntityInfo: { hasChallengedTime: 5 }, guildEntityInfo: guild(2, [member(21, 100)]) },
  });
  await store.GetTribeBattleInfo();
  panel.updateView({ guildId: 2 });
  expect(panel.list_members.dataProvider).toHaveLength(1);
  store.updateInfo({ hasChallengedTime: 5 });
  tap(panel.list_members.shownCells[0].btn_challenge);
  expect(told).toHaveBeenLastCalledWith('挑战次数不足');
  expect(GameMVC.fightPy.queueExceExitCB).toHaveBeenCalledTimes(1);
  panel.hide();
  view.hide();
});

test('only gains and losses of an owner rise through the screen', async () => {
  const view = await open();
  const rising = () => {
    advance(100);
    return texts(view).filter(text => /^[+-]\d+$/.test(text));
  };
  store.updateInfo({ holdGoods: 900, hasChallengedTime: 4 });
  expect(rising()).toEqual(['+200']);
  advance(2000);
  store.updateInfo({ hasChallengedTime: 4 });
  store.updateInfo({ holdGoods: 900, hasChallengedTime: 4 });
  expect(rising()).toEqual([]);
  view.hide();
});

test('other guilds can be asked for every five seconds, challenges bought as the VIP level allows', async () => {
  const view = await open();
  tap(view.btn_change);
  await settle();
  expect([view.btn_change.enabled, view.lb_rest.text]).toEqual([false, '5']);
  advance(4000);
  expect(view.btn_change.enabled).toBe(false);
  advance(1000);
  expect([view.btn_change.enabled, view.lb_rest.visible]).toEqual([true, false]);
  const show = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  tap(view.btn_buy);
  store.updateInfo({ hasPurchasedTime: 2 });
  tap(view.btn_buy);
  expect(show.mock.calls.map(([, id]) => id)).toEqual(['BUY_TIMES', 'TIPS_DIALOG']);
  view.hide();
});

test('the end of the contest leads back', async () => {
  const view = await open();
  const jump = vi.spyOn(MainJumpConfig, 'jumpTo').mockReturnValue(true);
  advance(3_600_000);
  expect([jump.mock.calls, told.mock.lastCall]).toEqual([[[]], ['部落争霸已结束']]);
  view.hide();
  jump.mockRestore();
  MainJumpConfig.jumpTo(MODULE.TribeBattle);
  expect(told).toHaveBeenLastCalledWith('暂未开启');
});

test('achievements of either kind wait until they are taken', () => {
  const isLit = () => NoticeManager.isNoticeShow(NT.GUILD_TRIBE_BATTLE_REWARD);
  store.updateInfo({ playerMaxGoods: 99, guildMaxGoods: 5000 });
  expect(isLit()).toBe(true);
  store.updateInfo({
    playerMaxGoods: 100,
    guildMaxGoods: 5000,
    targeted: { private: [], guild: [{ rewardId: 2 }] },
  });
  expect(isLit()).toBe(true);
  store.updateInfo({
    playerMaxGoods: 100,
    targeted: { private: [{ rewardId: 1 }], guild: [{ rewardId: 2 }] },
  });
  expect(isLit()).toBe(false);
  void store.GetAchieveRewards(2);
  void store.GetAchieveRewards(1, 1);
  expect(sent.map(([, body]) => body)).toEqual([
    { rewardsType: 2, tar: 1, rewardsId: 0 },
    { rewardsType: 1, tar: 0, rewardsId: 1 },
  ]);
});
