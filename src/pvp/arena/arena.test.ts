import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { PlayerInfoVO } from '../../data/vo/player.ts';
import { resources } from '../../engine/resources.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import type { arena } from '../../gen/messages.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { ArenaMediator } from './ArenaMediator.ts';
import type { ArenaPlayerItem } from './ArenaPlayerItem.ts';
import { ArenaPy } from './ArenaPy.ts';
import { ARENA_PACK, type ArenaView } from './ArenaView.ts';

loadGenerated();

const { N, SV } = ArenaMediator;
let arenaPy: ArenaPy;
let requested: any;
const replies: Record<string, object> = {};
const toast = vi.fn();

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  resources.createGroup(ARENA_PACK, [], true);
  Object.assign(Config.pack, {
    t_const: { ArenaMaxCount: { constValue: '5' } },
    t_arena_hRankReward: Object.fromEntries([20, 50, 100].map(rank => [rank, { rank, rewards: '[]' }])),
  });
  vi.spyOn(Utils.Socket, 'send').mockImplementation(
    async (_package: string, message: string) => replies[message],
  );
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(toast.mockReset());
  facade().registerMediator({
    getMediatorName: () => 'battles',
    listNotificationInterests: () => [CN.FIGHT_REQ_ANY_FIGHT],
    handleNotification: notification => (requested = notification.getBody()),
  });
  GameMVC.playerPy = { playerInfoVO: Object.assign(new PlayerInfoVO(), { level: 5 }) } as never;
  GameMVC.backpackPy = { getInfoByCode: () => ({ haveNum: 0 }) } as never;
  GameMVC.fightPy = { queueExceExitCB: vi.fn() } as never;
  arenaPy = GameMVC.arenaPy = new ArenaPy();
  facade().registerMediator(new ArenaMediator());
  GameMVC.arenaMed = facade().retrieveMediator<ArenaMediator>(N)!;
});

const info = (more: Partial<arena.ArenaInfo>): arena.ArenaInfo => ({ hRankTargeted: [], ...more });

test('places once reached are rewarded until the reward is taken', () => {
  arenaPy.updateArenaInfo(info({ rank: 60, hRank: 50, challengeInfo: { count: 3 } }));
  const claimable = () => [20, 50, 100].filter(rank => arenaPy.canClaim(rank));
  expect(claimable()).toEqual([50, 100]);
  expect(NoticeManager.isNoticeShow(NT.ARENA)).toBe(true);
  // After a battle only the change is told.
  arenaPy.updateArenaInfo(info({ rank: 0, hRankTargeted: [50, 100] }));
  expect(arenaPy.arenaInfo).toMatchObject({ rank: 60, hRank: 50, challengeInfo: { count: 3 } });
  expect(claimable()).toEqual([]);
  expect(NoticeManager.isNoticeShow(NT.ARENA)).toBe(false);
});

async function open(rank: number, count = 2): Promise<ArenaView> {
  replies.GetArenaInfo = { arenaInfo: info({ rank, hRank: rank, challengeInfo: { count } }) };
  replies.ChangeOpponent = {
    opponents: [30, 2, 12, 1, 8].map(place => ({ rank: place, name: `p${place}` })),
  };
  facade().showSubView(N, 'MAIN');
  advance(100);
  await settle();
  return GameMVC.arenaMed.getSubView<ArenaView>(SV.MAIN)!;
}

const cards = (view: ArenaView) => view.list_opponents.shownCells as ArenaPlayerItem[];

test.each([
  { rank: 12, fights: ['p8', 'p30'], mopUps: ['p30'] },
  { rank: 8, fights: ['p1', 'p2', 'p12', 'p30'], mopUps: ['p12', 'p30'] },
  { rank: 0, fights: ['p1', 'p2', 'p8', 'p12', 'p30'], mopUps: [] },
])('from place $rank', async ({ rank, fights, mopUps }) => {
  const view = await open(rank);
  const named = (button: 'btn_fight' | 'btn_mopUp') =>
    cards(view).flatMap(card => (card[button].isPresent ? [card.lb_name.text] : []));
  expect([named('btn_fight'), named('btn_mopUp')]).toEqual([fights, mopUps]);
  view.hide();
});

test('a battle for a new best place is followed by the news, once', async () => {
  const view = await open(12);
  tap(cards(view)[2]!.btn_fight);
  expect(requested).toMatchObject({ pb1: 'arena', pb2: 'Challenge', params: { rank: 8 } });
  arenaPy.highestRewardData = { rank: 8, preHRank: 12 };
  requested.doneCB();
  advance(700);
  const panel = layers.panelLayer.children.at(-1)!;
  expect(texts(panel)).toEqual(expect.arrayContaining(['8名', '12名', '4']));
  (panel as any).hide();
  advance(700);
  requested.doneCB();
  advance(700);
  expect(layers.panelLayer.children.at(-1)!.visible).toBe(false);
  expect(GameMVC.fightPy.queueExceExitCB).toHaveBeenCalledTimes(2);
  view.hide();
});

test('without challenges they are offered for sale; a mop-up ends when the places change', async () => {
  const show = vi.spyOn(facade(), 'showSubView');
  let view = await open(12, 0);
  tap(cards(view)[2]!.btn_fight);
  expect(toast).toHaveBeenCalledWith('挑战次数不足');
  expect(show).toHaveBeenLastCalledWith(
    'CommonMediator',
    'BUY_TIMES',
    expect.objectContaining({ moduleId: MODULE.Arena, curNum: 0, maxNum: 5 }),
  );
  view.hide();

  view = await open(12, 2);
  arenaPy.arenaInfo!.challengeInfo.buyCount = 3;
  tap(cards(view)[4]!.btn_mopUp);
  const { cb } = show.mock.lastCall![2] as any;
  expect([cb({ challengeInfo: { count: 1 } }), view.blb_count.text]).toEqual([true, '1']);
  expect(arenaPy.arenaInfo!.challengeInfo.buyCount).toBe(3);
  expect(cb({ challengeInfo: { count: 0 } })).toBe(false);
  arenaPy.updateArenaInfo(info({ rank: 40 }));
  expect(cb({ challengeInfo: { count: 1 } })).toBe(false);
  expect(toast).toHaveBeenLastCalledWith('排名发生变化');
  view.hide();
});
