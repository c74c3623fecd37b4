import { GameRootLayer } from '../../app/GameRootLayer.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import type { Triple } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { Group } from '../../engine/display/Group.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label } from '../../engine/text/Label.ts';
import { Tween } from '../../engine/tween.ts';
import { Component } from '../../engine/ui/Component.ts';
import { colors } from '../../data/display/colors.ts';
import { BaseItemFactory } from '../../ui/items/BaseItem.ts';

const SLOTS = 8;
const SLOT_ANGLE = 360 / SLOTS;
const LAPS = 5;
const SPIN = 5000;
const CELL = 76;
/** Of the slots' middles, from the axis. */
const RADIUS = 166;

const MARK = { size: 20, bold: true, textColor: colors.amberLight, stroke: 3, strokeColor: colors.ink950 };

const [IDLE, SPINNING] = ['common_zhuanpandeng_1', 'common_zhuanpandeng_2'];

/** Counter-clockwise from the pointer, which stands above. */
const angleOf = (slot: number): number => (slot + 0.5) * SLOT_ANGLE;

export interface Prize {
  reward: Triple | undefined;
  isTaken?: boolean;
  /** It says so, in a frame of light. */
  isRare?: boolean;
  /** Instead of the reward's own picture, and of telling more about it. */
  picture?: string;
  tap?: () => void;
}

/** Eight prizes under a pointer. What is won is known before it turns. */
export class PrizeWheel extends skinned('PrizeWheelSkin', Component) {
  readonly #slots: Group[] = [];
  #isTurning = false;

  constructor() {
    super();
    this.createParts();
    for (let slot = 0; slot < SLOTS; slot++) {
      const angle = (angleOf(slot) * Math.PI) / 180;
      const middle = this.gp_roll.width / 2;
      const cell = this.gp_roll.add(new Group());
      Object.assign(cell, { width: CELL, height: CELL, anchorX: CELL / 2, anchorY: CELL / 2 });
      Object.assign(cell, { x: middle - RADIUS * Math.sin(angle), y: middle - RADIUS * Math.cos(angle) });
      this.#slots.push(cell);
    }
    this.#shine(IDLE);
  }

  get isTurning(): boolean {
    return this.#isTurning;
  }

  show(prizes: readonly Prize[]): void {
    for (const [slot, cell] of this.#slots.entries()) {
      const { reward, isTaken = false, isRare = false, picture, tap } = prizes[slot] ?? {};
      cell.removeAll();
      if (!reward) continue;
      const item = cell.add(BaseItemFactory.create({ reward }));
      item.scaleX = item.scaleY = CELL / 100;
      if (picture) item.img_icon.source = picture;
      if (tap) item.addTapEvent(() => (tap(), true));
      UIActionManager.setGrey(cell, isTaken);
      if (!isRare || isTaken) continue;
      UIActionManager.addEffect(cell, 'common_fangkuang', { scaleX: 0.8, scaleY: 0.8 });
      const mark = cell.add(new Label());
      Object.assign(mark, { ...MARK, text: '稀有', horizontalCenter: 0, top: -8 });
    }
  }

  /** Some full turns, and on to the prize. */
  async rotateToIndex(slot: number): Promise<void> {
    if (this.#isTurning) return;
    this.#shine(SPINNING);
    await this.rotateToAngle(angleOf(slot) + 360 * LAPS);
    this.#shine(IDLE);
  }

  /** Resolves when it stands still, or is taken away; at once if the player has left before. */
  async rotateToAngle(rotation: number, ms = SPIN): Promise<void> {
    if (!this.stage) return;
    const release = GameRootLayer.gameLayer.blockTouches(this);
    this.#isTurning = true;
    this.gp_roll.rotation %= 360;
    await new Promise<void>(resolve => {
      this.once(Ev.REMOVED, resolve);
      Tween.get(this.gp_roll, { onChange: () => this.#keepUpright() })
        .to({ rotation }, ms, 'cubicOut')
        .call(resolve);
    });
    this.#isTurning = false;
    release();
  }

  #keepUpright(): void {
    for (const cell of this.#slots) cell.rotation = -this.gp_roll.rotation;
  }

  #shine(name: string): void {
    UIActionManager.removeEffect(this.gp_effect);
    UIActionManager.addEffect(this.gp_effect, name);
  }
}
registerClass('PrizeWheel', PrizeWheel);
