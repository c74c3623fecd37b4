import { BasePanel } from '../../app/BaseFull.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { Fortune } from './fortunes.ts';

/** The pictures of the days are numbered from here. */
const FIRST_DAY = 7;

/** The lot of a day: it turns up, and says what the day will bring. */
export class Activity221EpView extends skinned('Activity221EpViewSkin', BasePanel) {
  constructor(private readonly fortune: Fortune & { index: number }) {
    super();
  }

  protected override childrenCreated(): void {
    const { lot, saying, rewards, index } = this.fortune;
    this.img_day.source = `ydhd_txt_yhn120${FIRST_DAY + index}_png`;
    this.img_result1.source = lot;
    this.img_result2.source = saying;
    showRewards(this.gp_rewards, rewards, 0.8);
    UIActionManager.addEffect(this.gp_light, 'common_xianshilibao');
    this.img_result1.scaleX = 0;
    Tween.get(this.img_result1).wait(300).to({ scaleX: 1 }, 350, 'backOut');
    this.img_result2.alpha = 0;
    Tween.get(this.img_result2).wait(600).to({ alpha: 1 }, 250);
  }
}
