/*
 * Runs the mount proxy, mediator and views against small made-up tables and canned replies. Each
 * test calls start for a fresh proxy and mediator, puts mounts in directly or through a reply,
 * then taps buttons and reads texts, visibility, toasts and the list of sent requests. A reply has
 * to be set before the tap that asks for it, and settle has to be awaited before the outcome is
 * checked.
 */
import { expect, test } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { replies, startGear } from '../testing.ts';
import type { MountMainView } from './MountMainView.ts';
import { MountMediator } from './MountMediator.ts';
import { MountPy } from './MountPy.ts';
import type { MountUpstarPanel } from './MountUpstarPanel.ts';

loadGenerated();

/**
 * REINS pay for activation and stars, HAY for grades, so a test can make one kind of growth
 * affordable without the other.
 */
const [REINS, HAY] = [30_000_702, 30_000_703];
/**
 * Attribute values are stored a million times larger than shown here: attr(4) gives [[1,4000000]].
 */
const attr = (value: number) => `[[1,${value * 1_000_000}]]`;
/**
 * Activation costs ten REINS times the code, so kind 1 takes 10 and kind 2 takes 20.
 */
const kind = (code: number, more: object = {}) => ({
  code,
  name: `马${code}`,
  desc: '',
  avatar: '',
  color: 3,
  attr: attr(10),
  costs: `[[3,${REINS},${code * 10}]]`,
  skills: '[[1,0,1201],[1,1,1202]]',
  skillUnlock: '[0,2]',
  wayDesc: '',
  ...more,
});
const { MAIN, UP_STAR, UP_STAR_RESULT } = MountMediator.SV;

/** Kind 1 has two grades and one star. */
function start(items: Record<number, number> = {}) {
  // Kinds 3 and 4 watch over the activation dot: with nothing held, neither the empty cost list of
  // kind 3 nor the cost of kind 4 may light it.
  const player = startGear(
    {
      t_horse: { 1: kind(1), 2: kind(2), 3: kind(3, { costs: '[]' }), 4: kind(4, { costs: '[[1,2,1]]' }) },
      t_horse_upgrade_costs: {
        10: { code: 1, level: 0 },
        11: { code: 1, level: 1, costs: `[[3,${HAY},5]]` },
        12: { code: 1, level: 2, costs: `[[3,${HAY},9]]` },
        20: { code: 2, level: 0 },
        21: { code: 2, level: 1 },
      },
      t_horse_upstar_costs: {
        10: { code: 1, level: 0, attr: '[]', skills: '[[1,0,1201],[1,1,1202]]' },
        11: {
          code: 1,
          level: 1,
          costs: `[[3,${REINS},2]]`,
          attr: attr(4),
          skills: '[[1,0,1201],[1,1,1209]]',
        },
      },
      t_skill_base: { 1201: { name: '坚韧' }, 1202: { name: '锐利' }, 1209: { name: '庇护' } },
    },
    items,
  );
  // A new proxy drops the mounts of the test before, and the old mediator is removed before its
  // successor is registered under the same name.
  GameMVC.mountPy = new MountPy();
  facade().removeMediator(MountMediator.N);
  facade().registerMediator((GameMVC.mountMediator = new MountMediator()));
  return player;
}

/**
 * Level, starLevel and pos are left out on purpose of the defaults: the tests expect them to read
 * as 0.
 */
const horse = (code: number, more: object = {}) => ({
  uuid: `h${code}`,
  code,
  attr: '{"1":10000000}',
  skillList: [],
  ...more,
});

function open<View>(id: number, params: object): View {
  GameMVC.mountMediator.showSubView(id, params);
  advance(1000);
  return GameMVC.mountMediator.getSubView(id) as View;
}

// The amounts sit at the limits: 5 HAY pays for grade 1, while 8 falls short of the 9 for grade 2.
// At grade 2 even 99 lights nothing, as no row follows. 2 REINS pay for the first star but not for
// activating kind 2, and a mount that has its one star stays dark.
test.each([
  { held: {}, lit: [] },
  { held: { [REINS]: 20 }, lit: ['MOUNT_ACTIVATE'] },
  { held: { [HAY]: 5 }, own: horse(1), lit: ['MOUNT_UPDATE'] },
  { held: { [HAY]: 8 }, own: horse(1, { level: 1 }), lit: [] },
  { held: { [HAY]: 99 }, own: horse(1, { level: 2 }), lit: [] },
  { held: { [REINS]: 2 }, own: horse(1), lit: ['MOUNT_UPSTAR'] },
  { held: { [REINS]: 2 }, own: horse(1, { starLevel: 1 }), lit: [] },
])('dots with $held and $own: $lit', async ({ held, own, lit }) => {
  start(held);
  replies.GetHorseInfo = { horseList: own ? [own] : [] };
  await GameMVC.mountPy.GetHorseInfo();
  const dots = ['MOUNT_ACTIVATE', 'MOUNT_UPDATE', 'MOUNT_UPSTAR'] as const;
  expect(dots.filter(dot => NoticeManager.isNoticeShow(NT[dot]))).toEqual(lit);
  // The parent dot must be lit exactly when one of its children is.
  expect(NoticeManager.isNoticeShow(NT.MOUNT)).toBe(lit.length > 0);
});

