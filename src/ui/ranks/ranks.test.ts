import { beforeEach, expect, test } from 'vitest';
import '../../gen/widgets.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { startShell } from '../../app/testing.ts';
import { advance, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { CommonRankPanel } from './panels.ts';

beforeEach(() => {
  loadGenerated();
  startShell();
});

test('a leaderboard that arrives after the player has gone on to another one is not shown', () => {
  const answers: ((list: object) => void)[] = [];
  GameMVC.rankPy = { GetRankList: (_source: unknown, done: never) => answers.push(done) } as never;
  GameMVC.loginPy = { isSelf: () => true } as never;
  GameMVC.playerPy = { playerInfoVO: {} } as never;
  const panel = layers.mainLayer.add(new CommonRankPanel());
  const [first, second] = [1, 2].map(rankType => ({ rankType, keyWord: '积分' })) as [any, any];
  panel.updateView({ configs: [first, second] });
  panel.updateList(second);
  const listOf = (key: number) => ({ ranks: [{ rank: 7, key }] });
  answers[1]!(listOf(222));
  answers[0]!(listOf(111));
  advance(50);
  expect(texts(panel)).toContain('222');
  expect(texts(panel)).not.toContain('111');
});
