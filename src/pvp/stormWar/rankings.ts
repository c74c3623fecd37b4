import { GameMVC } from '../../app/GameMVC.ts';
import { Config, constant } from '../../data/Config.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList, bandRewards } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList } from '../../ui/ranks/goals.ts';

const { RankingTypeActivityStormWarPlayer: PLAYERS, RankingTypeActivityStormWarGuild: GUILDS } = RankingType;

const achievements = goalList(
  () => {
    const { score, targeted } = GameMVC.stormWarPy.selfPlayer;
    return Object.values(Config.stormWarRewards()).map(row => ({
      code: row.code,
      order: row.score,
      desc: `积分达到${row.score}`,
      progress: score,
      rewards: row.rewards,
      isReached: score >= row.score,
      isTaken: targeted.some(({ rewardId }) => rewardId === row.code),
    }));
  },
  async code => {
    const reward = await GameMVC.stormWarPy.GetRewards(code ? 1 : 2, code);
    GameMVC.backpackPy.handleClientReward(reward);
  },
);

/** The champion stands above the places. */
const playerRewards = () => [
  {
    icon: 'fbzc_icon_guanjun_png',
    rewards: constant('StormWarChampionAccountRewards') ?? [],
  },
  ...bandRewards(PLAYERS),
];

Object.assign(RankConfig, {
  STORM_WAR_RANK: {
    configs: [
      { title: '个人排行', rankType: PLAYERS, keyWord: '积分' },
      { title: '公会排行', rankType: GUILDS, keyWord: '积分', isGuild: true },
    ],
  },
  STORM_WAR_REWARD: {
    type: TAB_VIEW.REWARD,
    configs: [
      { title: '个人奖励', ...bandList(PLAYERS), getRewardList: playerRewards },
      { title: '公会奖励', ...bandList(GUILDS) },
    ],
  },
  STORM_WAR_ACHIEVE: { type: TAB_VIEW.REWARD, configs: [achievements] },
} satisfies typeof RankConfig);
