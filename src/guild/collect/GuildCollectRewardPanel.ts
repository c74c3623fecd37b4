import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { toneOnPaper } from '../../data/display/colors.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { tasksOf } from './tasks.ts';

/** Rewards that the server has kept for the player: closing the panel takes them. */
export class GuildCollectRewardPanel extends skinned('GuildCollectRewardSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.btn_confirm.onTap(() => this.hide());
  }

  override updateView(): void {
    super.updateView();
    const rows = tasksOf(GameMVC.guildCollectPy.collectInfoVO.rewardList).map(({ row }) => row);
    showRewards(
      this.gp_rewards,
      rows.flatMap(({ rewards }) => readTriples(rewards)),
      0.84,
    );
    this.gp_stars.removeAll();
    const stars = rows.map(({ star }) => star).sort((a, b) => b - a);
    for (const star of new Set(stars)) {
      const count = stars.filter(other => other === star).length;
      const label = Object.assign(new Label(), {
        text: `${star}星任务       x${count}`,
        size: 24,
        bold: true,
      });
      this.gp_stars.add(Object.assign(label, { textColor: toneOnPaper(star) }));
    }
  }

  override perClose(): void {
    super.perClose();
    if (GameMVC.guildCollectPy.collectInfoVO.rewardList.length)
      void GameMVC.guildCollectPy.GetCollectReward();
  }
}
