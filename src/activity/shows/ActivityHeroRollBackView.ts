import { Utils } from '../../app/Utils.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ActivityCommonView } from '../base/screens.ts';

/** For some days heroes are taken back to the beginning here. */
export class ActivityHeroRollBackView extends skinned('ActivityHeroRollBackSkin', ActivityCommonView) {
  override draw(): void {
    this.updateActivityTime(this.blb_time, '结束倒计时:', Utils.TimerManager.getFormatBySecond1);
  }
}
