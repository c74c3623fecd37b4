import { expect, test, vi } from 'vitest';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { Utils } from '../app/Utils.ts';
import { serverTime } from '../data/calendar.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { clock } from '../engine/clock.ts';
import { resources } from '../engine/resources.ts';
import { settle, tap, texts } from '../engine/testing.ts';
import { online, pushLevel } from '../../sample/server/handlers.ts';
import { journeyOf } from '../../sample/server/journeys.ts';
import { CAVE, cellsWith, layerPlans } from '../../sample/tables/layers.ts';
import { playGame } from '../../sample/playGame.ts';
import { Island } from './engine/islands.ts';
import { explore, topPanel } from './testing.ts';

test('the next layer begins unexplored, and the reward of the last one is taken at the gate', async () => {
  const game = await explore(player => {
    const visit = journeyOf(player).visit(0);
    for (const { event } of visit.events.values()) visit.complete(event);
  });
  const { view } = game;
  const explored = () => view.progress.pb_layerProgress.labelDisplay.text;
  expect(explored()).toBe('100%');
  const gates = await game.meet('G');
  const [, first, second] = gates.gp_way.children;
  tap(first.gp_box);
  await settle(2000);
  expect(game.sent.at(-1)).toMatchObject(['risk.GetProgressReward', { type: 0 }]);
  topPanel().hide();
  await settle(1000);
  expect([first.gp_box.visible, first.img_star.visible]).toEqual([false, true]);
  tap(second.img_map);
  await settle(3000);
  expect([view.lb_info.text, explored()]).toEqual(['迷雾森林', '0%']);
});

test('who comes back to a layer stands where the server knows them, and sees how much is explored', async () => {
  const game = await explore(player => {
    const visit = journeyOf(player).visit(0);
    for (const { event } of visit.events.values()) visit.complete(event);
  });
  game.refuse(name => name === 'risk.GetLayerProgress');
  MainJumpConfig.jumpTo('CITY');
  GameMVC.guajiMed.hideAllSubView(true, true);
  MainJumpConfig.jumpTo('GUAJI');
  await settle(3000);
  const { map, progress, lb_info2 } = GameMVC.guajiMed.guajiUI!;
  const shown = () => [map.me.tile, lb_info2.text, progress.pb_layerProgress.labelDisplay.text];
  const { x, y } = map.me.tile;
  const walk = async () => {
    map.handleTouchTap({ x: x + 2, y });
    await settle(2000);
  };
  game.drop(name => name === 'risk.Walk');
  await walk();
  expect(shown()).toEqual([{ x: x + 2, y }, `X:${x + 2} Y:${y}`, '0%']);
  game.refuse(() => false);
  await game.disconnect();
  await settle(3000);
  const known = [{ x, y }, `X:${x} Y:${y}`, '100%'];
  expect(shown()).toEqual(known);
  game.drop(() => false);
  game.refuse(name => name === 'risk.Walk');
  await walk();
  expect(shown()).toEqual(known);
});

test('who was never told that they have the reward of a layer is not offered it for ever', async () => {
  const { player, view } = await explore(one => {
    const visit = journeyOf(one).visit(0);
    for (const { event } of visit.events.values()) visit.complete(event);
  });
  journeyOf(player).visit(0).isGot = true;
  const { pb_layerProgress, gp_progress_details } = view.progress;
  for (const isTold of [false, true]) {
    tap(pb_layerProgress);
    await settle(1000);
    expect(gp_progress_details.visible).toBe(isTold);
  }
});

test('a guardian that has escaped is offered no longer, also when the server is silent', async () => {
  const game = await explore();
  expect(game.view.gp_demon.isPresent).toBe(true);
  game.drop(name => name === 'demon.GetDemonList');
  clock.sleep(3 * 3_600_000);
  await settle(2000);
  expect(game.view.gp_demon.isPresent).toBe(false);
});

test('who is refused a guardian hears which are left', async () => {
  const game = await explore();
  const { list_demons } = await game.open('GuajiMediator', 'DEMON');
  game.refuse(name => name === 'demon.Challenge');
  tap((list_demons.children[0] as any).btn_fight);
  await settle(1000);
  expect(game.sent.at(-1)).toEqual(['demon.GetDemonList', {}]);
});

