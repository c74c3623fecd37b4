/*
 * Plays the wardrobe, its talents and the book of sets against small made-up tables. Each test
 * calls start first, which fills the tables and the backpack and replaces the costume proxy and
 * its mediator. Server answers are put into replies before the call that needs them; what was sent
 * and which toasts appeared are then compared with what was expected. Time moves only through
 * advance and settle.
 */
import { expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { replies, startGear } from '../testing.ts';
import type { FashionAllInfoPanel } from './FashionAllInfoPanel.ts';
import type { FashionMainView } from './FashionMainView.ts';
import { FashionMediator } from './FashionMediator.ts';
import { FashionPy } from './FashionPy.ts';
import type { FashionUpsectionPanel } from './FashionUpsectionPanel.ts';

loadGenerated();

const [SILK, THREAD, BOOK] = [30_000_704, 30_000_705, 30_000_706];
const { MAIN, SKILL_UP, ALL_INFO } = FashionMediator.SV;

/**
 * A costume that costs the given number of silk.
 */
const kind = (code: number, price: number) => ({
  code,
  name: `衣${code}`,
  desc: '',
  avatar: '',
  color: 3,
  attr: '[]',
  costs: `[[3,${SILK},${price}]]`,
  skills: '[]',
  skillUnlock: '[]',
  wayDesc: '商店',
});
const talent = (code: number, row: number, column: number) => ({
  code,
  treeId: 1,
  name: `天赋${code}`,
  iconName: '',
  pos: `[${row},${column}]`,
  attr: '[[1,0]]',
  desc: '全体',
});
/**
 * The price in books equals the level: one for level 1, two for level 2.
 */
const step = (code: number, level: number, condition = '') => ({
  code,
  level,
  condition,
  costs: `[[3,${BOOK},${level}]]`,
  attr: `[[1,${level * 10}]]`,
});

/** Talent 3 needs both others, talent 4 one of them. */
function start(items: Record<number, number> = {}) {
  // Costume 1 is free, costume 2 costs 5 silk, and 99 keeps the others out of reach. The step to
  // level 1 takes one thread and player level 10. Talent 5 lies at row 9, outside the layout, so
  // the tree shows four talents.
  const player = startGear(
    {
      t_fashion: { 1: { ...kind(1, 99), costs: '[]' }, 2: kind(2, 5), 3: kind(3, 99), 4: kind(4, 99) },
      t_fashion_upgrade_costs: Object.fromEntries(
        [1, 2, 3, 4].flatMap(code => [
          [code * 10, { code, level: 0 }],
          [code * 10 + 1, { code, level: 1, costs: `[[3,${THREAD},1]]`, playerLevel: 10 }],
        ]),
      ),
      t_role_skill_tree: {
        1: { id: 1, name: '勇武', pic: '', treeType: 1, condition: '' },
        2: { id: 2, name: '坚毅', pic: '', treeType: 2, condition: '[[1,8]]' },
      },
      t_role_skill: {
        1: talent(1, 1, 2),
        2: talent(2, 2, 1),
        3: talent(3, 2, 2),
        4: talent(4, 2, 3),
        5: talent(5, 9, 9),
      },
      t_role_skill_upgrade_costs: {
        11: step(1, 1),
        12: step(1, 2),
        21: step(2, 1),
        31: step(3, 1, '[1,[[1,2],[2,1]]]'),
        41: step(4, 1, '[0,[[1,2],[2,1]]]'),
      },
      t_const: { RoleSkillResetCosts: { constValue: '[[1,1,50]]' } },
    },
    items,
  );
  // Below the 10 that the costumes' level 1 asks for, so upgrades are refused unless a test raises
  // it.
  GameMVC.playerPy.playerInfoVO.level = 5;
  GameMVC.fashionPy = new FashionPy();
  // The facade outlives a single test, so the mediator of the previous one has to go before a new
  // one is registered under its name.
  facade().removeMediator(FashionMediator.N);
  facade().registerMediator((GameMVC.fashionMed = new FashionMediator()));
  return player;
}

/**
 * A costume as the server sends it; level and pos are absent unless given in more.
 */
const costume = (code: number, more: object = {}) => ({
  uuid: `f${code}`,
  code,
  attr: '{}',
  skillList: [],
  ...more,
});

function open<View>(id: number, params: object): View {
  // The view is fetched only after time has moved on, so that it has been opened by then.
  GameMVC.fashionMed.showSubView(id, params);
  advance(2000);
  return GameMVC.fashionMed.getSubView(id) as View;
}

// Empty hands leave the dot dark although costume 1 is free. Five silk pay for costume 2. Thread
// for an owned costume counts only from player level 10, and not when the costume is at level 1,
// the highest in the table.
test.each([
  { held: {}, lit: false },
  { held: { [SILK]: 5 }, lit: true },
  { held: { [THREAD]: 9 }, own: costume(2), lit: false },
  { held: { [THREAD]: 9 }, own: costume(2), level: 10, lit: true },
  { held: { [THREAD]: 9 }, own: costume(2, { level: 1 }), level: 10, lit: false },
])('the costumes’ dot with $held, $own, player level $level: $lit', async ({ held, own, level = 5, lit }) => {
  start(held);
  // Has to follow start, which puts the level back to 5.
  GameMVC.playerPy.playerInfoVO.level = level;
  replies.GetFashionInfo = { fashionList: own ? [own] : [] };
  await GameMVC.fashionPy.GetFashionInfo();
  expect(NoticeManager.isNoticeShow(NT.FASHION_ACTIVATION)).toBe(lit);
});

test('the worn costume stands in the middle, blanks are never chosen, and levels need the player’s', async () => {
  const { sent, toasts } = start({ [SILK]: 5, [THREAD]: 5 });
  // Costumes 3 and 4 are owned, and pos 1 makes 4 the worn one.
  GameMVC.fashionPy.updateFashionDict([costume(3), costume(4, { pos: 1 })]);
  const view = open<FashionMainView>(MAIN, { chooseIndex: 2 });
  const name = () => view.figure.lb_name.text;
  expect(name()).toBe('衣4');
  const cells = view.list_costumes.list_root;
  // Cell 1 is a blank, so the name must stay.
  tap(cells.cellAt(1)!);
  expect(name()).toBe('衣4');
  // Two blanks at either end; the worn costume comes first, then the others by code. Costume 1 is
  // thus in cell 3 and costume 2 in cell 4, which the taps below rely on.
  expect(cells.shownCells.map(({ data }) => data.config?.code)).toEqual([
    undefined,
    undefined,
    4,
    1,
    2,
    3,
    undefined,
    undefined,
  ]);
  tap(cells.cellAt(4)!);
  expect([name(), view.sheet.btn_grow.label]).toEqual(['衣2', '激活']);
  replies.ActivateFashion = { clientReward: { fashions: [costume(2)] }, info: {} };
  tap(view.sheet.btn_grow);
  await settle();
  // The thread is there, but player level 5 is too low for the next step, so the cell is not
  // marked.
  expect([view.sheet.btn_grow.label, cells.cellAt(4)!.data.isCan]).toEqual(['升级', false]);
  tap(view.sheet.btn_grow);
  // The second tap sends nothing: the list still holds the activation alone.
  expect([sent, toasts]).toEqual([['ActivateFashion 2'], ['角色等级不足,无法升级']]);
  // What costs nothing can be had.
  await settle();
  tap(cells.cellAt(3)!);
  tap(view.sheet.btn_grow);
  expect([name(), sent.at(-1)]).toEqual(['衣1', 'ActivateFashion 1']);
});

// Talent 3 needs talent 1 at level 2 and talent 2 at level 1; talent 4 needs one of these. With
// both at level 1 the second pair is met, which opens 4 but not 3.
test.each([
  { learned: '', open: [1, 2] },
  { learned: '{"1":1,"2":1}', open: [1, 2, 4] },
  { learned: '{"1":2}', open: [1, 2, 4] },
  { learned: '{"1":2,"2":1}', open: [1, 2, 3, 4] },
])('with $learned the talents $open are open', ({ learned, open: codes }) => {
  start();
  const { fashionPy } = GameMVC;
  fashionPy.updateSkillDict(learned);
  // The conditions of talents 1 to 4 as in start, so the index is the code less one. Mode 1 asks
  // for both pairs, mode 0 for either.
  const conditions = ['', '', '[1,[[1,2],[2,1]]]', '[0,[[1,2],[2,1]]]'];
  const isOpen = conditions.map(condition => fashionPy.checkSkillIsLock(condition));
  expect([1, 2, 3, 4].filter(code => isOpen[code - 1])).toEqual(codes);
});

test('talents are learned in their tree, and a reset asks first', async () => {
  // One book pays for level 1 of a talent, but not for level 2.
  const { sent, toasts } = start({ [BOOK]: 1 });
  replies.GetRoleSkillInfo = { info: { skill: '', skillTreeList: [] } };
  const view = open<FashionMainView>(MAIN, { chooseIndex: 2 });
  tap(view.tabs.cellAt(1)!);
  await settle(500);
  expect(view.lb_title.text).toBe('主角天赋');
  tap(view.talents.list_trees.cellAt(1)!);
  tap(view.talents.btn_reset);
  // Emptied by splice, so that later checks see only newer toasts.
  expect(toasts.splice(0)).toEqual(['勇武天赋投入8点后可解锁', '当前未激活任何天赋']);

  const nodes = () => texts(view.talents.tree);
  expect(nodes()).toEqual(['0/2', '0/1', '0/1', '0/1']);
  // The last child is talent 4: its node is added after its line, and unlit lines go to the
  // bottom. Nothing is learned yet, so it is locked.
  tap(view.talents.tree.children.at(-1)!);
  advance(1000);
  const panel = GameMVC.fashionMed.getSubView<FashionUpsectionPanel>(SKILL_UP)!;
  expect([panel.lb_lock.text, panel.btn_up.visible]).toEqual(['天赋1达到2级或天赋2达到1级解锁', false]);

  // Turns the open panel to talent 1, as a tap on that node would.
  panel.updateView({ config: talent(1, 1, 2), isOpen: true });
  replies.LearnRoleSkill = { info: { skill: '{"1":1}', skillTreeList: [{ treeId: 1, num: 1 }] } };
  tap(panel.btn_up);
  await settle();
  expect([panel.lb_level.text, nodes()[0]]).toEqual(['1/2', '1/2']);
  // Level 2 costs two books and only one was given, so the tap ends in a toast.
  tap(panel.btn_up);
  expect([sent.slice(-1), toasts]).toEqual([['LearnRoleSkill 1'], ['道具不足']]);

  // Catches the question of the reset instead of opening it. The spy comes this late because the
  // tap on a node above needs the real showSubView.
  const ask = vi.spyOn(facade(), 'showSubView').mockImplementation(() => {});
  panel.hide();
  advance(1000);
  tap(view.talents.btn_reset);
  replies.ResetRoleSkill = { info: { skill: '', skillTreeList: [] }, clientReward: {} };
  // Plays the player's consent by calling the callback in the third argument.
  (ask.mock.calls[0]![2] as { clickCB(answer: object): void }).clickCB({ type: 1 });
  await settle();
  expect([nodes()[0], toasts.at(-1)]).toEqual(['0/2', '重置成功']);
  // The facade is shared, so the real method must be back for the next test.
  ask.mockRestore();
});

test('the book counts what is owned of each set', () => {
  start();
  // Costume 9 belongs to no set and must not be counted. Set 1 has both of its costumes, set 2
  // only costume 2 of its three.
  const owned = new Map([1, 2, 9].map(code => [`f${code}`, { code }]));
  const panel = open<FashionAllInfoPanel>(ALL_INFO, {
    module: MODULE.Fashion,
    allUuid: owned,
    bookConfig: {
      1: { dermaIds: '[1,2]', desc: '四季', attr: '[[1,30]]' },
      2: { dermaIds: '[2,3,4]', desc: '远行', attr: '[]' },
    },
    modelConfig: { 1: kind(1, 1), 2: kind(2, 1), 3: kind(3, 1), 4: kind(4, 1) },
  });
  const rows = panel.list_sets.shownCells as unknown as {
    lb_name: { text: string };
    img_complete: { visible: boolean };
  }[];
  expect(rows.map(row => [row.lb_name.text, row.img_complete.visible])).toEqual([
    ['四季2/2', true],
    ['远行1/3', false],
  ]);
});
