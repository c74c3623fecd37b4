/*
 * Sells a fruit on two screens of the guild farm and compares the total the dialog shows with the
 * money that arrives. Both cases take the same steps; the flag picks the fruit, and the screen
 * decides where it is sold.
 */
import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { guilds } from '../../../sample/server/guilds.ts';
import { tables } from '../../../sample/tables/index.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { viewStack } from '../../app/viewStack.ts';
import { EPropertyType } from '../../data/enums/economy.ts';
import { settle, tap } from '../../engine/testing.ts';

test.each([
  ['the market', 0, 'MARKET'],
  ['the travelling merchant', 1, 'STORE_HOUSE'],
] as const)('%s pays what it says', async (_name, isSpecial, screen) => {
  const { code = 0 } = Object.values(tables.t_topFarm_fruit!).find(({ flag }) => flag === isSpecial)!;
  const game = await playGame(player => {
    guilds[0]!.admit(player.id);
    player.earn([[3, code, 4]]);
  });
  // A function, because the sum is read before and after the sale; a missing entry counts as 0.
  const money = () => GameMVC.playerPy.playerInfoVO.playerMoney[EPropertyType.EPropertyTypeTopFarmMoney] ?? 0;
  const before = money();
  const view = await game.open('GuildFarmMediator', screen, { fromShop: true });
  tap(view.list_crops.cellAt(0)!);
  await settle(600);
  await game.tap('ShopBuyNumSkin#btn_more10');
  const dialog = viewStack.bySkinName('ShopBuyNumSkin') as any;
  // The label's first character is no digit of the price, so it is cut off before the conversion.
  const price = Number(dialog.lb_total.text.slice(1));
  await game.tap('ShopBuyNumSkin#btn_confirm');
  // A total of 0 would pass the next check even if nothing had been sold.
  expect(price).toBeGreaterThan(0);
  expect(money() - before).toBe(price);
});