test('panels beside the map tell what the player has there', async () => {
  const game = await explore(player => {
    const mine = { id: 1, captured: true, uuid: 'mine', lastGiveDt: 1, rewards: [] };
    journeyOf(player).mines.push(mine);
  });
  for (const [key, told] of [
    ['MINES_LIST', '拥有:1'],
    ['MINI_MAP', '灯塔海岸'],
    ['MAIN_TASK', '[任务地点]：灯塔海岸'],
    ['DEMON', `发现者：${game.player.name}`],
    ['MULTI', game.player.name],
  ] as const) {
    const panel = await game.open('GuajiMediator', key, { map: game.view.map });
    expect(texts(panel), key).toContain(told);
    panel.hide();
    await settle(1000);
  }
});

test('a friend who was invited to explore together can be invited another time', async () => {
  const game = await playGame(player => (player.level = 62));
  const invite = async () => {
    const room = await game.open('GuajiMediator', 'MULTI');
    tap(room.slot_4.btn_invite);
    await settle(600);
    tap(topPanel().list_friends.cellAt(0).btn_invite);
    await settle(300);
    await game.clear();
    return game.sent.filter(([name]) => name === 'chat.SendMessage').length;
  };
  expect([await invite(), await invite()]).toEqual([1, 2]);
});

test.each([
  ['is in one with others', true, false],
  ['had to leave one', false, true],
])('whoever %s may follow an invitation to another room: %s, %s', async (_case, isThere, isAsked) => {
  const game = await playGame(player => (player.level = 62));
  const people = [20_001, 20_002, ...(isThere ? [game.player.id] : [])];
  const members = people.map((playerId, index) => ({ baseInfo: { playerId }, pos: index + 1, dt: 0 }));
  game.push('riskMulti.RoomInfoP', { info: { id: 20_001, ownerId: 20_001, gain: 0, members } });
  await settle(100);
  GameMVC.mainPy.bindChatLinkJump(`event:[1,20003,${MODULE.RiskMulti}]`);
  await settle(300);
  expect(game.sent.some(([name]) => name === 'riskMulti.ApplyRoom')).toBe(isAsked);
});

test('the pile beside the map follows what the list of mines brings, also when that closes before', async () => {
  const game = await explore(player => {
    const mine = { id: 1, captured: true, uuid: 'mine', lastGiveDt: 1, rewards: [] };
    journeyOf(player).mines.push(mine);
  });
  const { gp_pile } = game.view.mines;
  const panel = await game.open('GuajiMediator', 'MINES_LIST');
  expect([gp_pile.visible, panel.btn_getAll.enabled]).toEqual([true, true]);
  const release = game.holdReplies();
  tap(panel.btn_getAll);
  panel.hide();
  await settle(1000);
  await release();
  await settle(1000);
  expect(gp_pile.visible).toBe(false);
});

test('what mines bring while their list is open can be taken at once', async () => {
  const game = await explore(player => {
    const mine = { id: 1, captured: true, uuid: 'mine', lastGiveDt: serverTime(), rewards: [] };
    journeyOf(player).mines.push(mine);
  });
  const { btn_getAll } = await game.open('GuajiMediator', 'MINES_LIST');
  expect(btn_getAll.enabled).toBe(false);
  const mines = [{ id: 1, uuid: 'mine', rewards: [{ type: 1, code: 2, num: 120 }] }];
  game.push('risk.MineRewardP', { mines });
  await settle();
  expect(btn_getAll.enabled).toBe(true);
});

test('a cellar offers its own treasure, and from above the way leads down to it', async () => {
  const [{ x, y }] = cellsWith(layerPlans[CAVE]!.rows, 'g') as [{ x: number; y: number }];
  const hidden = { uuid: 'below', code: 130_000_001, position: { x: 8, y: 9, type: 1, num: 1 } };
  const game = await explore(player => {
    const journey = journeyOf(player);
    journey.isInCave = true;
    journey.maps.push({ ...hidden, position: { ...hidden.position, position: { x, y, type: 2, num: 1 } } });
  });
  const { view } = game;
  expect(view.blb_cbt_pos.text).toBe(`${x}:${y}`);
  // How cellars are explored.
  PopUpManager.closeAll();
  await settle(1000);
  tap(view.btn_cbt);
  await settle(1000);
  tap(topPanel().btn_go);
  await settle(20_000);
  tap(topPanel().btn_go);
  await settle();
  expect(game.sent.at(-1)).toEqual(['risk.OpenRiskMap', { uuid: 'below' }]);
});

