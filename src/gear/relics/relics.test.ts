/*
 * Plays through the relic views against a small set of tables, with canned replies in place of the
 * server. Each test puts relics into the store, opens a view, taps its buttons, and then checks
 * the toasts, the requests sent and what the view shows. Relics have to be in the store before
 * held looks them up, and a reply has to be set before the tap that asks for it.
 */
import { beforeEach, expect, test } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import type { gameDef } from '../../gen/messages.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { openThing, replies, startThings } from '../testing.ts';
import { addLeveExp } from './feeding.ts';
import type { HeroArtifactPeiYangView } from './HeroArtifactPeiYangView.ts';
import type { HeroArtifactPeiYangView2 } from './HeroArtifactPeiYangView2.ts';
import type { HeroArtifactPeiYangView3 } from './HeroArtifactPeiYangView3.ts';
import type { HeroArtifactPeiYangView4 } from './HeroArtifactPeiYangView4.ts';

loadGenerated();

const [BLUE, PURPLE, ORANGE] = [3, 4, 5];
/**
 * The extra fields are spread last, so they override the defaults, for example the type of 41 or
 * the star of 42.
 */
const kind = (code: number, color: number, more: object = {}) => ({
  code,
  name: `圣物${code}`,
  type: 1,
  subType: code,
  color,
  sectionLevel: 0,
  sectionMax: 5,
  baseAttr: '[[1,1000000]]',
  sectionAttr: '',
  sectionSkill: 0,
  exp: 100,
  baptizeUnlock: '[0,3,6,9,12]',
  ...more,
});

/**
 * Relic 50 is the one that rises: its costs leave the second and fourth column empty, and its next
 * star, 51, has no cost row of its own and so counts as the last.
 */
const tables = {
  t_hero_artifact: {
    30: kind(30, BLUE),
    40: kind(40, PURPLE),
    41: kind(41, PURPLE, { type: 2 }),
    42: kind(42, PURPLE, { sectionLevel: 1 }),
    50: kind(50, ORANGE),
    51: kind(51, ORANGE, { sectionLevel: 1, sectionAttr: '[[16,10]]' }),
  },
  t_hero_artifact_upgrade_costs: Object.fromEntries(
    [30, 40, 50].flatMap(code =>
      [50, 80, 120, 200].map((exp, level) => [`${code}-${level}`, { code, level, exp, attr: '' }]),
    ),
  ),
  t_hero_artifact_baptize: {
    1: { color: 4, attrType: 1, attr: '[[1,1000000]]', maxValue: 100 },
    2: { color: 4, attrType: 16, attr: '[[16,1]]', maxValue: 100 },
  },
  t_hero_artifact_compound: {
    50: { id: 9, rewards: '[[9,51,1]]', requireList: `[[${PURPLE},2],[${BLUE},1]]`, costs: '' },
  },
  t_hero_artifact_upsection_costs: {
    50: {
      nextCode: 51,
      oneSlotCosts: '[1,[[9,50,1]]]',
      twoSlotCosts: '',
      threeSlotCosts: `[2,[${PURPLE},0,2]]`,
      fourSlotCosts: '',
    },
  },
  t_const: { HeroArtifactBaptizeResetCosts: { constValue: '[[3,1,1]]' } },
};

const relic = (
  uuid: string,
  code: number,
  more: Partial<gameDef.HeroArtifact> = {},
): gameDef.HeroArtifact => ({
  uuid,
  code,
  num: 1,
  skillList: [],
  ...more,
});

let player: ReturnType<typeof startThings>;
/**
 * The handlers go on after an await, so the test waits for them to settle before it looks at the
 * outcome. A plain tap is enough where the effect comes at once.
 */
const press = async (button: Parameters<typeof tap>[0]) => {
  tap(button);
  await settle();
};
const held = (uuid: string) => player.store.AllArtiInfo.get(uuid)!;

// A new player for each test keeps relics, requests and toasts from carrying over.
beforeEach(() => {
  player = startThings(tables);
});

test('free relics feed a better one: each is worth what it was found with and what it has eaten', async () => {
  // Levels 0 to 2 have taken 50 + 80 + 120 = 250, and the base of 100 makes 350. The row of level
  // 3 itself does not count.
  expect(addLeveExp(30, 3, 100)).toBe(350);
  const { store, sent, toasts } = player;
  store.updateArtifactInfo([
    relic('fed', 50, { num: 3 }),
    relic('locked', 30, { isLocked: true }),
    relic('grown', 40, { level: 1 }),
    relic('plain', 40, { num: 2 }),
    relic('essence', 41),
    relic('worn', 30, { heroUuid: 'hero' }),
    relic('starred', 42),
  ]);
  const view = openThing<HeroArtifactPeiYangView>('ARTIFACT_PEIYANG', { vo: held('fed'), mode: 1 });
  // The orange relic is above the purple limit, the worn one is not free and the starred one is
  // refused. Of the rest, type 2 comes first, then the lower level, and the locked relic goes last
  // although its colour is the lowest.
  expect(view.dataList.map(({ vo }) => vo.uuid)).toEqual(['essence', 'plain', 'grown', 'locked']);
  await press(view.btn_oper);
  expect(toasts).toEqual(['你所填入的下一级经验不足']);
  tap(view.gp_food.children[3]!);
  expect(toasts.at(-1)).toBe('该圣物已上锁');
  await press(view.btn_auto);
  // The essence brings 100, the two plain copies 200, and the grown one 100 + 50. The locked relic
  // is left out of the automatic selection.
  expect([view.curExp, view.btn_auto.label]).toEqual([100 + 200 + 150, '取消全选']);
  replies.HeroArtifactUpGrade = { heroArtifactList: [relic('fed', 50, { level: 2 })] };
  await press(view.btn_oper);
  expect(sent).toEqual(['HeroArtifactUpGrade fed essence,plain,grown']);
});

