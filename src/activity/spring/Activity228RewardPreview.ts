/*
 * Lists every level of one ornament above 0 with its cost and rewards, and marks how far the
 * player has come. The panel looks the ornament up once, when its children are created, and gives
 * each row the step and the level reached.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { tell } from '../../app/tell.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { cottage, ORNAMENTS, ornamentOf, UNKNOWN } from './ornaments.ts';

interface Row {
  step: NonNullable<ReturnType<typeof ornamentOf>>['now'];
  /** Of the ornament now. */
  level: number;
}

class Activity228RewardPreviewItem extends skinned('Activity228RewardPreviewItem', ItemRenderer)<Row> {
  protected override dataChanged(): void {
    const { step, level } = this.data;
    this.lb_title.text = `${step.level}级`;
    // At most the first cost is shown.
    showRewards(this.gp_costs, step.costs.slice(0, 1), 0.72);
    showRewards(this.gp_rewards, step.rewards, 0.72);
    // With the ornament at level 2, steps 1 and 2 are done, step 3 is next, and step 4 still needs
    // the one before it.
    const isDone = level >= step.level;
    this.state = isDone ? 'done' : level === step.level - 1 ? 'next' : '';
    this.lb_state.text = isDone ? '已装扮' : level === step.level - 1 ? '未装扮' : '需要前一级';
  }
}

/** What all levels of an ornament bring. */
export class Activity228RewardPreview extends skinned('Activity228RewardPreviewSkin', BasePanel) {
  constructor(private readonly ornament: number) {
    super();
  }

  protected override childrenCreated(): void {
    this.frame.title = ORNAMENTS[this.ornament - 1] ?? '';
    const activity = cottage();
    if (!activity) return;
    const ornament = ornamentOf(activity, this.ornament);
    if (!ornament) return tell(UNKNOWN);
    const { level, levels } = ornament;
    // The first entry is level 0, which costs nothing and would be an empty step.
    this.list_levels.show(
      Activity228RewardPreviewItem,
      levels.slice(1).map((step): Row => ({ step, level })),
    );
  }
}
