import { beforeEach, expect, test } from 'vitest';
import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { DAY, serverClock } from '../../data/calendar.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { NOW, run, startActivities } from '../testing.ts';

beforeEach(() => void startActivities());

const isLit = (code: number) => NoticeManager.isNoticeShow(NT.ALL_ACTIVITY[code]!);
const [cheap, dear] = [[[1, 1, 100]], [[1, 1, 101]]]; // prettier-ignore

/** The state that lights the dot, and a near one that does not. */
const cases: Record<string, [code: number, content: unknown, lit: object, dark: object]> = {
  'a target is reached and not taken': [
    A.FlashCapsuleHigh3,
    [[5, 10, []]],
    { key: 10, targeted: [{ id: 5, num: 0 }] },
    { key: 10, targeted: [{ id: 5, num: 1 }] },
  ],
  'only the rows of the running cycle count': [
    A.DailyLoginWeal,
    [7, [[1, [[1, 1, []]]], [2, [[2, 5, []]]]]], // prettier-ignore
    { key: 1, curCycle: 1 },
    { key: 1, curCycle: 2 },
  ],
  'spent diamonds are counted whole': [
    A.ConsumeDiamondTask,
    [[1, 12_000, [], 708]],
    { keyList: [{ taskType: 708, key: 12_000 }] },
    { keyList: [{ taskType: 708, key: 2000 }] },
  ],
  'weapons of a higher level count for a lower one': [
    A.MagicalUpGradeTask,
    [[1, 30_003, [], 904]],
    { keyList: [{ taskType: 30_000, key: 1 }, { taskType: 40_000, key: 2 }] }, // prettier-ignore
    { keyList: [{ taskType: 30_000, key: 1 }, { taskType: 20_000, key: 4 }] }, // prettier-ignore
  ],
  'an exchange can be paid and is not used up': [
    A.ItemGifts,
    [7, [[1, [[1, [], cheap, 2], [2, [], dear, 2], [3, [], [], 2]]]]], // prettier-ignore
    { curCycle: 1, targeted: [{ id: 1, num: 1 }] },
    { curCycle: 1, targeted: [{ id: 1, num: 2 }] },
  ],
  'a recharge reward of the first cycle waits': [
    A.SecondOpenServerRecharge,
    [7, [[1, [[9, 60, []]]]]],
    { amount: 60, targeted: '[]' },
    { amount: 60, targeted: '[9]' },
  ],
  'a chest for recharging on several days waits': [
    A.ContinueRechargeReward,
    [6, [[1, []], [2, []], [3, []]], [[11, 2, []]]], // prettier-ignore
    { amounts: 0, rechargeDays: 2, targeted: '[]' },
    { amounts: 0, rechargeDays: 2, targeted: '[[11]]' },
  ],
  'a day of the privilege card waits, in the block that the player has come to': [
    A.EnjoyCard,
    [2, [[1, []], [2, []]]], // prettier-ignore
    { startEffectDt: NOW - 3 * DAY, endEffectDt: NOW + DAY, targeted: [2, 1] },
    { startEffectDt: NOW - 3 * DAY, endEffectDt: NOW + DAY, targeted: [4, 3, 2, 1] },
  ],
  // It was bought in the morning, and ends at midnight.
  'the last day of the privilege card waits, and none comes after it': [
    A.EnjoyCard,
    [2, [[1, []], [2, []]]], // prettier-ignore
    { startEffectDt: NOW - 3 * DAY, endEffectDt: NOW - 1.375 * DAY, targeted: [1] },
    { startEffectDt: NOW - 3 * DAY, endEffectDt: NOW - 1.375 * DAY, targeted: [1, 2] },
  ],
  'some hours more bring no further gift of the privilege card': [
    A.EnjoyCard,
    [2, [[1, []], [2, []]]], // prettier-ignore
    { startEffectDt: NOW - 3 * DAY, endEffectDt: NOW - 0.5 * DAY, targeted: [1] },
    { startEffectDt: NOW - 3 * DAY, endEffectDt: NOW - 0.5 * DAY, targeted: [1, 2] },
  ],
  'the growth fund pays for a level': [
    A.NewGrowFund,
    [0, [[10, []], [11, []]]], // prettier-ignore
    { buy: true, targeted: [] },
    { buy: true, targeted: [10] },
  ],
  'the week fund opens with a large recharge': [
    A.WeekFund2,
    [30, [[1, []]]],
    { amounts: 30, day: 1, targeted: [] },
    { amounts: 29, day: 1, targeted: [] },
  ],
  'a day of the first recharge waits': [
    A.FirstRecharge1,
    [[1, [], 6, 0, 1], [2, [], 6, 0, 2]], // prettier-ignore
    { key: 6, rewardTargeted: [1], rechargeTargeted: '[[6,2]]' },
    { key: 6, rewardTargeted: [1], rechargeTargeted: '[[6,1]]' },
  ],
  'a red packet is given out now': [
    A.TimerLuckyMoney,
    [[[[8, 30], [9, 30]], [[20, 0], [21, 0]]]], // prettier-ignore
    { targeted: [NOW - DAY] },
    { targeted: [NOW - 60] },
  ],
  'heroes of a kind were collected': [
    A.CollectHero,
    [[1, [[1, 3, 12, 5, 10]], []]],
    { genericityList: '{"031205":10}' },
    { genericityList: '{"031205":9}' },
  ],
  'the more the zone buys, the cheaper it gets': [
    A.NewZoneGroupPurchase,
    [[1, [], 3, 125, [[10, 90], [50, 80]]]], // prettier-ignore
    { itemList: [{ code: 1, num: 50, times: 2 }] },
    { itemList: [{ code: 1, num: 49, times: 2 }] },
  ],
};

test.each(Object.entries(cases))('%s', (_name, [code, content, lit, dark]) => {
  const activity = run(code, content, lit);
  expect(isLit(code)).toBe(true);
  activity.updateData(dark);
  expect(isLit(code)).toBe(false);
});

test('the month card tells of both cards', () => {
  run(A.MonthCard, [], { day: 0 });
  run(A.WholeLifeCard, [], { hasPurchased: true, giftFlag: 0 });
  expect([isLit(A.MonthCard), isLit(A.WholeLifeCard)]).toEqual([true, false]);
  GameMVC.activityPy.allActivityData[A.WholeLifeCard]!.updateData({ hasPurchased: true, giftFlag: 1 });
  expect(isLit(A.MonthCard)).toBe(false);
});

test('dots go dark when what would pay for the exchange is spent elsewhere', () => {
  run(A.NewItemGifts, [7, [[1, [[1, [], cheap, 3]]]]], { curCycle: 1 });
  expect(isLit(A.NewItemGifts)).toBe(true);
  GameMVC.backpackPy.checkEnough = () => false;
  NoticeManager.localResUpdate({ [EEntityType.EEntityTypeMoney]: true });
  NoticeManager.intervalUpdate(1000);
  expect(isLit(A.NewItemGifts)).toBe(false);
});

test('what opens at an hour lights its dot by itself', () => {
  const window = [[10, 0], [11, 0]]; // prettier-ignore
  const codes = [A.TimerLuckyMoney, A.NewYearChallenge];
  run(A.TimerLuckyMoney, [[window]], {});
  run(A.NewYearChallenge, [window, [[0, [], 0, [], 0, []]]], { sectionId: 1 });
  expect(codes.map(isLit)).toEqual([false, false]);
  serverClock.offset += 1.5 * 3_600_000;
  notify(CN.GAME_HEARTBEAT);
  expect(codes.map(isLit)).toEqual([true, true]);
});
