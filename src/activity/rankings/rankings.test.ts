/*
 * Opens the recharge and the farm ranking with a stubbed rank service and compares the texts of
 * their rows. The stub returns whatever the shared list holds when it is called, so a test must
 * fill the list before it opens the view. Reward bands and the player's name are put into the
 * global config and models before each test.
 */
import { beforeEach, expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, texts } from '../../engine/testing.ts';
import { run, startActivities } from '../testing.ts';
import type { Activity177 } from './Activity177.ts';
import type { ActivityNewZoneConsumeRank1View } from './ActivityNewZoneConsumeRank1View.ts';

const band = (rankUpper: number, rankLower: number, rewardsDesc: string) => ({
  type: 44,
  wDay: '0',
  rankUpper,
  rankLower,
  rewardsDesc,
  rewards: '[]',
});

let list: { ranks: object[]; selfRank?: object | undefined };

beforeEach(() => {
  startActivities();
  // The two bands overlap at place 2, where the narrower one is expected to win: place 2 brings
  // 次奖, place 3 brings 大奖, and place 4 lies in no band and gets the fallback text.
  Object.assign(Config.pack, {
    t_ranking_reward: { 1: band(1, 3, '大奖'), 2: band(2, 2, '次奖') },
    t_activity_img: {
      [A.TopFarmMoneyRank]: { id: A.TopFarmMoneyRank, entrance: 1, inList: 1, img_title: '[]', des_title: '[]', img_icon: '[]' }, // prettier-ignore
    },
  });
  Object.assign(GameMVC.playerPy.playerInfoVO, { name: '我' });
  GameMVC.rankPy = {
    GetRankList: async () => list,
  } as never;
});

const player = (rank: number, key: number) => ({
  rank,
  key,
  playerBaseInfo: { playerId: 10 + rank, name: `玩家${rank}`, serverId: 7 },
});

async function openRecharge(): Promise<Activity177> {
  run(A.WorldRechargeRank, [], {});
  GameMVC.activityMed.showViewByCode(A.WorldRechargeRank);
  await settle(1500);
  return GameMVC.activityMed.getViewByCode(A.WorldRechargeRank) as Activity177;
}

test('among those who recharge the first stands above the list, and every place tells its reward', async () => {
  // The player is also the fourth in the list, so the same place is checked twice: the list row
  // carries the server number, while the own line has a colon after 充值 and no server.
  list = { ranks: [1, 2, 3, 4].map(rank => player(rank, 648)), selfRank: player(4, 648) };
  const view = await openRecharge();
  expect(view.lb_topName.text).toBe('玩家1');
  expect(view.list_itemList.shownCells.map(cell => texts(cell))).toEqual([
    ['玩家2(7服)', '充值648元', '次奖'],
    ['玩家3(7服)', '充值648元', '大奖'],
    ['4', '玩家4(7服)', '充值648元', '请继续加油'],
  ]);
  expect(texts(view.gp_self)).toEqual(['4', '我', '充值:648元', '请继续加油']);
});

// A key of 30 is enough for the recharge text even at rank 0; without rank and key that text is
// left empty. The reward text takes the place of 未上榜, which the parent row writes for a player
// without a rank.
test.each([
  ['has recharged nothing', undefined, ['我', '请继续加油']],
  ['has no place yet', { rank: 0, key: 30 }, ['我', '充值:30元', '请继续加油']],
])('an empty ranking says so, also to who %s', async (_name, selfRank, own) => {
  list = { ranks: [], selfRank };
  const view = await openRecharge();
  expect([view.gp_empty.visible, texts(view.gp_self)]).toEqual([true, own]);
});

test.each([
  ['its member', true, ['灯塔', '未上榜']],
  ['nobody', false, ['我', '未上榜']],
])('guilds are ranked by their farms; the own line is that of %s', async (_name, isMember, own) => {
  const guild = (name: string) => ({ name, avatar: '', level: 2 });
  list = { ranks: [{ rank: 4, key: 90, guildBaseInfo: guild('晨星') }] };
  // Both names are on hand, the guild's here and the player's from the setup, so the own line
  // shows which one was chosen.
  GameMVC.guildPy = { isInGuild: () => isMember, guildDetail: guild('灯塔') } as never;
  run(A.TopFarmMoneyRank, []);
  GameMVC.activityMed.showViewByCode(A.TopFarmMoneyRank);
  await settle(1500);
  const view = GameMVC.activityMed.getViewByCode(A.TopFarmMoneyRank) as ActivityNewZoneConsumeRank1View;
  expect(texts(view.list_itemList.cellAt(0)!)).toEqual(['4', '晨星(服)', '90']);
  expect(texts(view.gp_self)).toEqual(own);
});
