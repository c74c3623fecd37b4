import { serverTime } from '../../data/calendar.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import { ActivityCommonView } from '../base/screens.ts';

/** The poster of the auction; the auction itself is a pop-up above the city. */
export class ActivityAuctionEntry extends skinned('ActivityAuctionEntry', ActivityCommonView) {
  #countdown: number | undefined;

  protected override childrenCreated(): void {
    this.btn_go.onTap(() => {
      MainJumpConfig.jumpTo('CITY');
      MainJumpConfig.jumpTo(MODULE.Activity + EActivityType.ZoneAuction1);
    });
  }

  override draw(): void {
    clock.clearInterval(this.#countdown);
    const show = () => {
      const left = ActivityConfig.getActivityEndDt(this.code) - serverTime();
      this.bm_time.text = left > 0 ? `距离结束 ${Utils.TimerManager.getFormatBySecond1(left)}` : '';
    };
    show();
    this.#countdown = this.repeat(1000, show);
  }
}
