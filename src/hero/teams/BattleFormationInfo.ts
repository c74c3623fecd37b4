import { BaseVO } from '../../data/vo/BaseVO.ts';
import { HeroArtifactVO, HeroEquipVO, HeroVO } from '../../data/vo/gear.ts';
import type { battleFormation, gameDef } from '../../gen/messages.ts';

/** A saved team: copies of heroes, of what they wear and of who goes with them. */
export class BattleFormationInfo extends BaseVO<battleFormation.BattleFormationInfo> {
  heroList: HeroVO[] = [];
  heroEquipList: HeroEquipVO[] = [];
  heroArtifactList: HeroArtifactVO[] = [];
  /** Magical weapons that single heroes carry. */
  magicalList: readonly gameDef.Magical[] = [];
  pet: Partial<gameDef.Pet> = {};
  /** The weapon of the whole team. */
  magical: Partial<gameDef.Magical> = {};
  teamId = 0;
  fightCap = 0;
  teamName = '';

  constructor(message: battleFormation.BattleFormationInfo) {
    super();
    this.update(message);
  }

  override update(message: battleFormation.BattleFormationInfo): void {
    super.update(message);
    this.heroList = message.heroList.map(hero => new HeroVO(hero));
    this.heroEquipList = message.heroEquipList.map(equip => new HeroEquipVO(equip));
    this.heroArtifactList = message.heroArtifactList.map(artifact => new HeroArtifactVO(artifact));
    this.magicalList = message.magicalList;
    this.pet = message.pet ?? this.pet;
    this.magical = message.magical ?? this.magical;
    this.teamId = message.teamId || this.teamId;
    this.fightCap = message.fightCap || this.fightCap;
    this.teamName = message.teamName || this.teamName;
  }
}
