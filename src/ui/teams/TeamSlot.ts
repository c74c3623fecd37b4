import { lockLabel, type UnlockResult } from '../../app/UnlockMgr.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { BaseItemFactory, type ItemParams } from '../items/BaseItem.ts';

const SIZE = 78;

/** A place of a team: who stands there, or that it is free or closed. */
export class TeamSlot extends skinned('TeamSlotSkin', Component) {
  constructor(item: ItemParams | undefined, unlock: Pick<UnlockResult, 'allow' | 'ext'>, onTap?: () => void) {
    super();
    this.createParts();
    this.img_add.visible = unlock.allow && !item;
    this.img_lock.visible = !unlock.allow && !item;
    this.lb_lock.text = item ? '' : lockLabel(unlock);
    this.touchChildren = false;
    if (onTap) this.onTap(onTap);
    if (!item) return;
    const cell = this.gp_item.add(BaseItemFactory.create(item));
    cell.scaleX = cell.scaleY = SIZE / 100;
  }
}
