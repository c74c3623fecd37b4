import { GameMVC } from '../../app/GameMVC.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { TREASURE_ICON_NAME } from '../../data/display/heroes.ts';
import { TreasureJewelType } from '../../data/enums/hero.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import type { Piece } from '../piece.ts';
import { jewelPlate } from '../treasure/TreasureBox.ts';
import { attributeRows, attributeText, styled } from '../texts.ts';
import { HeroThingAttrBase } from './HeroThingAttrBase.ts';

class JewelRow extends skinned('GearJewelRowSkin', Component) {
  constructor(type: number, { jewelLevel = {}, heroUuid = '' }: Piece) {
    super();
    this.createParts();
    const [picture, name] = TREASURE_ICON_NAME[type]!;
    const level = jewelLevel[type] ?? 0;
    const wearer = GameMVC.heroPy.allHeroByUuid.get(heroUuid);
    // Without a wearer nothing can be locked.
    const unlockLevel = wearer && Config.getTreasureLockInfo(type, wearer.level);
    const attributes = readCell(Config.getTreasureJewelUpgradeConfig(type)[level]?.attr);
    this.img_plate.source = jewelPlate(type);
    this.img_icon.source = picture;
    this.lb_text.textFlow = unlockLevel
      ? [styled(`${unlockLevel}级解锁`)]
      : [
          styled(`${level}级${name}`, 'jewel'),
          styled(attributes.length ? `   ${attributes.map(attributeText).join('   ')}` : '   无', 'bonus'),
        ];
  }
}

/** The four jewels of a treasure. */
export class HeroThingBaoshi extends skinned('GearJewelsSkin', HeroThingAttrBase) {
  constructor() {
    super();
    this.createParts();
  }

  override update(vo: Piece, source: number): void {
    super.update(vo, source);
    this.lb_text.textFlow = [styled('宝石属性', 'heading')];
    this.gp_jewels.removeAll();
    for (const type of Object.values(TreasureJewelType)) this.gp_jewels.add(new JewelRow(type, vo));
  }
}

/** What all four jewels bring together. */
export class HeroThingGongMing extends skinned('GearTextSkin', HeroThingAttrBase) {
  constructor() {
    super();
    this.createParts();
  }

  override update(vo: Piece, source: number): void {
    super.update(vo, source);
    const levels = Object.values(vo.jewelLevel ?? {});
    const weakest = levels.length === 4 ? Math.min(...levels) : 0;
    const rows = Object.values(Config.getHeroTreasureConfig());
    const beyond = rows.findIndex(({ level }) => level > weakest);
    const next = rows[beyond];
    const current = beyond < 0 ? rows.at(-1) : rows[beyond - 1];
    const reached = current?.resonateLevel ? `(${current.resonateLevel}级)` : '';
    const more = next ? `(下级共鸣于全身宝石${next.level}级解锁)` : '';
    const first = rows.find(({ level }) => level)?.level;
    this.lb_text.textFlow = [
      styled(`宝石共鸣${reached}${more}`, 'heading'),
      ...(current?.level
        ? attributeRows(readCell(current.resonateAttr))
        : [styled(`\n   全身宝石等级达到${first}级可激活`, 'inactive')]),
    ];
  }
}
