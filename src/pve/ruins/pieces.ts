/*
 * Builds what stands on the dice board: the player's figure, which remembers its cell, and the
 * pieces for events. A piece is fixed by its kind and boss code at construction, so the view
 * replaces it when either changes. Bosses pass a tap to the view's callback, chests open a
 * preview, and other kinds take no tap here.
 */
import { readCell, readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { ROLE_ACTION_NAME, ROLE_STYLE } from '../../data/display/animations.ts';
import { ChallengeEventType as T } from '../../data/enums/pve.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';
import { RoleDynamicModel } from '../../ui/models/RoleDynamicModel.ts';

/** These show what they hold. */
const chests: readonly number[] = [T.Box, T.Box2, T.Ending];

/** The player on the board. */
export class Me extends RoleDynamicModel {
  /** Cell on which the figure stands. */
  mapCode = 0;

  constructor() {
    super({ reqStyle: ROLE_STYLE.Fashion });
  }

  set isWalking(isWalking: boolean) {
    this.curModelAct = isWalking ? ROLE_ACTION_NAME.PB : ROLE_ACTION_NAME.DJ;
  }
}

/** What waits on a cell. */
export class EventObject extends skinned('HeroChallengeMainView_MapObject_EventObject', Component) {
  constructor(
    readonly kind: number,
    readonly bossCode: number | undefined,
    onBoss: () => void,
  ) {
    super();
    this.createParts();
    // Its foot stands in the middle of the cell.
    Object.assign(this, { anchorX: 70, anchorY: 132 });
    // The first row of this kind supplies picture and contents. There may be none, since eventAt
    // falls back to the event's code as the kind; hence the optional reads below.
    const row = Object.values(Config.getHeroChallengeEvent()).find(({ type }) => type === kind);
    const isBoss = kind === T.AttackBoss;
    this.model.visible = isBoss;
    this.img_event.visible = !isBoss;
    this.img_start.visible = kind === T.Ending;
    this.img_event.source = row?.img && `${row.img}_png`;
    if (isBoss) {
      // The first creep in the boss's creep1 cell stands for the whole group.
      const [creep = 0] = readCell(Config.getHeroChallengeBoss()[bossCode ?? 0]?.creep1);
      this.model.update({ code: Config.creepConfig(creep)?.code, isStatic: true });
      this.onTap(onBoss);
    } else if (chests.includes(kind)) {
      this.onTap(() => previewRewards(readTriples(row?.contents)));
    }
  }
}
