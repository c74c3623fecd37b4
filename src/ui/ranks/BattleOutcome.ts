import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

/** A small sign: won or lost. */
export class BattleOutcome extends skinned('BattleOutcomeSkin', Component) {
  constructor() {
    super();
    this.createParts();
  }

  set isWon(isWon: boolean) {
    this.state = isWon ? 'won' : 'lost';
  }
}
registerClass('BattleOutcome', BattleOutcome);
