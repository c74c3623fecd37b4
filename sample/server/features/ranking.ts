import { RankingType } from '../../../src/data/enums/ranking.ts';
import type { gameDef } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';

const guildNames = ['灯塔守望', '雾中行者', '金麦酒馆', '北境之狼', '星火远征'];

const guilds = guildNames.map((name, index) => ({
  rank: index + 1,
  key: 10 - index,
  guildBaseInfo: {
    id: index + 1,
    name,
    level: 10 - index,
    fightCap: Math.round(6_400_000 * 0.7 ** index),
    avatar: `_guild_m_json.gonghui_icon_qizhi0${index + 1}`,
  },
})) as unknown as gameDef.CommonRankItem[];

/** Who is strong has many points in all modes. */
const POWER_OF_A_POINT = 800;

export const ranking: Handlers<'ranking'> = {
  GetCommonRank({ rankType }, { player }) {
    if (rankType === RankingType.RankingTypeGuild) return { ranks: guilds };
    const keyOf = ({ level = 0, fightCap = 0 }: gameDef.BaseInfo) =>
      rankType === RankingType.RankingTypeLevel
        ? level
        : rankType === RankingType.RankingTypeFightCap
          ? fightCap
          : Math.round(fightCap / POWER_OF_A_POINT);
    const ranks = [...neighbours, player.card]
      .sort((a, b) => keyOf(b) - keyOf(a))
      .map((playerBaseInfo, index) => ({ rank: index + 1, key: keyOf(playerBaseInfo), playerBaseInfo }));
    return {
      ranks: ranks as gameDef.CommonRankItem[],
      selfRank: ranks.find(
        ({ playerBaseInfo }) => playerBaseInfo.playerId === player.id,
      ) as gameDef.CommonRankItem,
    };
  },
};
