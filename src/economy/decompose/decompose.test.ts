import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { EPropType } from '../../data/enums/economy.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { HeroVO } from '../../data/vo/gear.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { CommonMediator } from '../../ui/dialogs/CommonMediator.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { BackpackMediator } from '../BackpackMediator.ts';
import { BackpackPy } from '../BackpackPy.ts';
import type { DecomposePanel, DecomposeUI } from './DecomposeUI.ts';
import type { HeroRollBackView } from './HeroRollBackView.ts';
import { DECOMPOSE_KIND } from './kinds.ts';

const { SV } = BackpackMediator;
const SPIRIT = 30_000_031;
/** What the server answers, by message; nothing: it refuses. */
let replies: Record<string, object> = {};
let toasts: unknown[] = [];

const hero = (uuid: string, starLevel: number, more: object = {}): [string, HeroVO] => [
  uuid,
  Object.assign(new HeroVO(), { uuid, starLevel, code: 100 + starLevel, level: 1, ...more }),
];

const sent = (message: string) =>
  vi
    .mocked(Utils.Socket.send)
    .mock.calls.filter(([, name]) => name === message)
    .map(([, , body]) => body as any);

const dialog = () =>
  facade().retrieveMediator<any>(CommonMediator.N).getSubView(CommonMediator.SV.TIPS_DIALOG);

beforeEach(() => {
  vi.restoreAllMocks();
  loadGenerated();
  startShell();
  replies = {};
  toasts = [];
  const spirit = { id: SPIRIT, type: EPropType.EPropTypeHeroSpirit, color: 2, race: 1 };
  const kinds = [3, 4, 5, 11].map(star => [
    100 + star,
    { name: `h${star}`, race: star % 2 ? 1 : 2, initStar: star },
  ]);
  Object.assign(Config.pack, {
    t_item: { [SPIRIT]: spirit },
    t_hero: Object.fromEntries(kinds),
    t_hero_rollback: { 11: { costs: `[[3,${SPIRIT},1]]` } },
  });
  vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockImplementation(text => void toasts.push(text));
  const send = async (_package: string, name: string) => {
    if (!replies[name]) throw new Error('refused');
    return replies[name];
  };
  vi.spyOn(Utils.Socket, 'send').mockImplementation(send as never);
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  GameMVC.playerPy = { playerInfoVO: { playerVip: { vipLevel: 0 }, playerMoney: {} } } as never;
  GameMVC.heroPy = { allHeroByUuid: new Map(), heroUuid22Pos: new Map() } as never;
  const others = new Proxy({}, { get: () => new Map() }) as never;
  for (const store of ['petPy', 'heroThingPy', 'magicalArtifactPy', 'guajiPy', 'dungeonPy'] as const)
    GameMVC[store] = others;
  GameMVC.backpackPy = new BackpackPy();
  GameMVC.backpackPy.updateItemInfo([
    { code: SPIRIT, num: 3 },
    { code: SPIRIT, num: 9, expiredDt: 99 },
  ] as never);
  for (const Mediator of [CommonMediator, BackpackMediator]) {
    facade().removeMediator(Mediator.N);
    facade().registerMediator(new Mediator());
  }
});

async function open<View>(view: number, params?: object): Promise<View> {
  const mediator = facade().retrieveMediator<BackpackMediator>(BackpackMediator.N)!;
  mediator.showSubView(view, params);
  advance(700);
  await settle();
  return mediator.getSubView(view) as View;
}

const altar = (heroes: [string, HeroVO][]): Promise<DecomposeUI> => {
  for (const [uuid, vo] of heroes) GameMVC.heroPy.allHeroByUuid.set(uuid, vo);
  return open<DecomposeUI>(SV.DECOMPOSE, { type: DECOMPOSE_KIND.HERO });
};

const order = ({ list_things }: DecomposeUI) => list_things.dataProvider.map(({ id }) => id);
const chosen = ({ list_chosen }: DecomposeUI) =>
  list_chosen.dataProvider.flatMap(({ id }) => (id ? [id] : []));

