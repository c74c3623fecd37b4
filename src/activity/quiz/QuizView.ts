import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import type { Group } from '../../engine/display/Group.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import type { ActivityParams } from '../base/screens.ts';
import { ActivityCommonView } from '../base/screens.ts';

/** Each quiz has a screen in an event's hub, and one with a host who comments on the answers in the hall. */
export class QuizView<Activity extends ActivityVO = ActivityVO> extends ActivityCommonView<Activity> {
  protected readonly isInHub: boolean = true;

  override getParentView(): Group | undefined {
    return this.isInHub ? GameMVC.activityMed.quizHub?.gp_content : super.getParentView();
  }

  override updateView(params?: ActivityParams): void {
    super.updateView(params);
    if (this.isInHub && !this.info?.data) tell('活动未开启');
  }

  /** What the host says. */
  protected say(_words: string): void {}
}
