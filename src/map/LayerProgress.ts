/*
 * Adds up how much of the layer is explored, shows it on a ring and in a list, and lets the full
 * circle be claimed. update reads the progress kept in GameMVC.guajiPy, builds a line for each
 * kind, and hands the sums to #show, at once or after a star has flown to the ring. #show sets
 * #isWhole, which decides whether a tap claims the reward or opens the details. After a claim
 * update runs again, so the ring is redrawn from the same shared data.
 */
import { GameMVC } from '../app/GameMVC.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { RiskDataType } from '../data/enums/map.ts';
import { registerClass } from '../engine/classes.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Label } from '../engine/text/Label.ts';
import { Tween } from '../engine/tween.ts';
import { Component } from '../engine/ui/Component.ts';
import type { EffectDisplay } from '../app/effects.ts';
import { RoundProgressBar } from '../ui/bars/bars.ts';
import { colors } from '../data/display/colors.ts';
import { showRewards } from '../ui/items/rewards.ts';

const D = RiskDataType;
/** In the order in which they are told. */
const names = new Map<number, string>([
  [D.Npc, '特殊事件'],
  [D.Main, '主线任务'],
  [D.Creep, '怪物'],
  [D.Maze, '迷宫'],
  [D.Box, '宝箱'],
  [D.Fortress, '副本'],
  [D.Mine, '矿产'],
]);
/**
 * A Map keeps the order of insertion, so these keys double as the sorting order. A type that is
 * not among them has index -1 and comes first.
 */
const places = [...names.keys()];
const REWARD_SCALE = 0.64;
/**
 * The rise is a distance, the rest are milliseconds: 700 up, 300 still and 300 to the ring, 1300
 * in all.
 */
const STAR = { rise: 120, ms: 700, rest: 300, flight: 300 };

/** How much of the layer is explored: a ring, and what it consists of. Its full circle has a reward. */
export class LayerProgress extends skinned('LayerProgressSkin', Component) {
  readonly pb_layerProgress = new RoundProgressBar();
  /**
   * True only while the layer is fully explored and its reward has not been received.
   */
  #isWhole = false;

  protected override childrenCreated(): void {
    Object.assign(this.pb_layerProgress, {
      skinName: 'GuajiView_ProgressBarSkin',
      needStep: true,
      touchChildren: false,
    });
    // Rounded down, so that 100% appears only at the full value: 199 of 200 gives 99%. The maximum
    // must not be 0, which update sees to.
    this.pb_layerProgress.labelFunction = (value, maximum) => `${Math.floor((100 * value) / maximum)}%`;
    this.pb_layerProgress.onTap(() => this.#tapped());
    this.gp_mask.onTap(() => this.closeDetails());
  }

  closeDetails(): void {
    this.gp_mask.visible = this.gp_progress_details.visible = false;
  }

  /** The ring stands among the buttons of the screen. */
  bind(host: Group): void {
    host.add(Object.assign(this.pb_layerProgress, { horizontalCenter: 0, top: 0 }));
  }

  /** False on layers that can't be explored for a reward. */
  enter(layerId: number): boolean {
    const rewards = Config.riskLayer()[layerId]?.rewards;
    // The answer is read from the group after it has been filled, so the rewards have to be shown
    // before the children are counted.
    showRewards(this.gp_progress_rewards, rewards, REWARD_SCALE);
    return this.gp_progress_rewards.numChildren > 0;
  }

  /** With `from`, a star carries what is new to the ring. */
  update(from?: DisplayObject): void {
    const { riskProgress } = GameMVC.guajiPy;
    const { datas = [], isGot = false } = riskProgress ?? {};
    // sort works in place, hence the copy: datas belongs to the shared progress and keeps its own
    // order.
    const rows = [...datas].sort((a, b) => places.indexOf(a.type ?? 0) - places.indexOf(b.type ?? 0));
    let [done, all] = [0, 0];
    this.gp_progress_items.removeAll();
    for (const { type = 0, total = 0, progress = 0 } of rows) {
      // Capped for each kind, so a surplus in one can't hide a gap in another: 7 of 5 counts as 5.
      const reached = Math.min(progress, total);
      done += reached;
      all += total;
      this.gp_progress_items.add(row(`·${names.get(type) ?? ''}`, `${reached}/${total}`, reached === total));
    }
    // Nothing to explore is all explored, but not before the server has said so.
    if (!all) [done, all] = [Number(Boolean(riskProgress)), 1];
    // Keeps the sums of this call, so what is shown after the flight is what was known when it
    // began.
    const show = () => this.#show(done, all, isGot);
    // The ring keeps its old value until the star has landed. Without a star the promise resolves
    // early and the new value still appears.
    if (from) void this.#flyStar(from).then(show);
    else {
      this.pb_layerProgress.firstMdfValue = true;
      show();
    }
  }

  #show(done: number, all: number, isGot: boolean): void {
    // The 1 of 1 that stands for a layer with nothing to explore counts as whole too, so its
    // reward can be claimed.
    this.#isWhole = done === all && !isGot;
    // A step is a fiftieth of the total: 200 to explore gives a step of 4.
    Object.assign(this.pb_layerProgress, { step: all / 50, maximum: all, value: done });
    const percent = { text: `（${Math.floor((100 * done) / all)}%）` };
    const textColor = done === all ? colors.success : colors.danger;
    this.lb_progress_title.textFlow = [{ text: '地图探索统计' }, { ...percent, style: { textColor } }];
    NoticeManager.redp(this.pb_layerProgress, this.#isWhole, { x: 75, y: 8 });
  }

  /** Whoever gets nothing may have it already: an answer was lost. */
  async #claim(): Promise<void> {
    const { guajiPy } = GameMVC;
    // The second request goes out only if the first yields nothing. If both fail, #isWhole stays
    // as it was and another tap tries again.
    if ((await guajiPy.GetProgressReward()) || (await guajiPy.GetLayerProgress())) this.update();
  }

