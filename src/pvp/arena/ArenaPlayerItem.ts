import { facade } from '../../app/AppFacade.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { arena } from '../../gen/messages.ts';

const PODIUM = 3;

export interface Opponent {
  vo: arena.ArenaPlayerInfo;
  fightCB: (vo: arena.ArenaPlayerInfo) => void;
  mopUpCB?: (vo: arena.ArenaPlayerInfo) => void;
  canFight: boolean;
  canMopUp: boolean;
}

/** Someone to challenge. */
export class ArenaPlayerItem extends skinned('ArenaPlayerItemSkin', ItemRenderer)<Opponent> {
  protected override childrenCreated(): void {
    this.btn_fight.onTap(() => this.data.fightCB(this.data.vo));
    this.btn_mopUp.onTap(() => this.data.mopUpCB?.(this.data.vo));
    this.cu_playerHead.addTapEvent(() =>
      facade().showSubView('FriendMediator', 'INFO', { playerId: this.data.vo.playerId }),
    );
  }

  protected override dataChanged(): void {
    const { vo, canFight, canMopUp } = this.data;
    const { rank = 0 } = vo;
    const isOnPodium = rank <= PODIUM;
    this.state = canFight || canMopUp ? '' : 'idle';
    this.lb_name.text = vo.name;
    this.img_rank.source = isOnPodium ? `jjc_icon_pm_${rank}_png` : '';
    this.blb_rank.text = isOnPodium ? '' : `第${rank}名`;
    this.cu_playerHead.updateData({ vo });
    this.item_fightCap.update(vo.fightCap);
    this.btn_fight.isPresent = canFight;
    this.btn_mopUp.isPresent = canMopUp;
    // Beside the medal.
    this.gp_actions.right = isOnPodium ? 92 : 16;
  }
}
