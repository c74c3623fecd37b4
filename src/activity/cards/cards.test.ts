import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { deedsOf } from '../../../sample/server/activityRules.ts';
import { now } from '../../../sample/server/days.ts';
import { DAY, nextMidnight, serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { clock } from '../../engine/clock.ts';
import { settle, texts } from '../../engine/testing.ts';
import type { Activity176 } from './Activity176.ts';
import type { ActivityNewYearWeekCrad } from './ActivityNewYearWeekCrad.ts';
import type { WeekFund } from './cards.ts';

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

test('a privilege card that ends at midnight counts its last day', async () => {
  await playGame(
    player => (deedsOf(player, A.EnjoyCard).boughtAt = now()),
    (body: { info?: { endEffectDt?: number } }) =>
      body.info?.endEffectDt
        ? { ...body, info: { ...body.info, endEffectDt: nextMidnight(body.info.endEffectDt) - DAY } }
        : body,
  );
  GameMVC.activityMed.showViewByCode(A.EnjoyCard);
  await settle(1000);
  expect(texts(GameMVC.activityMed.getViewByCode(A.EnjoyCard)!)).toContain('已领取 0/7');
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

test('all that the days of the week fund bring stands in its own place', async () => {
  await playGame();
  const { activityMed, activityPy } = GameMVC;
  const { content } = activityPy.allActivityData[A.WeekFund] as WeekFund;
  for (const step of content[1])
    step[1] = [
      [3, 30_000_000 + step[0], 1],
      [1, 1, 10],
      [1, 2, 10],
    ];
  activityMed.showViewByCode(A.WeekFund);
  await settle(1000);
  const view = activityMed.getViewByCode(A.WeekFund) as Activity176;
  const [total, day] = [view.gp_rewards, (view.list_root.cellAt(0) as any).gp_reward];
  expect([total.numChildren, day.numChildren]).toEqual([9, 3]);
  for (const { children, parent } of [total, day]) {
    const last = children.at(-1);
    expect(last.localToStage(last.width, 0).x).toBeLessThan(parent.localToStage(parent.width, 0).x);
  }
});