test('cheap heroes are offered first and taken together; who stands or is locked stays', async () => {
  const view = await altar([
    hero('team', 3, { pos: 1 }),
    hero('locked', 3, { isLocked: true }),
    hero('five', 5),
    hero('four', 4),
    hero('three', 3),
  ]);
  expect(order(view)).toEqual(['three', 'four', 'five', 'locked', 'team']);
  expect(texts(view)).toContain('英雄数量：5/5');
  tap(view.btn_auto);
  expect(chosen(view)).toEqual(['three', 'four']);
  tap(view.btn_auto);
  tap(view.list_things.cellAt(3)!);
  tap(view.list_things.cellAt(4)!);
  expect(toasts).toEqual(['无五星以下英雄', '该英雄已上锁', '该英雄在阵上']);
  tap(view.list_chosen.cellAt(0)!);
  expect(chosen(view)).toEqual(['four']);
});

test('the altar has twenty places', async () => {
  const view = await altar(Array.from({ length: 22 }, (_, index) => hero(`h${index}`, index < 18 ? 3 : 5)));
  tap(view.btn_auto);
  for (const index of [18, 19, 20]) tap(view.list_things.cellAt(index)!);
  expect(chosen(view)).toHaveLength(20);
  expect(chosen(view)).not.toContain(order(view)[20]);
});

test('a refused decomposition keeps the choice; an accepted one empties the altar, once for two taps', async () => {
  const view = await altar([hero('a', 3), hero('b', 5)]);
  tap(view.btn_auto);
  tap(view.btn_decompose);
  await settle();
  expect(chosen(view)).toEqual(['a']);
  replies.Decompose = { info: { coreInfo: [{ type: 4, num: 7 }] }, clientReward: { rewards: [] } };
  tap(view.btn_decompose);
  tap(view.btn_decompose);
  GameMVC.heroPy.allHeroByUuid.delete('a');
  await settle();
  expect(sent('Decompose').map(({ heroUuids }) => heroUuids)).toEqual(
    Array(2).fill([{ heroUuid: 'a', num: 1 }]),
  );
  expect([chosen(view), order(view), view.gp_content.touchChildren]).toEqual([[], ['b'], true]);
  expect(GameMVC.backpackPy.getDecomposeProcess(4)).toBe(7);
});

test('heroes of saved teams are given away only after a question, also for a look', async () => {
  const view = await altar([hero('a', 5)]);
  const teams = [{ heros: [{ uuid: 'a' }] }];
  GameMVC.backpackPy.updateModuleTeam({ type: MODULE.AbyssLair, teams } as never);
  tap(view.list_things.cellAt(0)!);
  for (const [button, message] of [
    [view.btn_preview, 'DecomposePreview'],
    [view.btn_decompose, 'Decompose'],
  ] as const) {
    tap(button);
    advance(700);
    await settle();
    expect(sent(message)).toEqual([]);
    expect(texts(dialog()).join('')).toContain('h5在深渊巢穴上阵');
    tap(dialog().btn_confirm);
    advance(700);
    await settle();
    expect(sent(message)).toHaveLength(1);
  }
});

test('spirits are counted by their kind; those that expire are not offered', async () => {
  const panel = await open<DecomposePanel>(SV.DECOMPOSE_PANEL, { type: DECOMPOSE_KIND.SPIRIT });
  expect(panel.list_things.dataProvider.length).toBe(3);
  tap(panel.btn_auto);
  tap(panel.btn_decompose);
  await settle();
  expect(sent('Decompose')).toMatchObject([{ type: 3, itemCostList: [{ code: SPIRIT, num: 3 }] }]);
});

test('a reborn hero leaves the stage before the reward comes', async () => {
  const order: string[] = [];
  GameMVC.heroPy.allHeroByUuid.set(...hero('old', 11));
  const HeroRollback = vi.fn(async () => {
    await settle();
    return {};
  });
  Object.assign(GameMVC.heroPy, { HeroRollback });
  Object.assign(GameMVC.backpackPy, {
    handleClientReward: () => order.push(view.btn_rebirth.enabled ? 'early' : 'reward'),
  });
  const show = vi.spyOn(facade(), 'showSubView');
  const panel = await open<HeroRollBackView>(SV.HEROROLLBACKVIEW);
  const view = panel.rebirth;
  tap(view.btn_preview);
  expect([toasts, view.btn_rebirth.enabled]).toEqual([['未选择英雄'], false]);
  tap(view.altar);
  (show.mock.calls.at(-1)![2] as any).btnFunc('old');
  expect(texts(view)).toEqual(expect.arrayContaining(['h11', '12/1']));
  tap(view.btn_rebirth);
  advance(700);
  tap(dialog().btn_confirm);
  // Until then a second tap does nothing.
  tap(view.btn_rebirth);
  await settle();
  await settle();
  expect([order, HeroRollback.mock.calls.length]).toEqual([['reward'], 1]);
});
