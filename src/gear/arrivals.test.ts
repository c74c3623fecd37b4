import { expect, test } from 'vitest';
import { GameMVC, type Mediators } from '../app/GameMVC.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { Utils } from '../app/Utils.ts';
import { settle } from '../engine/testing.ts';
import { openings } from '../../e2e/openings.ts';
import { playGame } from '../../sample/playGame.ts';
import { readTriples } from '../data/cells.ts';
import { Config } from '../data/Config.ts';

type Button = { enabled: boolean; waits: boolean };

const buttons: [name: keyof Mediators, key: string, buttonIn: (view: any) => Button][] = [
  ['MagicalArtifactMediator', 'MAIN', view => view.sheet.btn_activate],
  ['MountMediator', 'MAIN', view => view.sheet.btn_grow],
  ['FashionMediator', 'MAIN', view => view.sheet.btn_grow],
  ['HeroMediator', 'HERO_DERMA', view => view.btn_activate],
  ['HeroSpiritMediator', 'UP_STAR_PANEL', view => view.list_pages.cellAt(0).btn_operate],
];

test('what a screen waits for can be spent there as soon as it comes', async () => {
  const game = await playGame(player => player.items.clear());
  Utils.UnlockMgr.skipAllCheckForDebug = true;
  const kinds = Object.keys(game.world.tables.t_item!).map(Number);
  const bring = (num: number) =>
    GameMVC.backpackPy.handleClientRewardCore({
      rewards: kinds.map(code => ({ type: 3, code, num })),
    } as never);
  for (const [mediator, key, buttonIn] of buttons) {
    const screen = openings.screens().find(({ name }) => name === `${mediator}.${key}`)!;
    openings.open(screen);
    await settle(1500);
    const view = openings.viewOf(screen)!;
    const canPress = () => buttonIn(view).enabled && !buttonIn(view).waits;
    const before = canPress();
    bring(100);
    expect([mediator, before, canPress()]).toEqual([mediator, false, true]);
    bring(-100);
    view.hide();
    await settle(600);
  }
});

test('the cloth for a new costume lights the dot of the wardrobe wherever it was found', async () => {
  await playGame(player => player.items.clear());
  const isLit = () => NoticeManager.isNoticeShow(NT.FASHION);
  const before = isLit();
  const rewards = readTriples(Config.fashionConfigList()[0]!.costs).map(([type, code, num]) => ({
    type,
    code,
    num,
  }));
  GameMVC.backpackPy.handleClientRewardCore({ rewards } as never);
  await settle(2000);
  expect([before, isLit()]).toEqual([false, true]);
});
