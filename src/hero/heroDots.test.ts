/*
 * Takes the star's notice from dark to lit in a sample game: the gold is spent before the heroes
 * open, then tapped back from a panel on top.
 */
import { expect, test } from 'vitest';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { settle } from '../engine/testing.ts';
import { playGame } from '../../sample/playGame.ts';

test('a star that only gold was missing for shows when a panel above the heroes has brought the gold', async () => {
  const game = await playGame(player => player.spend([[1, 2, player.money[1]!]]));
  await game.open('HeroMediator', 'MAIN');
  const isLit = () => NoticeManager.isNoticeShow(NT.HERO_UPSTAIR);
  expect(isLit()).toBe(false);
  const chest = await game.open('TouchGoldHandMediator', 'MAIN');
  await game.tap('TouchGoldHandSkin#btn_click_1');
  await settle(1000);
  // The notice is checked only after closing, so a refresh at either moment passes.
  chest.hide();
  await settle(1000);
  expect(isLit()).toBe(true);
});
