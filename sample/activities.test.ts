import { expect, test, vi } from 'vitest';
import type { BaseView } from '../src/app/BaseView.ts';
import { GameMVC } from '../src/app/GameMVC.ts';
import { layers } from '../src/app/layers.ts';
import { EActivityType as A } from '../src/data/enums/EActivityType.ts';
import { clock } from '../src/engine/clock.ts';
import type { Component } from '../src/engine/ui/Component.ts';
import { settle, tap } from '../src/engine/testing.ts';
import { CommonRewardPreviewPanel } from '../src/ui/dialogs/RewardPanel.ts';
import { playGame } from './playGame.ts';

/** What the player taps in each of them to win something at once. */
const games: [kind: keyof typeof A, button: string][] = [
  ['EverydayTurntable', 'btn_roll'],
  ['LuckyRotate', 'btn_rotate1'],
  ['BreakEggs', 'btn_1'],
  ['HuntTreasure', 'btn_1'],
  ['SF2020TurnTable', 'btn_1'],
  ['SF2020SnowyCottage', 'btn_ope'],
  ['SF2020GuaJi', 'btn_ope'],
];
/** The longest of them turns and glows for so long, in steps of 500 ms. */
const STEPS = 16;

test('who plays gets a reward, also after a midnight that passes before the open screen', async () => {
  const errors = vi.spyOn(console, 'error');
  const game = await playGame(player => {
    player.level = 60;
    player.earn([[1, 1, 100_000]]);
  });
  const { activityMed } = GameMVC;
  const play = async (view: BaseView, button: string): Promise<boolean> => {
    await game.clear(view);
    tap((view as unknown as Record<string, Component>)[button]!);
    for (let step = 0; step < STEPS; step++) {
      await settle(500);
      if (layers.panelLayer.children.some(panel => panel instanceof CommonRewardPreviewPanel)) return true;
    }
    return false;
  };

  const silent: string[] = [];
  for (const [kind, button] of games) {
    const code = A[kind];
    activityMed.showViewByCode(code);
    await settle(1500);
    const view = activityMed.getViewByCode(code)!;
    if (!(await play(view, button))) silent.push(kind);
    await game.passMidnight();
    if (view.stage && code !== A.SF2020GuaJi && !(await play(view, button)))
      silent.push(`${kind} after midnight`);
    await game.clear();
  }
  expect(silent).toEqual([]);
  expect(errors).not.toHaveBeenCalled();
});

test('a bid that comes too late costs nothing', async () => {
  const { player } = await playGame();
  // The auction opens at noon.
  clock.sleep(3 * 3_600_000);
  await settle();
  const [before] = player.money;
  await GameMVC.activityPy.DoCommonOperation(A.ZoneAuction, 1, 1);
  expect(player.money[0]).toBe(before);
});
