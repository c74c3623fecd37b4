import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { startShell } from '../../app/testing.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { VestageEventType as E, VestagePointStatus as S } from '../../data/enums/dungeon.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import type { DungeonCampPanel } from './camp.ts';
import type { DungeonChoosePanel } from './DungeonChoosePanel.ts';
import { DungeonMed } from './DungeonMed.ts';
import { DungeonPy } from './DungeonPy.ts';
import { canEnter } from './events.ts';
import { layOut, pathOf } from './sheet.ts';

loadGenerated();

const SHOP_EVENT = 4;
const FIGHT_EVENT = 1;

let dungeonPy: DungeonPy;

/** Two gates lead to one point, and that one to the guardian. */
const map = (status: Record<number, number>, middle: object = {}) => ({
  uuid: 'run',
  code: 1,
  genDt: 77,
  edges: [
    { from: 301, to: 201 },
    { from: 302, to: 201 },
    { from: 201, to: 101 },
  ],
  points: [101, 201, 301, 302].map(id => ({
    id,
    depth: Math.floor(id / 100),
    eventType: E.Creep,
    status: status[id] ?? S.UnPassed,
    ...(id === 201 && middle),
  })),
});

const ways = (): number[] => [...dungeonPy.mapInfo.points.values()].filter(canEnter).map(({ id }) => id);

beforeEach(() => {
  vi.restoreAllMocks();
  startShell();
  Config.pack['t_vestage_event'] = {
    [SHOP_EVENT]: { type: E.Shop },
    [FIGHT_EVENT]: { type: E.Creep },
  } as never;
  dungeonPy = GameMVC.dungeonPy = new DungeonPy();
});

test('only what has been finished leads on, but nobody has to buy', () => {
  const unknown = (actualEventId: number) => ({
    eventType: E.Unknown,
    eventInfo: JSON.stringify({ actualEventId }),
  });
  const cases: [status: Record<number, number>, middle: object, open: number[]][] = [
    [{}, {}, [301, 302]],
    [{ 301: S.Just }, {}, [301]],
    [{ 301: S.Fail }, {}, [301]],
    [{ 301: S.Success }, {}, [201]],
    [{ 301: S.Passed, 201: S.Just }, {}, [201]],
    [{ 301: S.Passed, 201: S.Just }, { eventType: E.Shop }, [101, 201]],
    [{ 301: S.Passed, 201: S.Just }, unknown(SHOP_EVENT), [101, 201]],
    [{ 301: S.Passed, 201: S.Just }, unknown(FIGHT_EVENT), [201]],
  ];
  for (const [status, middle, expected] of cases) {
    dungeonPy.take({ map: map(status, middle) });
    expect(ways()).toEqual(expected);
  }
});

test('a map always looks the same, and its ways keep clear of the signs', () => {
  dungeonPy.take({ map: map({}) });
  const first = layOut(dungeonPy.mapInfo);
  expect(layOut(dungeonPy.mapInfo)).toEqual(first);
  const [from, to] = [first.places.get(301)!, first.places.get(201)!];
  const dots = pathOf(from, to);
  const away = (a: typeof from, b: typeof from) => Math.hypot(a.x - b.x, a.y - b.y);
  expect(dots.length).toBeGreaterThan(1);
  expect(Math.min(...dots.flatMap(dot => [away(dot, from), away(dot, to)]))).toBeGreaterThan(48);
  expect(pathOf({ x: 0, y: 0 }, { x: 60, y: 0 })).toEqual([]);
});

test('a row that leaves places empty stays on the sheet', () => {
  const sheet = map({});
  sheet.points.at(-1)!.id = 306;
  dungeonPy.take({ map: sheet });
  expect(layOut(dungeonPy.mapInfo).places.get(306)!.x).toBeLessThan(720);
});

test('a new run begins with empty hands; a refused one changes nothing', async () => {
  Config.pack['t_vestage_item'] = { 7: { useType: 2 }, 8: { useType: 1 } } as never;
  const send = vi.spyOn(Utils.Socket, 'send');
  send.mockResolvedValue({
    items: [
      { code: 7, num: 2 },
      { code: 8, num: 5 },
    ],
    buffs: [],
    info: map({}),
  });
  await dungeonPy.GetVestageMapInfo();
  expect(dungeonPy.potions).toEqual([7, 7]);
  expect(dungeonPy.isBeltFull).toBe(false);
  send.mockRejectedValue(new Error('refused'));
  expect(await dungeonPy.Restart(true)).toBe(false);
  expect(dungeonPy.potions).toEqual([7, 7]);
  send.mockResolvedValue({ items: [], buffs: [], info: map({}) });
  expect(await dungeonPy.Restart(true)).toBe(true);
  expect(dungeonPy.potions).toEqual([]);
});

