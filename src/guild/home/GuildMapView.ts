import { BaseTab } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { GuildAvatarChoseView } from '../joining/GuildAvatarChoseView.ts';
import { entries } from './entries.ts';
import './GuildEntry.ts';

const FROM_ABOVE = 5;

/** The guild's grounds: everything that its members do together begins here. */
export class GuildMapView extends skinned('GuildMapSkin', BaseTab) {
  protected override childrenCreated(): void {
    const { guildPy } = GameMVC;
    this.gp_head.visible = false;
    clock.nextFrame(() => {
      this.gp_head.visible = true;
      UIActionManager.playUIAction(this.gp_head, FROM_ABOVE);
    });
    this.gp_head.img_avatar.onTap(() => {
      if (!guildPy.isManager) return;
      PopUpManager.addPopUp({ obj: new GuildAvatarChoseView(avatar => void guildPy.ChangeAvatar(avatar)) });
    });
    void guildPy.getApplyListReq();
    void guildPy.getMemberListReq().then(() => {
      if (!this.stage) return;
      this.#build();
      this.updateView();
    });
  }

  override updateView(): void {
    super.updateView();
    this.gp_head.update();
  }

  #build(): void {
    for (const { button: id, effect, y = 0, notice, module, open } of entries) {
      const button = this[id];
      button.onTap(open);
      if (effect)
        void Utils.DragonBoneTools.playOnce({
          effectName: effect,
          parent: button,
          y: button.height / 2 + y,
          z: 0,
          loop: true,
          notWait: true,
        });
      if (!notice || (module && !Utils.UnlockMgr.isUnlocked(module))) continue;
      button.showNotice(notice, this);
    }
  }
}
