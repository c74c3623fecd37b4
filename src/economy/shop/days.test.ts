import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { shop } from '../../../sample/server/features/shop.ts';
import { online } from '../../../sample/server/handlers.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ShopType } from '../../data/enums/shop.ts';

const { ShopTypePeakWar: PEAK, ShopTypeTopFarm: FARM } = ShopType;

test('what was bought in the shop of the peak war is known after each login, and forgotten at midnight: its red dot hangs on it', async () => {
  const game = await playGame(player => Object.assign(player, { level: 100 }).money.fill(10_000));
  const { shopPy } = GameMVC;
  const [daily] = shopPy.getShopList(PEAK);
  const left = () => shopPy.leftOf(daily!.id, 0, PEAK);
  const most = left();
  await shop.Buy!({ type: PEAK, id: daily!.id, num: most }, online.get(game.player.id)!);
  await game.disconnect();
  expect(left()).toBe(0);
  await game.passMidnight();
  expect(left()).toBe(most);
});

test('the merchant of the farm who stays over midnight is asked for the new goods, and no other shop', async () => {
  const game = await playGame();
  GameMVC.shopPy.curShopType = FARM;
  await GameMVC.guildFarmPy.GetShopInfo(FARM);
  await game.open('ShopyMediator', 'COMMON_SHOP', { shopType: FARM });
  game.sent.length = 0;
  await game.passMidnight();
  const asked = game.sent.filter(([, body]) => body.type === FARM);
  expect(asked).toEqual([['topFarm.GetShopInfo', { type: FARM }]]);
});
