/*
 * Shows one prize with its background, name, icon and glow. The same cell is updated again and
 * again, so update sets each of these anew, and also takes back the grey and the glow of an
 * earlier prize.
 */
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import type { Triple } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { showRewards } from '../../ui/items/rewards.ts';

export interface Treasure {
  id: number;
  /**
   * Undefined if the row names no reward; the name is then left without a text.
   */
  reward: Triple | undefined;
  /** How rare: 0 is plain, 1 and 2 glow. */
  type?: number;
  /** Won already, where each can be won once. */
  targeted?: boolean;
}

const GLOW = 'common_tswpguang';

/** A prize on the board. */
export class TreasureItem extends skinned('TreasureItemSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  update({ reward, type = 0, targeted = false }: Treasure): void {
    // The pictures count from 1: type 0 takes gezi1, type 2 takes gezi3.
    this.img_bg.source = `xydb_img_gezi${type + 1}_png`;
    this.lb_desc.text = reward && GeneralConfig.getEntityConfigByCode(reward[0], reward[1])?.name;
    showRewards(this.gp_items, reward && [reward], 0.75);
    UIActionManager.setAbsGrey(this, targeted);
    if (type) UIActionManager.addEffect(this.gp_effect, GLOW, { offectY: -20 });
    else UIActionManager.removeEffect(this.gp_effect);
  }
}
registerClass('TreasureItem', TreasureItem);
