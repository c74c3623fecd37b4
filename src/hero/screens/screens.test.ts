import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade, notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { stage } from '../../engine/display/Stage.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { HeroMainView_HeroListItem } from '../../ui/heroes/cells.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { HeroMediator } from '../HeroMediator.ts';
import { message, replies, startHeroes } from '../testing.ts';
import type { HeroMainView } from './HeroMainView.ts';

const { SV } = HeroMediator;
let view: HeroMainView;

beforeEach(async () => {
  loadGenerated();
  startHeroes().updateHeroDict([message('a', 105, { pos: 1 }), message('b', 205, { pos: 2 })]);
  facade().removeMediator(HeroMediator.N);
  const heroMed = (GameMVC.heroMed = new HeroMediator());
  facade().registerMediator(heroMed);
  heroMed.showSubView(SV.MAIN);
  advance(700);
  await settle();
  view = heroMed.getSubView(SV.MAIN)!;
});

function hold(ms: number): void {
  stage.layOutNow();
  const { x, y } = buttonOf(view).localToStage(20, 20);
  stage.touch('begin', x, y);
  advance(ms);
  stage.touch('end', x, y);
}

const buttonOf = (shown: HeroMainView) =>
  (shown.growth.gp_page.children as any[]).find(page => page.btn_upgrade).btn_upgrade;

const sent = () => vi.mocked(Utils.Socket.send).mock.calls.map(([, name]) => name);

test('the first hero of the team is shown; a tap on another one shows that', () => {
  expect(view.curUuid).toBe('a');
  expect(texts(view)).toContain('h105');
  tap(view.gp_heroList.childByName('2')!);
  advance(100);
  expect([view.curUuid, view.growth.figure.lb_name.text]).toEqual(['b', 'h205']);
});

test('a place in the team opens with the level, also while the heroes are looked at', () => {
  const locks = () => texts(view).filter(text => text.startsWith('LV'));
  // The fourth place waits for VIP.
  expect(locks()).toEqual(['LV 99']);
  vi.spyOn(Utils.UnlockMgr, 'checkPass').mockReturnValue({ id: 3, allow: true });
  notify(CN.PLAYER_LEVEL_UP, { oldLevel: 98, newLevel: 99 });
  expect(locks()).toEqual([]);
});

test('a held button levels up again and again, one request at a time, until a section is due', async () => {
  let level = 8;
  vi.mocked(Utils.Socket.send).mockImplementation(async () => ({
    hero: message('a', 105, { pos: 1, level: ++level }),
  }));
  GameMVC.heroPy.updateHeroDict(message('a', 105, { pos: 1, level: 9 }));
  level = 9;
  const show = vi.spyOn(facade(), 'showSubView');
  // The first answer has not come yet when the second moment does.
  hold(1200);
  expect(sent()).toEqual(['HeroUpGrade']);
  await settle();
  hold(600);
  expect(sent()).toEqual(['HeroUpGrade']);
  expect(show.mock.calls.map(([, name]) => name)).toEqual(['SECTION']);
  show.mockRestore();
});

test('a star is asked for once, until its result is shown', async () => {
  const cost = { level: 1, oneSlotCosts: '', twoSlotCosts: '', threeSlotCosts: '', fourSlotCosts: '' };
  Config.pack.t_hero_upstar_costs = {
    105: { ...cost, nextCode: 106 },
    106: { ...cost, nextCode: 115 },
  } as never;
  replies.HeroUpStar = { hero: message('a', 106, { pos: 1 }) };
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  view.updateView();
  tap(view.growth.tabs.cellAt(2)!);
  const { btn_upstar } = (view.growth.gp_page.children as any[]).find(page => page.btn_upstar);
  tap(btn_upstar);
  await settle();
  tap(btn_upstar);
  await settle();
  expect(sent()).toEqual(['HeroUpStar']);
});

test.each([
  [{ 30000001: 0 }, '所需经验水晶不足'],
  [{ 2: 0 }, '所需金币不足'],
  [{ 30000001: 0, 2: 0 }, '所需资源不足'],
])('what is short is told, and nothing is sent: %o', (money, tips) => {
  Object.assign((GameMVC.backpackPy as any).money, money);
  const toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg');
  hold(1700);
  expect([toast.mock.calls, sent()]).toEqual([[[tips]], []]);
  toast.mockRestore();
});

test('a slot that comes back draws into its own icon, not into one that others have got meanwhile', () => {
  startHeroes().updateHeroDict(message('a', 105));
  const slot = stage.add(new HeroMainView_HeroListItem());
  slot.removeSelf();
  const other = stage.add(BaseItemFactory.create({ type: 4, code: 204 }));
  slot.updateItem({ uuid: 'a', unlock: { allow: true } });
  expect(other.code).toBe(204);
});
