import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ResourceUtils } from '../../app/ResourceUtils.ts';
import { tell } from '../../app/tell.ts';
import { EGuildOperationType } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { gameDef } from '../../gen/messages.ts';
import { membersText } from '../texts.ts';

interface GuildRow {
  guild: gameDef.GuildBaseInfo;
  /** The player has asked to join. */
  isApplied: boolean;
}

/** A guild to apply to, or to withdraw from. */
export class GuildItemRender extends skinned('CommonItemRenderLongSkin', ItemRenderer)<GuildRow> {
  protected override childrenCreated(): void {
    this.img_avatar.onTap(() => facade().showSubView('GuildMediator', 'INFO', this.data.guild));
    this.btn_apply.onTap(() => this.#apply());
  }

  protected override dataChanged(): void {
    const { guild, isApplied } = this.data;
    this.img_avatar.source = ResourceUtils.known(guild.avatar);
    this.lb_name.text = guild.name;
    this.lb_level.text = `${guild.level}级`;
    this.lb_members.text = `成员 ${membersText(guild)}`;
    this.btn_apply.label = isApplied ? '取消' : '申 请';
    this.btn_apply.skinName = isApplied ? 'QuietSmallButtonSkin' : 'PrimarySmallButtonSkin';
  }

  async #apply(): Promise<void> {
    const { guild, isApplied } = this.data;
    const { guildPy } = GameMVC;
    const { CancelJoin, Join } = EGuildOperationType;
    if (!(await guildPy.operationReq(isApplied ? CancelJoin : Join, guild.id))) return;
    tell(isApplied ? '取消成功' : '申请成功');
    if (isApplied) facade().updateView('GuildMediator', 'HAS_APPLY_VIEW');
    else void guildPy.fetchGuildList();
  }
}
