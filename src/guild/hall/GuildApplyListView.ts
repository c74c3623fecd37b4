/*
 * Shows the players who ask to join and lets a manager accept one or refuse them all. The rows and
 * the button only send operations to the guild's proxy; the list itself is drawn in updateView
 * from what the proxy holds at that moment. Closing the view refreshes the hall beneath it.
 */
import { facade } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MathUtils } from '../../app/numbers.ts';
import { EGuildOperationType } from '../../data/enums/guild.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { guild } from '../../gen/messages.ts';
import { presenceText } from '../texts.ts';

/** Somebody who wants to join the guild. */
class ApplyItemRender extends skinned('GuildApplyItemRenderSkin', ItemRenderer)<guild.Apply> {
  protected override childrenCreated(): void {
    // Looked up at each tap: the handlers are attached once, while the row may be given another
    // applicant later.
    const id = () => this.data.baseInfo?.playerId;
    this.head.addTapEvent(() => facade().showSubView('FriendMediator', 'INFO', { playerId: id() }));
    this.btn_agree.onTap(() => GameMVC.guildPy.operationReq(EGuildOperationType.AgreeJoin, id()));
  }

  protected override dataChanged(): void {
    const { baseInfo } = this.data;
    this.head.updateData({ vo: baseInfo });
    this.lb_name.text = baseInfo?.name;
    this.lb_power.text = `战力 ${MathUtils.formatNumStyle2(baseInfo?.fightCap ?? 0)}`;
    this.lb_time.text = presenceText(baseInfo?.offlineTime);
  }
}

/** Who wants to join the guild. */
export class GuildApplyListView extends skinned('GuildApplyListViewSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.list_items.itemSkin = 'GuildApplyItemRenderSkin';
    this.btn_all.label = '删除所有';
    this.btn_all.onTap(() => GameMVC.guildPy.operationReq(EGuildOperationType.RejectAll));
  }

  /**
   * Count, rows and the hint for an empty list all come from the same applyList, so they can't
   * disagree. With no applicants the count is 0 and the hint shows.
   */
  override updateView(): void {
    super.updateView();
    const { applyList } = GameMVC.guildPy;
    this.lb_count.text = `收到的请求 ： ${applyList.length}`;
    this.list_items.show(ApplyItemRender, applyList);
    this.lb_empty.visible = !applyList.length;
  }

  /**
   * The hall gets its update after the panel's own closing steps.
   */
  override perClose(): void {
    super.perClose();
    facade().updateView('GuildMediator', 'MANAGER_VIEW');
  }
}
