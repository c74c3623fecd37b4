import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { startShell } from '../../app/testing.ts';
import { Config } from '../../data/Config.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { bandList } from './bands.ts';
import { goalList } from './goals.ts';
import { CommonRankPanel, CommonRewardPanel } from './panels.ts';

beforeEach(() => {
  loadGenerated();
  startShell();
});

test('a leaderboard that arrives after the player has gone on to another one is not shown', async () => {
  const answers: ((list: object) => void)[] = [];
  GameMVC.rankPy = { GetRankList: () => new Promise(answer => answers.push(answer)) } as never;
  GameMVC.loginPy = { isSelf: () => true } as never;
  GameMVC.playerPy = { playerInfoVO: {} } as never;
  const panel = layers.mainLayer.add(new CommonRankPanel());
  const [first, second] = [1, 2].map(rankType => ({ rankType, keyWord: '积分' })) as [any, any];
  panel.updateView({ configs: [first, second] });
  panel.updateList(second);
  const listOf = (key: number) => ({ ranks: [{ rank: 7, key }] });
  answers[1]!(listOf(222));
  answers[0]!(listOf(111));
  await settle(50);
  expect(texts(panel)).toContain('222');
  expect(texts(panel)).not.toContain('111');
});

test('rewards tell the own place as soon as its leaderboard has come', async () => {
  Config.pack.t_ranking_reward = {
    1: { type: 7, rankUpper: 1, rankLower: 9, wDay: 0, rewards: '[]', rewardsDesc: '' },
  };
  let [selfRank, answer]: [object | undefined, () => void] = [undefined, () => {}];
  GameMVC.rankPy = {
    getSelfRank: () => selfRank,
    GetRankList: () => new Promise<void>(done => (answer = done)),
  } as never;
  const panel = layers.mainLayer.add(new CommonRewardPanel());
  panel.updateView({ configs: [bandList(7)] });
  expect(panel.lb_bestRank.text).toBe('无');
  selfRank = { rank: 4 };
  answer();
  await settle();
  expect(panel.lb_bestRank.text).toBe('4');
});

test('a place is promised what the last of its bands brings', () => {
  const band = (rankUpper: number, rankLower: number, diamonds: number) => ({
    type: 7,
    rankUpper,
    rankLower,
    wDay: 0,
    rewards: `[[1,1,${diamonds}]]`,
    rewardsDesc: '',
  });
  Config.pack.t_ranking_reward = { 1: band(1, 10, 300), 2: band(10, 50, 200), 3: band(51, 9999, 100) };
  const promised = [0, 9, 10, 50, 12_000].map(
    place => bandList(7, () => place).getTopRankInfo!().targetRewards[0]?.[2],
  );
  expect(promised).toEqual([undefined, 300, 200, 200, 100]);
});

test('what was claimed is not offered again', async () => {
  const panel = layers.mainLayer.add(new CommonRewardPanel());
  vi.spyOn(facade(), 'updateView').mockImplementation(() => panel.updateView());
  const claimed: number[] = [];
  const goal = { code: 3, order: 1, desc: '', rewards: '[]', isReached: true };
  const goals = () => [{ ...goal, isTaken: claimed.length > 0 }];
  panel.updateView({ configs: [goalList(goals, async code => claimed.push(code))] });
  for (let taps = 0; taps < 2; taps++) {
    advance(50);
    tap(panel.btn_bottom);
    await settle();
  }
  expect(claimed).toEqual([0]);
});
