import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import { readRecord } from '../../engine/json.ts';
import type { gameDef } from '../../gen/messages.ts';
import { CompanionVO } from '../companion/CompanionVO.ts';

export class PetVO extends CompanionVO<gameDef.Pet> {
  readonly entityType = EEntityType.EEntityTypePet;
  /** JSON text: what its skills add. */
  skillAttr: string | undefined;
  /** Levels by skill; a skill that is not there has level 1. */
  skillDetailList: Record<number, number> = {};

  constructor(message?: gameDef.Pet) {
    super();
    if (message) this.update(message);
  }

  get config() {
    return Config.allPetConfig()[this.code];
  }

  override update(message: gameDef.Pet): void {
    super.update(message);
    this.skillAttr = message.skillAttr;
    this.skillDetailList = readRecord(message.skillDetailList);
  }
}
