import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { playGame } from '../../../sample/playGame.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { HeroMediator } from '../HeroMediator.ts';
import { message, startHeroes } from '../testing.ts';
import { isComplete, openSlots, type UpstarData } from '../materials.ts';
import { SELECTFORM, type HeroSelectPanel } from './HeroSelectPanel.ts';
import type { HeroUpstarSelectPanel } from './HeroUpstarSelectPanel.ts';

const { SV } = HeroMediator;

beforeEach(() => {
  loadGenerated();
  startHeroes().updateHeroDict([
    message('a', 105, { pos: 1 }),
    message('b', 205, { pos: 2 }),
    message('c', 105),
    message('d', 106, { isLocked: true }),
    message('e', 204),
    message('f', 205),
  ]);
  facade().removeMediator(HeroMediator.N);
  facade().registerMediator((GameMVC.heroMed = new HeroMediator()));
});

async function open<T>(view: number, params: object): Promise<T> {
  GameMVC.heroMed.showSubView(view, params);
  advance(700);
  await settle();
  return GameMVC.heroMed.getSubView(view) as T;
}

const offered = (panel: HeroSelectPanel) => panel.list_hero.dataProvider.map(({ hero }) => hero.uuid);

test('idle heroes are offered, the strongest first, and go to the first free slot', async () => {
  const panel = await open<HeroSelectPanel>(SV.SELECT, {});
  expect(offered(panel)).toEqual(['d', 'c', 'f', 'e']);
  const [human, orc] = [0, 1].map(index => panel.list_race.cellAt(index)!);
  tap(orc!);
  expect(offered(panel)).toEqual(['f', 'e']);
  tap(human!);
  expect(offered(panel)).toEqual(['d', 'c']);
  tap(human!);
  advance(20);
  tap((panel.list_hero.cellAt(0) as any).btn_operate);
  expect(Utils.Socket.send).toHaveBeenCalledWith('hero', 'HeroPutOn', { uuid: 'd', pos: 3 }, undefined);
});

test('who is locked is not given away', async () => {
  const btnFunc = vi.fn();
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg');
  const panel = await open<HeroSelectPanel>(SV.SELECT, { type: SELECTFORM.HERO_EXCHANGE, btnFunc });
  expect([offered(panel).at(-1), panel.list_race.dataProvider.length]).toEqual(['d', 4]);
  const last = panel.list_hero.cellAt(offered(panel).length - 1) as any;
  tap(last.btn_operate);
  expect(toast.mock.calls).toEqual([['该英雄已上锁']]);
  expect(panel.stage).toBeDefined();
});

test('a slot takes as many heroes as it asks for, and none that another slot has', async () => {
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg');
  const data: UpstarData = {
    1: { condition: '[2,[2,0,0,1]]', uuids: [], full: false },
    2: { condition: '[2,[0,0,0,1]]', uuids: ['c'], full: true },
  };
  const panel = await open<HeroUpstarSelectPanel>(SV.SELECT_UPSTAR, { data, slot: 1, targetUuid: 'a' });
  expect(texts(panel)).toContain('请选择兽族英雄');
  const tapHero = (index: number) => {
    tap(panel.list_item.cellAt(index)!);
    advance(20);
  };
  tapHero(0);
  tapHero(1);
  expect([data[1], toast.mock.calls]).toEqual([
    { condition: '[2,[2,0,0,1]]', uuids: ['e'], full: true },
    [['当前已选满']],
  ]);
  tapHero(0);
  tapHero(1);
  expect(data[1]!.uuids).toEqual(['f']);
  expect(panel.list_item.dataProvider.length).toBe(2);
});

test('who was chosen for a star and then given away elsewhere is not spent twice', () => {
  const { heroPy } = GameMVC;
  const condition = '[2,[0,0,0,2]]';
  const data: UpstarData = { 1: { condition, uuids: ['c', 'e'], full: true } };
  openSlots({ oneSlotCosts: condition }, data);
  expect(isComplete(data)).toBe(true);
  heroPy.deteleByUuids(['c']);
  openSlots({ oneSlotCosts: condition }, data);
  expect(data[1]).toEqual({ condition, uuids: ['e'], full: false });
});

test.each([
  [20, 0, true],
  [20, 2, false],
  [80, 0, false],
])('a beginner is asked before a good hero is used up: level %i, hero %i', async (level, index, isAsked) => {
  const game = await playGame(player => (player.level = level));
  const data: UpstarData = { 1: { condition: '[2,[0,0,0,1]]', uuids: [], full: false } };
  const panel = await game.open('HeroMediator', 'SELECT_UPSTAR', { data, slot: 1, targetUuid: '' });
  tap(panel.list_item.cellAt(index)!);
  await settle();
  expect([texts().join().includes('该英雄为高级英雄'), data[1]!.full]).toEqual([isAsked, !isAsked]);
});
