import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { deedsOf } from '../../../sample/server/activityRules.ts';
import { now } from '../../../sample/server/days.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';

test('whoever plays at midnight sees that the next gift of the privilege card is there', async () => {
  const game = await playGame(player => {
    const deeds = deedsOf(player, A.EnjoyCard);
    deeds.boughtAt = now();
    deeds.taken.add(1);
  });
  const isDue = () => NoticeManager.isNoticeShow(NT.ALL_ACTIVITY[A.EnjoyCard]!);
  expect(isDue()).toBe(false);
  await game.passMidnight();
  expect(isDue()).toBe(true);
});
