import { EEntityType } from '../../data/enums/economy.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { avatarOf } from '../../ui/heroes/cells.ts';
import { BaseItem, type ItemParams } from '../../ui/items/BaseItem.ts';

const SCALE = 0.7;
const FADE = 500;
const pictures = {
  hero: 'dzr_icon_yingxiong_png',
  pet: 'dzr_icon_chongwu_png',
  weapon: 'dzr_icon_zhuangbei_png',
};

/** A place of a saved team; a plus blinks where nobody stands. */
export class TeamCell extends skinned('TeamCellSkin', Component) {
  readonly #item = new BaseItem();

  constructor(picture: keyof typeof pictures, onTap: () => void) {
    super();
    this.createParts();
    this.img_place.source = pictures[picture];
    Object.assign(this.#item, { scaleX: SCALE, scaleY: SCALE });
    this.gp_item.add(this.#item);
    this.touchChildren = false;
    this.onTap(onTap);
    this.on(Ev.ADDED, () =>
      Tween.get(this.img_add, { loop: true }).to({ alpha: 0 }, FADE).to({ alpha: 1 }, FADE),
    );
    this.on(Ev.REMOVED, () => Tween.removeTweens(this.img_add));
  }

  showHero(hero: HeroVO | undefined): void {
    this.show({ type: EEntityType.EEntityTypeHero, uuid: hero?.uuid, vo: hero, avatar: avatarOf(hero) });
  }

  show(item: ItemParams): void {
    this.gp_item.visible = Boolean(item.uuid);
    this.gp_empty.visible = !item.uuid;
    if (item.uuid) this.#item.updateData(item);
  }
}
