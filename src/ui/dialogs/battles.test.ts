import { expect, test } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { settle, texts } from '../../engine/testing.ts';

test('a series of battles shows nothing of one that was closed before its end', async () => {
  await playGame();
  const { commonMed } = GameMVC;
  const series = async (...names: string[]) => {
    void commonMed.showContinuousBattleView({ pb1: 'expedition', pb2: 'GetExpeditionInfo', params: {} });
    for (const name of names)
      commonMed.pushBattleRecord({
        attackEntity: { blood: 9 },
        defenceEntity: { blood: 9, baseInfo: { name } },
      });
    await settle(400);
    return texts(layers.panelLayer);
  };
  expect(await series('甲', '乙')).toContain('甲');
  commonMed.getSubView(8)!.hide();
  await settle(400);
  const shown = await series('丙');
  expect([shown.includes('乙'), shown.includes('丙')]).toEqual([false, true]);
});
