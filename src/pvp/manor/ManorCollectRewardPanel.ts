/*
 * Shows the rewards that returning teams bring, and claims them per team when the panel is
 * destroyed rather than in the button's handler. The button therefore only hides the panel.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { Homecoming } from './homecoming.ts';

const CELL = 0.84;

/** Teams came home. Whoever closes it takes what they have brought. */
export class ManorCollectRewardPanel extends skinned('ManorCollectRewardSkin', BasePanel)<
  Partial<Homecoming>
> {
  #teams: readonly number[] = [];

  override perShow({ rewards }: Partial<Homecoming> = {}): boolean {
    return Boolean(rewards?.length);
  }

  protected override childrenCreated(): void {
    this.btn_ok.onTap(() => this.hide());
  }

  override updateView({ textFlow = [], rewards = [], entityList = [] }: Partial<Homecoming> = {}): void {
    super.updateView();
    // Kept for `onDestroy`, which gets no arguments.
    this.#teams = entityList;
    this.lb_desc.textFlow = textFlow;
    showRewards(this.gp_rewards, rewards, CELL);
  }

  override onDestroy(): void {
    // Sorting a copy leaves the homecoming's own list in its order.
    for (const team of [...this.#teams].sort()) void GameMVC.manorPy.AccountRewards(team);
  }
}
