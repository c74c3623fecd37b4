import { PopUpManager } from '../../app/PopUpManager.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { ActivityTurnTable_AccessPanel } from './ActivityTurnTable_AccessPanel.ts';
import { prizesOf, spin, type WheelActivity } from './spin.ts';
import { showRules, titleImage } from '../base/byCode.ts';

/** A wheel whose turns are earned by playing. */
export class ActivityEverydayTurnTable extends skinned(
  'ActivityEverydayTurnTableSkin',
  ActivityCommonView<WheelActivity>,
) {
  protected override childrenCreated(): void {
    this.btn_roll.onTap(() => spin(this.wheel, this.code, this.info?.data?.total));
    this.btn_access.onTap(() => PopUpManager.addPopUp({ obj: new ActivityTurnTable_AccessPanel(this.code) }));
    this.btn_guide.onTap(() => showRules(this.code));
  }

  override draw(activity: WheelActivity): void {
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.blb_time);
    this.blb_times.text = `剩余次数 ${activity.data.total ?? 0}`;
    if (!this.wheel.isTurning) this.wheel.show(prizesOf(activity));
  }
}
