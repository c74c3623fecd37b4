import { facade } from '../../app/AppFacade.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NT } from '../../app/NT.ts';
import { Config } from '../../data/Config.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList } from '../../ui/ranks/goals.ts';

const { RankingTypePeakWarFreedom: free, RankingTypePeakWarHighLadder: high } = RankingType;

async function claim(code: number): Promise<void> {
  if (await GameMVC.peakWarPy.FreedomGetDailyReward(code))
    facade().updateView('RankMediator', 'COMMON_REWARD');
}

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
        ...goalList(() => {
          const { winCount, dailyTargeted } = GameMVC.peakWarPy.freeInfo;
          return Object.values(Config.peakWarFreeReward()).map(({ code, target, rewards }) => ({
            code,
            order: target,
            desc: `获胜${target}次`,
            rewards,
            isReached: winCount >= target,
            isTaken: dailyTargeted.includes(code),
          }));
        }, claim),
      },
    ],
  },
  PEAK_WAR_REWARD_HIGH: {
    type: TAB_VIEW.REWARD,
    configs: [bandList(high, () => GameMVC.peakWarPy.highInfo.hRank)],
  },
} satisfies typeof RankConfig);
