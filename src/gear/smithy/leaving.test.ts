import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { settle } from '../../engine/testing.ts';
import { viewStack } from '../../app/viewStack.ts';

test('who leaves before the smithy answers still sees what was forged', async () => {
  const game = await playGame(player => player.earn([[3, 30_000_027, 10]]));
  await game.open('SmithyMediator', 'MAIN');
  const answer = game.holdReplies();
  await game.tap('SmithyMainView#page_forge#btn_forge_1');
  await game.tap('SmithyMainView#btn_back');
  await answer();
  await settle(600);
  expect(viewStack.bySkinName('CommonRewardPreviewPanelSkin')).toBeDefined();
});
