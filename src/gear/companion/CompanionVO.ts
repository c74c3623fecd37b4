import { BaseVO } from '../../data/vo/BaseVO.ts';
import type { gameDef } from '../../gen/messages.ts';

const NOTHING = {
  originalUuid: undefined,
  level: 0,
  sectionLevel: 0,
  attr: undefined,
  pos: 0,
  fightCap: 0,
  skillList: [],
};

/** A pet or a magical weapon of the player; there is one of each kind. */
export abstract class CompanionVO<Message extends gameDef.Pet | gameDef.Magical> extends BaseVO<Message> {
  uuid = '';
  /** Of a copy in a saved team: what it stands for. */
  originalUuid: string | undefined;
  /** Its kind. */
  code = 0;
  level = 0;
  sectionLevel = 0;
  /** JSON text. */
  attr: string | undefined;
  /** 1: it goes into battle with the main team. */
  pos = 0;
  fightCap = 0;
  skillList: readonly gameDef.HeroSkill[] = [];

  /** Each message tells everything: what it leaves out is nothing. */
  override update(message: Message): void {
    super.update(message);
    Object.assign(this, NOTHING, message);
  }
}

/** The one of a kind, if the player has it. */
export const ofKind = <VO extends { code: number }>(
  owned: ReadonlyMap<string, VO>,
  code: number,
): VO | undefined => [...owned.values()].find(one => one.code === code);
