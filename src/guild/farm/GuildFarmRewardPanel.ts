import { BasePanel } from '../../app/BaseFull.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { fillRewards } from '../../ui/dialogs/RewardPanel.ts';

interface Harvest {
  /** JSON text. */
  rewards: string;
  desc: string;
  title: string;
  model: string;
  /** Runs however the panel is closed. */
  closeCB: () => void;
}

/** A harvest that was brought in while the player was away. */
export class GuildFarmRewardPanel extends skinned('GuildFarmRewardPanel', BasePanel) {
  constructor(private readonly harvest: Harvest) {
    super();
  }

  protected override childrenCreated(): void {
    const { rewards, desc, title, model } = this.harvest;
    this.frame.title = title;
    this.lb_desc.text = desc;
    this.img_model.source = model;
    fillRewards(this.gp_rewards, rewards, 1);
    this.btn_confirm.onTap(() => this.hide());
  }

  override onDestroy(): void {
    this.harvest.closeCB();
  }
}
