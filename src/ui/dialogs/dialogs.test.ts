import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import type { BaseView } from '../../app/BaseView.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC, type ViewKey } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { TIMEOUT } from '../../app/oneAtATime.ts';
import { startShell } from '../../app/testing.ts';
import { Config } from '../../data/Config.ts';
import { colors } from '../../data/display/colors.ts';
import { clock } from '../../engine/clock.ts';
import { Group } from '../../engine/display/Group.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { CommonIconWithNum } from '../money/costs.ts';
import { CommonResourceBar } from '../money/ResourceBar.ts';
import { breakRows } from '../texts/LabelWithImage.ts';
import { CommonMediator } from './CommonMediator.ts';
import { affordable, type BuyTimesParams, type CommonBuyTimesPanel } from './counts.ts';
import { fillRewards } from './RewardPanel.ts';
import { textPiece, type CommonTipsDialog } from './TipsDialog.ts';

const { SV, N } = CommonMediator;

function open<T>(view: ViewKey<typeof N>, params: any): T {
  facade().showSubView(N, view, params);
  advance(700);
  return facade().retrieveMediator<CommonMediator>(N)!.getSubView(SV[view]) as T;
}

beforeEach(() => {
  loadGenerated();
  startShell();
  facade().removeMediator(N);
  facade().registerMediator(new CommonMediator());
  GameMVC.playerPy = { playerInfoVO: { playerId: 1 } } as typeof GameMVC.playerPy;
  const diamond = { info: { icon: 'gem' }, haveNum: 100 };
  GameMVC.backpackPy = { getInfoByCode: () => diamond } as unknown as typeof GameMVC.backpackPy;
  const price = (num: number, cost: number) => ({ type: 19, num, costs: `[[1,1,${cost}]]` });
  Object.assign(Config.pack, { t_public_buy_cost: [price(2, 20), price(1, 10), price(3, 30)] });
});

test('a question is answered once, and its own way of silence is kept for the day', async () => {
  let bought = () => {};
  const clickCB = vi.fn(() => new Promise<void>(resolve => (bought = resolve)));
  const question = { commonTips: '前往？', cb: true, source: 'test', clickCB };
  const dialog = open<CommonTipsDialog>('TIPS_DIALOG', question);
  expect(texts(dialog)).toContain('前往？');
  tap(dialog.cb_tips);
  const at = dialog.btn_confirm.localToStage(20, 20);
  tap([at.x, at.y]);
  tap([at.x, at.y]);
  advance(700);
  expect(clickCB.mock.calls).toEqual([[{ type: 1 }]]);
  // From now on the answer is yes, without a dialog, but never while the last one is still being carried out.
  expect(open('TIPS_DIALOG', question)).toBeUndefined();
  expect(clickCB).toHaveBeenCalledTimes(1);
  bought();
  await settle();
  expect(open('TIPS_DIALOG', question)).toBeUndefined();
  expect(clickCB).toHaveBeenCalledTimes(2);
  // Nor does a lost reply hold it for ever.
  advance(TIMEOUT);
  open('TIPS_DIALOG', question);
  expect(clickCB).toHaveBeenCalledTimes(3);
});

test('no row of a question begins with a comma', () => {
  const rows = breakRows([textPiece('一二三四五，六七八九十。。。')], 100, 20);
  expect(rows.flat().map(piece => 'text' in piece && piece.text)).toEqual([
    '一二三四五，',
    '六七八九十。',
    '。。',
  ]);
});

test('holdings and prices on the screen follow what the player has, whoever drew them', () => {
  const bar = new CommonResourceBar([1]);
  const price = new CommonIconWithNum({ cost: [1, 1, 80], needShowHave: true });
  layers.panelLayer.add(bar);
  layers.panelLayer.add(price);
  expect([texts(price), price.blb_num.textColor]).toEqual([['100/80'], colors.white]);
  Object.assign(GameMVC.backpackPy.getInfoByCode(1), { haveNum: 70 });
  notify(CN.MONEY_UPDATE);
  advance(50);
  expect(texts(bar)).toEqual(['70']);
  expect([texts(price), price.blb_num.textColor]).toEqual([['70/80'], colors.dangerOnInk]);
});

test('what closes a reward panel is told once, also when another reward takes its place', () => {
  const told: string[] = [];
  const tell = (what: string) => () => void told.push(what);
  const rewards = [[3, 30_000_001, 2]];
  for (const name of ['first', 'second'])
    open('REWARD_PANEL', { rewards, onCloseCB: tell(name), closeCB: tell(`${name} gone`) });
  expect(told).toEqual(['first']);
  advance(4000);
  expect(told).toEqual(['first', 'second', 'first gone', 'second gone']);
  expect(open('REWARD_PANEL', { rewards: [] })).toBeUndefined();
});

test.each([
  ['a list', [[1, 1, 5]]],
  ['a record of lists', { rewards: [{ type: 1, code: 1, num: 5 }] }],
])('a reward is shown on other panels whether servers tell it as %s or as its text', (_form, rewards) => {
  const group = new Group();
  for (const told of [rewards, JSON.stringify(rewards)]) {
    fillRewards(group, told);
    expect(group.numChildren).toBe(1);
  }
});

test('a reward that comes while the phone lies away is seen, and its closing is heard of', () => {
  const closed = vi.fn();
  facade().showSubView(N, 'REWARD_PANEL', { rewards: [[3, 30_000_001, 2]], onCloseCB: closed });
  // Timers go on, but nothing is drawn.
  clock.sleep(20_000);
  advance(700);
  expect(closed).not.toHaveBeenCalled();
  advance(4000);
  expect(closed).toHaveBeenCalledOnce();
});

test('challenges cost more with each, and no more are offered than can be paid', () => {
  expect([affordable([10, 20, 30], 100, 0), affordable([10, 20, 30], 100, 2), affordable([0], 5, 0)]).toEqual(
    [4, 3, 1],
  );
  const buyCB = vi.fn();
  const params: BuyTimesParams = { moduleId: 19, hasBuyNum: 1, buyCB };
  const panel = open<CommonBuyTimesPanel>('BUY_TIMES', params);
  for (const [typed, bought, price] of [
    ['2', '2', 50],
    ['-3', '1', 20],
    ['1.5', '1', 20],
    ['99', '3', 80],
  ] as const) {
    panel.setValueTo(Number(typed));
    expect([panel.lb_num.text, panel.calPrice(Number(bought))]).toEqual([bought, price]);
  }
  tap(panel.btn_confirm);
  advance(700);
  expect(buyCB.mock.calls).toEqual([[3]]);
  expect(layers.panelLayer.children.some(child => child === (panel as unknown))).toBe(false);
  expect(open('BUY_TIMES', { ...params, maxBuyNum: 1 })).toBeUndefined();
});

test("yesterday's price is nobody's question, but others stay open at midnight", () => {
  for (const [key, params, stays] of [
    ['BUY_TIMES', { moduleId: 19, hasBuyNum: 1 }, false],
    ['TIPS_DIALOG', { cost: [[1, 1, 20]] }, false],
    ['TIPS_DIALOG', { commonTips: '确定退出公会吗' }, true],
  ] as const) {
    const question = open<BaseView>(key, params);
    notify(CN.GENERAL_PASS_DAY);
    advance(700);
    expect(Boolean(question.stage)).toBe(stays);
  }
});
