import { facade } from '../../app/AppFacade.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { readJson } from '../../engine/json.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { updateBtn } from '../base/rewardButton.ts';
import type { Relation, Relations } from './Relations.ts';

/** A reward for an invited player who has reached a level. */
export class ActivityFriendShareItem2 extends skinned('ActivityFriendShareItem2', ItemRenderer)<
  ReturnType<Relations['rewardsForLevel']>[number] & { claim: (id: number) => void }
> {
  protected override childrenCreated(): void {
    this.btn_get.onTap(() => this.data.claim(this.data.id));
    this.playerhead.onTap(() =>
      facade().showSubView('FriendMediator', 'INFO', { playerId: this.data.friend?.playerId }),
    );
  }

  protected override dataChanged(): void {
    const { friend, status, reward } = this.data;
    this.lb_title.text = `第${this.itemIndex + 1}位好友`;
    this.playerhead.visible = Boolean(friend);
    this.playerhead.updateData({ vo: friend });
    this.gp_empty.visible = this.img_wdc.visible = !friend;
    const [[type, code, amount] = [0, 0, 0]] = readTriples(reward);
    this.img_reward.source = ResourceUtils.png(GeneralConfig.getEntityConfigByCode(type, code)?.icon);
    this.lb_reward.text = `奖励:${amount}`;
    updateBtn(this.btn_get, status, status === S.AVAILABLE ? '领 取' : undefined);
    if (!friend) this.btn_get.label = '';
    this.btn_get.enabled = status === S.AVAILABLE;
  }
}

/** What somebody whose link the player has followed gives. */
export class ActivityFriendRedItem extends skinned('ActivityFriendRedItem', ItemRenderer)<{
  inviter: Relation;
  mayOpen: boolean;
  open: (playerId: number) => void;
}> {
  protected override childrenCreated(): void {
    this.onTap(() => {
      const { inviter, mayOpen, open } = this.data;
      if (inviter.isShareGotten) return;
      if (mayOpen) open(inviter.playerId ?? 0);
      else tell('今天已达到领取上限');
    });
  }

  protected override dataChanged(): void {
    const { playerId, isShareGotten, extraData } = this.data.inviter;
    const { diamondNum = 0 } = readJson<{ diamondNum?: number }>(extraData);
    void this.redBag.update({
      playerId,
      isOpened: isShareGotten,
      diamonds: isShareGotten ? diamondNum : undefined,
    });
  }
}
