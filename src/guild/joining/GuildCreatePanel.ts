import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { constant } from '../../data/Config.ts';
import { CommonIconStyle, GUILD_AVATAR_RES } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { GuildAvatarChoseView } from './GuildAvatarChoseView.ts';

/** Founds a guild. */
export class GuildCreatePanel extends skinned('GuildCreatePanelSkin', BasePanel) {
  #avatar = GUILD_AVATAR_RES[0]!;

  protected override childrenCreated(): void {
    const [cost] = constant('CreateGuildCosts') ?? [];
    if (cost) this.cost.updateItem({ cost, style: CommonIconStyle.RIGHT, needBg: true });
    this.img_avatar.source = this.#avatar;
    this.gp_avatar.onTap(() =>
      PopUpManager.addPopUp({
        obj: new GuildAvatarChoseView(avatar => (this.img_avatar.source = this.#avatar = avatar)),
      }),
    );
    this.btn_create.onTap(() => this.#create());
  }

  async #create(): Promise<void> {
    const name = this.ed_name.text;
    if (!name) return tell('请输入公会名称');
    if (!(await GameMVC.guildPy.createGuildReq(name, this.#avatar, this.ed_notice.text))) return;
    MainJumpConfig.jumpTo('GUILD');
    this.hide();
    facade().hideSubView('GuildMediator', 'CREATE_OR_APPLY');
  }
}
