/*
 * Shows the red bag of the first player in upRelationInfos and claims the share reward for that
 * player on a tap, closing once the request calls back.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { RelationType } from '../../data/enums/social.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';

/** What the player who has shared the game gives to the one who came by it. */
export class ActivityFriendRedBagPanel extends skinned('ActivityFriendRedBagPanel', BasePanel) {
  protected override childrenCreated(): void {
    const { relations } = GameMVC.activityPy;
    const tPlayerId = relations.upRelationInfos[0]?.playerId ?? 0;
    void this.redBag.update({ playerId: tPlayerId });
    // Built once, so the tap claims for the same player whose bag is shown.
    const body = { relationType: RelationType.Share, tPlayerId };
    this.gp_root.onTap(() => relations.GetShareRelationRewards(body, () => this.hide()));
  }
}
registerClass('ActivityFriendRedBagPanel', ActivityFriendRedBagPanel);