test('what a level opens on the map is there at once', async () => {
  const { player, view } = await explore();
  const isHardOffered = () => view.gp_maps.visible && view.btn_ditu1.isPresent;
  expect(isHardOffered()).toBe(false);
  player.exp = 1000;
  pushLevel(online.get(player.id)!);
  await settle(2000);
  expect(isHardOffered()).toBe(true);
});

test('a level that comes while the world map is open opens its layers', async () => {
  const game = await explore(player => {
    const journey = journeyOf(player);
    for (const layer of [2, 1]) {
      journey.layers[0] = layer;
      journey.visit(0);
    }
  });
  const gates = await game.meet('G');
  expect(texts(gates)).toContain('(2级后解锁)');
  game.player.exp = 1000;
  pushLevel(online.get(game.player.id)!);
  await settle(2000);
  expect(texts(gates)).not.toContain('(2级后解锁)');
});

test('on the world map every layer has its island, whatever theme the tables give it', async () => {
  await explore();
  const pictureOf = (theme: number) => {
    const stop = { place: 1, name: '', theme, isOpen: true, isCurrent: false };
    return String(new Island(stop, () => {}).img_map.source);
  };
  const known = [2, 5, 12, 100].map(theme => resources.has(pictureOf(theme)));
  expect(known).toEqual([true, true, true, true]);
  // A channel may have drawn more.
  const drawn = vi.spyOn(resources, 'has').mockReturnValue(true);
  expect(pictureOf(12)).toContain('_12');
  drawn.mockRestore();
});

test('the story of a layer waits until the player looks at the map', async () => {
  await playGame();
  // The map loads behind the city.
  await settle(3000);
  const told = () => topPanel()?.constructor.name;
  MainJumpConfig.jumpTo('GUAJI');
  MainJumpConfig.jumpTo(MODULE.HeroGaCha);
  await settle(1000);
  expect(told()).toBeUndefined();
  MainJumpConfig.jumpTo();
  await settle(1000);
  expect(told()).toBe('StoryView');
});

test('a shop on the way asks once for new goods, whatever the answer brings', async () => {
  const game = await explore();
  await game.meet('%');
  game.sent.length = 0;
  const asked = () => game.sent.filter(([name]) => name === 'risk.GetLayerInfo').length;
  // Or a shop that asks without end would hold the test up.
  game.drop(() => asked() > 3);
  clock.sleep(3_600_000);
  await settle(5000);
  expect(asked()).toBe(1);
});

test('the tutorial goes on after a battle that has outlasted its connection', async () => {
  const game = await explore(player => Object.assign(player.guide, { 1: 1, 2: 1 }));
  tap((await game.meet('M')).gp_btns.children[0]);
  await settle(3000);
  Utils.isNeedGuide = true;
  await game.disconnect();
  await game.winBattle();
  expect(GameMVC.guidePy.curTodoStep.map(({ id }) => id)).toEqual([32]);
});

test('who wonders how many to buy by the way gets nothing else when the merchant has new goods', async () => {
  const game = await explore(player => player.earn([[1, 1, 100_000]]));
  const shop = await game.meet('%');
  const offer = async () => {
    tap(shop.list_goods.children[0].btn_buy);
    await settle(1000);
    return topPanel();
  };
  const question = await offer();
  expect(question).not.toBe(shop);
  clock.sleep(3_600_000);
  await settle(2000);
  expect(topPanel()).toBe(shop);
  expect(await offer()).not.toBe(shop);
});

test('who has bought some of what a merchant by the way has is offered the rest', async () => {
  const game = await explore(player => player.earn([[1, 2, 1_000_000]]));
  const shop = await game.meet('%');
  // There are ten of them.
  const take = async (num: number) => {
    tap(shop.list_goods.children[0].btn_buy);
    await settle(1000);
    const question = topPanel();
    for (const part of [question.btn_more10, ...Array(10 - num).fill(question.btn_less1)]) tap(part);
    const offer = [question.ed_num.text, question.lb_limit.text];
    tap(question.btn_confirm);
    await settle(1000);
    await game.clear(shop);
    return offer;
  };
  expect(await take(8)).toEqual(['8', '每天限购次数10次']);
  expect(await take(10)).toEqual(['2', '每天限购次数2次']);
});
