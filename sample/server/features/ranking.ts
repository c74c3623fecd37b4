import { RankingType } from '../../../src/data/enums/ranking.ts';
import type { gameDef } from '../../../src/gen/messages.ts';
import type { Handlers } from '../handlers.ts';
import { neighbours } from '../neighbours.ts';
import { ladderOf } from './arena.ts';
import { guildRanks } from './guild.ts';
import { guildBossOf } from './guildBoss.ts';
import { worldBoss } from './serverBoss.ts';
import { teamRanks } from './teamArena.ts';

/** Who is strong has many points in all modes. */
const POWER_OF_A_POINT = 800;

export const ranking: Handlers<'ranking'> = {
  GetTeamCommonRank: (_body, { player }) => teamRanks(player),
  GetCommonRank({ rankType }, { player, world }) {
    if (rankType === RankingType.RankingTypeGuild) {
      const ranks = guildRanks(world).map((guildBaseInfo, index) => ({
        rank: index + 1,
        key: guildBaseInfo.level,
        guildBaseInfo,
      }));
      return { ranks: ranks as gameDef.CommonRankItem[] };
    }
    const { RankingTypeGuildBoss, RankingTypePlayerServerBossHurt } = RankingType;
    if (rankType === RankingTypeGuildBoss || rankType === RankingTypePlayerServerBossHurt) {
      const ranks = (rankType === RankingTypeGuildBoss ? guildBossOf(player) : worldBoss()).ranks(world);
      return { ranks, selfRank: ranks.find(({ playerBaseInfo }) => playerBaseInfo?.playerId === player.id) };
    }
    const keyOf = ({ level = 0, fightCap = 0 }: gameDef.BaseInfo) =>
      rankType === RankingType.RankingTypeLevel
        ? level
        : rankType === RankingType.RankingTypeFightCap
          ? fightCap
          : Math.round(fightCap / POWER_OF_A_POINT);
    const players =
      rankType === RankingType.RankingTypeArena
        ? ladderOf(world).flatMap(id => world.cardOf(id) ?? [])
        : [...neighbours, player.card].sort((a, b) => keyOf(b) - keyOf(a));
    const ranks = players.map((playerBaseInfo, index) => ({
      rank: index + 1,
      key: keyOf(playerBaseInfo),
      playerBaseInfo,
    }));
    return {
      ranks: ranks as gameDef.CommonRankItem[],
      selfRank: ranks.find(
        ({ playerBaseInfo }) => playerBaseInfo.playerId === player.id,
      ) as gameDef.CommonRankItem,
    };
  },
};
