import { beforeEach, expect, test, vi } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { pageParams } from '../../net/pageParams.ts';
import { WebMgrQQZone } from '../../net/WebMgrQQZone.ts';
import { startActivities, type World } from '../testing.ts';
import { takeLinkedGift } from '../platform/prompts.ts';
import type { VIPPrivilegeView } from './VIPPrivilegeView.ts';

const [DAILY, FOR_VIPS] = [2401, 2410];
let world: World;

beforeEach(() => {
  const row = (qqZoneVip: number, vipRange = 0) => ({ rewards: '[]', qqZoneVip, vipRange });
  const t_gift = { [DAILY]: row(0), [FOR_VIPS]: row(0, 3), 3001: row(1), 3002: row(2), 3003: row(3) };
  world = startActivities({ t_gift });
  world.replies.GetFetchedList = { idList: [] };
  Utils.agentConfig.other = { isJhb: true };
});

const shown = () => layers.panelLayer.children.flatMap(child => texts(child));

test('a gift behind a link is claimed once a day, and by its members only; the player learns the result', async () => {
  for (const [gift, taken, giftRet, isClaimed, words] of [
    [DAILY, [], undefined, true, '恭喜你领取了：'],
    [DAILY, [DAILY], undefined, false, '每天只能领取一次哦'],
    [FOR_VIPS, [], { ret: 0 }, true, '恭喜你，获得VIP3礼包：'],
    [FOR_VIPS, [FOR_VIPS], '{"ret":0}', false, '你已经领取过VIP3礼包'],
    [FOR_VIPS, [], { ret: '0' }, true, '恭喜你，获得VIP3礼包：'],
    [FOR_VIPS, [], { ret: null }, false, '系统繁忙，请稍后重试或联系客服进行处理。'],
    [FOR_VIPS, [], { ret: 2008 }, false, '很遗憾，您的VIP等级已失效，点亮特权后重新领取。'],
    [FOR_VIPS, [], { ret: 9, msg: '稍后再来' }, false, '稍后再来'],
  ] as const) {
    layers.panelLayer.children.forEach(child => child.visible && (child as any).hide?.());
    world.sent.length = 0;
    GameMVC.activityPy.platform.giftList = taken;
    vi.spyOn(Utils.Http, 'toGet').mockResolvedValueOnce({ vip: { ret: 1 }, gift: giftRet });
    await new WebMgrQQZone().getVIPInfo();
    pageParams().GIFT = gift;
    takeLinkedGift();
    await settle(1000);
    const claims = world.sent.filter(([message]) => message === 'GetGiftReward').length;
    expect([gift, claims, shown().includes(words)]).toEqual([gift, Number(isClaimed), true]);
  }
});

test('a gift that the server refuses is reported as such', async () => {
  vi.mocked(Utils.Socket.send).mockRejectedValueOnce({ err: 1 });
  Object.assign(pageParams(), { GIFT: DAILY });
  takeLinkedGift();
  await settle(1000);
  expect([world.sent, shown().includes('领取失败')]).toEqual([[], true]);
});

test('members see the gift of their level and the next one; the platform is asked before the claim', async () => {
  const answer = { ret: '0', level: 0, pay_fee_min: 30 };
  vi.spyOn(Utils.Http, 'toGet').mockImplementation(async () => ({ vip: { ...answer } }));
  vi.spyOn(Utils.MsgUtils, 'addMidMsg');
  pageParams().QQVipLevel = 0;
  GameMVC.activityMed.showViewByCode(A.QQZoneVipGift);
  await settle(100);
  const view = GameMVC.activityMed.getViewByCode(A.QQZoneVipGift) as VIPPrivilegeView;
  const titles = () => view.list_itemList.dataProvider.map(({ title }) => title);
  expect(titles()).toEqual(['下一个小游戏VIP1礼包，可领取：']);
  answer.level = 2;
  view.updateView();
  await settle(100);
  expect(titles()).toEqual(['小游戏VIP2礼包', '下一个小游戏VIP3礼包，可领取：']);
  const claim = () => tap((view.list_itemList.cellAt(0) as any).btn_operate);
  Object.assign(answer, { ret: '1', level: 1 });
  claim();
  await settle(100);
  expect(Utils.MsgUtils.addMidMsg).toHaveBeenLastCalledWith('等级不足，需消费30星币到达等级');
  answer.ret = '0';
  // Also where the platform gives nothing by links.
  Utils.agentConfig.other = {};
  claim();
  await settle(100);
  expect(world.sent.filter(([message]) => message === 'GetGiftReward')).toEqual([['GetGiftReward', { id: 3002 }]]); // prettier-ignore
});

test('a daily gift can be taken again after midnight', async () => {
  const game = await playGame();
  Object.assign(Utils.agentConfig, { isChecking: { isQQ: true }, other: { isJhb: true } });
  const { platform } = GameMVC.activityPy;
  void platform.getGiftRewardFormServer({ giftId: DAILY });
  await settle();
  expect(platform.giftList).toEqual([DAILY]);
  await game.passMidnight();
  expect(platform.giftList).toEqual([]);
});
