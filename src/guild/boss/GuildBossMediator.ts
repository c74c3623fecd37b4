import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { afterFight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { RankConfig } from '../../ui/ranks/definitions.ts';
import { GuildBossMainView } from './GuildBossMainView.ts';

RankConfig.GUILD_BOSS = { rankType: RankingType.RankingTypeGuildBoss, keyWord: '伤害' };

export const GuildBossProcessor = pushGroup({
  'guildBoss.PushBossInfoP': ({ bossInfo }) => {
    GameMVC.guildBossPy.updateBoss(bossInfo);
    GameMVC.guildBossPy.refresh();
  },
  // Whoever fights the boss just now sees its state afterwards.
  'guildBoss.PushFinishBattleInfoP': ({ bossInfo }) => {
    const { guildBossPy } = GameMVC;
    guildBossPy.updateBoss(bossInfo);
    afterFight('GUILD_BOSS', () => guildBossPy.refresh());
  },
  'guildBoss.PushPlayerBossInfoP': ({ playerBossInfo }) => {
    GameMVC.guildBossPy.updatePlayer(playerBossInfo);
    GameMVC.guildBossPy.refresh();
  },
});

/** The guild's boss of the day. */
export class GuildBossMediator extends BaseMediator {
  static readonly N = 'GuildBossMediator';
  static readonly SV = { MAIN: 1 } as const;
  static readonly VIEWS = {
    MAIN: GuildBossMainView,
  };

  protected override readonly canAsk = () =>
    GameMVC.guildPy.isInGuild() && GameMVC.guildBossPy.getOpenInfo().isOpen;
  protected override readonly askOnce = () => void GameMVC.guildBossPy.GetBossInfo();
  override readonly interests = {
    [CN.GUILD_BOSS_UPDATE_MAP]: () => this.updateView(GuildBossMediator.SV.MAIN),
    [CN.MAIN_COORDINATEINFO_UPDATE]: ({ type }: { type: number }) => {
      if (type === MODULE.GuildBoss)
        this.getSubView<GuildBossMainView>(GuildBossMediator.SV.MAIN)?.updateCoordInfo();
    },
    [CN.GUILD_INFO_UPDATE]: () => this.canAsk() && this.askOnce(),
  };

  constructor() {
    super(GuildBossMediator.N);
    MainJumpConfig.register({
      [MODULE.GuildBoss]: {
        isOpen() {
          const { isOpen } = GameMVC.guildBossPy.getOpenInfo();
          if (!isOpen) tell('暂未开启');
          return isOpen;
        },
        clickFunc: () => this.showSubView(GuildBossMediator.SV.MAIN),
      },
    });
  }

  protected override onViewCreate(): void {
    notify(CN.CITY_SWITCH_DBCLOCKPAUSE, true);
    notify(CN.GUAJI_HIDE_ALL_SUBVIEW);
  }
}
