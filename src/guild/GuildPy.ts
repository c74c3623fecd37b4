import { BaseProxy } from '../app/BaseProxy.ts';
import { GameMVC } from '../app/GameMVC.ts';

interface GuildDetail {
  guildId: number;
  name: string;
  level: number;
}

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    guildPy: GuildPy;
  }
}

/** The player's guild. */
export class GuildPy extends BaseProxy {
  static readonly N = 'GuildProxy';
  guildDetail: GuildDetail | undefined;

  constructor() {
    super(GuildPy.N);
  }

  /** Asked for once in each login, before the features load their data. */
  async getPlayerGuildReq(): Promise<void> {}

  isInGuild(): boolean {
    return GameMVC.playerPy.playerGuildVO.guildId > 0;
  }
}
