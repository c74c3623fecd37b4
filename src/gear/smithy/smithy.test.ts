import { expect, test, vi } from 'vitest';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { layers } from '../../app/layers.ts';
import { Utils } from '../../app/Utils.ts';
import { HeroArtifactVO, HeroEquipVO } from '../../data/vo/gear.ts';
import { resources } from '../../engine/resources.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { replies, startGear } from '../testing.ts';
import type { SmithyMainView } from './SmithyMainView.ts';
import { SmithyMediator } from './SmithyMediator.ts';
import { SmithyPy } from './SmithyPy.ts';

loadGenerated();

const [WHITE, BLUE, ORANGE, FIXED] = [80_000_001, 80_000_003, 80_000_005, 80_000_009];
const IRON = 30_000_027;
const equipRow = (code: number, color: number, more = {}) => ({
  [code]: { code, name: '', icon: '', color, decomposeProcesses: 10 * color, ...more },
});

type Piece = { uuid: string; code: number; num?: number; heroUuid?: string; isLocked?: boolean };

function start(pieces: readonly Piece[] = [], smelted = 0) {
  const world = startGear(
    {
      t_const: {
        SmithyForgeIronCosts: { constValue: `[[3,${IRON},5]]` },
        HeroEquipDecomposeProcess: { constValue: '100' },
        HeroEquipDecomposeRewards: { constValue: '[[1,2,999]]' },
        HeroBagMaxSize: { constValue: '300' },
      },
      t_item: { [IRON]: { id: IRON, name: '铁', icon: '' } },
      t_hero_equip: {
        ...equipRow(WHITE, 1, { isShow: 2 }),
        ...equipRow(BLUE, 3, { isShow: 1 }),
        ...equipRow(ORANGE, 5, { isShow: 1 }),
        ...equipRow(FIXED, 1, { canDecompose: 1 }),
      },
      t_hero_artifact: { 90_000_005: { color: 5, sectionLevel: 1, icon: '' } },
      t_hero_artifact_rollback: { 1: { color: 5, section: 1, costs: '[[1,1,20]]' } },
    },
    { [IRON]: 30 },
  );
  const AllEquipInfo = new Map(pieces.map(piece => [piece.uuid, new HeroEquipVO(piece)]));
  GameMVC.heroThingPy = { AllEquipInfo, AllArtiInfo: new Map() } as never;
  const Decompose = vi.fn(async (_request: any) => {});
  Object.assign(GameMVC.backpackPy, {
    Decompose,
    getDecomposeProcess: () => smelted,
    GetDecomposeRewards: vi.fn(),
  });
  vi.spyOn(resources, 'isGroupLoaded').mockReturnValue(true);
  GameMVC.smithyPy = new SmithyPy();
  facade().removeMediator(SmithyMediator.N);
  facade().registerMediator((GameMVC.smithyMed = new SmithyMediator()));
  return { ...world, Decompose, AllEquipInfo };
}

async function open(index = 1): Promise<SmithyMainView> {
  const { MAIN } = SmithyMediator.SV;
  GameMVC.smithyMed.showSubView(MAIN, { index });
  await settle();
  advance(500);
  return GameMVC.smithyMed.getSubView<SmithyMainView>(MAIN)!;
}

const shown = ({ page_smelt }: SmithyMainView) =>
  page_smelt.list_things.dataProvider.map(({ thing, chosen }) => thing.uuid + (chosen ? '!' : ''));

test('forging shows what has come of it, once for two taps; a refusal frees the buttons', async () => {
  const { sent } = start();
  const { page_forge: page } = await open();
  expect(page.list_show.dataProvider.map(({ code }) => code)).toEqual([BLUE, ORANGE, WHITE]);
  expect(texts(page)).toEqual(expect.arrayContaining(['30/5', '30/50']));
  tap(page.btn_forge_10);
  tap(page.btn_forge_1);
  await settle();
  expect(page.btn_forge_1.enabled).toBe(true);
  const rewardPreview = { rewards: [{ type: 8, code: BLUE, num: 1 }] };
  replies.SmithyForgeIron = { info: { num: 1 }, rewardPreview };
  tap(page.btn_forge_1);
  // The hammer falls first.
  await settle(3000);
  expect(sent).toEqual(['SmithyForgeIron 10', 'SmithyForgeIron 1']);
  expect(GameMVC.backpackPy.handleClientReward).toHaveBeenCalledWith(rewardPreview);
});

