/*
 * Runs the views of the spring events against a faked world: a test starts an activity with
 * made-up content and data, opens its view, then compares what is shown and which messages were
 * sent. `world` collects the sent messages and holds the replies, and `toast` catches the short
 * messages to the player. Both are renewed before each test, so calls and replies do not leak from
 * one test into the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { run, startActivities, type World } from '../testing.ts';
import type { Activity228 } from './Activity228.ts';
import type { Activity229 } from './Activity229.ts';
import type { Activity232 } from './Activity232.ts';
import type { Activity234 } from './Activity234.ts';

let world: World;
const toast = vi.fn();

beforeEach(() => {
  world = startActivities();
  // `mockReset` returns the mock itself, so one expression forgets the earlier calls and installs
  // it again.
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(toast.mockReset());
});

/**
 * The view is looked up only after the wait, as opening takes time. The cast is unchecked: the
 * caller must name the view that belongs to the code.
 */
async function open<View>(code: number, params?: object): Promise<View> {
  GameMVC.activityMed.showViewByCode(code, params);
  await settle(1500);
  return GameMVC.activityMed.getViewByCode(code) as View;
}

/** Each level costs so much of what the player has 100 of. */
const kind = (id: number, ...costs: number[]) => [
  id,
  [0, ...costs].map((num, level) => [level, level ? [[1, 1, num]] : [], [[1, 2, level]], `p${id}_${level}`]),
  `描述${id}`,
];
/**
 * With 100 in hand, 60 for level 2 of ornament 1 can be paid, but the 500 for the others cannot.
 */
const cottage = [[1, 2, 3, 4, 5, 6].map(id => kind(id, 50, id === 1 ? 60 : 500)), [[1, 3, []]], []];

test.each([
  [1, '解锁', '（解锁后达到lv1）', 'p1_0_png', undefined, true],
  [2, '升级', '（lv1装扮升级到lv2）', 'p2_1_png', 'p2_2_png', true],
  [3, '已满级', '', 'p3_2_png', undefined, false],
])('ornament %i can be: %s', async (typeId, label, tip, now, next, hasCost) => {
  // Ornament 1 is absent from the data and so still locked; 2 stands at level 1, and 3 at level 2,
  // the last that `kind` gives it.
  run(A.SF2020SnowyCottage, cottage, { ornament: [[2, 1], [3, 2]], targeted: [] }); // prettier-ignore
  const view = await open<Activity228>(A.SF2020SnowyCottage, { code: A.SF2020SnowyCottage, typeId });
  expect([view.btn_ope.label, view.lb_levelUpTip.text, view.img_left.source, view.cost.visible]).toEqual([
    label,
    tip,
    now,
    hasCost,
  ]);
  // A hidden right half counts as undefined, whatever picture its image may still hold.
  expect(view.gp_levelUp.visible ? view.img_right.source : undefined).toBe(next);
  tap(view.btn_ope);
  expect(world.sent.at(-1)).toEqual([
    'DoCommonOperation',
    { code: A.SF2020SnowyCottage, id: 1, num: typeId },
  ]);
});

test('from the cottage nothing opens that does not run', async () => {
  run(A.SF2020, []);
  const view = await open<Activity234>(A.SF2020);
  tap(view.gp_shop);
  await settle(100);
  expect(GameMVC.activityMed.getViewByCode(A.SecondExchangeGifts)).toBeUndefined();
  expect(toast).toHaveBeenCalledExactlyOnceWith('活动未开启');
});

test('the cottage shows what hangs there, and follows each rise', async () => {
  // Level 9 lies beyond the last row of ornament 1, so the picture of level 2 is expected.
  const activity = run(A.SF2020SnowyCottage, cottage, { ornament: [[1, 9]], targeted: [] }); // prettier-ignore
  run(A.SF2020, []);
  const view = await open<Activity234>(A.SF2020);
  const shown = () => [view.img_228_0, view.img_228_1, view.img_228_2].map(({ source }) => source);
  expect(shown()).toEqual(['p1_2_png', 'p1_2_png', 'p2_0_png']);
  const dot = () => NoticeManager.isNoticeShow(NT.SF_LEVEL_REWARD);
  // No dot: ornament 2 would need 500 for its next level, and the locked ornament 1 does not
  // count, though its first level costs only 50.
  activity.updateData({ ornament: [[2, 1]], targeted: [] }); // prettier-ignore
  expect([shown(), dot()]).toEqual([['p1_0_png', 'p1_0_png', 'p2_1_png'], false]);
  // Now ornament 1 is at level 1 and its next level costs 60 of the 100, which lights the dot.
  activity.updateData({ ornament: [[1, 1], [2, 2]], targeted: [] }); // prettier-ignore
  expect(dot()).toBe(true);
});

test.each([
  ['what is missing', { amount: 70, targeted: '[1,2]' }, '前往充值', '30'],
  ['the next filling', { amount: 100, targeted: '[1,2]' }, '领取', ''],
  ['that nothing is left', { amount: 100, targeted: '[1,2,3]' }, '已领取', ''],
])('the treasure bowl tells %s', async (_name, data, label, missing) => {
  // In the first case tiers 1 and 2 are taken and tier 3 needs 100, so 100 - 70 = 30 is missing.
  const tiers = [[1, 6, []], [2, 50, []], [3, 100, []]]; // prettier-ignore
  run(A.SF2020JuBaoPen, [7, [[1, tiers]]], data);
  const view = await open<Activity229>(A.SF2020JuBaoPen);
  expect([view.btn_ope.label, view.gp_needRecharge.visible && view.bm_needRecharge.text]).toEqual([
    label,
    missing || false,
  ]);
});

test('the blessing grows by steps up to its limit, and is harvested once', async () => {
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  // Must be set before the view opens, since opening asks for this info.
  world.replies.GetCommonActivityInfo = { info: '{"gExp":980}' };
  run(A.SF2020GuaJi, [60, 15, 1000], { gExp: 980 });
  const view = await open<Activity232>(A.SF2020GuaJi);
  expect(world.sent).toEqual([['GetCommonActivityInfo', { code: A.SF2020GuaJi }]]);
  expect([view.bm_cur.text, view.gp_time.visible]).toEqual(['980/', true]);
  // One period of 60 seconds has passed, with a second to spare: 980 + 15 = 995.
  advance(61_000);
  expect(view.bm_cur.text).toBe('995/');
  // The next step would give 1010 but stops at the limit of 1000, where the countdown disappears.
  advance(60_000);
  expect([view.bm_cur.text, view.gp_time.visible]).toEqual(['1000/', false]);
  world.replies.DoCommonOperation = { info: '{"gExp":0}', clientReward: { rewards: [] } };
  tap(view.btn_ope);
  await settle();
  // The reply has set the savings to 0, so this tap must end in a message and send nothing.
  tap(view.btn_ope);
  await settle();
  expect(toast.mock.calls).toEqual([['无可收获奖励']]);
  expect(world.sent.filter(([message]) => message === 'DoCommonOperation')).toHaveLength(1);
});
