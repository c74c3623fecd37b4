import { notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { arena } from '../../gen/messages.ts';

/** The player has never been this good. */
export class ArenaHigherRankPanel extends skinned('ArenaHigherRankPanelSkin', BasePanel) {
  constructor(private readonly news: arena.ArenaRankRewardP) {
    super();
  }

  protected override childrenCreated(): void {
    const { rank = 0, preHRank = 0, clientReward } = this.news;
    this.bm_cur.text = `${rank}名`;
    this.bm_highest.text = preHRank ? `${preHRank}名` : '未上榜';
    this.bm_diff.text = preHRank ? preHRank - rank : '—';
    const [reward] = clientReward?.rewards ?? [];
    this.CommonIconWithNum.visible = Boolean(reward);
    if (reward)
      this.CommonIconWithNum.updateItem({
        code: reward.code,
        num: reward.num,
        style: CommonIconStyle.RIGHT,
        showEnough: false,
      });
    this.btn.onTap(() => this.hide());
  }

  override onDestroy(): void {
    GameMVC.arenaPy.highestRewardData = undefined;
    notify(CN.SHOW_WECHAT_SHARE);
  }
}
