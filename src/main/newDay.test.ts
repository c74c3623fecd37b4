import { expect, test } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { Config } from '../data/Config.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { clock } from '../engine/clock.ts';
import { settle } from '../engine/testing.ts';

test('what is open from midnight on calls at once, though the phone is half a second late', async () => {
  const game = await playGame(player => (player.level = 60));
  await game.passMidnight();
  expect(NoticeManager.isNoticeShow(NT.WORLD_BOSS)).toBe(true);
});

test('a battle that lasts over midnight costs nothing of the new day', async () => {
  const game = await playGame(player => (player.level = 60));
  const { demons } = GameMVC.guajiPy;
  const { count } = demons.playerDemonInfo!;
  demons.ChallengeDemon(demons.availableDemons[0]!.uuid);
  await settle(3000);
  await game.passMidnight();
  await game.winBattle();
  expect(demons.playerDemonInfo!.count).toBe(count);
});

test('the boss and the king of the world call whoever is there when their hour comes, and not before', async () => {
  await playGame(player => (player.level = 60));
  const afternoon = '[[[12,0],[18,0],[]]]';
  Config.pack['t_entrance_time'] = { [MODULE.ServerBoss]: { timeConfig: afternoon } as never };
  const hours = { constValue: afternoon };
  Config.pack['t_const'] = { ...Config.pack['t_const'], WorldKingDt: hours, SingleWorldKingDt: hours };
  const seen: boolean[][] = [];
  // From ten o'clock on.
  for (const wait of [0, 3, 6]) {
    clock.sleep(wait * 3_600_000);
    await settle(16_000);
    seen.push([NT.WORLD_BOSS, NT.WORLD_KING].map(NoticeManager.isNoticeShow));
  }
  expect(seen).toEqual([
    [false, false],
    [true, true],
    [false, false],
  ]);
});
