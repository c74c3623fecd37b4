import { BasePanel } from '../../app/BaseFull.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { ActivityTurnTable_AccessPanel } from './ActivityTurnTable_AccessPanel.ts';
import { prizesOf, spin, type WheelActivity, type Winner } from './spin.ts';
import { showRules } from '../base/byCode.ts';

/** As long as nobody has won one of the real prizes, they are shown themselves. */
const prizes = [1, 2, 3, 4].map((number): Winner => ['', `sfhl_img_jp${number}`, '']);

class ActivityNewTurnTable_RewardItem extends skinned(
  'ActivityNewTurnTable_RewardItem',
  ItemRenderer,
)<Winner> {
  protected override dataChanged(): void {
    const [description, image, date] = this.data;
    this.lb_desc.text = description;
    this.img_icon.source = `${image}_png`;
    this.gp_date.visible = Boolean(description);
    this.state = description ? '' : 'prize';
    this.lb_date.text = date;
  }
}

/** All real prizes. */
class ActivityNewTurnTable_PreviewPanel extends skinned('ActivityNewTurnTable_PreviewPanelSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.list_prizes.show(ActivityNewTurnTable_RewardItem, prizes);
  }
}

/** A wheel with real prizes, and who has won them. */
export class ActivityNewTurnTable extends skinned(
  'ActivityNewTurnTableSkin',
  ActivityCommonPanel<WheelActivity>,
) {
  protected override childrenCreated(): void {
    this.btn_roll.onTap(() => spin(this.wheel, this.code, this.info?.data?.total));
    this.btn_access.onTap(() => PopUpManager.addPopUp({ obj: new ActivityTurnTable_AccessPanel(this.code) }));
    this.btn_preview.onTap(() => PopUpManager.addPopUp({ obj: new ActivityNewTurnTable_PreviewPanel() }));
    this.btn_guide.onTap(() => showRules(this.code));
  }

  override draw(activity: WheelActivity): void {
    const winners = activity.data.nameList ?? [];
    this.updateActivityTime(this.blb_time, '');
    this.blb_times.text = `剩余次数 ${activity.data.total ?? 0}`;
    if (this.wheel.isTurning) return;
    this.wheel.show(prizesOf(activity));
    this.list_rewards.show(ActivityNewTurnTable_RewardItem, winners.length ? winners : prizes);
    this.validateNow();
    // The last winner stands at the end.
    this.list_rewards.scrollX = winners.length ? this.scl_rewards.maxScrollX : 0;
  }
}
