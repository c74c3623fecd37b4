import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import type { Row, Triple } from '../../data/tables.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import '../../ui/items/RewardChest.ts';

type Chest = Row<'t_expedition_achievement'>;

/** Sections for each chest. */
const PACE = 3;
const SECTIONS = 15;

/** Amounts of the same thing together. */
function added(rewards: readonly Triple[]): Triple[] {
  const sums = new Map<string, Triple>();
  for (const [type, code, num] of rewards) {
    const key = `${type}/${code}`;
    sums.set(key, [type, code, num + (sums.get(key)?.[2] ?? 0)]);
  }
  return [...sums.values()];
}

class AchievementRewardPanel_RewardItem extends skinned(
  'AchievementRewardPanel_RewardItem',
  ItemRenderer,
)<Chest> {
  protected override dataChanged(): void {
    const { copyEntrancePy } = GameMVC;
    const { id } = this.data;
    this.lb_section.text = id;
    this.chest.show(id / PACE, {
      isReached: id <= (copyEntrancePy.sectionId ?? 0),
      isTaken: copyEntrancePy.isClaimed(id),
    });
  }
}

/** The chests of the expedition. Those that were reached open by themselves. */
export class ExpeditionAchievementRewardPanel extends skinned('ExpeditionAchievementRewardSkin', BasePanel) {
  /** One after the other, and then all that they held at once. */
  readonly #claim = oneAtATime(async () => {
    const { copyEntrancePy } = GameMVC;
    const rewards: Triple[] = [];
    for (const chest of copyEntrancePy.reachedChests)
      if (await copyEntrancePy.GetExpeditionRewards(chest.id)) rewards.push(...readTriples(chest.rewards));
    // Who has closed the panel meanwhile still sees them.
    if (rewards.length)
      clock.setTimeout(
        () => facade().showSubView('CommonMediator', 'REWARD_PANEL', { rewards: added(rewards) }),
        600,
      );
  });

  protected override childrenCreated(): void {
    this.progressBar.maximum = SECTIONS;
    this.list_chests.onItemTap((chest: Chest) => this.#preview(chest));
  }

  override updateView(): void {
    super.updateView();
    const { sectionId = 0 } = GameMVC.copyEntrancePy;
    this.progressBar.value = sectionId;
    this.lb_pro.text = `今日已通过 ${sectionId}/${SECTIONS} 关`;
    this.list_chests.show(AchievementRewardPanel_RewardItem, Object.values(Config.expeditionAchievement()));
    void this.#claim();
  }

  #preview({ id, rewards }: Chest): void {
    // Its claim has failed before, or still runs.
    if (GameMVC.copyEntrancePy.reachedChests.some(chest => chest.id === id)) return void this.#claim();
    previewRewards(readTriples(rewards));
  }
}
