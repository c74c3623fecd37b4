import { GameMVC } from '../../app/GameMVC.ts';
import { Config } from '../../data/Config.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList, type Goal } from '../../ui/ranks/goals.ts';

function goals(): Goal[] {
  const { sectionId = 0, targeted = [] } = GameMVC.teamExpePy.info ?? {};
  return Object.values(Config.teamRewardConfig()).map(({ id, rewards }) => {
    const { chapterId = 0, name = '' } = Config.teamExpedition()[id] ?? {};
    const desc = `通关第${chapterId}章${name}`;
    return { code: id, order: id, desc, rewards, isReached: id <= sectionId, isTaken: targeted.includes(id) };
  });
}

Object.assign(RankConfig, {
  TEAM_COPY: { rankType: RankingType.RankingTypeTeamExpedition, keyWord: '关卡数' },
  TEAMCOPY: {
    type: TAB_VIEW.REWARD,
    configs: [goalList(goals, sectionId => GameMVC.teamExpePy.GetTeamExpeditionRewards(sectionId))],
  },
} satisfies typeof RankConfig);