test('from the activation to the highest grade; whoever was ridden before rests', async () => {
  const { items, sent, toasts } = start({ [REINS]: 10 });
  GameMVC.mountPy.updateMountDict(horse(2, { pos: 1 }));
  const view = open<MountMainView>(MAIN, { chooseIndex: 0 });
  const { sheet } = view;
  const shown = () => [
    sheet.lb_level.text,
    sheet.btn_grow.visible && sheet.btn_grow.label,
    view.gp_master.visible,
  ];
  expect(shown()).toEqual(['0/2', '激活', false]);

  replies.ActivateHorse = { clientReward: { horses: [horse(1)] } };
  tap(sheet.btn_grow);
  await settle();
  expect(shown()).toEqual(['0/2', '升级', true]);
  // No HAY is held yet, so this tap must end in a toast and leave no request in sent.
  tap(sheet.btn_grow);
  await settle();
  expect(toasts).toEqual(['道具不足,无法升级']);
  items[HAY] = 9;
  replies.UpHorseGrade = { horse: horse(1, { level: 2 }) };
  // The HAY was put straight into items, so the view is redrawn by hand before the next tap.
  view.updateView();
  // Two taps before the reply has settled, yet sent below holds a single UpHorseGrade.
  tap(sheet.btn_grow);
  tap(sheet.btn_grow);
  await settle();
  // Grade 2 has no following row: the grow button is gone and the label for the maximum appears.
  expect([...shown(), sheet.lb_max.visible]).toEqual(['2/2', false, true, true]);

  replies.PutHorseOn = { horse: horse(1, { level: 2, pos: 1 }), oldHorse: horse(2) };
  tap(sheet.btn_putOn);
  await settle();
  expect([sheet.btn_putOn.visible, sheet.btn_putDown.visible]).toEqual([false, true]);
  // The oldHorse reply carries no pos, which must come out as 0 rather than keep the 1 from the
  // start.
  expect(GameMVC.mountPy.mountOf(2)!.pos).toBe(0);
  expect(sent).toEqual(['ActivateHorse 1', 'UpHorseGrade h1', 'PutHorseOn h1']);
  expect(toasts.at(-1)).toBe('出战成功');
});

// Kind 2 needs 20 REINS and none are held; its wayDesc is empty, so the fallback text is expected
// and nothing may be sent.
test('whoever lacks the materials for a new mount is told where they are', () => {
  const { sent, toasts } = start();
  const { sheet } = open<MountMainView>(MAIN, { chooseIndex: 1 });
  expect([sheet.gp_costs.visible, sheet.lb_way.visible, sheet.lb_way.text]).toEqual([
    false,
    true,
    '暂无获取途径',
  ]);
  tap(sheet.btn_grow);
  expect([sent, toasts]).toEqual([[], ['道具不足,无法激活']]);
});

test('all that a mount brings is in sight', () => {
  start();
  const attributes = Object.fromEntries([1, 2, 3, 4, 5, 6].map(id => [id, 10_000_000]));
  GameMVC.mountPy.updateMountDict(horse(1, { attr: JSON.stringify(attributes) }));
  const { gp_attr } = open<MountMainView>(MAIN, { chooseIndex: 0 }).sheet;
  advance(100);
  const last = gp_attr.children.at(-1)!;
  // The right edge of the last attribute, in stage coordinates, must stay within a width of 720.
  expect(last.localToStage(last.width, 0).x).toBeLessThanOrEqual(720);
});

test('a star tells what it changed, while the panel behind shows that it was the last', async () => {
  start({ [REINS]: 2 });
  GameMVC.mountPy.updateMountDict(horse(1));
  const panel = open<MountUpstarPanel>(UP_STAR, { code: 1 });
  // Attribute 1 goes from 10 to 14, as the star row adds 4 and the row before it nothing; skill
  // 1209 replaces 1202 in the second slot.
  const change = ['攻击', '10', '14', '技能提升', '庇护'];
  expect(texts(panel.rise)).toEqual(expect.arrayContaining(change));
  replies.UpHorseStar = { horse: horse(1, { starLevel: 1, attr: '{"1":14000000}' }) };
  tap(panel.btn_up);
  await settle();
  advance(1000);
  const result = GameMVC.mountMediator.getSubView(UP_STAR_RESULT)!;
  // The result still tells of 10 to 14, although the panel behind has been redrawn from the new
  // mount.
  expect(texts(result)).toEqual(expect.arrayContaining(change));
  expect([panel.btn_up.visible, panel.lb_max.visible]).toEqual([false, true]);
  // An exact match: no after value and no skill text may be left over from the earlier drawing.
  expect(texts(panel.rise)).toEqual(['攻击', '14']);
});
