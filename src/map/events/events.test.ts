import { expect, test } from 'vitest';
import { notify } from '../../app/AppFacade.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RiskEventType } from '../../data/enums/map.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { Component } from '../../engine/ui/Component.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { journeyOf } from '../../../sample/server/journeys.ts';
import { happenings } from '../../../sample/tables/risk.ts';
import { CommonMediator } from '../../ui/dialogs/CommonMediator.ts';
import { HeroDynamicModel } from '../../ui/models/HeroDynamicModel.ts';
import { explore, topPanel } from '../testing.ts';
import { trigger } from './trigger.ts';

/** Server second after which a secret shop is gone. */
const NEVER = 4e9;

const button = (panel: any, label: string) =>
  panel.gp_btns.children.find((part: any) => texts(part).includes(label));

test('whatever stands on the way opens when the player comes to it, and closes again', async () => {
  const game = await explore();
  const silent: string[] = [];
  for (const mark of Object.keys(happenings)) {
    const panel = await game.meet(mark, NEVER);
    if (!panel || !texts(panel).length) silent.push(mark);
    panel?.hide();
    await settle(1000);
  }
  // A signpost is read on the map.
  expect(silent).toEqual(['S']);
  expect(topPanel()).toBeUndefined();
});

test('a treasure on the way to something else is all that opens', async () => {
  const game = await explore(player => {
    journeyOf(player).maps[0]!.position = { x: 3, y: 11, type: 1, num: 1 };
  });
  game.put('=', { x: 7, y: 11 });
  await settle();
  game.view.map.handleTouchTap({ x: 7, y: 11 });
  await settle(4000);
  const open = layers.panelLayer.children.filter(child => child instanceof Component);
  expect(open.map(panel => panel.constructor.name)).toEqual(['GuajiCBTDetailPanel']);
});

test('nothing on the map speaks to a player who has gone elsewhere', async () => {
  const game = await explore(player => {
    journeyOf(player).maps[0]!.position = { x: 3, y: 11, type: 1, num: 1 };
  });
  for (const [mark, x] of Object.entries({ '=': 7, '*': 8 })) {
    game.put(mark, { x, y: 11 }, NEVER);
    await settle();
    game.view.map.handleTouchTap({ x, y: 11 });
    MainJumpConfig.jumpTo(MODULE.HeroGaCha);
    await settle(4000);
    expect(topPanel(), mark).toBeUndefined();
    MainJumpConfig.jumpTo();
    await settle(1000);
  }
});

test('what waits for an answer on the map does not follow a player who has gone elsewhere', async () => {
  const game = await explore();
  const { x, y } = game.view.map.me.tile;
  for (const mark of ['$', '&', '!', 'G']) {
    game.put(mark, { x: x + 1, y });
    await settle(3000);
    const answer = game.holdReplies();
    game.view.map.handleTouchTap({ x: x + 1, y });
    MainJumpConfig.jumpTo(MODULE.HeroGaCha);
    await answer();
    await settle(1000);
    expect(topPanel(), mark).toBeUndefined();
    MainJumpConfig.jumpTo();
    await settle(1000);
  }
});

test('a secret shop that has gone while the player came opens again when it is back', async () => {
  const game = await explore();
  expect(await game.meet('*', 1)).toBeUndefined();
  expect(await game.meet('*', NEVER)).toBeDefined();
});

test('a fight for a mine that was refused, or that the connection ended, leaves no dialog for another victory', async () => {
  for (const isRefused of [true, false]) {
    const game = await explore();
    const panel = await game.meet('1');
    game.refuse(name => isRefused && name === 'risk.TriggerEvent');
    CommonMediator.RewardCloseCallBack = undefined;
    tap(button(panel, '占领'));
    await settle(1000);
    expect(CommonMediator.RewardCloseCallBack === undefined).toBe(isRefused);
    await game.disconnect();
    await settle(3000);
    expect(CommonMediator.RewardCloseCallBack).toBeUndefined();
  }
});

test('whoever has won the fight for a mine sees what it yields', async () => {
  const game = await explore(({ heroes }) => {
    for (const hero of heroes.values()) hero.attr = '{"1":1e12,"2":1e12,"3":1e9,"4":1e9}';
  });
  tap(button(await game.meet('1'), '占领'));
  await settle(3000);
  notify(CN.FIGHT_SKIP_FIGHT);
  await settle(1000);
  topPanel().hide();
  await settle(3000);
  expect(texts(topPanel()).join()).toContain('效率');
});

test('a battle of the story that never comes is not told after another one', async () => {
  const game = await explore();
  const { x, y } = game.view.map.me.tile;
  const position = { x: x + 1, y };
  game.put('C', position);
  await settle();
  GameMVC.guajiPy.getVoByPosition(position)!.type = RiskEventType.StoryCreep;
  await trigger(position);
  await settle(6000);
  tap(button(await game.meet('1'), '占领'));
  await settle(3000);
  notify(CN.FIGHT_SKIP_FIGHT, { ignoreResult: true });
  await settle(3000);
  expect(topPanel()).toBeUndefined();
});

test('who leaves the game of hands before the answer sees what came out', async () => {
  const game = await explore();
  const panel = await game.meet('q');
  const release = game.holdReplies();
  tap(button(panel, '拳'));
  panel.hide();
  await settle(1000);
  expect(topPanel()).toBeUndefined();
  await release();
  expect(topPanel()).toBeDefined();
});

test('who offers to join for a first recharge is seen, though the map was there before the activities', async () => {
  const place = { x: 2, y: 11 };
  const { view } = await explore(player => journeyOf(player).visit(0).put('r', place));
  const parts: DisplayObject[] = [];
  view.map.tile2EP(place)!.collectTree(parts);
  expect(parts.some(part => part instanceof HeroDynamicModel)).toBe(true);
});

test('one tap gathers all that lies around the player', async () => {
  const { view } = await explore();
  const { me } = view.map;
  const before = me.numChildren;
  for (const picture of ['money_jinbi', 'money_zuanshi']) {
    view.dropRewards({ x: 2, y: 11 }, [[picture, 2, 0]]);
    await settle(1000);
  }
  expect(me.numChildren).toBe(before + 4);
  tap([360, 640]);
  await settle(1000);
  expect(me.numChildren).toBe(before);
});

test('a layer that was not told when the screen opened comes with the next connection', async () => {
  const game = await explore();
  // Another map takes the memory of this one.
  MainJumpConfig.jumpTo('CITY');
  GameMVC.guajiMed.hideAllSubView(true, true);
  game.refuse(name => name === 'risk.GetLayerInfo');
  MainJumpConfig.jumpTo('GUAJI');
  await settle(3000);
  const { map } = GameMVC.guajiMed.guajiUI!;
  expect(map.terrain).toBeUndefined();
  game.refuse(() => false);
  await game.disconnect();
  await settle(5000);
  expect(map.terrain).toBeDefined();
});
