import { expect, test } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { settle } from '../engine/testing.ts';
import { facade } from './AppFacade.ts';
import { MainJumpConfig } from './MainJumpConfig.ts';
import { Utils } from './Utils.ts';
import { viewStack } from './viewStack.ts';

test('what asks the server first opens below panels, but not over where the player has gone meanwhile', async () => {
  const toSummons = () => MainJumpConfig.jumpTo(MODULE.HeroGaCha);
  const toMagic = () => facade().showSubView('MagicalArtifactMediator', 'MAIN');
  const toMail = () => facade().showSubView('MailMediator', 'MAIN');
  /** It comes by itself. */
  const announce = () => facade().showSubView('ModuleOpenMediator', 'MAIN', {});
  const ways: [key: string | number, go: () => unknown, skin: string, opens: boolean][] = [
    [MODULE.AbyssLair, toMail, 'DeepNestMainViewSkin', true],
    [MODULE.AbyssLair, announce, 'DeepNestMainViewSkin', true],
    [MODULE.AbyssLair, toSummons, 'DeepNestMainViewSkin', false],
    [MODULE.Vestage, toMagic, 'DungeonMainSkin', false],
    [MODULE.ShopMystical, toSummons, 'ShopRefreshViewSkin', false],
    ['ZZQ', toSummons, 'ZzqMatchingViewSkin', false],
  ];
  for (const [key, go, skin, opens] of ways) {
    const game = await playGame();
    for (const module of [key, MODULE.Wchess]) Utils.UnlockMgr.forceChangeUnlockInfo(module, true);
    const answer = game.holdReplies();
    expect(MainJumpConfig.jumpTo(key)).toBe(true);
    go();
    await answer();
    await settle(3000);
    expect([key, Boolean(viewStack.bySkinName(skin))]).toEqual([key, opens]);
  }
});
