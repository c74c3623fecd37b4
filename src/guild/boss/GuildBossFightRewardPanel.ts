import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showRewards } from '../../ui/items/rewards.ts';

const SCALE = 0.84;

/** What fighting the boss brings, and what the guild gets when it falls. */
export class GuildBossFightRewardPanel extends skinned('GuildBossFightRewardPanel', BasePanel) {
  protected override childrenCreated(): void {
    const { day } = GameMVC.guildBossPy.bossInfo ?? {};
    if (!day) return;
    const row = Config.guildBossConfig()[day] ?? Config.guildBossConfig()[1];
    const [first, later] = readCell(row?.guildReward);
    showRewards(this.gp_hurt, row?.hurtReward, SCALE);
    showRewards(this.gp_first, first, SCALE);
    showRewards(this.gp_later, later, SCALE);
  }
}
