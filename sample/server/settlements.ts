/*
 * Pays out rankings when a day has ended and starts the next round of those that have one. A table
 * of seasons says which mail and reward rows belong to a ranking and on which days it ends. At
 * midnight the extras are sent first, then every ended season is paid, and only then do new ones
 * begin. Importing the module is enough to register this with `atMidnight`.
 */
import type { Triple } from '../../src/data/tables.ts';
import { EActivityType as A } from '../../src/data/enums/EActivityType.ts';
import { EMailType as M } from '../../src/data/enums/mail.ts';
import { RankingType as R } from '../../src/data/enums/ranking.ts';
import { contestConstants } from '../tables/contests.ts';
import { stormWarConstants } from '../tables/stormWar.ts';
import { midnightOf, monthEnd, weekdayOf } from './days.ts';
import { lastDayOf } from './features/activity.ts';
import { ladderPlaces } from './features/arena.ts';
import { sendMail } from './features/mail.ts';
import { beginWar } from './features/peakWar.ts';
import { placesIn } from './features/ranking.ts';
import { beginWorldBoss } from './features/serverBoss.ts';
import { beginStorm, stormKing } from './features/stormWar.ts';
import { bets, bracketPlaces, matchPlaces } from './features/teamArena.ts';
import { beginChess } from './features/wchess.ts';
import { beginMatches } from './features/worldKing.ts';
import { atMidnight, guarded } from './life.ts';
import type { Standing } from './standings.ts';
import type { World } from './World.ts';

// Whatever has ended with a day pays by mail what its page has promised for each place, and begins anew.

const [MONDAY, TUESDAY, SATURDAY, SUNDAY] = [1, 2, 6, 7];

/**
 * One row of the calendar. Without `places` the standing comes from `placesIn`; without `begin`
 * nothing is started after the payout.
 */
type Season = readonly [
  mail: number,
  /** Whose rows in the table of rewards hold. */
  rankType: number,
  endsOn: (world: World, day: number) => boolean,
  more?: {
    /** If not as in the leaderboard. */
    places?: (world: World, rankType: number) => Standing;
    /** The next season. */
    begin?: (world: World) => void;
  },
];

const everyDay = () => true;
const on = (weekday: number) => (_world: World, day: number) => weekdayOf(day) === weekday;
/**
 * Compares with the activity's last day, so the payout comes at the midnight that closes it.
 */
const endOf = (activity: number) => (world: World, day: number) => lastDayOf(world, activity) === day;
/**
 * True when the midnight after this day is also the end of its month, whatever the month's length.
 */
const monthly = (_world: World, day: number) => midnightOf(day + 1) === monthEnd(day);

/**
 * A mail type may appear twice, as for the team arena, whose matches are paid on Monday and whose
 * bracket on Saturday. The weekday is that of the day that has just ended, not of the one
 * beginning.
 */
