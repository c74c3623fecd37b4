import { RankingType } from '../../data/enums/ranking.ts';
import { bandList } from '../../ui/ranks/bands.ts';
import { RankConfig, TAB_VIEW } from '../../ui/ranks/definitions.ts';

const { RankingTypeManorPlayer: PLAYERS, RankingTypeManorGuild: GUILDS } = RankingType;

Object.assign(RankConfig, {
  MANOR_RANK: {
    configs: [
      { title: '个人排行', rankType: PLAYERS, keyWord: '积分' },
      { title: '公会排行', rankType: GUILDS, keyWord: '积分', isGuild: true },
    ],
  },
  MANOR_REWARD: {
    type: TAB_VIEW.REWARD,
    configs: [
      { title: '个人奖励', ...bandList(PLAYERS) },
      { title: '公会奖励', ...bandList(GUILDS) },
    ],
  },
} satisfies typeof RankConfig);
