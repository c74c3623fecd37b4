/*
 * Taps through the hunt, the wheel and the ring of houses against prepared server replies.
 * beforeEach starts a fresh world and collects messages in told; answer sets the next reply, and
 * world.sent holds the requests. Time is moved by hand with advance and settle, so the tests can
 * look just before and just after an animation ends.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { run, startActivities, type World } from '../testing.ts';

let world: World;
let told: string[];
beforeEach(() => {
  world = startActivities();
  told = [];
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(text => void told.push(String(text)));
  // Effects end at once, so the times measured below are those of the light and the figure alone.
  Utils.DragonBoneTools.playOnce = async () => {};
  Utils.DragonBoneTools.create = (_name, _done, _context, _options, failed) => failed?.();
});

/**
 * Rows of the hunt: id from 1 to 12, reward, an unused column, and a rarity that goes 0, 1, 2 in
 * turn.
 */
const cells = Array.from({ length: 12 }, (_, index) => [index + 1, [[1, 1, 5]], 0, index % 3]);

async function open(code: number): Promise<any> {
  GameMVC.activityMed.showViewByCode(code);
  await settle(700);
  return GameMVC.activityMed.getViewByCode(code);
}

/**
 * The server's info is a JSON text; the results in rewardShow are what the light or the figure
 * runs to.
 */
const answer = (rewardShow: readonly number[], data: object = {}) =>
  (world.replies.DoCommonOperation = {
    info: JSON.stringify({ ...data, rewardShow }),
    clientReward: { rewards: [{ type: 1, code: 1, num: 5 }] },
  });

test('the light stops where the server says, wherever it stood, and the reward comes after it', async () => {
  run(A.HuntTreasure, [[[[1, 1, 9]], [[1, 1, 90]]], cells, []], { records: [] });
  const view = await open(A.HuntTreasure);
  // 2512 ms is the whole first run: 30 steps of 60 ms, 342 ms of slowing down and 370 ms of
  // blinking at the end. A 0 stands for a run whose exact time is not checked. The runs build on
  // each other, as the light starts where it last stopped.
  for (const [draws, shown, cell, ms] of [
    [1, [6], 5, 2512],
    [1, [6], 5, 0],
    [2, [2, 5, 8, 4, 11, 10, 3, 6, 9, 12], 3, 0],
    [2, [2, 5, 8, 11, 3, 6, 9, 12, 2, 5], 4, 0],
  ] as const) {
    answer(shown);
    vi.mocked(GameMVC.backpackPy.handleClientReward).mockClear();
    tap((draws === 1 ? view.btn_1 : view.btn_10).btn_btn);
    // Tapped while the first draw is under way; the empty world.sent below shows that it asked for
    // nothing.
    tap(view.btn_1.btn_btn);
    await settle(0);
    expect(world.sent.pop()).toEqual(['DoCommonOperation', { code: A.HuntTreasure, num: draws }]);
    expect(world.sent).toEqual([]);
    // For the first run this stops 100 ms short of the end, and the next advance goes 100 ms past
    // it.
    advance(ms ? ms - 100 : 500);
    await settle(0);
    expect(GameMVC.backpackPy.handleClientReward).not.toHaveBeenCalled();
    advance(ms ? 200 : 8000);
    await settle(0);
    expect(GameMVC.backpackPy.handleClientReward).toHaveBeenCalledTimes(1);
    expect([view.gp_move.x, view.gp_move.y]).toEqual([view[`img_${cell}`].x, view[`img_${cell}`].y]);
  }
});

test('after a refusal the next draw can be tried', async () => {
  run(A.HuntTreasure, [[[[1, 1, 9]], [[1, 1, 900]]], cells, []], {});
  answer([1]);
  const view = await open(A.HuntTreasure);
  vi.mocked(Utils.Socket.send).mockRejectedValueOnce({ err: 1 });
  tap(view.btn_1.btn_btn);
  await settle();
  tap(view.btn_1.btn_btn);
  await settle();
  // The refused request is not recorded, so the single entry comes from the second tap.
  expect(world.sent.length).toBe(1);
  tap(view.btn_10.btn_btn);
  await settle(9000);
  tap(view.btn_10.btn_btn);
  // One message for two taps on ten draws: the first fell into the running hunt and was ignored,
  // the second came after it and met the price.
  expect(told).toEqual(['您的钻石不足！']);
});

test.each([
  [{ amounts: 40, targeted: [] }, '40/60', ['累充达到目标可获得抽奖次数']],
  [{ amounts: 500, targeted: cells.map(([id]) => id) }, '60/60', ['已获得所有奖励']],
])('the recharge wheel counts up to the next goal: %j', async (data, progress, texts) => {
  run(A.RechargeRotate, [[[30], [60]], cells.map(([id]) => [id, 0, [[1, 1, 5, 1]]]), []], data);
  const view = await open(A.RechargeRotate);
  // Catches the dialog's text in the same list as the short messages, so both cases can be
  // compared alike.
  vi.spyOn(facade(), 'showSubView').mockImplementation((_name, _id, params: any) => {
    told.push(params.commonTips);
  });
  expect([view.blb_rr_progress.text, view.blb_rr_reTime.text]).toEqual([progress, '0']);
  tap(view.btn_rr_oprt);
  expect([told, world.sent]).toEqual([texts, []]);
});

test('the figure runs around the ring to the last of the results', async () => {
  GameMVC.playerPy.playerInfoVO.fashionCode = 0;
  run(A.SF2020TurnTable, [[[[1, 1, 9]], [[1, 1, 90]]], cells], { records: [] });
  // The houses count on from the last result: 4 to 2 takes 3720 ms, 2 to 3 takes 230 ms, and from
  // 3 back to 3 takes 4200 ms.
  const view = await open(A.SF2020TurnTable);
  // From the fourth house: ten legs, one leg, and a whole lap.
  for (const [shown, place, least, most] of [
    [[7, 2], [152, 304], 3000, 4200],
    [[3], [190, 277], 150, 300],
    [[3], [190, 277], 3800, 4600],
  ] as const) {
    answer(shown, { records: [] });
    vi.mocked(GameMVC.backpackPy.handleClientReward).mockClear();
    tap(view.btn_10);
    await settle(0);
    // The reward must still be held back at the lower bound and be handed out by the upper one.
    advance(least);
    await settle(0);
    expect(GameMVC.backpackPy.handleClientReward).not.toHaveBeenCalled();
    advance(most - least);
    await settle(0);
    expect(GameMVC.backpackPy.handleClientReward).toHaveBeenCalledTimes(1);
    expect([view.role.horizontalCenter, view.role.bottom]).toEqual(place);
  }
});
