import { RankingType } from '../../../src/data/enums/ranking.ts';
import type { gameDef } from '../../../src/gen/messages.ts';
import type { Context, Handlers } from '../handlers.ts';
import { crewOf } from '../crews.ts';
import { fishingRanks } from '../fishing.ts';
import { guildOf } from '../guilds.ts';
import { neighbours } from '../neighbours.ts';
import { ladderOf } from './arena.ts';
import { starsOf } from './abyssLair.ts';
import { floorsPassed } from './champion.ts';
import { festivalScores } from './festival.ts';
import { guildRanks } from './guild.ts';
import { guildBossOf } from './guildBoss.ts';
import { warRanks } from './guildWar.ts';
import { stagesPassed } from './heroChallenge.ts';
import { seasonPoints } from './seasons.ts';
import { quizPoints } from './quiz.ts';
import { worldBoss } from './serverBoss.ts';
import { minerGuildRanks, minerRanks } from './manor.ts';
import { teamRanks } from './teamArena.ts';
import { goodsRanks, guildGoodsRanks } from './tribeBattle.ts';

/** Who is strong has many points in all modes. */
const POWER_OF_A_POINT = 800;

/** How far the player has come where one stage follows another. */
const passed: Record<number, (context: Context) => number> = {
  [RankingType.RankingTypeChampion]: floorsPassed,
  [RankingType.RankingTypeHeroChallenge]: stagesPassed,
  [RankingType.RankingTypeAbyssLair]: starsOf,
  [RankingType.RankingTypeTeamExpedition]: ({ player }) => crewOf(player).sectionId,
};
/** Leaderboards that a mode keeps by itself. */
const boards: Record<number, (context: Context) => gameDef.CommonRankItem[]> = {
  [RankingType.RankingTypeGuildBoss]: ({ player, world }) => guildBossOf(player).ranks(world),
  [RankingType.RankingTypePlayerServerBossHurt]: ({ world }) => worldBoss().ranks(world),
  [RankingType.RankingTypeActivityZoneFishing]: fishingRanks,
  [RankingType.RankingTypeTribeBattlePlayer]: goodsRanks,
  [RankingType.RankingTypeTribeBattleGuild]: guildGoodsRanks,
  [RankingType.RankingTypeManorPlayer]: ({ world }) => minerRanks(world),
  [RankingType.RankingTypeManorGuild]: ({ world }) => minerGuildRanks(world),
  [RankingType.RankingTypeGuildWarScore]: warRanks,
};

/** The others have passed a stage in so many levels. */
const LEVELS_OF_A_STAGE = 2.5;

/** What a guild has in each of its levels. */
const guildValues: Record<number, number> = {
  [RankingType.RankingTypeGuild]: 1,
  [RankingType.RankingTypeNewZoneActivityTopFarmMoneyRank]: 8600,
  [RankingType.RankingTypeActivityStormWarGuild]: 140,
};

export const ranking: Handlers<'ranking'> = {
  GetTeamCommonRank: (_body, { player }) => teamRanks(player),
  GetCommonRank({ rankType = 0 }, context) {
    const { player, world } = context;
    const guildId = guildOf(player.id)?.id;
    const isOwn = ({ playerBaseInfo, guildBaseInfo }: gameDef.CommonRankItem) =>
      guildBaseInfo ? guildBaseInfo.id === guildId : playerBaseInfo?.playerId === player.id;
    const value = guildValues[rankType];
    if (value) {
      const ranks = guildRanks(world).map((guildBaseInfo, index) => ({
        rank: index + 1,
        key: guildBaseInfo.level! * value,
        guildBaseInfo,
        playerBaseInfo: { serverId: 1 },
      })) as gameDef.CommonRankItem[];
      return { ranks, selfRank: ranks.find(isOwn)! };
    }
    const ranks = boards[rankType]?.(context);
    if (ranks) return { ranks, selfRank: ranks.find(isOwn)! };
    const scores = festivalScores[rankType]?.(context);
    if (scores) {
      const ranks = [...scores]
        .filter(([, key]) => key > 0)
        .sort((a, b) => b[1] - a[1])
        .map(([id, key], index) => ({ rank: index + 1, key, playerBaseInfo: world.cardOf(id)! }));
      return { ranks, selfRank: ranks.find(isOwn)! };
    }
    const stages = passed[rankType]?.(context);
    const points = quizPoints(rankType, context) ?? seasonPoints(rankType, context);
    const keyOf = ({ playerId, level = 0, fightCap = 0 }: gameDef.BaseInfo) => {
      if (points) return points(playerId!, fightCap);
      if (stages !== undefined) return playerId === player.id ? stages : Math.ceil(level / LEVELS_OF_A_STAGE);
      return rankType === RankingType.RankingTypeLevel
        ? level
        : rankType === RankingType.RankingTypeFightCap
          ? fightCap
          : Math.round(fightCap / POWER_OF_A_POINT);
    };
    const players =
      rankType === RankingType.RankingTypeArena
        ? ladderOf(world).flatMap(id => world.cardOf(id) ?? [])
        : [...neighbours, player.card].sort((a, b) => keyOf(b) - keyOf(a));
    const places = players.map((playerBaseInfo, index) => ({
      rank: index + 1,
      key: keyOf(playerBaseInfo),
      playerBaseInfo,
    })) as gameDef.CommonRankItem[];
    return { ranks: places, selfRank: places.find(isOwn)! };
  },
};
