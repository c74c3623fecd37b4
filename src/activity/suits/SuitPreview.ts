/*
 * Shows the wanted suit in four cells and carries out the forging for the views around it. A tap
 * opens the choice of suits, whose result goes through the `targetId` setter and so redraws the
 * cells. The owner must set `showType` before that. `forge` sends the request, plays the effects
 * once the server agrees, and then empties the preview.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { countByUuid } from '../../data/copies.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { HeroEquipCompoundType } from '../../data/enums/hero.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { ActivityProfessionSuitSelect } from './ActivityProfessionSuitSelect.ts';

const BLINK = 500;

/** A piece of the wanted suit, or a place for one. */
export class ActivityProfessionSuitView_EquipItem extends skinned(
  'ActivityProfessionSuitView_EquipItemSkin',
  Component,
) {
  /**
   * `update` touches the parts, so they must exist by then; it starts the cell as an empty place.
   */
  constructor() {
    super();
    this.createParts();
    this.update();
  }

  protected override childrenCreated(): void {
    UIActionManager.fadeBlink(this.img_add, true, false, BLINK);
  }

  /**
   * The old piece is removed first, or items would pile up. Code 0 or undefined leaves the place
   * empty.
   */
  update(code = 0): void {
    this.gp_empty.visible = !code;
    this.gp_baseItem.removeAll();
    if (code) this.gp_baseItem.add(BaseItemFactory.create({ type: EEntityType.EEntityTypeHeroEquip, code }));
  }
}
registerClass('ActivityProfessionSuitView_EquipItem', ActivityProfessionSuitView_EquipItem);

/** The suit that the player wants, piece by piece; a tap chooses another. */
export class SuitPreview extends skinned('SuitPreviewSkin', Component) {
  /** Of the recipes that lead to suits here. */
  showType!: HeroEquipCompoundType;
  /** The chosen recipe; 0: none. */
  #targetId = 0;

  constructor() {
    super();
    this.createParts();
    this.onTap(() => this.#choose());
  }

  get targetId(): number {
    return this.#targetId;
  }
  /**
   * The cells always follow the id. A recipe with one reward fills the first cell and empties the
   * other three; id 0 empties all four.
   */
  set targetId(id: number) {
    this.#targetId = id;
    const pieces = readTriples(Config.HeroEquipCompound()[id]?.rewards);
    for (const [index, cell] of this.#cells.entries()) cell.update(pieces[index]?.[1]);
  }

  /** Hands pieces in for the suit, which is forged before the player's eyes. False: the server refused. */
  async forge(keys: readonly string[], code: number): Promise<boolean> {
    // Stays undefined unless the request calls `beforeCB`, and thereby also tells success from
    // refusal.
    let shown: Promise<void> | undefined;
    // Copies of one stack are merged: two keys of the same uuid become one entry with `num` 2.
    await GameMVC.heroThingPy.HeroEquipCompound({
      id: this.#targetId,
      uuidInfos: countByUuid(keys).map(([equipUuid, num]) => ({ equipUuid, num })),
      type: this.showType,
      code,
      // `void` keeps the promise from the caller, so the request does not wait for the effects.
      // The reward appears only after them.
      beforeCB: showReward => void (shown = this.#celebrate().then(showReward)),
    });
    // The request may be over before the effects are, so those are awaited separately.
    await shown;
    if (shown) this.targetId = 0;
    return Boolean(shown);
  }

  async #celebrate(): Promise<void> {
    // Blocks touches until the effects are done, so that the choice cannot change meanwhile.
    const release = GameRootLayer.gameLayer.blockTouches(this);
    const play = async (effectName: string, parent: Component, more: object = {}) => {
      // Checked before each effect, as the preview may have left the stage during the one before.
      if (this.stage) await Utils.DragonBoneTools.playOnce({ effectName, parent, ...more });
    };
    await play('common_tjjt', this, { y: -40 });
    // The four cells play at once, and the slowest decides when touches come back.
    await Promise.all(this.#cells.map(cell => play('common_yingxiongfenjie', cell)));
    release();
  }

  get #cells(): ActivityProfessionSuitView_EquipItem[] {
    return [this.item_0, this.item_1, this.item_2, this.item_3];
  }

  #choose(): void {
    const { showType, targetId: selectedId } = this;
    PopUpManager.addPopUp({
      obj: new ActivityProfessionSuitSelect({ selectedId, showType }),
      // The id arrives even if nothing was changed; 0 means that the suit was unticked.
      closeCB: id => (this.targetId = id as number),
    });
  }
}
registerClass('SuitPreview', SuitPreview);
