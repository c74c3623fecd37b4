import { expect, test, vi } from 'vitest';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { advance, settle, tap, texts } from '../../engine/testing.ts';
import { layers } from '../../app/layers.ts';
import { playGame } from '../../../sample/playGame.ts';
import { loadGenerated } from '../../../tools/generated.ts';
import { replies, startThings } from '../testing.ts';
import { EquipCompound } from './EquipCompound.ts';

loadGenerated();

test('copies of a stack are chosen one by one and sent together; another recipe begins anew', async () => {
  const recipe = (id: number) => ({ id, type: 1, color: 2, num: 2, costs: '', rewards: '[[8,22,1]]' });
  const { store, toasts } = startThings({
    t_hero_equip: { 21: { code: 21, color: 2, type: 1 }, 22: { code: 22, color: 3, type: 1 } },
    t_hero_equip_compound: { 1: recipe(1), 2: recipe(2), 3: { ...recipe(3), type: 2 } },
  });
  store.updateEquipInfo([
    { uuid: 'stack', code: 21, num: 3 },
    { uuid: 'worn', code: 21, num: 1, heroUuid: 'hero' },
  ]);
  const view = new EquipCompound();
  PopUpManager.addPopUp({ obj: view, effectType: 0 });
  advance(50);
  const row = (index: number) => view.list_recipes.cellAt(index) as any;
  expect(view.list_recipes.dataProvider.length).toBe(2);
  tap(row(0).btn_compound);
  expect(toasts).toEqual(['材料不足']);

  const choose = (index: number) => {
    tap(row(index).gp_content.children[0]);
    advance(1000);
    const chooser = layers.panelLayer.children.find((child: any) => child.list_things) as any;
    expect(chooser.list_things.dataProvider.length).toBe(3);
    tap(chooser.list_things.cellAt(0));
    tap(chooser.list_things.cellAt(2));
    tap(chooser.btn_confirm);
    advance(1000);
  };
  choose(0);
  expect(row(0).data.selectUuids).toEqual(['stack#0', 'stack#2']);
  choose(1);
  expect([row(0), row(1)].map(({ data }) => data.selectUuids.length)).toEqual([0, 2]);
  replies.HeroEquipCompound = {};
  tap(row(1).btn_compound);
  await settle();
  expect(vi.mocked(Utils.Socket.send).mock.lastCall?.[2]).toEqual({
    id: 2,
    uuidInfos: [{ equipUuid: 'stack', num: 2 }],
    compoundType: 1,
    code: 0,
  });
  expect(row(1).data.selectUuids).toEqual([]);
});

test('gold that comes while the recipes are open is counted for them', async () => {
  const game = await playGame(player => {
    player.level = 60;
    player.money.fill(0);
  });
  await game.open('SmithyMediator', 'MAIN');
  await game.clear();
  await game.tap('SmithyMainView#btn_compound');
  await settle(600);
  const prices = () => texts(layers.panelLayer.children.at(-1)).filter(text => /\/\d{4}/.test(text));
  expect(prices()[0]).toBe('0/9000');
  GameMVC.backpackPy.handleClientRewardCore(game.player.earn([[1, 2, 9500]]));
  await settle(100);
  expect(prices()[0]).toBe('9500/9000');
});

test('what a recipe with two prices brings is seen beside its button', async () => {
  const game = await playGame();
  for (const recipe of Object.values(game.world.tables.t_hero_equip_compound!))
    recipe.costs = '[[1,2,9000],[3,30000001,5]]';
  const view = new EquipCompound();
  PopUpManager.addPopUp({ obj: view });
  await settle(600);
  const { gp_content, btn_compound } = view.list_recipes.cellAt(0) as any;
  const reward = gp_content.children.at(-1);
  expect(reward.localToStage(reward.width, 0).x).toBeLessThan(btn_compound.localToStage(0, 0).x);
});
