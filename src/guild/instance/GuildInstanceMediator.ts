import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { guildFeature } from '../guildFeature.ts';
import { GuildInstanceChapterView } from './GuildInstanceChapterView.ts';
import { GUILD_INSTANCE_PACK, GuildInstanceView } from './GuildInstanceView.ts';
import './ranking.ts';

export const GuildInstanceProcessor = pushGroup({
  'guildTranscript.GuildTranscriptInfoP': ({ info, bossInfo }) =>
    GameMVC.guildInstancePy.update(info, bossInfo),
});

/** The stages that a guild clears together. */
export class GuildInstanceMediator extends BaseMediator {
  static readonly N = 'GuildInstanceMediator';
  static readonly SV = { MAIN: 1, CHAPTERVIEW: 2 } as const;
  static readonly VIEWS = {
    MAIN: { View: GuildInstanceView, resPack: GUILD_INSTANCE_PACK },
    CHAPTERVIEW: GuildInstanceChapterView,
  };

  override readonly interests = {
    [CN.GUILD_INFO_UPDATE]: () => {
      if (GameMVC.guildPy.isInGuild()) void GameMVC.guildInstancePy.GetGuildFortressInfo();
    },
    [CN.GUILD_INSTANCE_UPDATE]: () => this.updateView(GuildInstanceMediator.SV.MAIN),
  };

  constructor() {
    super(GuildInstanceMediator.N);
    MainJumpConfig.register({
      [MODULE.GuildTranscript]: guildFeature(() => {
        void GameMVC.guildInstancePy.GetGuildFortressInfo();
        this.showSubView(GuildInstanceMediator.SV.MAIN);
      }),
    });
  }
}
