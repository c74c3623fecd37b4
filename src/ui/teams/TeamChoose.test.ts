import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { settle } from '../../engine/testing.ts';

test('that teams are saved is told when the server has taken them', async () => {
  const game = await playGame();
  const savedTips = '保存成功!';
  await game.open('CommonMediator', 'TEAM_CHOOSE', {
    module: MODULE.Manor,
    touchHoldCB: teams => ({ teams, savedTips }),
  });
  for (const isTaken of [false, true]) {
    game.refuse(() => !isTaken);
    await game.tap('CommonTeamChoosePanelSkin#btn_yes');
    await settle(300);
    expect(game.toasts().includes(savedTips)).toBe(isTaken);
  }
});
