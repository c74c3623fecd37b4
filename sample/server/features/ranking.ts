/*
 * Builds the leaderboards that the client asks for by rank type. Two tables map a rank type to a
 * function that yields a standing, a list of id and key pairs whose index gives the place. Guild
 * boards are looked up first, then player boards, and a type found in neither falls back to
 * fighting power. The request handler turns a standing into rows with cards, while placesIn turns
 * the same standings into bare places per player. Nothing is stored here: standings are asked for
 * anew on each call.
 */
import { EActivityType as A } from '../../../src/data/enums/EActivityType.ts';
import { RankingType as R } from '../../../src/data/enums/ranking.ts';
import type { gameDef } from '../../../src/gen/messages.ts';
import { fishingStanding } from '../fishing.ts';
import { guildOf, guilds } from '../guilds.ts';
import type { Context, Handlers } from '../handlers.ts';
import { amongAll, byGuild, inOrder, type Board, type Standing } from '../standings.ts';
import type { World } from '../World.ts';
import { starsOf } from './abyssLair.ts';
import { ladderOf } from './arena.ts';
import { floorsPassed } from './champion.ts';
import { festivalStandings } from './festival.ts';
import { baseOf } from './guild.ts';
import { guildBossOf } from './guildBoss.ts';
import { warStanding } from './guildWar.ts';
import { stagesPassed } from './heroChallenge.ts';
import { minerStanding } from './manor.ts';
import { freeStanding, ladderStanding } from './peakWar.ts';
import { quizStanding } from './quiz.ts';
import { feastStanding, raceStanding } from './seasons.ts';
import { worldBoss } from './serverBoss.ts';
import { stormStanding } from './stormWar.ts';
import { teamRanks } from './teamArena.ts';
import { pioneerOf } from './teamExpedition.ts';
import { goodsStanding } from './tribeBattle.ts';
import { chessStanding } from './wchess.ts';
import { matchStanding } from './worldKing.ts';
import { pagesOf } from './heroSpirit.ts';
import { deedsOf } from '../activityRules.ts';

const SHOWN = 50;

/** Others have passed a stage in so many levels. */
const LEVELS_OF_A_STAGE = 2.5;
/**
 * The first callback gives a real player's key, the second estimates one from a card's level.
 * Level 50 gives 50 / 2.5 = 20 stages, and level 51 is rounded up to 21.
 */
const stages = (passed: (context: Pick<Context, 'player' | 'world'>) => number): Board =>
  amongAll(
    (player, world) => passed({ player, world }),
    ({ level = 0 }) => Math.ceil(level / LEVELS_OF_A_STAGE),
  );

const byPower: Board = amongAll(
  ({ fightCap }) => fightCap,
  ({ fightCap = 0 }) => fightCap,
);

/**
 * The others' keys shrink by a tenth with each place: place 2 gets 300 * 0.81 = 243.
 */
const devoted: Board = amongAll(
  player => deedsOf(player, A.ZoneDevoteGoods).days,
  (_card, place) => 300 * 0.9 ** place,
);

/**
 * The festival boards are spread first, so an entry below wins if both name the same type.
 */
