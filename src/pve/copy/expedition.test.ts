import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { settle, tap, texts } from '../../engine/testing.ts';
import { CommonRewardPreviewPanel } from '../../ui/dialogs/RewardPanel.ts';
import type { ExpeditionAchievementRewardPanel } from './ExpeditionAchievementRewardPanel.ts';

test('chests that were reached open together, each once; who leaves meanwhile sees what was in them, too', async () => {
  const game = await playGame();
  for (let section = 0; section < 7; section++) await ask('expedition', 'MopUpExpedition');
  await GameMVC.copyEntrancePy.GetExpeditionInfo();
  expect(NoticeManager.isNoticeShow(NT.EXPEDITION_REWARD)).toBe(true);
  game.sent.length = 0;
  facade().showSubView('CopyEntranceMediator', 'ACHIEVE_REWARD');
  await settle();
  // A tap while they open asks for nothing twice.
  const panel = layers.panelLayer.children.at(-1) as ExpeditionAchievementRewardPanel;
  tap(panel.list_chests.cellAt(1)!);
  panel.hide();
  await settle(1000);
  const claims = game.sent.filter(([name]) => name.startsWith('expedition'));
  expect(claims).toEqual([3, 6].map(id => ['expedition.GetExpeditionRewards', { id }]));
  const rewards = layers.panelLayer.children.at(-1)!;
  expect(rewards).toBeInstanceOf(CommonRewardPreviewPanel);
  // Of both chests together.
  expect(texts(rewards).filter(Number)).toEqual(['60', '150', '60']);
  expect(NoticeManager.isNoticeShow(NT.EXPEDITION_REWARD)).toBe(false);
});
