/*
 * Scales a progress bar to the highest goal and lays one box per chest along it. Boxes are kept by
 * index in #boxes, so later updates refill them instead of adding new ones.
 */
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { ActivityBox, type BoxDecorators, type BoxParams } from './ActivityBox.ts';

export interface BarChest extends BoxParams {
  /** The value at which it opens. */
  at: number;
}

/** A progress bar with a chest at each of its goals. */
export class ChestBar extends skinned('ChestBarSkin', Component) {
  readonly #boxes: ActivityBox<any>[] = [];

  constructor() {
    super();
    this.createParts();
  }

  update<Chest extends BarChest>(value: number, chests: readonly Chest[], look: BoxDecorators<Chest>): void {
    // The floor of 1 keeps the bar's maximum and the divisor below above zero, also for an empty
    // list.
    const most = Math.max(1, ...chests.map(({ at }) => at));
    this.pb_progress.maximum = most;
    this.pb_progress.value = value;
    for (const [index, chest] of chests.entries()) {
      const box: ActivityBox<Chest> = (this.#boxes[index] ??= this.gp_boxs.add(new ActivityBox<Chest>()));
      box.setDecorateData(look);
      // With a top goal of 50, a group 500 wide and a box 80 wide, the chest at 20 sits at 0.4 *
      // 420 = 168.
      box.x = (chest.at / most) * (this.gp_boxs.width - box.width);
      box.update(chest);
    }
  }
}
registerClass('ChestBar', ChestBar);
