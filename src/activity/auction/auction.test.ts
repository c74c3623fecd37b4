import { beforeEach, expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { DAY, serverClock } from '../../data/calendar.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { ActivityProcessor } from '../ActivityProcessor.ts';
import { NOW, run, startActivities, type World } from '../testing.ts';
import type { ActivityAuction } from './ActivityAuction.ts';
import type { ActivityAuctionItem } from './ActivityAuctionItem.ts';

const things = { 1: '灯笼', 2: '铃铛', 3: '罗盘', 4: '画卷' };
/** [id, bid time, rewards, prices, group, priority] */
const offer = (id: number, group: number, priority: number) => [
  id,
  0,
  [[3, id, 5]],
  [40, 5, 90],
  group,
  priority,
];
const item = (confId: number, more: object = {}) => ({
  confId,
  diamonds: 50,
  status: 1,
  accountDt: 0,
  buyerInfo: {},
  players: {},
  ...more,
});
const content = (begin: number[]) => [
  [[begin, [20, 0], []]],
  [offer(1, 0, 1), offer(2, 0, 0), offer(3, 5, 9), offer(4, 0, 0)],
];
const me = { playerId: 1, username: '我', serverId: 1 };
/** A player of the same name. */
const other = { playerId: 7, username: '我', serverId: 2 };

let world: World;
const told = vi.fn();

beforeEach(() => {
  world = startActivities({
    t_item: Object.fromEntries(
      Object.entries(things).map(([id, name]) => [id, { id: Number(id), name, color: 3, icon: 'x' }]),
    ),
  });
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(told.mockReset());
  ActivityProcessor.registerAll();
});

async function open(begin = [8, 0]): Promise<ActivityAuction> {
  run(A.ZoneAuction, content(begin), {
    items: [
      item(1),
      item(2, { status: 2, buyerInfo: other }),
      item(3, { buyerInfo: other, accountDt: NOW + 65 }),
      item(4, { buyerInfo: me, accountDt: NOW + 30, players: [1] }),
      item(99),
    ],
    record: { bidRecords: [{ itemId: 1, username: 'a', timestamp: 1 }, { itemId: 4, username: 'b', timestamp: 2 }, { itemId: 99, username: 'c', timestamp: 3 }], buyRecords: {} }, // prettier-ignore
  });
  GameMVC.activityMed.showViewByCode(A.ZoneAuction1);
  await settle(700);
  return GameMVC.activityMed.getViewByCode(A.ZoneAuction1) as ActivityAuction;
}

const rows = (view: ActivityAuction) => view.list_items.shownCells as ActivityAuctionItem[];
const push = (info: object) =>
  facade().sendNotification('activity.CommonActivityInfoP', {
    code: A.ZoneAuction,
    info: JSON.stringify({ type: 3, info }),
  });

test('what is open stands first, then what the player bids for, then what is rare', async () => {
  const view = await open();
  const shown = rows(view).map(row => [row.lb_thing.text, row.img_bought.visible, row.btn_bid.label]);
  expect(shown).toEqual([
    ['画卷', true, '已拍'],
    ['罗盘', false, '竞拍'],
    ['灯笼', false, '竞拍'],
    ['铃铛', false, '竞拍'],
  ]);
  expect(rows(view)[3]!.lb_name.text).toBe('(2服)我');
  expect(texts(view.gp_record)).toEqual(['b 竞拍了 画卷*5', 'a 竞拍了 灯笼*5']);
  advance(4400);
  expect(
    rows(view)
      .map(row => row.bm_time.text)
      .slice(0, 2),
  ).toEqual(['00:00:25', '00:01:00']);
  view.hide();
});

test('who is outbid hears it once, and the board follows', async () => {
  const view = await open();
  push({ items: [item(4, { buyerInfo: other, diamonds: 55 }), item(99)] });
  push({ items: [item(1, { buyerInfo: other })] });
  expect(told.mock.calls).toEqual([['商品价格已刷新，请重新竞拍']]);
  const row = rows(view).find(({ data }) => data.id === 4)!;
  expect([row.btn_bid.label, row.data.price]).toEqual(['竞拍', 55]);
  // Nothing in a list may come as an object.
  push({ items: {}, record: { bidRecords: {}, buyRecords: {} } });
  expect([rows(view).length, view.img_nobody.visible]).toEqual([4, true]);
  view.hide();
});

test('bids are offered for the present price, purchases for the full one', async () => {
  const view = await open();
  const show = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  const [leading, rare] = rows(view);
  tap(leading!.btn_bid);
  expect(told).toHaveBeenLastCalledWith('无法重复拍卖该商品');
  const offers = () =>
    world.sent.flatMap(([message, body]) => (message === 'DoCommonOperation' ? [body] : []));
  for (const button of [rare!.btn_bid, leading!.btn_onePrice]) {
    tap(button);
    const { clickCB } = show.mock.lastCall![2] as { clickCB(answer: { type: number }): void };
    clickCB({ type: 0 });
    clickCB({ type: 1 });
    await settle();
  }
  expect(offers()).toEqual([
    { code: A.ZoneAuction, num: 50, id: 3 },
    { code: A.ZoneAuction, num: 90, id: 4 },
  ]);
  show.mockRestore();
  view.hide();
});

test.each([
  [[12, 30], '12点30分'],
  [[12], '12点00分'],
])('before %j nothing can be offered', async (begin, text) => {
  const view = await open(begin);
  expect([view.gp_open.visible, view.bm_time.text]).toEqual([false, text]);
  tap(rows(view)[1]!.btn_onePrice);
  expect(told).toHaveBeenLastCalledWith('战区竞拍于12点整开始拍卖');
  view.hide();
});

test('the board closes with its event', async () => {
  const view = await open();
  serverClock.offset += 5 * DAY * 1000;
  await settle(1500);
  expect(view.stage).toBeUndefined();
});