  #tapped(): void {
    if (this.#isWhole) return void this.#claim();
    const details = this.gp_progress_details;
    // A tap during the opening would otherwise leave two tweens working on the same scaleY.
    Tween.removeTweens(details);
    Object.assign(details, { visible: true, scaleY: 0 });
    Tween.get(details).to({ scaleY: 1 }, 300);
    this.gp_mask.visible = true;
  }

  async #flyStar(from: DisplayObject): Promise<void> {
    // The last callback resolves with undefined, so that update isn't left waiting when there is
    // no star.
    const star = await new Promise<EffectDisplay | undefined>(resolve =>
      Utils.DragonBoneTools.create('common_xing', resolve, undefined, {}, () => resolve(undefined)),
    );
    // The component may have left the stage while the star was loading. The star is in no display
    // list yet, so it is disposed of here.
    if (!star || !this.stage) return star?.dispose();
    const begin = from.localToStage(from.width / 2, -80);
    // The star becomes a child of this component, while its start and the ring lie elsewhere in
    // the tree; both points go through stage coordinates to become comparable.
    const place = this.stageToLocal(begin.x, begin.y);
    const ring = this.pb_layerProgress.localToStage(
      this.pb_layerProgress.width / 2,
      this.pb_layerProgress.height / 2,
    );
    const goal = this.stageToLocal(ring.x, ring.y);
    star.animation.play(undefined, 0);
    this.add(Object.assign(star, { ...place, includeInLayout: false }));
    const { rise, ms, rest, flight } = STAR;
    await new Promise<void>(resolve => {
      Tween.get<EffectDisplay>(star)
        .to({ y: place.y - rise }, ms, 'quadOut')
        .wait(rest)
        .to(goal, flight, 'quadIn')
        .call(() => resolve());
    });
    star.removeSelf();
    // Not awaited: the new value appears while this effect is still playing on the ring.
    void Utils.DragonBoneTools.playOnce({ effectName: 'common_tansuodu', parent: this.pb_layerProgress });
  }
}
registerClass('LayerProgress', LayerProgress);

function row(name: string, count: string, isComplete: boolean): Group {
  const line = Object.assign(new Group(), { percentWidth: 100, height: 28 });
  const style = { size: 22, verticalCenter: 0, textColor: isComplete ? colors.success : colors.textSecond };
  // textColor comes after the spread and wins, so only the count changes colour when the line is
  // complete.
  line.add(Object.assign(new Label(), { text: name, ...style, left: 0, textColor: colors.text }));
  line.add(Object.assign(new Label(), { text: count, ...style, right: 0, bold: true }));
  return line;
}
