import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { TREASURE_ICON_NAME } from '../../data/display/heroes.ts';
import { COLOR_2_FRAME } from '../../data/display/qualities.ts';
import { EColorType } from '../../data/enums/economy.ts';
import { TreasureJewelType } from '../../data/enums/hero.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';

const { Atk, Life, Crit, Parry } = TreasureJewelType;
const {
  EColorTypeRed: Red,
  EColorTypeGreen: Green,
  EColorTypePurple: Purple,
  EColorTypeBlue: Blue,
} = EColorType;

/** Each kind of jewel has its colour, whatever its level. */
export const jewelPlate = (type: number): string =>
  COLOR_2_FRAME[{ [Atk]: Red, [Life]: Green, [Crit]: Purple, [Parry]: Blue }[type]!]!;

export interface Socket {
  /** Of its jewel; absent without one. */
  level: number | undefined;
  /** Level of the wearer. */
  heroLevel: number;
  chosen: boolean;
}

/** One of the four places for jewels. */
export class TreasureBox extends skinned('TreasureBoxSkin', Component) {
  constructor(
    readonly type: number,
    tap: (type: number) => unknown,
  ) {
    super();
    this.createParts();
    this.img_plate.source = jewelPlate(type);
    this.img_jewel.source = TREASURE_ICON_NAME[type]![0];
    this.onTap(() => tap(type));
  }

  update({ level, heroLevel, chosen }: Socket): void {
    const unlockLevel = Config.getTreasureLockInfo(this.type, heroLevel);
    this.gp_jewel.visible = !unlockLevel;
    // A place without a jewel shows what it is for.
    this.gp_jewel.alpha = level === undefined ? 0.35 : 1;
    this.img_lock.visible = Boolean(unlockLevel);
    this.lb_lock.text = unlockLevel ? `LV ${unlockLevel}` : '';
    this.lb_level.text = level === undefined ? '' : `+${level}`;
    const rows = Config.getTreasureJewelUpgradeConfig(this.type);
    const next = level === undefined || unlockLevel ? undefined : rows[level + 1];
    this.img_notice.visible = Boolean(next && GameMVC.backpackPy.checkEnough(readTriples(next.costs)));
    this.img_chosen.visible = chosen;
  }
}
