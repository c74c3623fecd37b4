/*
 * Plays through two ways of coming back to a place in a running sample game. The first test jumps
 * between activity tabs and from the hall to the map, and looks at which view is on the stage. The
 * second buys from the merchant, leaves, and jumps to him again. Both wait with settle after a
 * jump, because views are looked at once they have had time to open.
 */
import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { viewStack } from '../../app/viewStack.ts';
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { settle } from '../../engine/testing.ts';

test('a task leads to its place also when the player was there before', async () => {
  const game = await playGame();
  const hall = await game.open('ActivityMediator', 'MAIN', { viewType: 1, code: A.CommonTask });
  const isShown = (code: number) => Boolean(GameMVC.activityMed.getViewByCode(code)?.stage);
  // The first round opens the shop for the first time, the second comes back to a view that was
  // shown and left.
  for (let times = 0; times < 2; times++) {
    MainJumpConfig.jumpTo(MODULE.Activity + A.ActivityShop);
    await settle(600);
    expect([isShown(A.ActivityShop), isShown(A.CommonTask)]).toEqual([true, false]);
    // Another tab.
    await game.tap('ActivityRootPanelSkin#list_actItem');
    expect(isShown(A.ActivityShop)).toBe(false);
  }
  hall.hide();

  // The hall has no step of its own when a button of the map opens it.
  MainJumpConfig.jumpTo('GUAJI');
  await settle(600);
  await game.open('ActivityMediator', 'MAIN', { viewType: 1, code: A.CommonTask });
  MainJumpConfig.jumpTo(MODULE.Risk);
  await settle(600);
  expect([isShown(A.CommonTask), GameMVC.guajiMed.guajiUI?.visible]).toEqual([false, true]);
});

test('the merchant is there again for who has looked at the card that he offers', async () => {
  const game = await playGame(player => (player.level = 80));
  // Waits for what the last step brings up, then clears it, so that the next tap is not meant for
  // something covered.
  const quieten = async () => {
    await settle(1000);
    await game.clear();
  };
  // As his house in the city does.
  MainJumpConfig.jumpTo(MODULE.ShopMystical);
  await quieten();
  await game.tap('ShopRefreshViewSkin#btn_discount');
  await game.tap('CommonTipsDialogSkin#btn_confirm');
  await quieten();
  await game.tap('ActivityRootPanelSkin#btn_return');
  MainJumpConfig.jumpTo(MODULE.ShopMystical);
  await quieten();
  // The last name on the main layer is the view that was opened last.
  expect(viewStack.current().mainLayer.at(-1)).toBe('ShopRefreshViewSkin');
});
