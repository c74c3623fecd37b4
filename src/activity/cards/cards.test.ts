import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { deedsOf } from '../../../sample/server/activityRules.ts';
import { now } from '../../../sample/server/days.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { clock } from '../../engine/clock.ts';
import { settle } from '../../engine/testing.ts';
import type { ActivityNewYearWeekCrad } from './ActivityNewYearWeekCrad.ts';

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

test('the week card is not sold when its event is over', async () => {
  await playGame();
  const code = A.NewYearWeekCrad;
  const { endDt } = GameMVC.activityPy.allActivityData[code]!;
  GameMVC.activityMed.showViewByCode(code);
  await settle(1000);
  const { btn } = GameMVC.activityMed.getViewByCode(code) as ActivityNewYearWeekCrad;
  expect(btn.visible).toBe(true);
  clock.sleep((endDt - serverTime()) * 1000);
  await settle(2000);
  expect(btn.visible).toBe(false);
});
