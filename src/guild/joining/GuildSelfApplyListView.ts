import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { EGuildOperationType } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { gameDef } from '../../gen/messages.ts';
import { GuildItemRender } from './GuildItemRender.ts';

/** The guilds that the player has asked to join. */
export class GuildSelfApplyListView extends skinned('GuildApplyListViewSkin', BasePanel) {
  /** Lists that were shown; each after the first follows a withdrawal. */
  #lists = 0;

  protected override childrenCreated(): void {
    const { guildPy } = GameMVC;
    this.list_items.itemSkin = 'CommonItemRenderLongSkin';
    this.btn_all.label = '取消所有';
    this.btn_all.onTap(() =>
      guildPy.operationReq(EGuildOperationType.CancelAll).then(isDone => isDone && this.#show([])),
    );
  }

  override async updateView(): Promise<void> {
    super.updateView();
    const guilds = await GameMVC.guildPy.getSelfApplyGuild();
    if (guilds && this.stage) this.#show(guilds);
  }

  #show(guilds: readonly gameDef.GuildBaseInfo[]): void {
    this.#lists++;
    this.lb_count.text = `申请信息 ： ${guilds.length}`;
    this.list_items.show(
      GuildItemRender,
      guilds.map(guild => ({ guild, isApplied: true })),
    );
    this.lb_empty.visible = !guilds.length;
  }

  override perClose(): void {
    super.perClose();
    if (this.#lists > 1) void GameMVC.guildPy.fetchGuildList();
  }
}
