/*
 * Counts up a blessing on screen, second by second, and lets the player harvest it. Each draw
 * starts from the amount saved in the activity and runs its own countdown to the limit, without
 * asking the server in between. A harvest first plays its clip with touches blocked, then asks for
 * the reward.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { MathUtils } from '../../app/numbers.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { EEntityType, EExpType } from '../../data/enums/economy.ts';
import { clock } from '../../engine/clock.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { savingsOf, type SavingsActivity } from './savings.ts';

/** Touches come back at the latest. */
const PATIENCE = 2000;

/** How full the god's hands are, from 1 to 3. */
const fillingOf = (share: number): number => (share < 0.5 ? 1 : share < 0.76 ? 2 : 3);

/** The god of fortune saves up a blessing while time passes. */
export class Activity232 extends skinned('Activity232Skin', ActivityCommonPanel<SavingsActivity>) {
  /**
   * Fillings run from 1 to 3, so 0 makes the first call of #fill add an effect.
   */
  #filling = 0;
  #ticker: number | undefined;

  protected override childrenCreated(): void {
    this.btn_ope.onTap(oneAtATime(() => this.#harvest()));
    void GameMVC.activityPy.GetActivityInfo(EActivityType.SF2020GuaJi);
  }

  override draw(activity: SavingsActivity): void {
    // Draw can run again while the old countdown goes on; two at once would both change the
    // labels.
    clock.clearTimeout(this.#ticker);
    const { period, step, limit, saved } = savingsOf(activity);
    this.bm_maxGet.text = limit ? MathUtils.formatNumStyle1(limit) : '';
    let value = Math.min(saved, limit);
    // With a limit of 100, 40 saved, a step of 25 and a period of 10, three steps are missing, so
    // 30 seconds are left.
    let left = Math.ceil((limit - value) / step) * period;
    let seconds = 0;
    const show = () => {
      this.bm_cur.text = `${MathUtils.formatNumStyle1(value)}/`;
      this.gp_time.visible = left > 0;
      this.bm_time.text = Utils.TimerManager.getFormatBySecond1(left);
      this.#fill(fillingOf(value / limit));
    };
    show();
    if (!left) return;
    this.#ticker = this.repeat(1000, () => {
      left--;
      if (++seconds % period === 0) {
        value += step;
        // A last step that overshoots is not announced: from 90 a step of 25 gives 115, which is
        // cut to 100.
        if (value <= limit) this.#tellGrowth(step);
        value = Math.min(value, limit);
      }
      show();
      if (left <= 0) clock.clearTimeout(this.#ticker);
    });
  }

  #fill(filling: number): void {
    // The ticker calls this every second, and without the check the effect would restart each
    // time.
    if (filling === this.#filling) return;
    this.#filling = filling;
    UIActionManager.removeEffect(this.gp_effect);
    UIActionManager.addEffect(this.gp_effect, `common_activity_chunjieqian_04_${filling}`, {
      childIndex: 0,
      offectY: 100,
    });
  }

  #tellGrowth(num: number): void {
    const gain = { type: EEntityType.EEntityTypeExp, code: EExpType.EExpTypeDoubleEleven, num };
    Utils.MsgUtils.addRewardMsg({ rewards: [gain] }, this.gp_effect, { oriY: 30 });
  }

  async #harvest(): Promise<void> {
    const { code, info } = this;
    if (!info?.data?.gExp) return tell('无可收获奖励');
    const release = GameRootLayer.gameLayer.blockTouches(this);
    // Gives the touches back after two seconds even if the clip is still playing.
    const guard = this.delay(PATIENCE, release);
    await Utils.DragonBoneTools.playOnce({
      effectName: 'common_activity_chunjieqian_07',
      parent: this.gp_effect,
    });
    clock.clearTimeout(guard);
    release();
    // The reward is asked for once the clip is over, with the code read before the wait.
    await this.getReward({ code, num: 0, id: 0 });
  }
}
