import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { REWARD_STATUS } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import type { RewardRow } from '../../ui/ranks/definitions.ts';
import { CommonRewardPanel_RewardItem2 } from '../../ui/ranks/panels.ts';

/** Rewards for certain floors. */
export class ChampionAchievement extends skinned('ChampionAchievementSkin', BasePanel) {
  override updateView(): void {
    super.updateView();
    const { championPy } = GameMVC;
    const { passed } = championPy.championInfo;
    this.list_rewards.show(
      CommonRewardPanel_RewardItem2,
      Object.values(Config.championAchievement())
        .map(({ id, reachReward }) => ({
          id,
          isClaimed: championPy.isClaimed(id),
          rewards: reachReward,
        }))
        .sort((a, b) => Number(a.isClaimed) - Number(b.isClaimed) || a.id - b.id)
        .map(({ id, isClaimed, rewards }): RewardRow => ({
          desc: `通关第${id}关，可领取`,
          pbMax: id,
          pbValue: Math.min(passed, id),
          rewards,
          status: isClaimed
            ? REWARD_STATUS.RECEIVED
            : passed >= id
              ? REWARD_STATUS.AVAILABLE
              : REWARD_STATUS.UNAVAILABLE,
          btnFunc: () => void championPy.ChampionAchievement(id).then(() => this.stage && this.updateView()),
        })),
    );
  }
}
