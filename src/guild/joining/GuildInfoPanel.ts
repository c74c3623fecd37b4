import { BasePanel } from '../../app/BaseFull.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { gameDef } from '../../gen/messages.ts';
import { GuildHeadFactory } from '../../ui/heads/heads.ts';
import { noticeText } from '../texts.ts';

/** What everybody may know of a guild. */
export class GuildInfoPanel extends skinned('GuildInfoPanelSkin', BasePanel)<gameDef.GuildBaseInfo> {
  override updateView(guild: gameDef.GuildBaseInfo): void {
    super.updateView();
    const head = GuildHeadFactory.create({ vo: guild, tapEvent: () => {} });
    this.gp_head.removeAll();
    this.gp_head.add(Object.assign(head, { scaleX: 1.4, scaleY: 1.4 }));
    this.lb_name.text = guild.name;
    this.power.update(guild.fightCap);
    this.lb_president.text = `会长 ${guild.presidentName ?? ''}`;
    this.lb_members.text = `成员 ${guild.num ?? 0}`;
    this.lb_notice.text = noticeText(guild.notice);
  }
}