test('a recast must be confirmed before the relic is washed again', async () => {
  const { store, sent, toasts } = player;
  // The filled newBaptizeAttr makes a recast pending from the start.
  const washed = relic('r', 50, {
    baptizeAttr: '{"16":50,"10016":20}',
    newBaptizeAttr: '{"1":9000000,"16":1}',
  });
  store.updateArtifactInfo([washed]);
  const view = openThing<HeroArtifactPeiYangView2>('ARTIFACT_PEIYANG2', { vo: held('r') });
  const shown = () => texts(view);
  // Ids 16 and 10016 share one name, so it appears twice. They fill two rows, and the third
  // announces level 6.
  expect(shown().filter(text => text === '增伤')).toHaveLength(2);
  expect(shown()).toEqual(expect.arrayContaining(['+5%', '+2%', '圣物6级开启新的洗炼条目']));
  await press(view.btn_baptize1);
  expect(toasts).toEqual(['请先确认重铸属性']);
  // With a recast pending this opens the confirm panel directly, without the question about costs.
  await press(view.btn_reset);
  advance(3000);
  // The view keeps no reference to the panel, so it is found in the layer by a button that it has.
  const panel = layers.panelLayer.children.find((child: any) => child.btn_comfirm) as any;
  expect(texts(panel)).toEqual(expect.arrayContaining(['攻击', '新属性未解锁']));
  // The empty object in the reply ends the pending recast, and that is what lets the next wash
  // through.
  replies.MakeSureBaptizeReset = { heroArtifact: { ...washed, newBaptizeAttr: '{}' } };
  await press(panel.btn_cancel);
  expect(panel.stage).toBeUndefined();
  replies.HeroArtifactBaptize = { heroArtifact: relic('r', 50, { baptizeAttr: '{"16":80}' }) };
  await press(view.btn_baptize1);
  // The list also shows that the refused tap on the wash button sent nothing.
  expect(sent).toEqual(['MakeSureBaptizeReset r false', 'HeroArtifactBaptize r 1']);
  expect(shown()).toContain('+8%');
});

test('the next quality takes the asked relics, each of them once', async () => {
  const { store, sent, toasts } = player;
  store.updateArtifactInfo([relic('r', 50), relic('a', 40), relic('b', 40), relic('c', 30)]);
  const view = openThing<HeroArtifactPeiYangView3>('ARTIFACT_PEIYANG3', { vo: held('r') });
  // The choice goes straight into the lists that updateView has created. Two of the three relics
  // are there, so the first tap must fail.
  view.selectedUuids[0]!.push('a', 'b');
  await press(view.btn_op);
  expect(toasts).toEqual(['材料不足']);
  // A relic chosen for the first requirement is refused to the second but remains available to its
  // own.
  expect([view.uuidFilter('a', 1), view.uuidFilter('a', 0)]).toEqual([false, true]);
  view.selectedUuids[1]!.push('c');
  // An empty object is truthy, which is enough for the view to take the request as successful and
  // close.
  replies.HeroArtifactCompound = {};
  await press(view.btn_op);
  expect([sent.length, view.stage]).toEqual([1, undefined]);
});

test('one tap finds the relics for a star, a second one spends them', async () => {
  const { store, sent, toasts } = player;
  // The twin fills the slot that names relic 50. The locked relic is passed over and the stack of
  // three gives only one copy, so the purple slot stays one short.
  store.updateArtifactInfo([
    relic('r', 50),
    relic('twin', 50),
    relic('locked', 40, { isLocked: true }),
    relic('a', 40, { num: 3 }),
  ]);
  const view = openThing<HeroArtifactPeiYangView4>('ARTIFACT_PEIYANG4', { vo: held('r') });
  expect(texts(view)).toContain('增伤：0%（+1%）');
  await press(view.btn_op);
  expect(toasts).toEqual(['圣物不足']);
  store.updateArtifactInfo([relic('b', 40)]);
  // The proposal is computed only when a relic is passed, so a plain redraw would not notice the
  // new one.
  view.updateView({ vo: held('r') });
  await press(view.btn_op);
  // Both purple relics tie in level, frequency and code, so they keep the order in which the store
  // holds them.
  expect(view.selectedUuids.map(({ uuids }) => uuids)).toEqual([['twin#0'], ['a#0', 'b#0']]);
  expect(view.btn_op.label).toBe('升 星');
  replies.HeroArtifactNewUpStar = { heroArtifactList: [relic('r', 51)] };
  await press(view.btn_op);
  // The two taps that filled the slots sent nothing; only the last one did.
  expect(sent).toHaveLength(1);
  expect([view.btn_op.label, view.gp_slots.numChildren]).toEqual(['已满星', 0]);
  expect(GameMVC.heroThingPy.AllArtiInfo.get('r')?.code).toBe(51);
});
