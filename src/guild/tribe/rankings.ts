import { GameMVC } from '../../app/GameMVC.ts';
import { TribeBattleAchieveType } from '../../data/enums/guild.ts';
import { RankingType } from '../../data/enums/ranking.ts';
import { bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';
import { goalList } from '../../ui/ranks/goals.ts';

const { RankingTypeTribeBattlePlayer: PLAYERS, RankingTypeTribeBattleGuild: GUILDS } = RankingType;
const { SelfAchieve, GuildAchieve } = TribeBattleAchieveType;

const achievements = (type: TribeBattleAchieveType) =>
  goalList(
    () => GameMVC.tribeBattlePy.achievements(type),
    code => GameMVC.tribeBattlePy.GetAchieveRewards(type, code),
  );

Object.assign(RankConfig, {
  TRIBE_BATTLE_RANK: {
    configs: [
      { title: '个人排行', rankType: PLAYERS, keyWord: '积分' },
      { title: '公会排行', rankType: GUILDS, keyWord: '积分', isGuild: true },
    ],
  },
  TRIBE_BATTLE_REWARD: {
    type: TAB_VIEW.REWARD,
    configs: [
      { title: '个人奖励', ...bandList(PLAYERS) },
      { title: '公会奖励', ...bandList(GUILDS) },
    ],
  },
  TRIBE_BATTLE_ACHIEVE: {
    type: TAB_VIEW.REWARD,
    configs: [
      { title: '个人奖励', ...achievements(SelfAchieve) },
      { title: '公会奖励', ...achievements(GuildAchieve) },
    ],
  },
} satisfies typeof RankConfig);
