import { Config } from '../../data/Config.ts';
import { EEntityType } from '../../data/enums/economy.ts';
import type { gameDef } from '../../gen/messages.ts';
import { CompanionVO } from '../companion/CompanionVO.ts';

export class MagicalVO extends CompanionVO<gameDef.Magical> {
  readonly entityType = EEntityType.EEntityTypeMagical;
  /** Who wears it; empty: nobody. */
  heroUuid = '';

  constructor(message?: gameDef.Magical) {
    super();
    if (message) this.update(message);
  }

  get config() {
    return Config.allMagicalConfig()[this.code];
  }

  override update(message: gameDef.Magical): void {
    super.update(message);
    this.heroUuid = message.heroUuid ?? '';
  }
}
