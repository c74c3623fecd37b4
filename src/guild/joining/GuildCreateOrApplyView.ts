import { facade } from '../../app/AppFacade.ts';
import { BaseTab } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { GuildCreatePanel } from './GuildCreatePanel.ts';
import { GuildItemRender } from './GuildItemRender.ts';

/** For players without a guild: one to join, or one of their own. */
export class GuildCreateOrApplyView extends skinned('GuildCreateOrApplySkin', BaseTab) {
  protected override childrenCreated(): void {
    const { guildPy } = GameMVC;
    this.btn_search.onTap(() => {
      const key = this.ed_name.text;
      if (key) void guildPy.fetchGuildList(key);
      else tell('请输入公会名字');
    });
    this.btn_create.onTap(() => PopUpManager.addPopUp({ obj: new GuildCreatePanel() }));
    this.btn_apply.onTap(() => facade().showSubView('GuildMediator', 'HAS_APPLY_VIEW'));
    UIActionManager.playUIAction(this.gp_content, 1);
    void guildPy.fetchGuildList();
  }

  override updateView(): void {
    super.updateView();
    const { allGuildRankedList } = GameMVC.guildPy;
    this.list_guilds.show(
      GuildItemRender,
      allGuildRankedList.map(guild => ({ guild, isApplied: false })),
    );
    this.lb_empty.visible = !allGuildRankedList.length;
  }
}
