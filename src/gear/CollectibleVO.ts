import { BaseVO } from '../data/vo/BaseVO.ts';
import type { gameDef } from '../gen/messages.ts';

const NOTHING = { level: 0, starLevel: 0, attr: '', pos: 0, fightCap: 0 };

/** A costume or a mount that the player owns. Of each kind there is one. */
export class CollectibleVO extends BaseVO<gameDef.Horse> {
  uuid = '';
  /** Its kind. */
  code = 0;
  level = 0;
  starLevel = 0;
  /** JSON text: values by attribute. */
  attr = '';
  /** 1: worn or ridden. */
  pos = 0;
  fightCap = 0;
  skillList: gameDef.HeroSkill[] = [];

  constructor(message?: gameDef.Horse) {
    super();
    if (message) this.update(message);
  }

  /** Each message tells everything: what it leaves out is 0. */
  override update(message: gameDef.Horse): void {
    super.update(message);
    Object.assign(this, NOTHING, message);
  }
}
