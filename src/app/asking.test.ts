import { expect, test } from 'vitest';
import { playGame } from '../../sample/playGame.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { settle } from '../engine/testing.ts';
import { facade } from './AppFacade.ts';
import { MainJumpConfig } from './MainJumpConfig.ts';
import { Utils } from './Utils.ts';
import { viewStack } from './viewStack.ts';

test('what asks the server first opens below panels, but not over where the player has gone meanwhile', async () => {
  const toPets = () => MainJumpConfig.jumpTo(MODULE.Pet);
  const toMagic = () => facade().showSubView('MagicalArtifactMediator', 'MAIN');
  const toMail = () => facade().showSubView('MailMediator', 'MAIN');
  const places: [key: string | number, skin: string][] = [
    [MODULE.AbyssLair, 'DeepNestMainViewSkin'],
    [MODULE.Vestage, 'DungeonMainSkin'],
    ['ZZQ', 'ZzqMatchingViewSkin'],
  ];
  for (const [key, skin] of places)
    for (const go of [toPets, toMagic, toMail]) {
      const game = await playGame();
      for (const module of [MODULE.AbyssLair, MODULE.Vestage, MODULE.Wchess])
        Utils.UnlockMgr.forceChangeUnlockInfo(module, true);
      const answer = game.holdReplies();
      expect(MainJumpConfig.jumpTo(key)).toBe(true);
      go();
      await answer();
      await settle(3000);
      const isAbove = viewStack.current().mainLayer.at(-1) === skin;
      expect([key, go.name, isAbove]).toEqual([key, go.name, go === toMail]);
    }
});
