import { beforeEach, expect, test } from 'vitest';
import { GameMVC } from '../app/GameMVC.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { run, startActivities } from './testing.ts';

beforeEach(() => void startActivities());

const days = [[1, 11, 0, [], 1], [1, 12, 0, [], 1], [2, 21, 0, [], 1]]; // prettier-ignore
const taken = (...ids: number[]) => ids.map(id => ({ id, num: 1 }));
const steps = [[1, [], 6, 0, 1], [2, [], 6, 0, 3]]; // prettier-ignore
const paid = (count: number) => ({ key: 6, rewardTargeted: [1, 2], rechargeTargeted: `[[6,${count}]]` });

test.each([
  [
    'all packs of the day',
    A.DailyLuxuryGifts,
    days,
    { day: 1, targeted: taken(11) },
    { day: 1, targeted: taken(11, 12) },
  ],
  ['one pack a day', A.OneYuanGifts, days, { day: 1, targeted: [] }, { day: 1, targeted: taken(12) }],
  [
    'the last pack that is drawn',
    A.NewOneYuanGifts,
    days,
    { day: 9, targeted: taken(21) },
    { day: 2, targeted: taken(21) },
  ],
  [
    'a ladder up to today',
    A.SecondDailyGifts,
    [[1], [2], [3]],
    { day: 2, targeted: taken(1) },
    { day: 2, targeted: taken(1, 2) },
  ],
  ['the first recharge, until its last day', A.FirstRecharge1, steps, paid(2), paid(3)],
])('the main screen offers %s as long as something is left', (_name, code, content, left, done) => {
  // prettier-ignore
  const offersWith = (data: object) => (run(code, content, data), GameMVC.activityPy.hasOffer(code));
  expect([offersWith(left), offersWith(done)]).toEqual([true, false]);
});

test('without a state there is nothing to offer, nor with a content that can not be read', () => {
  run(A.OneYuanGifts, days);
  expect(GameMVC.activityPy.hasOffer(A.OneYuanGifts)).toBe(false);
  run(A.VipPreferentialGift, [], [{ times: 0 }]);
  expect(GameMVC.activityPy.hasOffer(A.VipPreferentialGift)).toBe(false);
});
