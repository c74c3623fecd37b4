import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { skinned } from '../../engine/skin/skinned.ts';

/** Reminds the player to enrol, as long as there is time. */
export class GuildWarEnrollPanel extends skinned('GuildWarEnrollPanelSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.btn_enroll.onTap(() => {
      this.hide();
      MainJumpConfig.jumpTo(MODULE.GuildWar);
      void GameMVC.guildWarPy.Enroll();
    });
    this.repeat(1000, () => this.#tick());
    this.#tick();
  }

  #tick(): void {
    const { TimerManager } = Utils;
    const [enrolment] = GameMVC.guildWarPy.constValue.GuildWarDt ?? [];
    const left = enrolment ? TimerManager.getLeftTime(enrolment[2]) : -1;
    if (left < 0) this.hide();
    else this.blb_time.text = TimerManager.getFormatBySecond1(left);
  }
}
