import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { EEntityType, EExpType } from '../../data/enums/economy.ts';
import { settle, texts } from '../../engine/testing.ts';
import { previewRewards } from '../dialogs/RewardPanel.ts';
import { BaseItem, BaseItemFactory } from './BaseItem.ts';

const { EEntityTypeExp: EXP, EEntityTypeMagical: WEAPON, EEntityTypeHeroArtifactCode: RELIC } = EEntityType;

test('whatever can be won or is short tells its own name and amount', async () => {
  const game = await playGame();
  GameMVC.playerPy.playerInfoVO.exp = 77;
  for (const [reward, line] of [
    [[WEAPON, 120_000_001, 1], '晨曦之翼'],
    [[EXP, EExpType.EExpTypePlayer, 50], '数量 77'],
  ] as const) {
    BaseItemFactory.create({ reward }).onClick();
    await settle(600);
    expect(texts(layers.panelLayer)).toContain(line);
    await game.clear();
  }
  GameMVC.backpackPy.checkEnough([[RELIC, 90_001_030, 99]], true);
  expect(game.toasts()).toContain('蒙尘圣杯不足');
});

test('a preview shows heroes and equipment, too, whose messages tell no type', async () => {
  await playGame();
  previewRewards({ heros: [{ code: 40_001_005 }], heroEquips: [{ code: 80_001_002 }] });
  await settle(1500);
  const cells = (part: any): BaseItem[] =>
    part instanceof BaseItem ? [part] : (part.children ?? []).flatMap(cells);
  expect(cells(layers.panelLayer).map(({ config }) => config?.name)).toEqual(['洛岚', '巡夜短剑']);
});
