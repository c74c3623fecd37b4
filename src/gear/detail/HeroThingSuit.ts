import { GameMVC } from '../../app/GameMVC.ts';
import { readCell } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { ProfessionConfig } from '../../data/display/heroes.ts';
import { HeroEquipMasterType } from '../../data/enums/hero.ts';
import type { HeroVO } from '../../data/vo/gear.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { TextRun } from '../../engine/text/Label.ts';
import { equipRow, type Piece } from '../piece.ts';
import { attributeText, styled } from '../texts.ts';
import { HeroThingAttrBase } from './HeroThingAttrBase.ts';

const OF_PROFESSION = 2;

/** What several pieces of one suit bring together. */
export class HeroThingSuit extends skinned('GearSuitSkin', HeroThingAttrBase) {
  constructor(private readonly wearer: { hero: HeroVO | undefined }) {
    super();
    this.createParts();
  }

  override update(vo: Piece, source: number): void {
    super.update(vo, source);
    const { suitType = 0, professionSuit = 0 } = equipRow(vo) ?? {};
    const rows = Config.getHeroEquipSuitConfig(suitType);
    this.isPresent = rows.length > 0;
    if (!rows.length) return;
    const { hero } = this.wearer;
    const count = hero ? GameMVC.heroThingPy.getHeroSuitCount(hero.uuid, suitType) : 0;
    const isOfProfession = rows[0]!.professionType === OF_PROFESSION;
    const applies = !isOfProfession || hero?.config?.profession === professionSuit;
    const text = [
      styled(
        isOfProfession ? `职业套装属性（${ProfessionConfig[professionSuit]?.name ?? ''}）` : '套装属性',
        'heading',
      ),
    ];
    this.skill.isPresent = false;
    for (const { num, talent, attrAdd } of rows) {
      const isActive = applies && count >= num;
      const condition = `（穿戴${num}件激活）`;
      const skill = this.#skillOf(vo, readCell(talent));
      if (skill) this.skill.show(skill, { isActive, condition });
      else text.push(...this.#attributes(readCell(attrAdd), isActive, condition));
    }
    this.lb_text.textFlow = text;
  }

  #attributes(
    attrAdd: Parameters<typeof attributeText>[0][],
    isActive: boolean,
    condition: string,
  ): TextRun[] {
    const text = `\n   ${attrAdd.map(attributeText).join('   ')}`;
    return [isActive ? styled(text) : styled(text + condition, 'inactive')];
  }

  /** The better the suit is quenched, the better its skill. */
  #skillOf({ heroUuid = '', originalUuid }: Piece, talent: readonly [number, number][]): number | undefined {
    if (!talent.length) return undefined;
    const { Quenchce } = HeroEquipMasterType;
    const master = GameMVC.heroThingPy.getMasterLevel(heroUuid, Quenchce, true, originalUuid);
    const skill = talent.find(([, level]) => level === master)?.[0];
    return Config.skillBaseConfig()[skill ?? 0] && skill;
  }
}
