/*
 * Checks how RankPy reuses, replaces and refetches a ranking list, and that the leaderboard screen
 * shows players with equal ranks.
 */
import { expect, test, vi } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { startShell } from '../app/testing.ts';
import { Utils } from '../app/Utils.ts';
import { texts } from '../engine/testing.ts';
import { RankPy } from './RankPy.ts';

test('a list is asked for once in a while; the server may send a newer one', async () => {
  startShell();
  GameMVC.loginPy = { isSelf: (id: number) => id === 1 } as never;
  const row = (rank: number, playerId: number) => ({ rank, playerBaseInfo: { playerId } });
  const send = vi.spyOn(Utils.Socket, 'send').mockResolvedValue({ ranks: [], selfRank: row(9, 1) });
  const rankPy = new RankPy();
  const first = await rankPy.GetRankList(2);
  // A bare number and an object with rankType mean the same list, so the second call returns the
  // very same object without sending.
  expect(await rankPy.GetRankList({ rankType: 2 })).toBe(first);
  expect([send.mock.calls.length, rankPy.getSelfRank(2)?.rank]).toEqual([1, 9]);

  // The own rank is now read from the row of player 1, so 2 takes the place of the 9 sent as
  // selfRank.
  rankPy.updateRankData({ rankType: 2, ranks: [row(1, 5), row(2, 1)] });
  expect(rankPy.getSelfRank(2)?.rank).toBe(2);
  // A newer list without the own row removes the rank; the old 2 must not linger.
  rankPy.updateRankData({ rankType: 2, ranks: [row(1, 5)] });
  expect(rankPy.getSelfRank(2)).toBeUndefined();
  // An interval of 0 makes the kept list too old at once, hence the second request.
  await rankPy.GetRankList({ rankType: 2, refreshInterval: 0 });
  expect(send).toHaveBeenCalledTimes(2);
});

test('whoever shares a place stands on the leaderboard, too', async () => {
  const names = ['甲', '乙', '丙', '丁', '戊'];
  // Three players share rank 2 and nobody holds 3 or 4, so a screen that picked one player for
  // each rank would lose names.
  const ranks = [1, 2, 2, 2, 5].map((rank, index) => ({
    rank,
    playerBaseInfo: { playerId: 100 + index, name: names[index] },
  }));
  const game = await playGame(undefined, body => ('ranks' in body ? { ...body, ranks } : body));
  expect(texts(await game.open('RankMediator', 'MAIN'))).toEqual(expect.arrayContaining(names));
});
