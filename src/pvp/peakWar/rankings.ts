import { GameMVC } from '../../app/GameMVC.ts';
import { NT } from '../../app/NT.ts';
import { Config } from '../../data/Config.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList, besideBest } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList } from '../../ui/ranks/goals.ts';

const { RankingTypePeakWarFreedom: free, RankingTypePeakWarHighLadder: high } = RankingType;

Object.assign(RankConfig, {
  PEAK_WAR_RANK_FREE: { rankType: free, keyWord: '积分' },
  PEAK_WAR_RANK_HIGH: { rankType: high },
  PEAK_WAR_REWARD_FREE: {
    type: TAB_VIEW.REWARD,
    configs: [
      { title: '排名奖励', ...bandList(free, () => GameMVC.peakWarPy.freeInfo.rank) },
      {
        title: '挑战奖励',
        notice: NT.PEAK_WAR_REWARD_FREE_TAB,
        ...goalList(
          () => {
            const { winCount, dailyTargeted } = GameMVC.peakWarPy.freeInfo;
            return Object.values(Config.peakWarFreeReward()).map(({ code, target, rewards }) => ({
              code,
              order: target,
              desc: `获胜${target}次`,
              rewards,
              isReached: winCount >= target,
              isTaken: dailyTargeted.includes(code),
            }));
          },
          code => GameMVC.peakWarPy.FreedomGetDailyReward(code),
        ),
      },
    ],
  },
  PEAK_WAR_REWARD_HIGH: {
    type: TAB_VIEW.REWARD,
    configs: [
      besideBest(
        bandList(high, () => GameMVC.peakWarPy.highInfo.rank),
        () => GameMVC.peakWarPy.highInfo.hRank,
      ),
    ],
  },
} satisfies typeof RankConfig);
