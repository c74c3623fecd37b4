import { BasePanel } from '../../app/BaseFull.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { handleQuickBattle } from '../mines/quickBattle.ts';

const ADVISER = { code: 41_050_009, model: 'hero_009_01', isStatic: true };

/** Ways to a higher level. */
export class LackExpView extends skinned('LackExpViewSkin', BasePanel) {
  protected override childrenCreated(): void {
    this.model.update(ADVISER);
    this.btn_champion.onTap(() => MainJumpConfig.jumpTo(MODULE.Champion) && this.#go());
    this.btn_explore.onTap(() => this.#explore());
    this.btn_quick.onTap(() => {
      this.#explore();
      handleQuickBattle();
    });
  }

  #explore(): void {
    MainJumpConfig.jumpTo('GUAJI');
    this.#go();
  }

  #go(): void {
    this.opperationParams = 1;
    this.hide();
  }
}
