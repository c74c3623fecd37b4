/*
 * Lets the player tick one suit among the recipes of a type. Each recipe gets a box with the
 * suit's pieces, and the ticked recipe's id is kept in `opperationParams`, from which the ticks of
 * all boxes are set. The opener receives that id when the panel closes.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { ProfessionConfig } from '../../data/display/heroes.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { HeroEquipCompoundType } from '../../data/enums/hero.ts';
import type { Triple } from '../../data/tables.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';
import { recipesOf } from './suits.ts';

/**
 * `id` is that of the recipe, not of the profession; `profession` is the key into
 * `ProfessionConfig`.
 */
interface Suit {
  id: number;
  rewards: readonly Triple[];
  profession: number;
}

class ActivityProfessionSuitSelect_SelectBox extends skinned(
  'ActivityProfessionSuitSelect_SelectBox',
  Component,
) {
  /**
   * The parts have to be created first, as the lines after that fill them.
   */
  constructor(readonly suit: Suit) {
    super();
    this.createParts();
    const { rewards, profession } = suit;
    const { icon, name } = ProfessionConfig[profession] ?? {};
    this.img_icon.source = icon;
    this.lb_title.text = `${name}套装`;
    for (const [, code] of rewards) {
      const item = BaseItemFactory.create({ type: EEntityType.EEntityTypeHeroEquip, code });
      this.gp_baseItems.add(Object.assign(item, { scaleX: 0.8, scaleY: 0.8 }));
    }
  }
}

/** Which of the suits it shall be. Ticking the chosen one again leaves none. */
export class ActivityProfessionSuitSelect extends skinned('ActivityProfessionSuitSelectSkin', BasePanel) {
  /** What the opener gets, however the panel closes. */
  declare opperationParams: number;

  constructor(private readonly params: { selectedId: number; showType: HeroEquipCompoundType }) {
    super();
    // Starting from the present choice means that closing without a tick changes nothing.
    this.opperationParams = params.selectedId;
  }

  protected override childrenCreated(): void {
    const boxes = recipesOf(this.params.showType).map(({ id, rewards }) => {
      const pieces = readTriples(rewards);
      // A recipe does not name its profession, so it is read from the first piece it yields.
      // Without such a piece it is 0.
      const profession = Config.getHeroEquipConfig()[pieces[0]?.[1] ?? 0]?.professionSuit ?? 0;
      return this.gp_box.add(
        new ActivityProfessionSuitSelect_SelectBox({ id: Number(id), rewards: pieces, profession }),
      );
    });
    // Sets every box anew, so that ticking one unticks the one before.
    const tick = () => {
      for (const { checkBox, suit } of boxes) checkBox.selected = suit.id === this.opperationParams;
    };
    for (const { checkBox, suit } of boxes)
      checkBox.on(Ev.CHANGE, () => {
        // With 5 chosen, ticking 6 gives 6, and ticking 5 again gives 0.
        this.opperationParams = this.opperationParams === suit.id ? 0 : suit.id;
        tick();
      });
    tick();
    // Nothing is left to store here, since each tick has already done so.
    this.btn_confirm.onTap(() => this.hide());
  }
}
