import { serverTime } from '../../data/calendar.ts';
import { BaseFull, BasePanel } from '../../app/BaseFull.ts';
import { BaseView } from '../../app/BaseView.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { layers } from '../../app/layers.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { REWARD_STATUS, type RewardStatus } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import type { Group } from '../../engine/display/Group.ts';
import { CONTENT_WIDTH } from '../../engine/display/Stage.ts';
import { clock } from '../../engine/clock.ts';
import './BannerTime.ts';
import { recordOf } from './byCode.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import type { Claim } from '../ActivityKind.ts';
import type { News, Showing } from '../claims.ts';
import type { ActivityVO } from '../ActivityVO.ts';

export interface ActivityParams {
  activityType?: number;
  code?: number;
}

/** What all screens of activities have in common, whatever they open as. */
interface ActivityScreen<Activity extends ActivityVO> {
  /** Of the activity or its instance; the opening tells it. */
  code: number;
  /** Nothing when the activity does not run. */
  readonly info: Activity | undefined;
  updateView(params?: ActivityParams): void;
  /** Draws the activity; its state is there. Called at the opening and whenever the state changes. */
  draw(activity: Activity): void;
  /** Draws the same state anew. */
  redraw(): void;
  /** The activity has ended. */
  expire(): void;
  /** Claims with the activity's own message. The new state draws this screen, and the reward is shown. */
  getReward(body?: Claim, showing?: Showing): Promise<News | undefined>;
  /** The claim as the action of an offer, if there is something to claim. */
  claimOf(status: RewardStatus, body: Claim): (() => void) | undefined;
  /** Counts down on a label to the end of the activity, as far as it is known. */
  updateActivityTime(label: { text: string }, before?: string, format?: (seconds: number) => string): void;
}

/**
 * For a screen whose activity has ended: what was opened from it, to choose or to ask, goes with it, since it would lie
 * over the city. A hall may stay for other activities.
 */
export function closeEnded(screen: BaseView | undefined, stays = false): void {
  // Another one may cover it, with panels of its own.
  if (screen?.visible) {
    const { panelLayer } = layers;
    // A screen of a lower layer lies below all panels.
    const place = panelLayer.indexOf(screen);
    PopUpManager.closeAll(panel => panelLayer.indexOf(panel) > place);
  }
  if (!stays) screen?.hide();
}

type Constructor<T> = new (...args: any[]) => T;
type Screens<View> = new <Activity extends ActivityVO>() => View & ActivityScreen<Activity>;

function activityScreen<View extends BaseView>(Parent: Constructor<View>): Screens<View> {
  class Screen extends (Parent as Constructor<BaseView>) implements ActivityScreen<ActivityVO> {
    code = 0;
    #countdown: number | undefined;

    get info(): ActivityVO | undefined {
      return recordOf(this.code);
    }

    draw(_activity: ActivityVO): void {}

    expire(): void {
      closeEnded(this);
    }

    override updateView(params: ActivityParams = {}): void {
      super.updateView();
      this.code = params.activityType ?? params.code ?? this.code;
      this.redraw();
    }

    redraw(): void {
      const { info } = this;
      if (info && ActivityConfig.isKnown(info)) this.draw(info);
    }

    async getReward(body: Claim = {}, showing: Showing = {}): Promise<News | undefined> {
      const { getRewardName } = ActivityConfig.Config[this.code] ?? {};
      // Whoever has left sees the reward at once.
      const play = (reply: News) => this.stage && showing.play?.(reply);
      return getRewardName && GameMVC.activityPy.claim(this.code, getRewardName, body, { ...showing, play });
    }

    claimOf(status: RewardStatus, body: Claim): (() => void) | undefined {
      return status === REWARD_STATUS.AVAILABLE ? () => void this.getReward(body) : undefined;
    }

    updateActivityTime(
      label: { text: string },
      before = '剩余时间:',
      format = (seconds: number) => Utils.TimerManager.getFormatBySecond2(seconds),
    ): void {
      clock.clearTimeout(this.#countdown);
      const end = this.code === EActivityType.LevelReward ? 0 : ActivityConfig.getActivityEndDt(this.code);
      const show = () => {
        label.text = end ? before + format(end - serverTime()) : '';
      };
      show();
      if (!end) return;
      this.#countdown = this.repeat(1000, () => {
        if (serverTime() > end) this.expire();
        else show();
      });
    }
  }
  return Screen as unknown as Screens<View>;
}

/** In the hall, under the tab of its activity. */
export class ActivityCommonView<Activity extends ActivityVO = ActivityVO> extends activityScreen(
  BaseView,
)<Activity> {
  protected override _CLASS_NAME_ = 'ActivityCommonView';

  constructor() {
    super();
    // Drawn 720 wide; a tablet has room beside it.
    this.maxWidth = CONTENT_WIDTH;
    this.horizontalCenter = 0;
  }

  override getParentView(): Group | undefined {
    return GameMVC.activityMed.hall?.gp_content;
  }

  override expire(): void {
    closeEnded(GameMVC.activityMed.hall);
  }
}

/** A pop-up. */
export class ActivityCommonPanel<Activity extends ActivityVO = ActivityVO> extends activityScreen(
  BasePanel,
)<Activity> {}

/** A full screen. */
export class ActivityCommonFull<Activity extends ActivityVO = ActivityVO> extends activityScreen(
  BaseFull,
)<Activity> {}
