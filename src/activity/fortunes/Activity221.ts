import type { EffectDisplay } from '../../app/effects.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { readTriples } from '../../data/cells.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { canPay } from '../base/costs.ts';
import { getCurDay } from '../times.ts';
import { Activity221EpView } from './Activity221EpView.ts';
import { daysOf, fortunesOf, lateCosts, type FortuneActivity, type FortuneDay } from './fortunes.ts';

const SHAKE = 'common_activity_yuandanbeijing_01';
const IDLE = 'daiji';
const SHAKES_FOR = 1200;
const UNKNOWN_LOT = 'ydhd_img_qian7_png';

class Activity221Item extends skinned('Activity221Item', ItemRenderer)<FortuneDay & { chosen: boolean }> {
  protected override dataChanged(): void {
    const { id, today, hasSign, config, chosen } = this.data;
    const isToCome = today < id;
    this.img_day.source = `ydhd_txt_dintian${id}_png`;
    this.img_icon.source = config?.lot ?? UNKNOWN_LOT;
    UIActionManager.setAbsGrey(this.img_icon, isToCome);
    this.img_notice.visible = !isToCome && !hasSign;
    this.img_chosen.visible = chosen;
  }
}

/** A lot for each day of the event. One that was missed can be had later, but it tells no fortune. */
export class Activity221 extends skinned('Activity221Skin', ActivityCommonPanel<FortuneActivity>) {
  override code: number = EActivityType.DailySignIn;
  /** Which day the player has chosen; none: today, also when that is another one. */
  #chosen: number | undefined;
  #effectObj: EffectDisplay | undefined;

  protected override childrenCreated(): void {
    this.list_root.onItemTap(({ id }: FortuneDay) => this.#onItemTap(id - 1));
    this.btn_ope.btn_oppr.onTap(oneAtATime(() => this.#act()));
    this.btn_preView.onTap(() => this.#preview());
    UIActionManager.addEffect(this.gp_effect, SHAKE, { offectY: 150 }, effect => {
      this.#effectObj = effect;
      effect.animation.gotoAndStopByFrame(IDLE);
    });
  }

  override draw(activity: FortuneActivity): void {
    const days = daysOf(activity);
    const current = this.#indexIn(activity);
    const day = days[current];
    const costs = lateCosts(activity);
    this.CommonResourceBar.visible = Boolean(day && day.id !== day.today);
    this.CommonResourceBar.updateBar({ costs, width: 156 });
    this.btn_ope.visible = Boolean(day);
    if (day) this.#showAction(day, costs[0]);
    this.list_root.show(
      Activity221Item,
      days.map((one, index) => ({ ...one, chosen: index === current })),
    );
  }

  #indexIn(activity: FortuneActivity): number {
    return this.#chosen ?? getCurDay(activity) - 1;
  }

  #showAction({ id, today, hasSign, config }: FortuneDay, cost: Triple | undefined): void {
    this.btn_ope.btn_oppr.skinName = hasSign ? 'QuietButtonSkin' : 'PrimaryButtonSkin';
    if (hasSign) this.btn_ope.updateData({ text: config ? '已占卜' : '已领取' });
    else if (id === today) this.btn_ope.updateData({ text: '占 卜' });
    else this.btn_ope.updateData({ text: '补领', cost });
  }

  #onItemTap(index: number): void {
    const { info } = this;
    const day = info?.data && daysOf(info)[index];
    if (!day) return;
    if (!day.hasSign && day.id > day.today) return tell('时辰未到');
    this.#chosen = day.id === day.today ? undefined : index;
    this.draw(info);
    if (day.config) PopUpManager.addPopUp({ obj: new Activity221EpView({ ...day.config, index }) });
  }

  async #act(): Promise<void> {
    const { info } = this;
    const day = info?.data && daysOf(info)[this.#indexIn(info)];
    if (!day) return;
    const { id, today, hasSign, config } = day;
    if (hasSign) return tell(config ? '已占卜' : '已领取');
    if (id > today) return tell('时辰未到');
    if (id < today && !canPay(lateCosts(info))) return tell('钻石不足');
    await this.#shake();
    // The lot of today tells itself what it brings.
    const play = () => id === today;
    const reply = await this.getReward({ code: this.code, num: id, id: 0 }, { play });
    if (reply && id === today && this.stage) this.#onItemTap(id - 1);
  }

  async #shake(): Promise<void> {
    const release = GameRootLayer.gameLayer.blockTouches(this);
    this.#effectObj?.animation.play(IDLE, 0);
    await new Promise<void>(resolve => this.delay(SHAKES_FOR, resolve));
    release();
    this.#effectObj?.animation.gotoAndStopByFrame(IDLE);
  }

  #preview(): void {
    if (!this.info?.data) return;
    const rewards = fortunesOf(this.info).flatMap(fortune => readTriples(fortune.rewards));
    previewRewards(rewards);
  }
}
