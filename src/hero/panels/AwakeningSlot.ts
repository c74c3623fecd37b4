/*
 * Collects copies of a hero for its awakening and sends them off. The owner calls update with the
 * hero and the needed number; from then on a tap opens a picker, while fill chooses by itself, and
 * both report through onChange. Neither redraws the slot, so it takes another update to show the
 * new count. The chosen uuids stay in one array throughout, and spend sends a copy of it.
 */
import { celebrate } from '../../app/celebrate.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { classByName, registerClass } from '../../engine/classes.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { askBeforeSpending } from '../../ui/heroes/spending.ts';
import { BaseItem } from '../../ui/items/BaseItem.ts';
import { awakeningMaterials, awakeningOf, AWAKENING_STAR } from '../notices.ts';

const BLINK = 1000;

/** A place for the copies of a hero that its awakening takes. */
export class AwakeningSlot extends skinned('AwakeningSlotSkin', Component) {
  /**
   * The picker gets this very array and nothing is copied back when it closes, so choices reach
   * the slot only by changes made in place.
   */
  readonly uuids: string[] = [];
  /** The player has chosen. */
  onChange: (() => void) | undefined;
  readonly #item = new BaseItem();
  #hero: HeroVO | undefined;
  #required = 1;

  constructor() {
    super();
    this.createParts();
    this.img_add.on(Ev.REMOVED, () => Tween.removeTweens(this.img_add));
    Object.assign(this.#item, { scaleX: 0.88, scaleY: 0.88, touchEnabled: false });
    this.gp_item.add(this.#item);
    this.onTap(() => this.#choose());
  }

  get isFull(): boolean {
    return this.uuids.length >= this.#required;
  }

  /**
   * Keeps uuids even when the hero differs, so clearing them is up to the caller.
   */
  update(hero: HeroVO, required = 1): void {
    this.#hero = hero;
    this.#required = required;
    const { isFull } = this;
    const type = EEntityType.EEntityTypeHero;
    this.#item.updateData({ type, code: this.#kind?.code, ignoreLevel: true });
    UIActionManager.setAbsGrey(this.#item, !isFull);
    this.lb_num.text = `${this.uuids.length}/${required}`;
    Tween.removeTweens(this.img_add);
    Object.assign(this.img_add, { visible: !isFull, alpha: 1 });
    // Locked and already chosen copies are counted too, so the comparison is with the full number
    // and not with what is left to fill.
    if (!isFull && awakeningMaterials(hero).length >= required)
      Tween.get(this.img_add, { loop: true }).to({ alpha: 0 }, BLINK).to({ alpha: 1 }, BLINK);
  }

  /** Takes free heroes first, then those of saved teams. */
  fill(): void {
    if (this.isFull || !this.#hero) return;
    const found = awakeningMaterials(this.#hero);
    const free = found.filter(({ isLocked, uuid }) => !isLocked && !this.uuids.includes(uuid));
    if (!found.length) return tell('所需英雄不足');
    if (!free.length) return tell('该英雄已经被锁住');
    const isBusy = ({ uuid }: HeroVO) => Number(Boolean(GameMVC.backpackPy.checkHeroInTeam(uuid)));
    // A hero outside the teams sorts as 0, one in a team as 1. With 3 required and 1 present, the
    // slice takes the first 2.
    const chosen = free.sort((a, b) => isBusy(a) - isBusy(b)).slice(0, this.#required - this.uuids.length);
    this.uuids.push(...chosen.map(({ uuid }) => uuid));
    this.onChange?.();
  }

  /** Awakens the hero with what lies here. */
  spend(awakened: () => void): Promise<void> {
    const hero = this.#hero!;
    // The uuids are copied before the player is asked, so a later change of choice does not alter
    // what is sent.
    const request = { uuid: hero.uuid, level: awakeningOf(hero) + 1, uuids: [...this.uuids] };
    return askBeforeSpending(request.uuids, async () => {
      if (!(await GameMVC.heroPy.UnlockHeroResonate(request))) return;
      celebrate('common_jxcg');
      awakened();
    });
  }

  get #kind() {
    const rows = Config.heroConfigBySubType(this.#hero?.config?.subType ?? 0);
    return rows.find(({ initStar }) => initStar === AWAKENING_STAR);
  }

  #choose(): void {
    if (!this.#hero) return;
    const found = awakeningMaterials(this.#hero);
    if (!found.length) tell(`当前没有5星${this.#kind?.name ?? ''}`);
    // Looked up by name at the tap, so the panel's class must be registered by then. It opens even
    // when there are no copies to show.
    const obj = new (classByName('CommonChosePanel'))({
      title: '请选择英雄',
      type: EEntityType.EEntityTypeHero,
      getInfos: () => new Map(found.map(other => [other.uuid, other])),
      checkFull: (chosen: readonly string[]) => chosen.length >= this.#required,
      selectUuids: this.uuids,
    });
    // A slot that has left the stage in the meantime reports nothing.
    PopUpManager.addPopUp({ obj, closeCB: () => this.stage && this.onChange?.() });
  }
}
registerClass('AwakeningSlot', AwakeningSlot);
