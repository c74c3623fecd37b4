import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { ask } from '../../app/messages.ts';
import { tell } from '../../app/tell.ts';
import { Config } from '../../data/Config.ts';
import { readRecord } from '../../engine/json.ts';
import type { gameDef } from '../../gen/messages.ts';

/** What the player has learned in the guild's tech centre. */
export class GuildSkillPy extends BaseProxy {
  static readonly N = 'GuildSkillPy';

  /** Levels by profession; nothing before the server has told them. */
  skillInfo: readonly gameDef.GuildSkillCoreInfo[] | undefined;
  /** Resets so far. */
  restNum = 1;
  readonly #maxLevels = new Map<number, number>();

  constructor() {
    super(GuildSkillPy.N);
  }

  updateGuildSkillInfo(info: gameDef.GuildSkill | undefined): void {
    if (!info) return;
    this.skillInfo = info.skillList;
    this.restNum = info.resetNum ?? 0;
    notify(CN.GUILD_SKILL_UPDATE);
  }

  async GetGuildSkillInfo(): Promise<void> {
    const reply = await ask('guildSkill', 'GetGuildSkillInfo');
    this.updateGuildSkillInfo(reply?.info);
  }

  /** The learned level of a skill, 0 if none. */
  GetProSkillInfo(professionType: number, type: number): number {
    const learned = this.skillInfo?.find(info => info.professionType === professionType);
    return readRecord<number>(learned?.skill)[type] ?? 0;
  }

  /** One level more; false if not. */
  async LearnGuildSkill(professionType: number, type: number): Promise<boolean> {
    const reply = await ask('guildSkill', 'LearnGuildSkill', { professionType, type });
    this.updateGuildSkillInfo(reply?.info);
    return Boolean(reply);
  }

  /** Forgets all skills of a profession for what they have cost. */
  async ResetGuildSkill(professionType: number): Promise<void> {
    const reply = await ask('guildSkill', 'ResetGuildSkill', { professionType });
    if (!reply) return;
    tell('重置成功');
    this.updateGuildSkillInfo(reply.info);
  }

  getMaxLevelOfType(type: number): number {
    let most = this.#maxLevels.get(type);
    if (most === undefined) {
      const levels = Object.values(Config.guildSkillConfig()).filter(row => row.type === type);
      this.#maxLevels.set(type, (most = Math.max(0, ...levels.map(({ level }) => level))));
    }
    return most;
  }
}
