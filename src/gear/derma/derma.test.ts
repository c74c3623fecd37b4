/*
 * Takes the skin panel through activating, putting on and taking off, with the server's answers
 * laid out in replies. open builds the panel for a hero without a skin; the tests then tap its
 * buttons and compare the visible buttons, the requests sent and the calls of putCB.
 */
import { expect, test, vi } from 'vitest';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { replies, startThings } from '../testing.ts';
import { HeroDermaPanel } from './HeroDermaPanel.ts';

loadGenerated();

const TICKET = 30_000_063;
const dermaList = [{ uuid: 'skin', code: 1 }];

/** For a hero without a skin, whose kind has two. */
function open() {
  // Two attribute pairs and a price of one ticket; the index doubles as the code.
  const skin = (index: number) => ({
    code: index,
    subType: 7,
    index,
    name: `皮肤${index}`,
    attr: '[[1,1000000],[18,50]]',
    costs: `[[3,${TICKET},1]]`,
  });
  const { hero, sent } = startThings({ t_hero_derma: { 1: skin(1), 2: skin(2) } }, { [TICKET]: 1 });
  const putCB = vi.fn();
  const view = new HeroDermaPanel();
  PopUpManager.addPopUp({ obj: view, effectType: 0 });
  const info = { code: 1, subType: 7, race: 1 } as never;
  view.updateView({ info, uuid: 'hero', isCanActivate: true, isShowAllBtn: true, putCB, putData: hero });
  advance(50);
  // In the order activate, put on, take off.
  const controls = () => [view.gp_activate, view.btn_putOn, view.btn_putDown].map(({ visible }) => visible);
  return { hero, sent, putCB, view, controls };
}

test('a skin that is activated is put on at once, and can be taken off', async () => {
  const { hero, sent, putCB, view, controls } = open();
  const cells = () => view.list_skins.dataProvider as { choose: boolean; isWorn: boolean }[];
  // Two attributes, and three cells: both skins and the entry for those to come.
  expect([controls(), view.gp_attr.numChildren, cells().length]).toEqual([[true, false, false], 2, 3]);
  tap(view.list_skins.cellAt(1)!);
  // The mark moves to the second skin, but the panel stays with the first.
  expect([cells().map(({ choose }) => choose), view.lb_name.text]).toEqual([[false, true, false], '皮肤1']);

  Object.assign(replies, {
    HeroDermaActivate: {},
    GetHeroDermaInfo: { dermaList, historyList: [] },
    HeroDermaPutOn: { dermaList },
    HeroDermaPutDown: { dermaList },
  });
  tap(view.btn_activate);
  await settle();
  view.updateView();
  // The owned skins are fetched between the two steps, as putting on needs the uuid of the new
  // one.
  expect(sent).toEqual(['HeroDermaActivate 1', 'GetHeroDermaInfo', 'HeroDermaPutOn skin hero']);
  expect([controls(), hero.dermaCode, cells()[0]!.isWorn]).toEqual([[false, false, true], 1, true]);
  tap(view.btn_putDown);
  await settle();
  view.updateView();
  expect([controls(), hero.dermaCode, cells()[0]!.isWorn]).toEqual([[false, true, false], 0, false]);
  // Once with the uuid for putting on, once with an empty one for taking off.
  expect(putCB.mock.calls).toEqual([
    [hero, 'skin'],
    [hero, ''],
  ]);
});

test('a skin that was paid for but not put on can still be put on', async () => {
  const { view, controls } = open();
  // HeroDermaPutOn gets no answer here, so only the activation goes through and the button for
  // putting on must remain.
  Object.assign(replies, { HeroDermaActivate: {}, GetHeroDermaInfo: { dermaList, historyList: [] } });
  tap(view.btn_activate);
  await settle();
  expect(controls()).toEqual([false, true, false]);
});
