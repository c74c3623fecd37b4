import { expect, test } from 'vitest';
import { facade } from '../src/app/AppFacade.ts';
import type { BaseView } from '../src/app/BaseView.ts';
import { Config } from '../src/data/Config.ts';
import { settle, tap } from '../src/engine/testing.ts';
import { ShopType } from '../src/data/enums/shop.ts';
import { playGame } from './playGame.ts';

const rich = (player: { level: number; vipLevel: number; money: number[] }): void => {
  Object.assign(player, { level: 60, vipLevel: 10 }).money.fill(100_000);
};
const question = () => facade().retrieveMediator<any>('CommonMediator').getSubView(6) as BaseView | undefined;

test('the next challenge is offered when its price is known', async () => {
  const game = await playGame(rich);
  await game.clear(await game.open('ArenaMediator', 'MAIN'));
  const buy = async () => {
    await game.tap('ArenaViewSkin#btn_add');
    await settle(700);
  };
  await buy();
  const answer = game.holdReplies();
  await game.tap('CommonBuyTimesPanelSkin#btn_confirm');
  await settle(500);
  await buy();
  expect(question()?.stage).toBeUndefined();
  await answer();
  await buy();
  const before = game.player.money[0]!;
  await game.tap('CommonBuyTimesPanelSkin#btn_confirm');
  expect(before - game.player.money[0]!).toBe(40);
});

test('a second ten chests are opened at the price that is shown', async () => {
  const game = await playGame(rich);
  const panel = await game.open('TouchGoldHandMediator', 'MAIN');
  const answer = game.holdReplies();
  tap(panel.btn_click_10);
  await settle(100);
  const answered = answer();
  const news = game.holdReplies();
  await answered;
  tap(panel.btn_click_10);
  await settle(100);
  expect(game.sent.filter(([name]) => name === 'touchGoldHand.TouchGold')).toHaveLength(1);
  await news();
});

test('where the price changes with what was bought, no more are sold for the present one', async () => {
  const game = await playGame(rich);
  const goods = Object.values(Config.shop()).find(({ type }) => type === ShopType.ShopTypeArena)!;
  Object.assign(goods, { discount: '[[1,2,50],[3,0,100]]', limit: '[0,0]' });
  const panel = await game.open('ShopyMediator', 'SHOP_BUY_NUM', { shopConfig: goods });
  tap(panel.btn_more10);
  expect(panel.ed_num.text).toBe('2');
});
