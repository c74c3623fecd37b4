import { GameMVC } from '../../app/GameMVC.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList } from '../../ui/ranks/goals.ts';
import { timesRewards } from './WorldBossPy.ts';

const { RankingTypePlayerServerBossHurt: DAY, RankingTypeSinglePlayerServerBossHurt: SINGLE } = RankingType;

const challenges = goalList(
  () => {
    const { playerInfo } = GameMVC.worldBossPy;
    return timesRewards().map(({ id, rankUpper, rewards }) => ({
      code: id,
      order: rankUpper,
      desc: `挑战BOSS${rankUpper}次`,
      rewards,
      isReached: (playerInfo?.challengeTimes ?? 0) >= rankUpper,
      isTaken: Boolean(playerInfo?.hasGot(id)),
    }));
  },
  id => GameMVC.worldBossPy.GetPlayerTimesReward(id),
);

for (const [suffix, rankType] of [
  ['', DAY],
  ['_SINGLE', SINGLE],
] as const) {
  RankConfig[`WORLD_BOSS_RANK${suffix}`] = { rankType: DAY, keyWord: '伤害' };
  RankConfig[`WORLD_BOSS_REWARD${suffix}`] = {
    type: TAB_VIEW.REWARD,
    configs: [bandList(rankType, DAY)],
  };
  RankConfig[`WORLD_BOSS_ACHIEVE${suffix}`] = { type: TAB_VIEW.REWARD, configs: [challenges] };
}
