import { GameMVC } from '../../app/GameMVC.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW, type TabDefinition } from '../../ui/ranks/definitions.ts';

const { RankingTypeGuildWarScore: ALL, RankingTypeSingleGuildWarScore: SINGLE } = RankingType;

/** The guilds' scores, and what their places bring; above these, what each victory brings. */
const definition = (rewardType: number): TabDefinition[] => [
  { type: TAB_VIEW.RANK, rankType: ALL, keyWord: '积分', isGuild: true },
  {
    type: TAB_VIEW.REWARD,
    configs: [
      {
        ...bandList(rewardType),
        getTopRankInfo: () => ({
          desc: '每次公会战胜利，可获得以下奖励：',
          targetRewards: GameMVC.guildWarPy.constValue.GuildWarDailyRewards?.[0] ?? [],
        }),
      },
    ],
  },
];

Object.assign(RankConfig, { GUILD_WAR: definition(ALL), GUILD_WAR_SINGLE: definition(SINGLE) });
