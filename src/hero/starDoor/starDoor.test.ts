import { beforeEach, expect, test, vi } from 'vitest';
import '../../gen/widgets.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { Config } from '../../data/Config.ts';
import { GashaponType } from '../../data/enums/hero.ts';
import { stage } from '../../engine/display/Stage.ts';
import { resources } from '../../engine/resources.ts';
import { advance, settle, tap } from '../../engine/testing.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { HeroMediator } from '../HeroMediator.ts';
import { message, replies, startHeroes } from '../testing.ts';
import type { HeroReplacementView } from './HeroReplacementView.ts';
import { STAR_DOOR_PACK, type StarDoorView } from './StarDoorView.ts';

const CONTRACT = 30000001;
const { SV } = HeroMediator;
let toast: ReturnType<typeof vi.fn>;

beforeEach(() => {
  loadGenerated();
  startHeroes().updateHeroDict([message('a', 105), message('b', 205)]);
  resources.createGroup(STAR_DOOR_PACK, [], true);
  const entries = [1, 2, 3, 4, 5].map(subType => [
    subType,
    {
      code: subType,
      type: GashaponType.Race,
      subType,
      times: 1,
      itemCosts: `[[3,${CONTRACT},1]]`,
      moneyCosts: '[]',
    },
  ]);
  Config.pack.t_gashapon_entry = Object.fromEntries(entries);
  Config.pack.t_replacement = { 105: { costs: '[[1,2,50]]' } };
  vi.spyOn(Utils.DragonBoneTools, 'playOnce').mockResolvedValue();
  vi.spyOn(Utils.DragonBoneTools, 'preload').mockResolvedValue();
  toast = vi.spyOn(Utils.MsgUtils, 'addMidMsg').mockReturnValue(undefined);
  facade().removeMediator(HeroMediator.N);
  facade().registerMediator((GameMVC.heroMed = new HeroMediator()));
});

async function open<T>(view: number): Promise<T> {
  GameMVC.heroMed.showSubView(view);
  advance(700);
  await settle();
  return GameMVC.heroMed.getSubView(view) as T;
}

const sent = (name: string) =>
  vi
    .mocked(Utils.Socket.send)
    .mock.calls.filter(([, message_]) => message_ === name)
    .map(([, , body]) => body);

function swipe(...steps: number[]): void {
  stage.touch('begin', 300, 1000);
  for (const step of steps) stage.touch('move', 300 + step, 1000);
  stage.touch('end', 300 + steps.at(-1)!, 1000);
  advance(600);
}

test.each<{ swipes: number[][]; door: number }>([
  { swipes: [], door: 1 },
  { swipes: [[100]], door: 1 },
  { swipes: [[101, 400]], door: 2 },
  { swipes: [[-101]], door: 5 },
  { swipes: [[150], [150], [150]], door: 4 },
])('after $swipes the summon goes to door $door', async ({ swipes, door }) => {
  const view = await open<StarDoorView>(SV.STARDOOR);
  for (const steps of swipes) swipe(...steps);
  tap(view.btn_gacha_1_race);
  await settle();
  expect(sent('MakeGashapon')).toEqual([{ entryCode: door }]);
});

test('a turn goes on until its end; without contracts nothing is summoned', async () => {
  const view = await open<StarDoorView>(SV.STARDOOR);
  tap(view.btn_page_next);
  tap(view.btn_page_next);
  expect(view.lb_race.text).toBe('兽族');
  (GameMVC.backpackPy as any).money[CONTRACT] = 0;
  tap(view.btn_gacha_1_race);
  expect([toast.mock.calls, sent('MakeGashapon')]).toEqual([[['您的时空契约不足']], []]);
});

test('the door names its price in contracts, and takes money for them without a question', async () => {
  Config.pack.t_gashapon_entry![1]!.moneyCosts = '[[1,2,300]]';
  const view = await open<StarDoorView>(SV.STARDOOR);
  const { money } = GameMVC.backpackPy as any;
  const show = vi.spyOn(facade(), 'showSubView');
  const summons = async (diamonds: number) => {
    Object.assign(money, { [CONTRACT]: 0, 2: diamonds });
    view.updateView();
    tap(view.btn_gacha_1_race);
    await settle();
    return sent('MakeGashapon').length;
  };
  expect([await summons(299), await summons(300)]).toEqual([0, 1]);
  expect([view.icon_resource_1_race.blb_num.text, show.mock.calls]).toEqual(['1', []]);
});

test('a hero is exchanged: the new one is shown, then owned', async () => {
  const panel = await open<HeroReplacementView>(SV.HERO_REPLACEMENT);
  tap(panel.btn_exchange);
  expect(toast).toHaveBeenCalledWith('未放入英雄');
  panel.updateView({ uuid: 'a' });
  replies.ReplaceHero = { info: { uuid: 'a', code: 115 } };
  replies.AffirmReplaceHero = { clientReward: { heros: [message('new', 115)] } };
  tap(panel.btn_exchange);
  tap(panel.btn_exchange);
  await settle();
  expect([panel.altar.lb_name.text, sent('ReplaceHero').length]).toEqual(['h115', 1]);
  GameMVC.heroPy.updateHeroDict(message('new', 115));
  advance(800);
  panel.hide();
  expect(sent('AffirmReplaceHero')).toEqual([{ uuid: 'a', isReplace: true }]);
  expect(toast).toHaveBeenLastCalledWith('英雄置换成功');
});

test('who leaves during an exchange gets the new hero all the same', async () => {
  const panel = await open<HeroReplacementView>(SV.HERO_REPLACEMENT);
  panel.updateView({ uuid: 'a' });
  replies.ReplaceHero = { info: { uuid: 'a', code: 115 } };
  tap(panel.btn_exchange);
  panel.hide();
  await settle();
  expect(sent('AffirmReplaceHero')).toEqual([{ uuid: 'a', isReplace: true }]);
});

test('an exchange that was paid for and not settled is settled before the next one', async () => {
  const panel = await open<HeroReplacementView>(SV.HERO_REPLACEMENT);
  panel.updateView({ uuid: 'a' });
  replies.ReplaceHero = replies.GetReplaceInfo = { info: { uuid: 'a', code: 115 } };
  tap(panel.btn_exchange);
  await settle();
  expect(sent('AffirmReplaceHero')).toHaveLength(2);
  tap(panel.btn_exchange);
  expect(toast).toHaveBeenLastCalledWith('未放入英雄');
});
