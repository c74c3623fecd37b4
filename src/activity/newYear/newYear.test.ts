import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { run, startActivities, type World } from '../testing.ts';
import type { Activity223 } from './Activity223.ts';

let world: World;
let ranks: object[];
const toast = vi.fn();

beforeEach(() => {
  world = startActivities();
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(toast.mockReset());
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  GameMVC.rankPy = {
    GetRankList: async () => ({ ranks }),
  } as never;
  Object.assign(GameMVC.playerPy, { publicBaseInfos: { get: async () => undefined } });
});

const player = (playerId: number, index: number) => ({
  rank: index + 1,
  key: 90 - index,
  playerBaseInfo: { playerId, name: `玩家${playerId}` },
});

async function open(dayTimes: number, ...ids: number[]): Promise<Activity223> {
  ranks = ids.map(player);
  run(A.NewYear2020Rank, [0, 0, 0, '[[1,1,20]]', []], { dayTimes });
  GameMVC.activityMed.showViewByCode(A.NewYear2020Rank);
  await settle(1500);
  return GameMVC.activityMed.getViewByCode(A.NewYear2020Rank) as Activity223;
}

const worships = () =>
  world.sent.filter(([message]) => message === 'DoCommonOperation').map(([, body]) => body);

test('the free worship is asked about, the next one costs and is sent at once', async () => {
  const ask = vi.spyOn(facade(), 'showSubView').mockImplementation(() => {});
  const view = await open(1, 5, 6, 7, 8);
  expect(view.place1.btn_vote.label).toBe('膜拜');
  tap(view.place1.btn_vote);
  const [, , { commonTips, clickCB }] = ask.mock.lastCall as any;
  expect([commonTips, worships()]).toEqual(['每天只有一次免费次数，是否确定膜拜该玩家', []]);
  clickCB({ type: 0 });
  expect(worships()).toEqual([]);
  world.replies.DoCommonOperation = { info: '{"dayTimes":0}', clientReward: { rewards: [] } };
  clickCB({ type: 1 });
  await settle();
  expect(view.place1.btn_vote.label).toBe('20 膜拜');
  tap((view.list_item.cellAt(0) as any).btn_ope);
  await settle();
  expect(worships()).toEqual([
    { code: A.NewYear2020Rank, num: 0, id: 5 },
    { code: A.NewYear2020Rank, num: 0, id: 8 },
  ]);
});

test('places that nobody holds, and the own one, can not be worshipped', async () => {
  const view = await open(0, 5, 1);
  expect([texts(view.place3).slice(0, 2), view.gp_empty.visible]).toEqual([['虚席以待', '人气:0'], true]);
  tap(view.place3.btn_vote);
  tap(view.place2.btn_vote);
  expect(toast.mock.calls).toEqual([['第3名不存在'], ['不能膜拜自己']]);
  expect(worships()).toEqual([]);
});
