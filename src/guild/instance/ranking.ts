import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import { Config } from '../../data/Config.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandsOf } from '../../ui/ranks/bands.ts';
import { RankConfig, REWARD_VIEW, TAB_VIEW } from '../../ui/ranks/definitions.ts';

const stage = () => GameMVC.guildInstancePy.upGuildTranscriptBossInfo;
const rowOfStage = () => Config.getGuildtranscriptConfig()[stage().sectionId ?? 0];
const ownIndex = () =>
  stage().killInfo.findIndex(({ baseInfo }) => GameMVC.loginPy.isSelf(baseInfo?.playerId));

/** Damage to a stage, and what it brings. */
RankConfig.GUILD_COPY = [
  {
    type: TAB_VIEW.RANK,
    rankType: RankingType.RankingTypeGuildTranscript,
    keyWord: '伤害',
    getRankList: () =>
      stage().killInfo.map(({ baseInfo, num }, index) => ({
        rank: index + 1,
        playerBaseInfo: baseInfo!,
        key: num ?? 0,
      })),
    getRank() {
      const { killInfo } = stage();
      const index = ownIndex();
      return [{ rank: (index < 0 ? killInfo.length : index) + 1, key: killInfo[index]?.num ?? 0 }];
    },
  },
  {
    type: TAB_VIEW.REWARD,
    configs: [
      {
        type: REWARD_VIEW.RANK_REWARD,
        getTopRankInfo: () => ({
          topRank: ownIndex() + 1 || 1,
          desc: '每次挑战时，可以获得以下奖励',
          targetRewards: readTriples(rowOfStage()?.challengeRewards),
        }),
        getRewardList() {
          const row = rowOfStage();
          const bands = Object.values(Config.getGuildtranscriptRewardConfig()).filter(
            ({ sectionId }) => sectionId === stage().sectionId,
          );
          return [
            ...(row ? [{ icon: 'jjc_icon_pm_jisha_png', rewards: row.killRewards }] : []),
            ...bandsOf(bands),
          ];
        },
      },
    ],
  },
];
