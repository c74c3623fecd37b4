import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { guildFeature } from '../guildFeature.ts';
import { GUILD_SKILL_PACK, GuildSkillMainView } from './GuildSkillMainView.ts';

/** The server repeats its answers when something else has changed the skills. */
export const GuildSkillProcessor = pushGroup({
  'guildSkill.GetGuildSkillInfoR': ({ info }) => GameMVC.guildSkillPy.updateGuildSkillInfo(info),
  'guildSkill.LearnGuildSkillR': ({ info }) => GameMVC.guildSkillPy.updateGuildSkillInfo(info),
});

/** The guild's tech centre. */
export class GuildSkillMediator extends BaseMediator {
  static readonly N = 'GuildSkillMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: { View: GuildSkillMainView, resPack: GUILD_SKILL_PACK },
  };

  override readonly interests = {
    [CN.GUILD_SKILL_UPDATE]: () => this.updateView(GuildSkillMediator.SV.MAIN),
    [CN.LOGIN_FINAL_DONE]: () => {
      if (GameMVC.guildPy.isInGuild()) void GameMVC.guildSkillPy.GetGuildSkillInfo();
    },
  };

  constructor() {
    super(GuildSkillMediator.N);
    MainJumpConfig.register({
      [MODULE.GuildSkill]: guildFeature(() => {
        if (!GameMVC.guildSkillPy.skillInfo) void GameMVC.guildSkillPy.GetGuildSkillInfo();
        this.showSubView(GuildSkillMediator.SV.MAIN);
      }),
    });
  }
}
