import { BaseProxy } from '../app/BaseProxy.ts';
import { GameMVC } from '../app/GameMVC.ts';
import type { GuildDetailVO } from '../data/vo/guilds.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    guildPy: GuildPy;
  }
}

/** The player's guild. */
export class GuildPy extends BaseProxy {
  static readonly N = 'GuildProxy';
  guildDetail: GuildDetailVO | undefined;

  constructor() {
    super(GuildPy.N);
  }

  /** Asked for once in each login, before the features load their data. */
  async getPlayerGuildReq(): Promise<void> {}

  isInGuild(): boolean {
    return GameMVC.playerPy.playerGuildVO.guildId > 0;
  }
}
