import { expect, test, vi } from 'vitest';
import { GameMVC } from '../app/GameMVC.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { RankPy } from './RankPy.ts';

test('a list is asked for once in a while; the server may send a newer one', async () => {
  startShell();
  GameMVC.loginPy = { isSelf: (id: number) => id === 1 } as never;
  const row = (rank: number, playerId: number) => ({ rank, playerBaseInfo: { playerId } });
  const send = vi.spyOn(Utils.Socket, 'send').mockResolvedValue({ ranks: [], selfRank: row(9, 1) });
  const rankPy = new RankPy();
  const first = await rankPy.GetRankList(2);
  expect(await rankPy.GetRankList({ rankType: 2 })).toBe(first);
  expect([send.mock.calls.length, rankPy.getSelfRank(2)?.rank]).toEqual([1, 9]);

  rankPy.updateRankData({ rankType: 2, ranks: [row(1, 5), row(2, 1)] });
  expect(rankPy.getSelfRank(2)?.rank).toBe(2);
  rankPy.updateRankData({ rankType: 2, ranks: [row(1, 5)] });
  expect(rankPy.getSelfRank(2)).toBeUndefined();
  await rankPy.GetRankList({ rankType: 2, refreshInterval: 0 });
  expect(send).toHaveBeenCalledTimes(2);
});
