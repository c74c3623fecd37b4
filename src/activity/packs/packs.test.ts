import { beforeEach, expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, texts } from '../../engine/testing.ts';
import { run, startActivities } from '../testing.ts';
import { chestsOf } from './diary.ts';
import { groupGoods, progressOf } from './groupPurchase.ts';
import { packOfToday } from './luxury.ts';

beforeEach(() => {
  startActivities();
  GameMVC.rechargePy.getGoodInfo = id => ({ id, price: id }) as never;
});

const records = (...ids: number[]) => ids.map(id => ({ id, num: 1 }));

test.each([
  ['the free one', [], 1, 1],
  ['the next one for money', [1, 2], 3, 2],
  ['the last one, when all are bought', [1, 2, 3], 3, 6],
])('of the day’s packs %s is offered', (_name, taken, id, status) => {
  const rows = [[1, 1, 0, [], 1], [1, 2, 6, [], 1], [1, 3, 30, [], 1], [1, 4, 60, [], 0], [2, 5, 0, [], 1]]; // prettier-ignore
  const activity = run(A.DailyLuxuryGifts, rows, { day: 1, targeted: records(...taken) });
  expect(packOfToday(activity)).toMatchObject({ id, status });
});

test.each([
  ['closes when the next opens tomorrow', 2, [1, 2], ''],
  ['offers the next as soon as its day has come', 3, [1, 2], '三'],
  ['leaves none out', 3, [2], '一'],
])('the ladder of packs %s', async (_name, day, bought, name) => {
  const rows = [[2, 2, 6, [], '二'], [1, 1, 6, [], '一'], [3, 3, 6, [], '三']]; // prettier-ignore
  run(A.SecondDailyGifts, rows, { day, targeted: records(...bought) });
  GameMVC.activityMed.showViewByCode(A.SecondDailyGifts);
  await settle(1500);
  expect(texts(layers.panelLayer).filter(text => /^[一二三]$/.test(text))).toEqual(name ? [name] : []);
});

test('a day’s chests grow up to the fifth', () => {
  const rows = [6, 5, 4, 3, 2, 1].map(code => [code, 0, 1, 6, [], 1, [], '']);
  const activity = run(A.OtherDiamondGifts, rows, { day: 1, amounts: 6, giftTargeted: '[[2,1]]' });
  expect(chestsOf(activity, 1).map(({ code, size, isSold }) => [code, size, isSold])).toEqual([
    [1, 1, false],
    [2, 2, true],
    [3, 3, false],
    [4, 4, false],
    [5, 5, false],
    [6, 5, false],
  ]);
});

test('on the bar of buyers every step of the discount is as long as the others', () => {
  const tiers = [[0, 100], [1000, 90], [3000, 80], [5000, 70], [10_000, 50]]; // prettier-ignore
  const shares = [0, 500, 1000, 4000, 7500, 10_000, 99_999].map(num => {
    const activity = run(A.NewZoneGroupPurchase, [[1, [], 2, 300, tiers]], { itemList: [{ code: 1, num }] });
    return progressOf(groupGoods(activity)[0]!);
  });
  expect(shares).toEqual([0, 0.125, 0.25, 0.625, 0.875, 1, 1]);
});
