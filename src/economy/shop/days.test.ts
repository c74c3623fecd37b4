import { expect, test } from 'vitest';
import { playGame, type Game } from '../../../sample/playGame.ts';
import { shop } from '../../../sample/server/features/shop.ts';
import { online } from '../../../sample/server/handlers.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { viewStack } from '../../app/viewStack.ts';
import { Config } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { ShopItemUnlockType, ShopType } from '../../data/enums/shop.ts';
import { clock } from '../../engine/clock.ts';
import { settle, tap, texts } from '../../engine/testing.ts';

const { ShopTypeArena: ARENA, ShopTypePeakWar: PEAK, ShopTypeTopFarm: FARM } = ShopType;

/** Asks the merchant for new goods; `game.sent` holds what that has sent. */
async function refresh(game: Game): Promise<void> {
  await settle(2000);
  await game.clear();
  game.sent.length = 0;
  await game.tap('ShopRefreshViewSkin#btn_refresh');
  await settle(1000);
}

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

test('who waits in the shop until the next refresh for nothing gets it for nothing, also while asked for money', async () => {
  const game = await playGame(player => void (player.level = 100));
  MainJumpConfig.jumpTo(MODULE.ShopMystical);
  const asked = () => game.sent.map(([name]) => name).filter(name => name.startsWith('shop.'));
  await refresh(game);
  clock.sleep(7200 * 1000);
  await refresh(game);
  expect(asked()).toEqual(['shop.GetShopInfo', 'shop.RefreshShop']);
  await refresh(game);
  clock.sleep(7200 * 1000);
  await game.tap('CommonTipsDialogSkin#btn_confirm');
  await settle(500);
  expect(asked()).toEqual(['shop.GetShopInfo', 'shop.RefreshShop']);
});

test('where the day has no other refresh for nothing, new goods can be paid for at any time', async () => {
  const game = await playGame(
    player => void (player.level = 100),
    body =>
      'shopInfo' in body ? { ...body, shopInfo: { ...(body.shopInfo as object), count: 0, lRCD: 1 } } : body,
  );
  MainJumpConfig.jumpTo(MODULE.ShopMystical);
  await refresh(game);
  await game.tap('CommonTipsDialogSkin#btn_confirm');
  await settle(500);
  expect(game.sent.map(([name]) => name)).toContain('shop.BuyRefreshCount');
});

test('nobody is asked after midnight how many they want of what was for sale before', async () => {
  const game = await playGame();
  const question = await game.open('ShopyMediator', 'SHOP_BUY_NUM', { shopConfig: {}, maxCount: 1 });
  expect(question.stage).toBeTruthy();
  await game.passMidnight();
  expect(question.stage).toBeFalsy();
});

test('who stands in a shop when the ladder of heroes opens stays in it', async () => {
  const game = await playGame();
  const { shopPy, heroChallenge2Py } = GameMVC;
  await shopPy.turnTo(ARENA);
  heroChallenge2Py.challengeInfo = { heros: [], creeps: [], waitSelect: [] };
  await heroChallenge2Py.GetHeroChallengeInfo();
  await settle(500);
  expect(game.sent.at(-1)).toEqual(['shop.GetShopInfo', { type: ShopType.ShopTypeHeroChallenge }]);
  expect([shopPy.curShopType, shopPy.curShopInfo?.type]).toEqual([ARENA, ARENA]);
});

test('goods of a shop that is left while they are paid for change nothing in the next one', async () => {
  const game = await playGame(player => Object.assign(player, { level: 100 }).money.fill(10_000));
  MainJumpConfig.jumpTo(MODULE.ShopArean);
  await settle(1000);
  const shops = viewStack.bySkinName('ShopSkin') as any;
  const { shopPy } = GameMVC;
  const answer = game.holdReplies();
  tap(shops.list_tabs.cellAt(0));
  tap(shops.list_pages.cellAt(0).list_items.cellAt(0).btn_buy);
  await settle(600);
  await game.tap('ShopBuyNumSkin#btn_confirm');
  await answer();
  expect(game.sent.slice(-2).map(([name]) => name)).toEqual(['shop.GetShopInfo', 'shop.Buy']);
  expect(shopPy.curShopInfo?.type).toBe(shopPy.curShopType);
});

test.each([
  ['level', ShopItemUnlockType.Level, (game: Game) => game.push('playerInfo.PlayerInfoP', { level: 101 })],
  [
    'VIP level',
    ShopItemUnlockType.Vip,
    (game: Game) => game.push('playerInfo.PushRechargeP', { playerVipInfo: { vipLevel: 101 } as never }),
  ],
])('goods that wait for a higher %s are for sale as soon as it is reached', async (_what, kind, rise) => {
  const game = await playGame(player => void (player.level = 100));
  const [first] = GameMVC.shopPy.getShopList(ARENA);
  Config.pack.t_shop = { ...Config.shop(), [first!.id]: { ...first!, unlock: `[${kind},101]` } };
  MainJumpConfig.jumpTo(MODULE.ShopArean);
  await settle(1000);
  const shops = viewStack.bySkinName('ShopSkin') as any;
  const isOffered = () => texts(shops.list_pages.cellAt(0)).includes(first!.name);
  const before = isOffered();
  rise(game);
  await settle(2000);
  expect([before, isOffered()]).toEqual([false, true]);
});

test('who is asked at midnight about the price of new goods gets them for nothing', async () => {
  const game = await playGame(player => void (player.level = 100));
  MainJumpConfig.jumpTo(MODULE.ShopMystical);
  const question = () => viewStack.bySkinName('CommonTipsDialogSkin');
  await refresh(game);
  await refresh(game);
  expect(question()).toBeDefined();
  await game.passMidnight();
  expect(question()).toBeUndefined();
  await refresh(game);
  expect(game.sent.map(([name]) => name)).toContain('shop.RefreshShop');
});