test('a relic flies in once, after the reward that brought it has been seen', async () => {
  const send = vi.spyOn(Utils.Socket, 'send');
  const [old, fresh] = [
    { code: 21, dt: 1 },
    { code: 21, dt: 2 },
  ];
  send.mockResolvedValue({ items: [], buffs: [old], info: map({}) });
  await dungeonPy.GetVestageMapInfo();
  expect(dungeonPy.newBuffs).toEqual([]);
  let close = () => {};
  GameMVC.backpackPy = {
    handleClientReward: (_reward: object, { onCloseCB }: { onCloseCB: () => void }) => (close = onCloseCB),
  } as never;
  send.mockResolvedValue({ buffs: [fresh, old], map: map({ 301: S.Success }) });
  const event = dungeonPy.TriggerEvent(301, {});
  await settle();
  expect(dungeonPy.mapInfo.curPointId).toBeUndefined();
  close();
  await event;
  expect([dungeonPy.newBuffs, dungeonPy.buffInfo]).toEqual([[fresh], [old, fresh]]);
  dungeonPy.take({ buffs: [fresh, old] });
  expect(dungeonPy.newBuffs).toEqual([fresh]);
});

/** A panel of the mediator, as it stands on the screen. */
function open<Panel>(screen: 'CAMP' | 'CHOOSE', params: object): Panel {
  const med = facade().retrieveMediator<DungeonMed>(DungeonMed.N) ?? new DungeonMed();
  facade().registerMediator(med);
  med.showSubView(DungeonMed.SV[screen], params);
  advance(700);
  return med.getSubView(DungeonMed.SV[screen]) as Panel;
}

test('a riddle that has led to a camp offers what camps offer', async () => {
  const [RIDDLE, CAMP, REST] = [71, 6, 61];
  Config.pack['t_vestage_event'] = {
    [RIDDLE]: { type: E.Unknown, detail: '[5]' },
    [CAMP]: { type: E.Campsite, detail: '[61,62]' },
    [REST]: { type: E.CureLife, detail: '30' },
  };
  const send = vi.spyOn(Utils.Socket, 'send').mockResolvedValue(undefined);
  const panel = open<DungeonCampPanel>('CAMP', {
    point: { id: 201, eventId: RIDDLE, eventInfo: { actualEventId: CAMP } },
  });
  expect(panel.lb_rest.text).toContain('30%');
  tap(panel.btn_rest);
  await settle();
  const key = JSON.stringify({ eventId: REST });
  expect(send).toHaveBeenCalledWith('vestage', 'TriggerEvent', { mapCode: 0, pointId: 201, key }, undefined);
});

test('who has no life left has fallen', () => {
  dungeonPy.updateHeroListInfo([{ uuid: 'mira', code: 5, life: 9 } as never]);
  dungeonPy.updateHeroListInfo([{ uuid: 'mira', code: 5 } as never]);
  expect(dungeonPy.heroDict.get('mira')!.life).toBe(0);
});

test('whoever leaves the line-up has arranged it', async () => {
  Config.pack['t_hero'] = { 5: { code: 5, race: 1, profession: 1, avatar: 'a' } } as never;
  const others = { heroPy: {}, petPy: {}, heroThingPy: {}, magicalArtifactPy: {}, guajiPy: {} };
  Object.assign(GameMVC, others, { backpackPy: { checkHeroInTeam: () => false } });
  dungeonPy.updateHeroListInfo([{ uuid: 'mira', code: 5, pos: 3, life: 9 } as never]);
  const send = vi.spyOn(Utils.Socket, 'send').mockResolvedValue({ heroList: [] });
  const panel = open<DungeonChoosePanel>('CHOOSE', { isInit: false });
  panel.frame.onCloseCB!();
  await settle();
  const heroUuids = ['', '', 'mira', '', '', ''];
  expect(send).toHaveBeenCalledWith('vestageHero', 'SelectPutOnHero', { heroUuids }, undefined);
});

test('what follows an effect doesn’t wait for a map that nobody looks at', async () => {
  facade().registerMediator(new DungeonMed());
  const cb = vi.fn();
  notify(CN.DUNGEON_RANDOM_EVENT_MINUSGOLD, { cb });
  await settle();
  expect(cb).toHaveBeenCalledTimes(1);
});
