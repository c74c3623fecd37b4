import { expect, test } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { HONOUR } from '../../sample/tables/titles.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { DAY } from '../data/calendar.ts';
import { clock } from '../engine/clock.ts';
import { settle, texts } from '../engine/testing.ts';

test('who may not go yet where pets and titles are earned stays with them', async () => {
  const game = await playGame(player => (player.level = 1));
  const pets = await game.open('PetMediator', 'MAIN');
  pets.list_pets.changeTo({ itemIndex: 3 });
  await settle(600);
  await game.tap('PetMainView#sheet#btn_activate');
  const titles = await game.open('TitleMediator', 'MAIN', { code: 6 });
  await game.tap('TitleMainView#btn_jump');
  await settle(600);
  expect(game.toasts()).toEqual(['角色等级3级解锁', '角色等级3级解锁']);
  expect([pets.stage, titles.stage]).not.toContain(undefined);
});

test('a title that the server gives or takes is shown at once', async () => {
  const game = await playGame();
  const view = await game.open('TitleMediator', 'MAIN', { code: 8 });
  const tell = (titleList: { code: number }[]) => {
    game.push('title.TitleInfoP', { info: { titleList } });
    return settle(100);
  };
  const offers = () => texts(view.btn_ope);
  expect(offers()).toEqual(['激活']);
  await tell([{ code: 1 }, { code: 8 }]);
  expect(offers()).toEqual(['穿戴']);
  await tell([{ code: 1 }]);
  expect(offers()).toEqual(['激活']);
});

test('a title that ends while it is worn is taken off', async () => {
  const game = await playGame(player => player.earn([[3, HONOUR, 10]]));
  const view = await game.open('TitleMediator', 'MAIN', { code: 2 });
  for (const done of ['穿戴', '卸下']) {
    await game.tap('TitleMainView#btn_ope');
    expect(texts(view.btn_ope)).toEqual([done]);
  }
  clock.sleep(30 * DAY * 1000);
  await settle(2000);
  expect(texts(view.btn_ope)).toEqual(['激活']);
  expect(GameMVC.playerPy.playerInfoVO.titleCode).toBe(0);
});
