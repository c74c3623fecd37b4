import { serverTime } from '../../data/calendar.ts';
import { MovieClipTools } from '../../app/effects.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { history } from '../../app/history.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonView } from '../base/screens.ts';

/** A module, or the name of a destination; empty: there is none. */
type Jump = number | string;
type Content = [
  background: string,
  go?: Jump,
  go1?: Jump,
  clip0?: string,
  clip1?: string,
  hasLight?: unknown,
];

/** A picture that tells of something elsewhere in the game, and leads there. */
export class ActivityDrawCardRatioImprove extends skinned(
  'ActivityDrawCardRatioImprove',
  ActivityCommonView<ActivityVO<Content>>,
) {
  #content: Content = [''];

  protected override childrenCreated(): void {
    this.btn_go.onTap(() => this.#leave(1));
    this.btn_go1.onTap(() => this.#leave(2));
    this.btn_preview0.onTap(() => this.#preview(3));
    this.btn_preview1.onTap(() => this.#preview(4));
    this.gp_coverAll.onTap(() => (this.gp_coverAll.visible = false));
    this.repeat(1000, () => this.#countDown());
  }

  override draw({ content }: ActivityVO<Content>): void {
    const [background, go, go1, clip0, clip1, hasLight] = (this.#content = content);
    this.img_bg.source = `${background}_png`;
    this.btn_go.isPresent = Boolean(go);
    this.btn_go1.isPresent = Boolean(go1);
    this.bm_time.visible = !(go && go1);
    this.btn_preview0.isPresent = Boolean(clip0);
    this.btn_preview1.isPresent = Boolean(clip1);
    this.img_bottomLight.visible = Boolean(hasLight);
    this.#countDown();
  }

  /** Refused, the player stays here. Otherwise the way back leads past this page. */
  #leave(part: 1 | 2): void {
    const { hall } = GameMVC.activityMed;
    if (!MainJumpConfig.jumpTo(this.#content[part]!)) return;
    history.forget(String(MODULE.Activity + this.code));
    // The hall may have turned to another activity.
    if (this.stage) hall?.hide();
  }

  #preview(part: 3 | 4): void {
    this.gp_coverAll.visible = true;
    this.gp_effect.removeAll();
    MovieClipTools.play({ effectName: this.#content[part]!, parent: this.gp_effect, loop: true }).catch(
      () => {},
    );
  }

  #countDown(): void {
    const left = ActivityConfig.getActivityEndDt(this.code) - serverTime();
    this.bm_time.text = left > 0 ? `活动倒计时:${Utils.TimerManager.getFormatBySecond1(left)}` : '活动已结束';
  }
}
