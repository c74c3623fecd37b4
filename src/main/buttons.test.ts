import { expect, test, vi } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { facade, notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { ComponentUtils } from '../app/touch.ts';
import { Utils } from '../app/Utils.ts';
import { TaskType } from '../data/enums/task.ts';
import { deedsOf } from '../../sample/server/activityRules.ts';
import { serverTime } from '../data/calendar.ts';
import { EActivityType as A } from '../data/enums/EActivityType.ts';
import { clock } from '../engine/clock.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { stage } from '../engine/display/Stage.ts';
import { settle, tap, texts } from '../engine/testing.ts';
import { Button } from '../engine/ui/Button.ts';

type Place = readonly [x: number, y: number];

/** Where the buttons of the main screen are that a finger reaches now. */
function buttons(part: DisplayObject): Map<string, Place> {
  const found = new Map<string, Place>();
  const look = (object: DisplayObject): void => {
    if (!object.visible) return;
    if (!(object instanceof Button))
      return object instanceof Group ? object.children.forEach(look) : undefined;
    const { x, y } = object.localToStage(object.width / 2, object.height / 2);
    for (let hit = x < stage.width ? stage.hitTest(x, y) : undefined; hit; hit = hit.parent)
      if (hit === object) found.set(`${object.name || object.label} ${x},${y}`, [x, y]);
  };
  stage.layOutNow();
  look(part);
  return found;
}

const panels = () => layers.panelLayer.children as (DisplayObject & { hide?(): void })[];

/** Screens and panels, how many toasts there are, and from which groups the row of offers comes. */
const shown = (): string =>
  JSON.stringify([
    ...[layers.panelLayer, layers.mainLayer, layers.tabLayer].map(layer =>
      layer.children.filter(({ visible }) => visible).map(({ constructor }) => constructor.name),
    ),
    layers.popMsgLayer.numChildren,
    (ComponentUtils.getComponentByName('MainUISkin#gp_offers') as Group).children.map(
      group => (group as Group).numChildren,
    ),
  ]);

test('every button of the main screen leads somewhere, or says why not', async () => {
  await playGame();
  const main = ComponentUtils.getComponentByName('MainUISkin')!;
  await settle(3000);
  const all = buttons(main);
  expect(all.size).toBeGreaterThan(15);
  const dead: string[] = [];

  for (const [name, place] of all) {
    // Toasts of the last one have gone.
    await settle(4000);
    const before = shown();
    tap(place);
    await settle(1500);
    if (shown() === before || texts(layers.popMsgLayer).includes('敬请期待')) dead.push(name);
    for (const panel of panels().slice()) panel.hide?.();
    for (const screen of layers.mainLayer.children.slice() as { hide?(): void }[]) screen.hide?.();
    MainJumpConfig.jumpTo('CITY');
  }
  expect(dead).toEqual([]);
});

test('a gift that was unlocked is offered at once', async () => {
  await playGame();
  const { activityPy } = GameMVC;
  // Nothing else, so that it stands on the first page.
  activityPy.allActivityData = { [A.TriggerGifts]: activityPy.allActivityData[A.TriggerGifts] };
  const offers = ComponentUtils.getComponentByName('MainUISkin#gp_top_right') as Group;
  const countWith = async (...gifts: object[]) => {
    facade().sendNotification('activity.TriggerGiftNewP', { info: { gifts: JSON.stringify(gifts) } });
    await settle();
    return offers.numChildren;
  };
  const gift = { code: 1, uuid: 1, triggerDt: serverTime() };
  const before = await countWith();
  expect(await countWith(gift)).toBe(before + 1);
});

test('whatever the channel’s list of goods looks like, the main screen keeps its buttons', async () => {
  await playGame();
  const { rechargePy } = GameMVC;
  const main = ComponentUtils.getComponentByName('MainUISkin')!;
  await settle(3000);
  const before = [...buttons(main).keys()];
  const goods = rechargePy.goodList![0]!;
  vi.spyOn(Utils.Http, 'toGet').mockResolvedValue({ recharge: { 3: null, 5: goods }, vip_month: [null] });
  notify(CN.RECHARGE_GET_DATA);
  await settle();
  notify(CN.MAIN_UPDATE_BTN);
  await settle(1000);
  expect([...buttons(main).keys()]).toEqual(before);
  expect([rechargePy.goodList, rechargePy.getMonthCardInfo()]).toEqual([[goods], undefined]);
});

test('a level of the battle pass whose reward came without its reply waits no longer after the next login', async () => {
  const game = await playGame(player => (deedsOf(player, A.NewBraveBook).boughtAt = 1));
  const { taskPy } = GameMVC;
  const ready = () => taskPy.readyLevels(TaskType.NewBraveBook);
  const [level] = ready();
  game.holdReplies();
  void taskPy.getNewBraveLevelReward([level!]);
  await settle();
  await game.disconnect();
  await settle(1000);
  expect(ready()).not.toContain(level);
});

test('a screen that was asked for does not follow a player who has gone elsewhere', async () => {
  const game = await playGame(player => (player.level = 5));
  await settle(3000);
  const companions = ComponentUtils.getComponentByName('MainUISkin#gp_bottom_left') as Group;
  const late: string[] = [];
  for (const button of companions.children.slice()) {
    const release = game.holdReplies();
    tap(button);
    await settle(100);
    MainJumpConfig.jumpTo('HERO');
    await settle(1000);
    const before = shown();
    await release();
    await settle(1000);
    if (shown() !== before) late.push(shown());
    MainJumpConfig.jumpTo('CITY');
    await settle(1000);
  }
  expect([companions.numChildren, late]).toEqual([4, []]);
});

test('who waits in the city leaves in time, also after the phone has slept', async () => {
  const game = await playGame();
  const time = () => texts(ComponentUtils.getComponentByName('CitySkin#btn_3_9'));
  const before = time();
  clock.sleep(5 * 3_600_000);
  await settle(2000);
  const after = time();
  await game.disconnect();
  await settle(1000);
  MainJumpConfig.jumpTo('CITY');
  await settle(1000);
  expect(after).not.toEqual(before);
  expect(after).toEqual(time());
});

test('the button of the daily gifts counts down to the end of the present round', async () => {
  await playGame();
  await settle(3000);
  const { startDt, endDt, content } = GameMVC.activityPy.allActivityData[A.DailyLogin]!;
  const [days] = content as [number];
  const end = startDt + days * 86_400;
  expect(end).toBeLessThan(endDt);
  const told = texts(ComponentUtils.getComponentByName('MainUISkin#gp_top')!);
  expect(told).toContain(Utils.TimerManager.getFormatBySecond2(end - serverTime()));
});
