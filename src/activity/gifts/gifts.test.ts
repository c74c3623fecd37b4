import { beforeEach, expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { notify } from '../../app/AppFacade.ts';
import type { BaseView } from '../../app/BaseView.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { Utils } from '../../app/Utils.ts';
import { DAY, serverClock } from '../../data/calendar.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { NOW, run, startActivities, type World } from '../testing.ts';
import type { ActivityTriggerGiftsView } from './ActivityTriggerGiftsView.ts';
import { hasPack, packLevels } from '../packs/levelPacks.ts';
import { redPacketNow } from './redPacket.ts';
import { triggeredOffers } from './triggered.ts';
import { vipOffer } from './vipOffer.ts';

let world: World;
beforeEach(() => {
  world = startActivities();
  GameMVC.rechargePy.getGoodInfo = id => ({ id, price: id }) as never;
});

const kinds = [[[1, 6, [], 100], [2, 30, [], 1000]]]; // prettier-ignore
const gift = (uuid: string, triggerDt: number, more: object = {}) => ({ code: 1, uuid, triggerDt, ...more });

test('gifts of heroes stand first, the last before the others, then those that still last, by their age', () => {
  const gifts = [
    gift('young', NOW - 10),
    gift('old', NOW - 90),
    gift('bought', NOW - 10, { buyDt: NOW }),
    gift('over', NOW - 100),
  ];
  run(A.TriggerGifts, kinds, { gifts: JSON.stringify(gifts) });
  run(A.BasicHeroGifts, [[[1, 68, []]], 0, 0, 40], { gifts: [{ code: 1, uuid: 'A', buyDt: 1 }, { code: 1, uuid: 'B' }] }); // prettier-ignore
  expect(triggeredOffers().map(({ uuid }) => uuid)).toEqual(['B', 'A', 'old', 'young']);
});

test('the screen of gifts closes when its last one has run out', async () => {
  run(A.TriggerGifts, kinds, { gifts: JSON.stringify([gift('last', NOW - 97)]) });
  GameMVC.activityMed.showViewByCode(A.TriggerGifts);
  await settle(100);
  expect(texts(layers.mainLayer)).toContain('6元');
  advance(4000);
  expect(GameMVC.activityMed.getViewByCode(A.TriggerGifts)).toBeUndefined();
});

test('news of money leave the chosen gift chosen', async () => {
  run(A.TriggerGifts, kinds, { gifts: JSON.stringify([gift('first', NOW - 20), gift('dear', NOW - 10, { code: 2 })]) }); // prettier-ignore
  GameMVC.activityMed.showViewByCode(A.TriggerGifts);
  await settle(100);
  const view = GameMVC.activityMed.getViewByCode(A.TriggerGifts) as ActivityTriggerGiftsView;
  tap(view.list_actItem.cellAt(1)!);
  expect(view.btn_buy.label).toBe('30元');
  notify(CN.MONEY_UPDATE);
  expect(view.btn_buy.label).toBe('30元');
});

test('packs of the levels show what is on sale, and two levels ahead', () => {
  world.level = 30;
  const rows = [10, 20, 25, 30, 40, 50, 60].map(level => [level, level, [], [], '', '', 0]);
  const state = {
    diamondTargeted: [[25, 1]],
    diamondGifts: [[10, NOW - 1], [20, NOW + DAY], [25, NOW + DAY], [30, NOW + DAY]], // prettier-ignore
  };
  const levels = packLevels(run(A.SecondLevelReward, [rows, []], state));
  expect(levels.map(level => [level.level, hasPack(level)])).toEqual([
    [20, true],
    [30, true],
    [40, false],
    [50, false],
  ]);
});

test('the VIP’s pack goes on step by step', () => {
  const steps = [[1, [], 0], [2, [[1, 1, 10]], '5'], [3, [[1, 1, 20]], 8]]; // prettier-ignore
  const next = (state: object) =>
    vipOffer(run(A.VipPreferentialGift, [[9, 2, steps, []]], state)).next?.discount;
  expect([next([]), next([{ times: 1 }]), next([{ times: 3 }])]).toEqual([0, 5, undefined]);
});

test.each([
  [9, [], 'coming', true, 3],
  [12.5, [], 'ready', true, undefined],
  [12.5, [12.1], 'taken', true, 7.5],
  [20.5, [12.1], 'ready', true, undefined],
  [20.5, [20.1], 'taken', false, undefined],
  [22, [], 'over', false, undefined],
])('at %d hours, packets taken at %j: %s', (hour, taken, state, isOffered, wait) => {
  serverClock.offset += (hour - 9) * 3_600_000;
  const targeted = taken.map(time => NOW + (time - 9) * 3600);
  const packets = run(A.TimerLuckyMoney, [[[[12, 0], [13, 0]], [[20, 0], [21, 0]]]], { targeted }); // prettier-ignore
  const { activityPy } = GameMVC;
  expect([redPacketNow(packets), activityPy.hasOffer(A.TimerLuckyMoney), activityPy.untilPacket]).toEqual([
    state,
    isOffered,
    wait && wait * 3600,
  ]);
});

test('a payment that brings another VIP level brings another gift bag, also while the old one is open', async () => {
  const game = await playGame();
  Utils.LocalStorageUtil.setTodayVaild('PUSH_GIFT_BAG');
  const { activityMed, rechargePy } = GameMVC;
  const open = async () => {
    activityMed.showViewByCode(A.PushGiftBag);
    await settle(1000);
    return activityMed.getViewByCode(A.PushGiftBag)!;
  };
  const offer = (bag: BaseView) => texts(bag).filter(text => !text.startsWith('剩余'));
  const bag = await open();
  const before = offer(bag);
  await rechargePy.purchase(rechargePy.getGoodInfo(105)!);
  await settle(1000);
  const after = offer(bag);
  await game.clear();
  expect(after).not.toEqual(before);
  expect(after).toEqual(offer(await open()));
});