test('free pieces come first, cheap ones are taken together, worn and kept ones stay out', async () => {
  const { Decompose, toasts } = start([
    { uuid: 'worn', code: WHITE, heroUuid: 'hero' },
    { uuid: 'orange', code: ORANGE },
    { uuid: 'stack', code: BLUE, num: 3 },
    { uuid: 'white', code: WHITE },
    { uuid: 'kept', code: FIXED },
  ]);
  const view = await open(2);
  const { page_smelt: page } = view;
  expect([shown(view), page.lb_count.text]).toEqual([
    ['white', 'stack', 'orange', 'worn'],
    '装备数量：4/300',
  ]);
  tap(page.btn_smelt);
  tap(page.btn_auto);
  tap(page.btn_auto);
  tap(page.list_things.cellAt(3)!);
  expect([shown(view), page.lb_value.text]).toEqual([['white!', 'stack!', 'orange', 'worn'], '100/100']);
  expect(toasts).toEqual(['未放入装备', '无紫色品质以下装备']);

  // Another colour's pieces stay chosen while they are out of sight.
  tap(page.btn_filter);
  tap(page.list_chips.cellAt(3)!);
  tap(page.gp_catcher);
  expect(shown(view)).toEqual(['orange']);
  tap(page.btn_preview);
  expect(Decompose.mock.lastCall![0]).toMatchObject({
    preview: true,
    type: 8,
    chosenItem: [{ uuid: 'white' }, { uuid: 'stack', num: 3 }],
  });
});

test('there is room for twenty pieces', async () => {
  start(Array.from({ length: 24 }, (_, index) => ({ uuid: `p${index}`, code: index < 18 ? ORANGE : WHITE })));
  const view = await open(2);
  const { page_smelt: page } = view;
  for (let index = 6; index < 22; index++) tap(page.list_things.cellAt(index)!);
  tap(page.btn_auto);
  tap(page.list_things.cellAt(5)!);
  expect(shown(view).filter(uuid => uuid.endsWith('!'))).toHaveLength(20);
});

test('touches are blocked while pieces melt, but not after a refusal and never for long', async () => {
  const { Decompose, AllEquipInfo } = start([
    { uuid: 'a', code: WHITE },
    { uuid: 'b', code: ORANGE },
  ]);
  const view = await open(2);
  const { page_smelt: page } = view;
  const root = GameRootLayer.gameLayer;
  tap(page.btn_auto);
  tap(page.btn_smelt);
  await settle();
  expect([shown(view), root.touchChildren]).toEqual([['a!', 'b'], true]);

  const clientReward = { rewards: [] };
  Decompose.mockImplementation(async ({ cb }) => {
    AllEquipInfo.delete('a');
    cb({ clientReward });
  });
  let end = () => {};
  vi.mocked(Utils.DragonBoneTools.playOnce).mockImplementation(() => new Promise(resolve => (end = resolve)));
  tap(page.btn_smelt);
  await settle();
  expect(root.touchChildren).toBe(false);
  advance(4000);
  expect(root.touchChildren).toBe(true);
  vi.mocked(Utils.DragonBoneTools.playOnce).mockResolvedValue();
  end();
  view.hide();
  await settle();
  expect(root.touchChildren).toBe(true);
});

test.each([
  { smelted: 99, asks: false },
  { smelted: 100, asks: true },
])('a gauge at $smelted brings its reward or shows what it will be', async ({ smelted, asks }) => {
  start([], smelted);
  const show = vi.spyOn(facade(), 'showSubView').mockReturnValue(undefined);
  const { page_smelt: page } = await open(2);
  show.mockClear();
  tap(page.btn_claim);
  expect(vi.mocked(GameMVC.backpackPy.GetDecomposeRewards).mock.calls.length).toBe(asks ? 1 : 0);
  expect(show.mock.calls.filter(([, id]) => id === 'REWARD_PANEL').length).toBe(asks ? 0 : 1);
  expect(page.gp_full.visible).toBe(asks);
});

test('only relics that have grown and rest can become new again, each copy for itself', async () => {
  const { toasts } = start();
  const relic = { code: 90_000_005, num: 1 };
  const { page_rollback: page } = await open(3);
  tap(page.btn_rollback);
  await settle();
  for (const entry of [
    { ...relic, uuid: 'grown', num: 2 },
    { ...relic, uuid: 'worn', heroUuid: 'hero' },
    { ...relic, uuid: 'new', isInit: true },
    { code: 90_000_004, num: 1, uuid: 'plain' },
  ])
    GameMVC.heroThingPy.AllArtiInfo.set(entry.uuid, new HeroArtifactVO(entry as never));
  const HeroArtifactRollback = vi.fn(async (_relic: { uuid: string }) => ({}));
  Object.assign(GameMVC.heroThingPy, { HeroArtifactRollback });
  tap(page.gp_slot);
  advance(500);
  const chooser = layers.panelLayer.children.at(-1) as any;
  expect(chooser.list_things.dataProvider.map(({ entry }: any) => entry.uuid)).toEqual([
    'grown#0',
    'grown#1',
  ]);
  tap(chooser.list_things.cellAt(1));
  tap(chooser.btn_confirm);
  advance(500);
  expect(page.cu_cost.visible).toBe(true);
  tap(page.btn_rollback);
  await settle();
  expect([HeroArtifactRollback.mock.calls[0]![0].uuid, page.cu_cost.visible, toasts]).toEqual([
    'grown',
    false,
    ['未放入圣物'],
  ]);
});
