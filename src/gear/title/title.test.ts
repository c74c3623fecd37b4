import { expect, test } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { Config } from '../../data/Config.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { replies, startGear } from '../testing.ts';
import type { TitleMainView } from './TitleMainView.ts';
import { TitleMediator } from './TitleMediator.ts';
import { TitlePy } from './TitlePy.ts';

loadGenerated();

const HONOUR = 30_000_701;
const title = (code: number, cost: number, cycle = 0) => ({
  code,
  icon: '',
  color: 1,
  costs: `[[3,${HONOUR},${cost}]]`,
  attr: `[[1,${code}000000]]`,
  desc: `第${code}个`,
  cycle,
  jumpModule: '',
});

function start() {
  const player = startGear(
    {
      t_title: { 1: title(1, 99), 2: title(2, 99, 3600), 3: title(3, 99), 4: title(4, 5) },
      t_attribute_desc: { 1: { type: 1, isShow: 1, priority: 1, shortDesc: '攻击', desc: '' } },
    },
    { [HONOUR]: 10 },
  );
  GameMVC.titlePy = new TitlePy();
  facade().removeMediator(TitleMediator.N);
  facade().registerMediator((GameMVC.titleMed = new TitleMediator()));
  return player;
}

function open(): TitleMainView {
  const { MAIN } = TitleMediator.SV;
  GameMVC.titleMed.showSubView(MAIN);
  advance(1000);
  return GameMVC.titleMed.getSubView<TitleMainView>(MAIN)!;
}

const codes = (view: TitleMainView) => view.list_root.list_root.shownCells.map(({ data }) => data.code);

test('the worn title comes first, then what can be activated, then what is owned; one tap wears one', async () => {
  const { sent, toasts } = start();
  GameMVC.titlePy.update({ titleList: [{ code: 2, dt: serverTime() - 60 }, { code: 3 }], code: 3 });
  expect(NoticeManager.isNoticeShow(NT.TITLE)).toBe(true);
  const view = open();
  expect(codes(view)).toEqual([3, 4, 2, 1]);
  expect([view.btn_ope.label, view.gp_time.visible]).toEqual(['卸下', false]);
  expect(texts(view.gp_costs)).toEqual([]);
  tap(view.list_root.list_root.cellAt(1)!);
  expect(texts(view.gp_costs)).toEqual(['10/5']);
  tap(view.list_root.list_root.cellAt(2)!);
  expect([view.btn_ope.label, view.gp_time.visible]).toEqual(['穿戴', true]);
  expect(view.bm_leftTime.text).toMatch(/^00:5[89]:/);

  tap(view.btn_ope);
  tap(view.btn_ope);
  await settle();
  expect([sent, toasts]).toEqual([['PutTitleOn 2'], []]);
  replies.PutTitleOn = { code: 2 };
  tap(view.btn_ope);
  await settle();
  expect(toasts).toEqual(['穿戴成功']);
  expect(GameMVC.playerPy.playerInfoVO.titleCode).toBe(2);
  expect([codes(view), view.lb_desc.text]).toEqual([[2, 4, 3, 1], '第2个']);

  replies.PutTitleDown = { code: 0 };
  tap(view.btn_ope);
  await settle();
  expect([codes(view), GameMVC.titlePy.titleInfo.code]).toEqual([[4, 2, 3, 1], 0]);
});

test('a title that was activated or taken off stays chosen: quick taps pay for no other one', async () => {
  const { sent } = start();
  Object.assign(Config.pack.t_title!, { 5: title(5, 6) });
  const view = open();
  replies.ActivateTitle = { info: { titleList: [{ code: 4 }] } };
  replies.PutTitleOn = { code: 4 };
  replies.PutTitleDown = { code: 0 };
  for (let taps = 0; taps < 4; taps++) {
    tap(view.btn_ope);
    await settle();
  }
  expect(sent).toEqual(['ActivateTitle 4', 'PutTitleOn 4', 'PutTitleDown 4', 'PutTitleOn 4']);
});

test('an update changes only what it names', () => {
  start();
  const { titlePy } = GameMVC;
  titlePy.update({ titleList: [{ code: 4 }], attr: '{"1":5}', code: 4 });
  titlePy.update({ titleList: [{ code: 3 }, { code: 4 }], code: 0, attr: '' });
  expect(titlePy.titleInfo).toMatchObject({ attr: { 1: 5 }, code: 4 });
});

test('amounts and percentages of one attribute have a line each', () => {
  start();
  GameMVC.titlePy.update({ titleList: [], attr: '{"1":120000050}' });
  tap(open().btn_attrs);
  advance(1000);
  expect(texts(layers.panelLayer.children.at(-1))).toEqual(
    expect.arrayContaining(['攻击', '120', '攻击', '5%']),
  );
});
