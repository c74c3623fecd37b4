/*
 * Lets the player pay for one draw or ten and runs a figure around a ring of twelve stations to
 * the last result. A tap goes through #draw, which checks the price and asks for the reward; the
 * reply is played by #show, which runs the figure with #runTo and then plays an effect. #curPos
 * carries the figure's station from one draw to the next. Stations count from 1, while stationPos
 * and the houses of the skin count from 0.
 */
import { oneAtATime } from '../../app/oneAtATime.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { ROLE_ACTION_NAME } from '../../data/display/animations.ts';
import { CommonIconStyle } from '../../data/display/screens.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import type { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { BaseItemFactory, type BaseItem } from '../../ui/items/BaseItem.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { canPay } from '../base/costs.ts';
import { Activity233RewardsPreviewPanel } from './Activity233RewardsPreviewPanel.ts';
import { drawnIn, LableItemRender, linesOf } from './records.ts';
import { GLEAM, isGreat, pricesOf, stationsOf, type WalkActivity } from './stations.ts';

/** Where the player's figure stands at each station: from the middle, and above the lower edge. */
const stationPos = [
  [96, 334],
  [152, 304],
  [190, 277],
  [150, 247],
  [85, 222],
  [5, 182],
  [-101, 228],
  [-152, 252],
  [-189, 287],
  [-132, 304],
  [-84, 329],
  [-6, 362],
] as const;
const STATIONS = stationPos.length;
/**
 * childrenCreated puts the figure here, and #curPos starts with the same value; the two must
 * agree, or the first run would set off from the wrong station.
 */
const START = 4;
const MS_PER_POINT = 5;

const positionOf = (station: number) => {
  const [horizontalCenter, bottom] = stationPos[station - 1]!;
  return { horizontalCenter, bottom };
};

/** The direction of the map in which the way goes on from a station: the ring has four sides. */
const directionAt = (station: number): number => [1, 3, 0, 2][Math.floor((station % STATIONS) / 3)]!;

/**
 * Makes the time grow with the distance, so the figure keeps about the same speed on short and
 * long legs. From station 4 to 5 the offsets are 65 and 25, the distance is 69 after rounding
 * down, and the leg takes 345 ms.
 */
function msBetween(from: number, to: number): number {
  const [a, b] = [stationPos[from - 1]!, stationPos[to - 1]!];
  return MS_PER_POINT * Math.floor(Math.hypot(a[0] - b[0], a[1] - b[1]));
}

/** The spring festival's ring of houses: the player's own figure runs to the one that was drawn. */
export class Activity233 extends skinned('Activity233Skin', ActivityCommonPanel<WalkActivity>) {
  override code: number = EActivityType.SF2020TurnTable;
  #curPos = START;
  /** The great ones, by station. */
  readonly #prizes: BaseItem[] = [];

  protected override childrenCreated(): void {
    Object.assign(this.role, positionOf(START));
    void this.role.update();
    // Both buttons share one guard, so a draw of ten cannot start while a single draw is still
    // running.
    const draw = oneAtATime((draws: 1 | 2) => this.#draw(draws));
    this.btn_1.onTap(() => void draw(1));
    this.btn_10.onTap(() => void draw(2));
    this.btn_preview.onTap(() => PopUpManager.addPopUp({ obj: new Activity233RewardsPreviewPanel() }));
    this.btn_return.onTap(() => this.hide());
  }

  override draw(activity: WalkActivity): void {
    const [one, ten] = pricesOf(activity).map(prices => prices[0]);
    const look = { style: CommonIconStyle.RIGHT, needBg: true, needShowHave: true };
    if (one) this.cost_1.updateItem({ cost: one, ...look });
    if (ten) this.cost_10.updateItem({ cost: ten, ...look });
    if (one) this.CommonResourceBar.updateBar({ costs: [one], width: 156 });
    // linesOf builds a new array, so reversing it leaves the activity's own records in their
    // order.
    const lines = linesOf(activity.data.records).reverse();
    this.list_records.show(LableItemRender, lines);
    this.gp_empty.visible = !lines.length;
    this.#furnish(activity);
  }

  #furnish(activity: WalkActivity): void {
    for (const { station, reward } of stationsOf(activity)) {
      const house: Group | undefined = this[`gp_house${station - 1}` as 'gp_house0'];
      if (!house || !reward || !isGreat(station)) continue;
      // The gleam and the icon are placed once for a station; later updates change just the
      // reward. Without this check, every draw of the view would stack another icon on the house.
      this.#prizes[station] ??= this.#placePrize(house);
      this.#prizes[station].updateData({ reward });
    }
  }

  #placePrize(house: Group): BaseItem {
    UIActionManager.addEffect(house, GLEAM, { childIndex: 0, offectY: 40 });
    const place = { scaleX: 0.65, scaleY: 0.65, bottom: 100, horizontalCenter: 0 };
    return house.add(Object.assign(BaseItemFactory.create(), place));
  }

  async #draw(draws: 1 | 2): Promise<void> {
    const { code, info } = this;
    if (!info?.data) return;
    if (!canPay(pricesOf(info)[draws - 1])) return tell('钻石不足');
    // The request carries 1 for one draw and 2 for ten, not the number of results.
    await this.getReward({ code, num: draws, id: 1 }, { play: reply => this.#show(drawnIn(reply.info)) });
  }

  async #show(drawn: readonly number[]): Promise<void> {
    // Of several results the last one is the goal. With no result the current station is passed
    // on, which #runTo takes as a whole lap.
    if (this.stage) await this.#runTo(drawn.at(-1) ?? this.#curPos);
    // Asked again because the player may have left during the run; the closing effect is then
    // skipped.
    if (!this.stage) return;
    const effectName = 'common_activity_chunjieqian_05';
    await Utils.DragonBoneTools.playOnce({ effectName, parent: this.gp_map });
  }

  /** From house to house; to the one where the figure stands, all the way around. */
  async #runTo(destination: number): Promise<void> {
    const { role } = this;
    // Maps the way ahead to 1 to 12 legs, never 0. From 4 to 2 it is (2 - 4 + 11) % 12 + 1 = 10;
    // from 3 to 3 it is 11 % 12 + 1 = 12.
    const legs = ((destination - this.#curPos + STATIONS - 1) % STATIONS) + 1;
    role.curModelAct = ROLE_ACTION_NAME.PB;
    await new Promise<void>(resolve => {
      // Leaving the stage also ends the wait, so the draw does not depend on the tween reaching
      // its end.
      role.once(Ev.REMOVED, resolve);
      const way = Tween.get(role);
      for (let leg = 0; leg < legs; leg++) {
        const from = this.#curPos;
        const to = (from % STATIONS) + 1;
        way.to(positionOf(to), msBetween(from, to)).call(() => role.onChangingDir(directionAt(to)));
        // The loop queues the whole way at once, so #curPos is at the destination before the
        // figure has moved. Each leg needs the value set by the one before as its start.
        this.#curPos = to;
      }
      way.call(resolve);
    });
    role.curModelAct = ROLE_ACTION_NAME.DJ;
  }
}