const seasons: readonly Season[] = [
  [M.EMailTypeArena, R.RankingTypeArena, everyDay, { places: ladderPlaces }],
  [M.EMailTypeServerBossPlayerHurt, R.RankingTypePlayerServerBossHurt, everyDay, { begin: beginWorldBoss }],
  [M.EMailTypeActivityStormWarGuild, R.RankingTypeActivityStormWarGuild, everyDay],
  [M.EMailTypeActivityStormWarPlayer, R.RankingTypeActivityStormWarPlayer, everyDay, { begin: beginStorm }],
  [M.EMailTypeTeamArena, R.RankingTypeTeamArenaMatch, on(MONDAY), { places: matchPlaces }],
  [M.EMailTypeTeamArena, R.RankingTypeTeamArenaEliminate, on(SATURDAY), { places: bracketPlaces }],
  [M.EMailTypePeakWarFreedomRankRewards, R.RankingTypePeakWarFreedom, on(SATURDAY)],
  [M.EMailTypePeakWarHighLadderRankRewards, R.RankingTypePeakWarHighLadder, on(SUNDAY), { begin: beginWar }],
  [M.EMailTypeWorldKingWorldRank, R.RankingTypeWorldWorldKing, on(SUNDAY), { begin: beginMatches }],
  [M.EMailTypeGuildWarRank, R.RankingTypeGuildWarScore, on(SUNDAY)],
  [M.EMailTypeManorPlayerRankRewards, R.RankingTypeManorPlayer, on(SUNDAY)],
  [M.EMailTypeManorGuildRankRewards, R.RankingTypeManorGuild, on(SUNDAY)],
  [M.EMailTypeTribeBattlePlayerRewards, R.RankingTypeTribeBattlePlayer, on(SUNDAY)],
  [M.EMailTypeTribeBattleGuildRewards, R.RankingTypeTribeBattleGuild, on(SUNDAY)],
  [M.EMailTypeChessGradeRanking, R.RankingTypeChessGrade, monthly, { begin: beginChess }],
  [M.EMailTypeActivityZoneConsumeRank, R.RankingTypeActivityRechargeRank, endOf(A.WorldRechargeRank)],
  [
    M.EMailTypeNewZoneActivityConsumeRank1,
    R.RankingTypeActivityNewZoneConsumeRank1,
    endOf(A.NewZoneConsumeRank1),
  ],
  [
    M.EMailTypeNewZoneTopFarmMoneyRank,
    R.RankingTypeNewZoneActivityTopFarmMoneyRank,
    endOf(A.TopFarmMoneyRank),
  ],
  [
    M.EMailTypeActivityNewZoneDragonBoatGradeRank,
    R.RankingTypeActivityNewZoneDragonBoatGradeRank,
    endOf(A.DragonBoatGrade),
  ],
  [
    M.EMailTypeActivityNewZoneZongZiGradeRank,
    R.RankingTypeActivityNewZoneZongZiGradeRank,
    endOf(A.EatingZongZi),
  ],
  [M.EMailTypeActivityZoneFishingEnd, R.RankingTypeActivityZoneFishing, endOf(A.ZoneFishing)],
  [M.EMailTypeNewZoneNewYear2020Rank, R.RankingTypeActivityNewZoneNewYear2020Rank, endOf(A.NewYear2020Rank)],
];

/** The best of the storm, and who has bet on the right team, get something beside their place. */
const [, WON_BET] = contestConstants.TeamArenaVoteConfig;

function payExtras(world: World, day: number): void {
  const champion = stormKing(world);
  if (champion)
    sendMail(champion, M.EMailTypeStormWarChampionRewards, {
      attachs: stormWarConstants.StormWarChampionAccountRewards,
    });
  // The storm's champion is looked for every day, but bets are settled only when a Tuesday has
  // ended.
  if (weekdayOf(day) !== TUESDAY) return;
  for (const { player, hasWon } of bets(world))
    if (hasWon) sendMail(player, M.EMailTypeTeamArenaVoteWinReward, { attachs: WON_BET });
    else sendMail(player, M.EMailTypeTeamArenaVoteLoseReward);
}

function pay(world: World, [mail, rankType, , { places = placesIn } = {}]: Season): void {
  for (const [id, place] of places(world, rankType)) {
    const player = world.playerWith(id);
    // `rankUpper` is the smaller number: a band from 4 to 10 holds place 5. Both ends belong to
    // the band, and a row without `rankLower` gets 0 and so matches no place from 1 on.
    const band = Object.values(world.tables.t_ranking_reward!).find(
      ({ type, rankUpper = 0, rankLower = 0 }) =>
        type === rankType && rankUpper <= place && place <= rankLower,
    );
    // Ids in a standing that belong to no player get no mail, and neither do places below the last
    // band.
    if (!player || !band) continue;
    const attachs: Triple[] = JSON.parse(band.rewards as string);
    // Entries are told apart by position, so the two undefined ones keep the rewards in the fourth
    // slot.
    const propertys = [[1, String(place)], undefined, undefined, [2, attachs]];
    sendMail(player, mail, { attachs, propertys });
  }
}

atMidnight((world, day) => {
  // Runs before any `begin`, while the storm and the bets are still those of the ended day.
  guarded(() => payExtras(world, day));
  // Chosen once, before anything is paid or begun, so both loops below work on the same seasons.
  const ended = seasons.filter(([, , endsOn]) => endsOn(world, day));
  // Guarded one by one, so a failing payout doesn't hold up the others.
  for (const season of ended) guarded(() => pay(world, season));
  // A second loop, because rankings may share a contest: the storm's guilds and players must both
  // be paid before `beginStorm` runs. A season begins even if its payout failed.
  for (const [, , , { begin } = {}] of ended) if (begin) guarded(() => begin(world));
});
