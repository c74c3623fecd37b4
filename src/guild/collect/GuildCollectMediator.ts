import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { afterFight } from '../../app/fight.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { guildFeature } from '../guildFeature.ts';
import { GuildCollectRewardPanel } from './GuildCollectRewardPanel.ts';
import { GuildCollectView } from './GuildCollectView.ts';

export const GuildCollectProcessor = pushGroup({
  'guildCollect.GuildCollectInfoP': ({ info }) => info && GameMVC.guildCollectPy.collectInfoVO.update(info),
});

const load = () => void GameMVC.guildCollectPy.GetGuildCollectInfo();

/** The guild's collect centre. */
export class GuildCollectMediator extends BaseMediator {
  static readonly N = 'GuildCollectMediator';
  static readonly SV = { MAIN: 1, REWARD: 2 } as const;
  static readonly VIEWS = {
    MAIN: GuildCollectView,
    REWARD: GuildCollectRewardPanel,
  };

  override readonly interests = {
    [CN.GUILD_INFO_UPDATE]: load,
    [CN.GUILD_FIRST_INFO_UPDATE]: load,
    [CN.GUILD_COLLECT_INFO_UPDATE]: () => {
      const { MAIN, REWARD } = GuildCollectMediator.SV;
      this.updateView(MAIN);
      // Rewards that the server has kept are shown, but not during a battle.
      if (GameMVC.guildCollectPy.collectInfoVO.rewardList.length)
        afterFight('guildCollect', () => this.showSubView(REWARD));
    },
  };

  constructor() {
    super(GuildCollectMediator.N);
    MainJumpConfig.register({
      [MODULE.GuildCollect]: guildFeature(() => this.showSubView(GuildCollectMediator.SV.MAIN)),
    });
  }
}
