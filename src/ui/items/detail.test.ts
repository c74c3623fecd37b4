import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { settle, texts } from '../../engine/testing.ts';
import { BaseItemFactory } from './BaseItem.ts';

test('weapons among rewards and relics that are short tell their names', async () => {
  const game = await playGame();
  BaseItemFactory.create({ reward: [EEntityType.EEntityTypeMagical, 120_000_001, 1] }).onClick();
  await settle(600);
  expect(texts(layers.panelLayer)).toContain('晨曦之翼');
  GameMVC.backpackPy.checkEnough([[EEntityType.EEntityTypeHeroArtifactCode, 90_001_030, 99]], true);
  expect(game.toasts()).toContain('蒙尘圣杯不足');
});
