import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { GuildWarStatus } from '../../data/enums/guild.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { guildFeature } from '../guildFeature.ts';
import { GuildWarBattleRecordPanel } from './GuildWarBattleRecordPanel.ts';
import { GuildWarEnrollPanel } from './GuildWarEnrollPanel.ts';
import { GuildWarFormationPanel } from './GuildWarFormationPanel.ts';
import { GuildWarMainView } from './GuildWarMainView.ts';
import type { NewBattle } from './GuildWarPy.ts';
import { GuildWarSelectSeqPanel } from './GuildWarSelectSeqPanel.ts';
import './rankings.ts';

export const GuildWarProcessor = pushGroup({
  'guildWar.WarGuildInfoP': message => GameMVC.guildWarPy.onWarGuildInfo(message),
  'guildWar.BattleRecordP': ({ records }) => GameMVC.guildWarPy.updateBattleRecord(records),
});

function isOpen(): boolean {
  const status = GameMVC.guildWarPy.getGuildWarStatus();
  if (status === GuildWarStatus.UnEnroll) tell('当前阶段不可报名');
  else if (status !== GuildWarStatus.Close) return true;
  // A locked module says itself what it takes.
  else if (Utils.UnlockMgr.checkPass(MODULE.GuildWar).allow) tell('当前阶段不可进入');
  return false;
}

/** The war of the guilds. */
export class GuildWarMediator extends BaseMediator {
  static readonly N = 'GuildWarMediator';
  static readonly SV = { MAIN: 1, FORMATION: 2, SEQ: 3, RECORD: 4, ENROLL: 5 } as const;
  static readonly VIEWS = {
    MAIN: GuildWarMainView,
    FORMATION: GuildWarFormationPanel,
    SEQ: GuildWarSelectSeqPanel,
    RECORD: GuildWarBattleRecordPanel,
    ENROLL: GuildWarEnrollPanel,
  };

  override readonly interests = {
    [CN.GUILD_WAR_UPDATE]: (battle?: NewBattle) => {
      this.updateView(GuildWarMediator.SV.MAIN, battle);
      if (!battle) this.updateView(GuildWarMediator.SV.FORMATION);
    },
    [CN.GUILD_INFO_UPDATE]: () => {
      const { guildWarPy, guildPy } = GameMVC;
      guildWarPy.initSchedule();
      if (!guildPy.isInGuild()) guildWarPy.forget();
      else if (guildWarPy.getGuildWarStatus() !== GuildWarStatus.Close) void guildWarPy.GetGuildWarInfo();
    },
    [CN.GAME_HEARTBEAT]: () => GameMVC.guildPy.isInGuild() && GameMVC.guildWarPy.followClock(),
  };

  constructor() {
    super(GuildWarMediator.N);
    const { clickFunc } = guildFeature(() => this.showSubView(GuildWarMediator.SV.MAIN));
    MainJumpConfig.register({
      [MODULE.GuildWar]: {
        noCheck: true,
        isOpen,
        clickFunc: () => {
          clickFunc();
          if (!GameMVC.guildPy.isInGuild()) tell('还没加入公会');
        },
      },
    });
  }

  /** Whoever looks at the war already needs no reminder. */
  remindToEnroll(): void {
    const { MAIN, ENROLL } = GuildWarMediator.SV;
    if (!this.getSubView(MAIN)) this.showSubView(ENROLL);
  }
}
