/*
 * Draws one row of the hall's member list and opens the member's details at a tap. The row has
 * only base data, so the public data is fetched first, and the panel appears once it has arrived.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { EGuildPositionType as Position } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { guild } from '../../gen/messages.ts';
import { presenceText } from '../texts.ts';
import { GuildPlayerInfoPanel } from './GuildPlayerInfoPanel.ts';

/**
 * Only the two leading positions have an entry; for others the row falls back to the plain
 * member's title.
 */
const titles: Record<number, string> = {
  [Position.EGuildPositionTypePresident]: '会长',
  [Position.EGuildPositionTypeVicePresident]: '副会长',
};

/** A member of the guild. */
export class MemberItemRender extends skinned('MemberItemRenderSkin', ItemRenderer)<guild.GuildMember> {
  protected override childrenCreated(): void {
    // Further taps during a fetch must not open a second panel.
    this.onTap(oneAtATime(() => this.#open()));
  }

  protected override dataChanged(): void {
    const { baseInfo, position = 0 } = this.data;
    this.head.updateData({ vo: baseInfo });
    this.lb_name.text = baseInfo?.name;
    this.lb_position.text = titles[position] ?? '成员';
    this.lb_time.text = presenceText(baseInfo?.offlineTime);
  }

  async #open(): Promise<void> {
    // Taken before the wait, so the position belongs to the member who was tapped even if the row
    // gets other data meanwhile.
    const { baseInfo, position = 0 } = this.data;
    const { playerId = 0 } = baseInfo ?? {};
    if (GameMVC.loginPy.isSelf(playerId)) return;
    const found = await GameMVC.playerPy.publicInfos.get(playerId);
    const player = found?.publicPlayer;
    // Nothing opens if no player was found or the row has left the stage.
    if (player && this.stage) PopUpManager.addPopUp({ obj: new GuildPlayerInfoPanel(player, position) });
  }
}
