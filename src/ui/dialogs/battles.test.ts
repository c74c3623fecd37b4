import { expect, test, vi } from 'vitest';
import { playGame } from '../../../sample/playGame.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { drag, settle, tap, texts } from '../../engine/testing.ts';
import type { CommonContinuousBattlePanel } from './battles.ts';

test('a series of battles shows nothing of one that was closed before its end', async () => {
  await playGame();
  const { commonMed } = GameMVC;
  const series = async (...names: string[]) => {
    void commonMed.showContinuousBattleView({ pb1: 'expedition', pb2: 'GetExpeditionInfo', params: {} });
    for (const name of names)
      commonMed.pushBattleRecord({
        attackEntity: { blood: 9 },
        defenceEntity: { blood: 9, baseInfo: { name } },
        // Who had no points yet.
        battleRecord: { keyStr: '{"newIntegral":12}' },
      });
    await settle(400);
    return texts(layers.panelLayer);
  };
  expect(await series('甲', '乙')).toEqual(expect.arrayContaining(['甲', '+12(12)']));
  commonMed.getSubView(8)!.hide();
  await settle(400);
  const shown = await series('丙');
  expect([shown.includes('乙'), shown.includes('丙')]).toEqual([false, true]);
});

test('a series of battles comes to its end, also when the player scrolls back meanwhile', async () => {
  await playGame();
  const { commonMed } = GameMVC;
  void commonMed.showContinuousBattleView({ pb1: 'expedition', pb2: 'GetExpeditionInfo', params: {} });
  for (const blood of [9, 9, 9, 9, 0])
    commonMed.pushBattleRecord({ attackEntity: { blood: 9 }, defenceEntity: { blood } });
  await settle(1000);
  const panel = commonMed.getSubView<CommonContinuousBattlePanel>(8)!;
  for (let rows = 0; rows < 20; rows++) {
    drag(panel.sl_rows, 0, 60, 100);
    await settle(200);
  }
  const { x, y } = panel.gp_touchFeild.localToStage(340, 40);
  tap([x, y]);
  await settle(600);
  expect(commonMed.getSubView(8)).toBeUndefined();
});

test('a mop-up shows all that a fight brings, and hands on every answer, also one without fights', async () => {
  const fight = { result: 1, rewardShow: Array(12).fill({ type: 1, code: 1, num: 5 }) };
  const answers = [[fight], []];
  const game = await playGame(undefined, body =>
    'records' in body ? { ...body, records: answers.shift() } : body,
  );
  const cb = vi.fn(() => true);
  const params = { pb1: 'expedition', pb2: 'MopUpExpedition', tipsFunc: String, cb };
  const panel = await game.open('CommonMediator', 'MOP_UP', params);
  await settle(1000);
  const [row] = panel.gp_rows.children as any[];
  const last = row.gp_rewardsItem.children[11];
  expect(last.localToStage(last.width, 0).x).toBeLessThan(row.localToStage(row.width, 0).x);
  panel.hide();
  expect(cb.mock.calls).toMatchObject([[{ records: [fight] }], [{ records: [] }]]);
});
