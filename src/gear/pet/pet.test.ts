/*
 * Checks the pets from the player's side: which kinds get a dot, how replies change the held pets,
 * and what the main view and its panels show and send. Each test calls start first, which sets up
 * small tables, a backpack, and a fresh PetPy and PetMediator. Answers are laid into replies by
 * message name before the tap that needs them; sent and toasts collect what came of the taps.
 */
import { expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { stage } from '../../engine/display/Stage.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { replies, startGear } from '../testing.ts';
import type { PetMainView } from './PetMainView.ts';
import { PetMediator } from './PetMediator.ts';
import { PetPy } from './PetPy.ts';

loadGenerated();

const [EGG, FOOD, BELL, HERB] = [1, 2, 3, 4].map(code => 30_000_000 + code);
const cost = (code: number | undefined, num: number) => `[[3,${code},${num}]]`;
/**
 * Activation costs as many eggs as the code says, so 5 eggs pay for kind 5 but not for 7 or 9. The
 * first skill opens at level 0, the second at 3, and the third place is empty.
 */
const kind = (code: number, more: object = {}) => ({
  code,
  subType: 1,
  name: `宠${code}`,
  activateCosts: cost(EGG, code),
  skillUnlock: '[0,3]',
  actSkill: 11,
  posSkill1: 12,
  posSkill2: '',
  ...more,
});
const { MAIN, UP_SECTION_PANEL, ATTR_DETAIL } = PetMediator.SV;

/** Levels 0 to 4, with sections from 2 and 4 on; skill 11 has two levels, skill 12 one. */
function start(items: Record<number, number> = {}) {
  const player = startGear(
    {
      t_pet: { 9: kind(9), 5: kind(5), 7: kind(7) },
      t_pet_upgrade_costs: Object.fromEntries(
        [0, 1, 2, 3, 4].map(level => [
          level,
          { level, costs: cost(FOOD, level), attr: `[[1,${level * 1_000_000}]]` },
        ]),
      ),
      t_pet_section: [0, 2].map((level, section) => ({
        subType: 1,
        level,
        costs: cost(BELL, section),
        attr: `[[1,${section * 1_000_000}]]`,
      })),
      t_pet_skill_costs: [
        { subType: 1, skillCode: 11, level: 1, skill: 111, costs: '' },
        { subType: 1, skillCode: 11, level: 2, skill: 112, costs: cost(HERB, 2) },
        { subType: 1, skillCode: 12, level: 1, skill: 121, costs: '' },
      ],
      t_skill_base: {},
      t_unlock: {},
    },
    items,
  );
  GameMVC.petPy = new PetPy();
  facade().removeMediator(PetMediator.N);
  facade().registerMediator((GameMVC.petMed = new PetMediator()));
  return player;
}

const pet = (code: number, level: number, more: object = {}) =>
  ({ uuid: `p${code}`, code, level, attr: '{"1":5000000}', ...more }) as never;

function open(): PetMainView {
  GameMVC.petMed.showSubView(MAIN);
  advance(500);
  return GameMVC.petMed.getSubView<PetMainView>(MAIN)!;
}

// The places in lit stand for kinds 5, 7 and 9. At level 2 the second section is due, so 99 food
// do not help but one bell does; at level 4 there is no row 5 to rise to. Raising skill 11 from
// level 1 costs 2 herbs, and at skill level 2 there is no further row.
test.each([
  { why: 'a new pet can be had', items: { [EGG!]: 5 }, lit: [true, false, false] },
  { why: 'a level can be paid for', items: { [FOOD!]: 2 }, owned: pet(5, 1), lit: [true, false, false] },
  {
    why: 'the cap asks for the next section',
    items: { [FOOD!]: 99 },
    owned: pet(5, 2),
    lit: [false, false, false],
  },
  {
    why: 'the next section can be paid for',
    items: { [BELL!]: 1 },
    owned: pet(5, 2),
    lit: [true, false, false],
  },
  {
    why: 'there is no level above',
    items: { [FOOD!]: 99 },
    owned: pet(5, 4, { sectionLevel: 1 }),
    lit: [false, false, false],
  },
  {
    why: 'a skill can be raised',
    items: { [HERB!]: 2 },
    owned: pet(7, 4, { sectionLevel: 1 }),
    lit: [false, true, false],
  },
  {
    why: 'the skill is at its highest level',
    items: { [HERB!]: 99 },
    owned: pet(7, 4, { sectionLevel: 1, skillDetailList: '{"11":2}' }),
    lit: [false, false, false],
  },
])('dots stand in the order of the kinds: $why', ({ items, owned, lit }) => {
  start(items);
  GameMVC.petPy.updatePetDict(owned);
  NoticeManager.updateNotice(NT.PET);
  expect(GameMVC.petPy.localNotice).toEqual(lit);
  expect(NoticeManager.isNoticeShow(NT.PET)).toBe(lit.includes(true));
});

test('a record that leaves a field out empties it, and only replies change who is carried', async () => {
  start();
  const { petPy } = GameMVC;
  petPy.updatePetDict([pet(5, 3, { pos: 1, skillDetailList: '{"11":4}' }), pet(7, 1)]);
  const held = petPy.getInfoByCode(5)!;
  replies.PutOnPet = { petList: [pet(7, 1, { pos: 1 })] };
  await petPy.PetPutOn({ uuid: 'p7' });
  // The reply names p7 alone, so p5 keeps its pos of 1: merging touches the listed pets only, and
  // nothing here takes the other pet down.
  expect([held.pos, petPy.getInfoByCode(7)!.pos]).toEqual([1, 1]);
  petPy.updatePetDict(pet(5, 0));
  // held was fetched before this update and still shows the new values, so the pet object is
  // changed in place.
  expect([held.pos, held.skillDetailList]).toEqual([0, {}]);
});

test('the carried pet is chosen first; the held button levels it up until the next section waits', async () => {
  const { sent } = start();
  GameMVC.petPy.updatePetDict([pet(5, 4), pet(9, 0, { pos: 1 })]);
  const view = open();
  const { sheet } = view;
  expect([view.stand.lb_name.text, sheet.lb_level.text, sheet.btn_putOn.label]).toEqual([
    '宠9',
    '0/2',
    '休息',
  ]);
  const { x, y } = sheet.btn_upgrade.localToStage(40, 40);
  replies.PetUpGrade = { pet: pet(9, 1, { pos: 1 }) };
  stage.touch('begin', x, y);
  await settle();
  replies.PetUpGrade = { pet: pet(9, 2, { pos: 1 }) };
  advance(500);
  await settle();
  advance(500);
  await settle();
  advance(2000);
  stage.touch('end', x, y);
  // Two requests lead from level 0 to 2, the cap of the first section. There the button, though
  // still held, sends nothing more, and the section panel is open.
  expect(sent).toEqual(['PetUpGrade p9 1', 'PetUpGrade p9 1']);

  // The first row is the level cap, from 2 to 4. The second is the attribute: 5000000 reads as 5,
  // and the section adds 1000000.
  const panel = GameMVC.petMed.getSubView<any>(UP_SECTION_PANEL)!;
  expect(
    panel.gp_attr.children.map(({ lb_before, lb_after }: any) => [lb_before.text, lb_after.text]),
  ).toEqual([
    ['2', '4'],
    ['5', '6'],
  ]);
  replies.PetUpSection = { pet: pet(9, 2, { sectionLevel: 1, pos: 1 }) };
  tap(panel.btn_up);
  await settle();
  advance(500);
  expect([panel.stage, sheet.lb_level.text, sheet.btn_upgrade.label]).toEqual([undefined, '2/4', '升级']);
});

test('a kind that is not owned tells where to find it, and leads there', async () => {
  const { sent, toasts } = start({ [EGG!]: 5 });
  const view = open();
  const { sheet } = view;
  expect([sheet.btn_upgrade.visible, sheet.btn_putOn.visible, sheet.lb_way.text]).toEqual([false, false, '']);
  // Kind 7 costs 7 eggs and only 5 are there, so its tap ends in a toast and sends nothing; kind
  // 5, at place 0, can be paid for.
  view.list_pets.changeTo({ itemIndex: 1 });
  expect(sheet.lb_way.text).toBe('暂无获取途径');
  tap(sheet.btn_activate);
  await settle();
  view.list_pets.changeTo({ itemIndex: 0 });
  tap(sheet.btn_activate);
  await settle();
  expect([sent, toasts]).toEqual([['ActivatePet 5'], ['暂无获取途径']]);
});

test('skills open with the pet’s levels and are named by their places', async () => {
  const { sent, toasts } = start();
  GameMVC.petPy.updatePetDict(pet(5, 2));
  const view = open();
  tap(view.btn_skillUp);
  advance(500);
  const panel = layers.panelLayer.children.at(-1) as any;
  // The second skill opens at 3 and the pet has level 2, so this tap only brings the toast and
  // slot 1 stays chosen for the upgrade.
  tap(panel.skillItem1);
  replies.UpGradeSkill = { pet: pet(5, 3, { skillDetailList: '{"11":2}' }) };
  tap(panel.btn_upgrade);
  await settle();
  expect([panel.lb_level_now.text, panel.btn_upgrade.enabled]).toEqual(['2级', false]);
  // The reply has lifted the pet to level 3, so the second skill can now be chosen and shows its
  // level 1. The third place is empty and its tap changes nothing.
  tap(panel.skillItem1);
  tap(panel.skillItem2);
  expect([sent, toasts, panel.lb_level_now.text]).toEqual([['UpGradeSkill p5 1'], ['3级解锁'], '1级']);
});

test('in battle a pet is as strong as the heroes are on average, and its skills come on top', () => {
  start();
  // The two heroes with a pos above 0 count: (100000 + 300000) / 2 = 200000, and 500000 from
  // skillAttr makes 700000. The third hero and the pet's own attr stay out.
  const heroes = [1, 3, 9].map((value, index) => ({
    pos: index < 2 ? index + 1 : 0,
    attr: `{"1":${value}00000}`,
  }));
  GameMVC.heroPy = { allHeroByUuid: new Map(heroes.map((hero, index) => [String(index), hero])) } as never;
  GameMVC.petPy.updatePetDict(pet(5, 2, { skillAttr: '{"1":500000,"16":7}' }));
  const show = vi.spyOn(facade(), 'showSubView');
  const view = open();
  tap(view.btn_details);
  expect(show.mock.calls.at(-1)).toEqual([
    'PetMediator',
    'ATTR_DETAIL',
    { info: { attr: '{"1":700000,"16":7}' } },
  ]);
  GameMVC.petMed.hideSubView(ATTR_DETAIL);
  advance(500);
  // Without heroes the average adds nothing, and the part from the skills stands alone.
  GameMVC.heroPy.allHeroByUuid.clear();
  tap(view.btn_details);
  expect(show.mock.calls.at(-1)![2]).toEqual({ info: { attr: '{"1":500000,"16":7}' } });
});

test('the list stays where the player has moved it, whatever changes meanwhile', () => {
  start();
  const view = open();
  const list = view.list_pets.list_root;
  list.scrollX = 40;
  view.updateView();
  expect(list.scrollX).toBe(40);
});
