import { BaseFull } from '../../app/BaseFull.ts';
import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { constant } from '../../data/Config.ts';
import { BTN_NOTICE_POS, CommonIconStyle } from '../../data/display/screens.ts';
import { GashaponType } from '../../data/enums/hero.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { TaskType } from '../../data/enums/task.ts';
import { clock } from '../../engine/clock.ts';
import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import { Ease } from '../../engine/easing.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { showHelp } from '../../ui/dialogs/HelpDialog.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { showRanking } from '../../ui/ranks/definitions.ts';
import './achievements.ts';
import { entryOf, freeTimesOf, priceOf } from './pools.ts';
import { claimProgress, summon } from './summon.ts';

/** The parts of a pool end in its suffix. */
const GACHA_TYPE_INFO = [
  { type: GashaponType.Lower, suffix: 'low', code: 41_110_030, model: 'hero_030_03' },
  { type: GashaponType.High, suffix: 'high', code: 41_110_014, model: 'hero_014_03' },
  { type: GashaponType.Friend, suffix: 'race', code: 41_100_009, model: 'hero_009_03' },
] as const;

const COUNTS = [1, 10] as const;
const SLIDE = 500;
const FADE = 1000;
const PAUSE = 100;
const CHIP = 136;
const PROGRESS_GOAL = 100;
/** The hidden achievement behind the friends' summon. */
const CHEST = 500_009;
/** Channels that must explain the chances. */

/** Three ways to summon heroes. */
export class HeroGachaView extends skinned('HeroGachaSkin', BaseFull) {
  override guideEffectWait = true;
  #freeTimeTimer: number | undefined;

  protected override childrenCreated(): void {
    followAmounts(this, () => this.updateView());
    this.lb_shuoming.visible = Boolean(Utils.SDKMgr.getPerformConfig(SWITCH.SWITCH_CHOUKA_SHUOMING));
    this.pb_Exp.maximum = PROGRESS_GOAL;
    this.btn_close.onTap(() => this.leave());
    this.btn_info.onTap(showHelp(MODULE.HeroGaCha));
    this.btn_reward.onTap(showRanking('GACHA_HIGH_ACHIEVMENT'));
    this.gp_jindu.onTap(() => this.#claimProgress());
    for (const { type, suffix, code, model } of GACHA_TYPE_INFO) {
      for (const times of COUNTS)
        this[`btn_gacha_${times}_${suffix}`].onTap(() => summon({ type, subType: 0, times }));
      this[`hero_model_${suffix}`].update({ code, model, isStatic: true });
    }
    this.#placeChest();
    this.#lightLanterns();
    this.#enter();
    NoticeManager.addNoticeListenerAtParent(NT.GASHA_HIGH_TIMES, this.btn_reward, this, BTN_NOTICE_POS);
  }

  override updateView(): void {
    super.updateView();
    for (const { type, suffix } of GACHA_TYPE_INFO)
      for (const times of COUNTS) {
        const { cost } = priceOf(entryOf({ type, subType: 0, times }));
        if (cost)
          this[`icon_resource_${times}_${suffix}`].updateItem({
            cost,
            code: cost[1],
            style: CommonIconStyle.RIGHT,
            needBg: true,
          });
      }
    this.pb_Exp.value = Math.min(this.#progress, PROGRESS_GOAL);
    this.updateTimes();
    this.resourceBarComponent();
  }

  /** Runs every second as well: the server may give free summons at any time. */
  updateTimes(): void {
    for (const { type, suffix } of GACHA_TYPE_INFO) {
      const isFree = freeTimesOf(type) > 0;
      const next = GameMVC.heroPy.summons.gashaponInfo.get(type)?.nextFreeDt ?? 0;
      const time = this[`lb_time_${suffix}`];
      this[`btn_gacha_1_${suffix}`].label = isFree ? '免费' : '召唤';
      this[`icon_resource_1_${suffix}`].visible = !isFree;
      time.visible = !isFree && next > 0;
      time.text = `${Utils.TimerManager.getFormatBySecond1(next - serverTime())} 后免费`;
    }
    this.#freeTimeTimer ??= clock.setInterval(() => this.updateTimes(), 1000);
  }

  resourceBarComponent(): void {
    for (const { type, suffix } of GACHA_TYPE_INFO) {
      const entry = entryOf({ type, subType: 0, times: 1 });
      const costs = [...readTriples(entry?.itemCosts), ...readTriples(entry?.moneyCosts)];
      this[`cu_resBar_${suffix}`].updateBar({
        costs: costs.map(([kind, code]) => [kind, code]),
        width: CHIP,
        gap: -4,
        isColumn: true,
        needAdd: true,
      });
    }
  }

  override perClose(): void {
    super.perClose();
    clock.clearInterval(this.#freeTimeTimer);
    this.#freeTimeTimer = undefined;
  }

  /** The progress of the advanced summons. */
  get #progress(): number {
    return GameMVC.heroPy.summons.gashaponInfo.get(GashaponType.High)?.progress ?? 0;
  }

  #claimProgress(): Promise<void> | void {
    const { heroPy } = GameMVC;
    if (this.#progress < PROGRESS_GOAL) tell('进度值不足');
    else if (heroPy.allHeroNum >= (constant('HeroBagMaxSize') ?? Infinity)) tell('英雄背包已满，无法领取');
    else return claimProgress();
  }

  /** It goes with the tap, whatever the answer. */
  #placeChest(): void {
    const { taskPy } = GameMVC;
    this.btn_chest.visible = taskPy.getBraveTask(TaskType.HideAchievement, CHEST)?.isTarget === false;
    this.btn_chest.onTap(() => {
      this.btn_chest.visible = false;
      taskPy.claimHiddenAchievement(CHEST);
    });
  }

  /** They rise from the terrace, if the channel has any. */
  #lightLanterns(): void {
    const effectName = 'common_zhaohuandeng';
    if (!resources.has(`${effectName}_ske_json`)) return;
    void Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_scenery, loop: true, x: 480, y: 704 });
  }

  /** Scenery and figures meet from both sides, then the details appear. */
  #enter(): void {
    for (const { type, suffix } of GACHA_TYPE_INFO) {
      const side = type % 2 ? this.width : -this.width;
      const details = this[`gp_dt_${suffix}`];
      details.alpha = 0;
      const slide = (part: DisplayObject, from: number) => {
        const left = Number(part.left);
        part.left = left + from;
        return Tween.get(part).wait(PAUSE).to({ left }, SLIDE, Ease.backOut);
      };
      slide(this[`img_bg_${suffix}`], side);
      slide(this[`sl_resource_${suffix}`], -side);
      Tween.get(details)
        .wait(PAUSE + SLIDE + PAUSE)
        .to({ alpha: 1 }, FADE, Ease.circOut);
    }
    this.delay(PAUSE + SLIDE + PAUSE, () => this.setGuideAvailable());
  }
}