const players: Partial<Record<number, Board>> = {
  ...festivalStandings,
  [R.RankingTypeLevel]: amongAll(
    ({ level }) => level,
    ({ level = 0 }) => level,
  ),
  // This board depends on who is looking. Without a player it is empty, which is what placesIn
  // gets, as it passes the world alone.
  [R.RankingTypeArena]: (_world, player) => (player ? ladderOf(player).standing : []),
  [R.RankingTypeChampion]: stages(floorsPassed),
  [R.RankingTypeHeroChallenge]: stages(stagesPassed),
  [R.RankingTypeAbyssLair]: stages(starsOf),
  [R.RankingTypeTeamExpedition]: stages(({ player }) => pioneerOf(player).sectionId),
  [R.RankingTypeGuildBoss]: (_world, player) => (player ? guildBossOf(player).standing : []),
  [R.RankingTypePlayerServerBossHurt]: () => worldBoss().standing,
  [R.RankingTypeActivityZoneFishing]: fishingStanding,
  [R.RankingTypeTribeBattlePlayer]: goodsStanding,
  [R.RankingTypeManorPlayer]: minerStanding,
  [R.RankingTypeServerWorldKing]: matchStanding,
  [R.RankingTypeWorldWorldKing]: matchStanding,
  [R.RankingTypeChessGrade]: chessStanding,
  [R.RankingTypeHeroSpirit]: amongAll(pagesOf, (_card, place) => 40 * 0.95 ** place),
  [R.RankingTypeActivityZoneDevoteGoodsRank]: devoted,
  [R.RankingTypeActivityNewZoneConsumeRank]: devoted,
  [R.RankingTypePeakWarFreedom]: freeStanding,
  [R.RankingTypePeakWarHighLadder]: ladderStanding,
  [R.RankingTypeActivityStormWarPlayer]: stormStanding,
  [R.RankingTypeActivityStormWarTopThree]: stormStanding,
  [R.RankingTypeActivityNewZoneDragonBoatGradeRank]: raceStanding,
  [R.RankingTypeActivityNewZoneZongZiGradeRank]: feastStanding,
  [R.RankingTypeNewZoneActivityQuora]: quizStanding(A.NewZoneQuora),
  [R.RankingTypeNewZoneActivityQuora1]: quizStanding(A.NewZoneQuora1),
};

/**
 * Ids in these standings are guild ids, not player ids. Being listed here is what makes the
 * handler below build guild rows, so a board of players must not be added to this table.
 */
const guildBoards: Partial<Record<number, Board>> = {
  [R.RankingTypeGuild]: world => byGuild(byPower(world)),
  // Worked out from the guild's level alone: level 3 counts as 25,800.
  [R.RankingTypeNewZoneActivityTopFarmMoneyRank]: () =>
    inOrder(guilds.map(({ id, level }) => [id, level * 8600])),
  [R.RankingTypeActivityStormWarGuild]: world => byGuild(stormStanding(world)),
  [R.RankingTypeTribeBattleGuild]: () => byGuild(goodsStanding()),
  [R.RankingTypeManorGuild]: world => byGuild(minerStanding(world)),
  [R.RankingTypeGuildWarScore]: warStanding,
};

/** Everybody's place in a leaderboard; guilds pass theirs on to their members. */
export function placesIn(world: World, rankType: number): Standing {
  const board = guildBoards[rankType];
  if (!board) return (players[rankType] ?? byPower)(world).map(([id], index) => [id, index + 1]);
  // The guild at index 2 gives place 3 to each of its members. An id that matches no guild adds
  // nobody.
  return board(world).flatMap(([guildId], index) => {
    const members = guilds.find(({ id }) => id === guildId)?.members.keys() ?? [];
    return [...members].map(id => [id, index + 1] as const);
  });
}

export const ranking: Handlers<'ranking'> = {
  GetTeamCommonRank: (_body, { player, world }) => teamRanks(player, world),
  GetCommonRank({ rankType = 0 }, { player, world }) {
    const board = guildBoards[rankType];
    const standing = (board ?? players[rankType] ?? byPower)(world, player);
    // The id to look for must be of the same kind as the board's ids. A player without a guild has
    // undefined here, matches no row and gets no selfRank.
    const own = board ? guildOf(player.id)?.id : player.id;
    // Takes an index into the whole standing, not into the part shown, so the same function serves
    // the list and the player's own row.
    const rowOf = (index: number) => {
      const [id, key] = standing[index]!;
      const guild = board && guilds.find(other => other.id === id);
      const card = guild
        ? { guildBaseInfo: baseOf(world, guild), playerBaseInfo: { serverId: 1 } }
        : { playerBaseInfo: world.cardOf(id)! };
      return { rank: index + 1, key, ...card } as gameDef.CommonRankItem;
    };
    // Searched in the full standing: somebody in place 73 still gets a selfRank of 73, though the
    // list ends at 50.
    const place = standing.findIndex(([id]) => id === own);
    return {
      ranks: standing.slice(0, SHOWN).map((_row, index) => rowOf(index)),
      ...(place >= 0 && { selfRank: rowOf(place) }),
    };
  },
};
