/*
 * Keeps the chess careers and rooms of the players and answers the requests of the mode. Room
 * requests go through gameOf, which finds the player's ChessGame or opens one, and send back its
 * state as it stands after the call. The game is handed callbacks to report trophies through track
 * and to drop itself from the games map. Statistics and achievements come from the Career, which
 * is kept apart from the rooms and also feeds the standing.
 */
import { readCell } from '../../../src/data/cells.ts';
import { MODULE } from '../../../src/data/enums/MODULE.ts';
import { hosts } from '../crews.ts';
import type { Handlers, Context } from '../handlers.ts';
import { Career, ChessGame } from '../chess.ts';
import { Refusal, Refused, type Player, type World } from '../World.ts';
import { tables } from '../../tables/index.ts';
import { chessConstants } from '../../tables/chess.ts';
import { now } from '../days.ts';
import { amongAll } from '../standings.ts';

const careers = new WeakMap<Player, Career>();
const games = new WeakMap<Player, ChessGame>();

function careerOf(player: Player): Career {
  let career = careers.get(player);
  if (!career) careers.set(player, (career = new Career()));
  return career;
}

/**
 * The curve falls by 5 percent from place to place: place 10 stands for about 718.
 */
export const chessStanding = amongAll(
  player => careerOf(player).grade,
  (_card, place) => 1200 * 0.95 ** place,
);

/** A new season: half of the points stay. */
export const beginChess = ({ players }: World): void => {
  // An odd grade loses its spare half: 101 becomes 50. The hGrade that star rewards ask for is
  // left as it is.
  for (const player of players) careerOf(player).grade = Math.floor(careerOf(player).grade / 2);
};

const trophyRows = () => Object.values(tables.t_chess_achieve_task!);

/** Level and what is left towards the next one. */
function achievement(career: Career): { level: number; exp: number } {
  const done = trophyRows().filter(({ code }) => career.trophies.get(code)?.dt);
  let exp = done.reduce((sum, { expRewards }) => sum + expRewards, 0);
  let level = 0;
  for (const row of Object.values(tables.t_chess_achieve_level!)) {
    // The price of a level is taken off before the next row is looked at. If two rows ask for 10
    // and 20, 35 points give level 2 with 5 left. A row that is too dear does not end the loop, so
    // prices must not fall from row to row.
    if (!row.level || exp < row.exp!) continue;
    exp -= row.exp!;
    level = row.level;
  }
  return { level, exp };
}

/** A progress of -1 counts one more; any other is the best so far. */
function track({ player, push }: Context, code: number, progress: number): void {
  const career = careerOf(player);
  const goal = readCell(trophyRows().find(row => row.code === code)!.target)[0]!;
  const held = career.trophies.get(code) ?? { key: 0, dt: 0 };
  career.trophies.set(code, held);
  if (held.dt) return;
  // Capped at the goal: with a goal of 5 and 3 held, -1 leads to 4 and a progress of 9 to 5. A
  // progress below what is held changes nothing.
  held.key = Math.min(goal, progress < 0 ? held.key + 1 : Math.max(held.key, progress));
  if (held.key < goal) return;
  // The level must be taken before dt is set, because achievement counts the trophy from then on
  // and the comparison below would find no rise.
  const { level } = achievement(career);
  held.dt = now();
  push('wchess.WchessTaskP', { allTask: [{ code, key: held.key, isTarget: true }] });
  const reached = achievement(career).level;
  if (reached > level) push('wchess.AchieveLevelP', { level: reached });
}

/** The game that the player is in, or a new room. */
function gameOf(context: Context): ChessGame {
  const { player, world, push } = context;
  let game = games.get(player);
  if (!game) {
    const career = careerOf(player);
    // For a player outside the standing findIndex gives -1, so place becomes 0 and the best rank
    // is left alone.
    const place = chessStanding(world).findIndex(([id]) => id === player.id) + 1;
    // A smaller rank is better and 0 means none yet: 7 after 0 gives 7, and 12 later leaves it at
    // 7.
    if (place) career.maxRank = Math.min(place, career.maxRank || place);
    // The trophy callback keeps the context of the request that opened the room. The last one
    // compares first, so that an old game that ends late cannot remove a newer room.
    game = new ChessGame(
      player,
      career,
      push as never,
      (trophy, progress) => track(context, trophy, progress),
      () => games.get(player) === game && games.delete(player),
    );
    games.set(player, game);
  }
  return game;
}

// Guests come in by room id. An id that no player's room has is passed over without an error.
hosts.set(MODULE.Wchess, (world, id, guest) => {
  const game = world.players.map(player => games.get(player)).find(room => room?.id === id);
  game?.admit(world.cardOf(guest)!);
});

