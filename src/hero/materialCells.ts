/*
 * Draws one slot of hero material: an example portrait, the chosen and needed numbers, and a plus
 * sign that blinks when the slot could be filled. The cell keeps no choice of its own; it reads
 * the shared slot record, which is also handed to the picker that a tap opens. After that record
 * changes, updateItem has to run again for the cell to show it.
 */
import { facade } from '../app/AppFacade.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { EEntityType } from '../data/enums/economy.ts';
import { HeroUpStarCostType } from '../data/enums/hero.ts';
import { Ev } from '../engine/events.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { Tween } from '../engine/tween.ts';
import { Component } from '../engine/ui/Component.ts';
import { anyHeroPicture } from '../ui/heroes/cells.ts';
import { BaseItem } from '../ui/items/BaseItem.ts';
import { candidatesOf, exampleOf, readRequirement, type UpstarData } from './materials.ts';

const [BLINK, PAUSE] = [700, 250];

const CLASS_TAGS: Record<number, string> = { 2: 'yingxion_txt_xiyou_png', 3: 'yingxion_txt_jingying_png' };
const TOP_CLASS_TAG = 'yingxion_txt_chuanshuo_png';

/** A place for heroes that a star or a guardian takes. */
export class HeroMainView_UpstarItem extends skinned('HeroMainView_UpstarItem', Component) {
  readonly #item = new BaseItem();

  constructor(private readonly params: { data: UpstarData; slot: number; targetUuid: string }) {
    super();
    this.createParts();
    // The blink loops without end, so leaving the display has to stop it.
    this.img_add.on(Ev.REMOVED, () => Tween.removeTweens(this.img_add));
    Object.assign(this.#item, { scaleX: 0.8, scaleY: 0.8, touchEnabled: false });
    this.gp_avatar.add(this.#item);
    this.onTap(() => facade().showSubView('HeroMediator', 'SELECT_UPSTAR', this.params));
    this.updateItem();
  }

  updateItem({ effect = false } = {}): void {
    const { data, slot, targetUuid } = this.params;
    const { condition, uuids } = data[slot]!;
    const requirement = readRequirement(condition);
    const { kind, count, race, color } = requirement;
    const code = exampleOf(requirement);
    const isNamed = kind === HeroUpStarCostType.Appoint;
    this.#item.updateData({ type: EEntityType.EEntityTypeHero, code, ignoreLevel: true });
    // Several kinds may fit an unnamed slot, so the example's own portrait gives way to a general
    // picture for its star.
    if (!isNamed)
      this.#item.img_icon.source = anyHeroPicture(Config.allHeroConfig()[code ?? 0]?.initStar ?? 0);
    this.#item.img_type.visible = isNamed || race > 0;
    const isClass = kind === HeroUpStarCostType.Color;
    this.img_class.visible = isClass && color > 1;
    // Colours above 3 have no entry and share the top tag; colour 1 falls back to it too, but the
    // line above hides it.
    this.img_class.source = isClass ? (CLASS_TAGS[color] ?? TOP_CLASS_TAG) : undefined;
    this.lb_num.text = `${uuids.length}/${count}`;
    const isFull = uuids.length === count;
    // Candidates exclude heroes chosen in any slot, so adding this slot's own does not count them
    // twice: with 1 of 3 chosen, 2 candidates are enough. Locked heroes count here as well.
    const canFill = !isFull && candidatesOf(requirement, targetUuid, data).length + uuids.length >= count;
    UIActionManager.setAbsGrey(this.gp_avatar, !isFull);
    this.img_add.visible = canFill;
    this.gp_effect.removeAll();
    Tween.removeTweens(this.img_add);
    // A blink cut off halfway would otherwise leave the sign faint.
    this.img_add.alpha = 1;
    if (canFill)
      Tween.get(this.img_add, { loop: true })
        .to({ alpha: 0 }, BLINK, 'sineIn')
        .wait(PAUSE)
        .to({ alpha: 1 }, BLINK, 'sineOut');
    else if (effect)
      void Utils.DragonBoneTools.playOnce({
        effectName: 'common_yingxiongshengxing',
        parent: this.gp_effect,
      });
  }
}