/**
 * Pairs of place and count as text: two first places and one fourth become [[1,2],[4,1]], and a
 * missing map becomes [].
 */
const times = (places: ReadonlyMap<number, number> | undefined): string =>
  JSON.stringify([...(places ?? [])]);
const total = (places: ReadonlyMap<number, number>): number =>
  [...places.values()].reduce((sum, count) => sum + count, 0);

export const wchess: Handlers<'wchess'> = {
  GetWchessRoomInfo: (_body, context) => ({ info: gameOf(context).info }),
  JoinRoom({ id }, context) {
    const { info } = gameOf(context);
    // Nobody else has a room that could be joined.
    if (info.id !== id) throw new Refusal(Refused.parameter);
    return { info };
  },
  StartMatch(_body, context) {
    const game = gameOf(context);
    game.match();
    return { info: game.info };
  },
  EndMatch(_body, context) {
    const game = gameOf(context);
    game.stop();
    return { info: game.info };
  },
  LeaveRoom(_body, context) {
    const game = gameOf(context);
    game.leave();
    return { info: game.info };
  },
  GetHeroList(_body, context) {
    const { heroList, cards } = gameOf(context);
    return { heroList, cards };
  },
  ChangeCard(_body, context) {
    const game = gameOf(context);
    game.refresh();
    return { player: game.player, cards: game.cards };
  },
  BuyCard({ pos = 0 }, context) {
    const game = gameOf(context);
    game.buy(pos);
    return { player: game.player, heroList: game.heroList, cards: game.cards };
  },
  ChangeFormation: ({ oPos = 0, tPos = 0 }, context) => ({ heroList: gameOf(context).move(oPos, tPos) }),
  SellCard({ uuid = '' }, context) {
    const game = gameOf(context);
    game.sell(uuid);
    return { player: game.player, heroList: game.heroList };
  },
  BuyExp(_body, context) {
    const game = gameOf(context);
    game.learn();
    return { player: game.player };
  },
  BattlePlayerBack: ({ uuid = '' }, context) => gameOf(context).replay(uuid),
  ExitChess: (_body, context) => gameOf(context).exit(),
  GetStarLevelReward({ starLevel = 0 }, context) {
    const career = careerOf(context.player);
    const reward = chessConstants.ChessStarLevelReward.find(([level]) => level === starLevel)?.[1];
    // A level without a row asks for an infinite grade, so it is refused like one not reached.
    const { requestGrade = Infinity } = tables.t_chess_star_level![starLevel] ?? {};
    if (!reward || career.targeted.includes(starLevel) || career.hGrade < requestGrade)
      throw new Refusal(Refused.unusable);
    career.targeted.push(starLevel);
    return { info: gameOf(context).info, clientReward: context.player.earn(reward as never) };
  },
  GetWchessResultLog: ({ resultUuid = '' }, { player }) => ({ info: careerOf(player).logs.get(resultUuid)! }),
  GetWchessPlayerCount(_body, { player }) {
    const { grade, hGrade, places, games: records } = careerOf(player);
    return { info: { grade, hGrade, rankTimes: times(places), records: JSON.stringify(records) } };
  },
  GetWchessHeroCount(_body, { player }) {
    const { kinds, games: played } = careerOf(player);
    return {
      times: played.length,
      info: [...kinds].map(([subType, places]) => ({
        subType,
        appearTimes: total(places),
        successTimes: places.get(1) ?? 0,
        rankTimes: times(places),
      })),
    };
  },
  GetAchieveLevel(_body, { player }) {
    const career = careerOf(player);
    // Newest first, so that done[0] is the trophy reached last; taskCode is 0 while there is none.
    const done = [...career.trophies].filter(([, { dt }]) => dt).sort(([, a], [, b]) => b.dt - a.dt);
    return {
      ...achievement(career),
      received: career.received,
      completeNum: done.length,
      taskCode: done[0]?.[0] ?? 0,
    };
  },
  GetAchieveTaskProgress(_body, { player }) {
    const { trophies } = careerOf(player);
    return {
      task: trophyRows().map(({ code }) => {
        const { key = 0, dt = 0 } = trophies.get(code) ?? {};
        return { code, key, isTarget: dt > 0, isTargetDt: dt };
      }),
    };
  },
  GetAchieveRewards({ level = 0 }, { player }) {
    const career = careerOf(player);
    const row = tables.t_chess_achieve_level![level];
    // Needs a row for the level, enough trophy points for it and the player level that the row
    // names.
    const isOpen = row && level <= achievement(career).level && player.level >= row.playerLevel!;
    if (!isOpen || career.received.some(other => other.level === level)) throw new Refusal(Refused.unusable);
    career.received.push({ level, dt: now() });
    return { clientReward: player.earn(JSON.parse(row.rewards as never)) };
  },
};
