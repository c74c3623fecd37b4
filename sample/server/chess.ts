/*
 * Runs a game of auto-chess for one player against made-up opponents and leaves its results in the
 * player's Career. A single timer drives the course: match fills the room, then #prepare and
 * #fight alternate until fewer than two seats are alive, and #finish writes places and grades. In
 * between, the player's calls change their own seat, and a refusal is thrown before anything has
 * changed. All seats share the rules for money, levels, merging and damage. What the client has to
 * know goes out through push, progress of trophies through tell.
 */
import { clock } from '../../src/engine/clock.ts';
import { EBattleResult, EBattleType } from '../../src/data/enums/battle.ts';
import { EWchessRoomStatus as Status } from '../../src/data/enums/chess.ts';
import type { battleDef, gameDef, wchess } from '../../src/gen/messages.ts';
import { chessConstants as rules, mergedOf, STARS } from '../tables/chess.ts';
import { tables } from '../tables/index.ts';
import { fight } from './fight.ts';
import { makeHero } from './heroes.ts';
import { neighbours } from './neighbours.ts';
import { Refusal, Refused, type Player } from './World.ts';
import { monthEnd, now, today } from './days.ts';

const SEATS = 6;
const BOARD = 8;
/**
 * Board and bench share one numbering: 1 to 8 fight, 9 to 20 wait. A hero's pos alone tells where
 * it stands.
 */
const BENCH = { first: 9, last: 20 };
const CARDS = 5;
const LIFE = 100;
/**
 * Seconds, like TO_START; #after turns them into milliseconds.
 */
const TO_MATCH = 3;
const TO_START = 2;
/** Nobody waits long for the rest of a game that is lost. */
const HASTE = 5;
/** How long the client shows an attack, about. */
const ATTACK = 1.2;
/** Points for the places 1 to 6. */
const GRADES = [60, 40, 20, 0, -10, -20];

const pick = <T>(list: readonly T[]): T => list[Math.floor(Math.random() * list.length)]!;
export const pieceOf = (code: number) => tables.t_chess_hero![code]!;

/** What a player has reached in this mode; it outlives the games. */
export class Career {
  grade = 0;
  hGrade = 0;
  /** The best place among all players. */
  maxRank = 0;
  readonly targeted: number[] = [];
  readonly places = new Map<number, number>();
  readonly games: { resultUuid: string; dt: number; rank: number; grade: number; stationList: string }[] = [];
  /**
   * Keyed by the same resultUuid as the entry in games, so a listed game leads to its full table.
   */
  readonly logs = new Map<string, wchess.SWchessResultLog>();
  /** Games of each kind of hero by place. */
  readonly kinds = new Map<number, Map<number, number>>();
  /** Progress of the trophies by code. */
  readonly trophies = new Map<number, { key: number; dt: number }>();
  readonly received: wchess.ReceivedAchieveLevel[] = [];
}

/**
 * The own player and the opponents have the same shape, so income, fights and merging need no
 * special case. A fallen seat keeps its last state, because #finish still has to rank it.
 */
interface Seat {
  uuid: string;
  name: string;
  avatar: string;
  level: number;
  exp: number;
  gold: number;
  life: number;
  /** When it fell; the later, the better its place. */
  dt: number;
  streak: { won: boolean; length: number };
  wins: number;
  losses: number;
  battles: wchess.BattleRecordInfo[];
  heroes: wchess.SWchessHero[];
  grade: number;
}

type Push = (name: string, body: object) => void;

/**
 * A hero without a pos would count as standing on the board.
 */
const lineUpOf = ({ heroes }: Seat) => heroes.filter(({ pos = 0 }) => pos <= BOARD);
const stationList = (seat: Seat): string =>
  JSON.stringify(lineUpOf(seat).map(({ pos, code }) => [pos, code]));

/**
 * Shared by rooms, seats and pieces and only ever raised, so none of them gets the number of
 * another.
 */
let born = 0;

/** A game of auto-chess between one player and made-up opponents, or the room in which it begins. */
export class ChessGame {
  readonly id = 100_000 + ++born;
  status: number = Status.ToMatch;
  cards: wchess.SWchessCard[] = [];
  #dt = now();
  #round = 0;
  /** The player still fights in this round. */
  #isWatched = true;
  /**
   * Kept after the battle until the next #prepare, so that info still names the opponents while it
   * is shown.
   */
  #pairs: [attacker: Seat, defender: Seat][] = [];
  /**
   * At most one step is pending: #after clears the old one before it sets the next.
   */
  #timer: number | undefined;
  readonly #seats: Seat[];
  readonly #own: Seat;
  /**
   * Holds the battles of all pairs, not just the player's own, so that replay can show any of this
   * game.
   */
  readonly #records = new Map<string, wchess.BattleResultP>();

  constructor(
    player: Player,
    private readonly career: Career,
    private push: Push,
    /** Trophies follow what happens. */
    private readonly tell: (trophy: number, progress: number) => void,
    private readonly ended: () => void,
  ) {
    this.#own = this.#seat({ name: player.name, avatar: player.avatar }, career.grade);
    this.#seats = [this.#own];
  }

  get info(): wchess.SWchessRoom {
    return {
      id: this.id,
      status: this.status,
      dt: this.#dt,
      sysDt: now(),
      leader: this.#own.uuid,
      uuid: this.#own.uuid,
      endDt: monthEnd(today()),
      players: this.#seats.map(seat => this.#playerOf(seat)),
      opponentList: this.#pairs.map(([{ uuid: attackUuid }, { uuid: defenceUuid }]) => ({
        attackUuid,
        defenceUuid,
      })),
    };
  }

  get player(): wchess.SWchessPlayer {
    return this.#playerOf(this.#own);
  }

  /**
   * The live array, not a copy. Selling and merging put a new array in its place, so read it again
   * after each of them.
   */
  get heroList(): wchess.SWchessHero[] {
    return this.#own.heroes;
  }

  /** Somebody of the town sits down. */
  #welcome({ name = '', avatar = '' }: gameDef.BaseInfo): void {
    // Names have to differ within a room, so an invited guest who is also among the neighbours
    // does not sit down twice. Once six sit, further calls do nothing.
    if (this.#seats.length === SEATS || this.#seats.some(seat => seat.name === name)) return;
    this.#seats.push(this.#seat({ name, avatar }, this.#own.grade + pick([-20, 0, 20, 40])));
  }

  /** They were invited. */
  admit(guest: gameDef.BaseInfo): void {
    if (this.status !== Status.ToMatch) return;
    this.#welcome(guest);
    // The status stays as it was; the turn is there to push the room with its new guest.
    this.#turn(Status.ToMatch);
  }

  match(): void {
    this.#turn(Status.Matching);
    this.#after(TO_MATCH, () => {
      // A random comparator mixes a copy of the neighbours; #welcome ignores those who come after
      // the last seat is filled.
      for (const stranger of [...neighbours].sort(() => Math.random() - 0.5)) this.#welcome(stranger);
      this.#turn(Status.Matched);
      this.#after(TO_START, () => this.#prepare());
    });
  }

  stop(): void {
    clock.clearTimeout(this.#timer);
    this.#turn(Status.ToMatch, false);
  }

  /**
   * The pending step is dropped, so the game stands still and nothing is written into the career.
   */
  leave(): void {
    clock.clearTimeout(this.#timer);
    this.ended();
  }

  /** Who is out may go: the others play on for their places. */
  exit(): void {
    if (this.#own.life > 0) throw new Refusal(Refused.condition);
    // The timer runs on, now unheard, so #finish still enters the place into the career. It also
    // calls ended a second time.
    this.push = () => {};
    this.ended();
  }

  // ---- What the player does

  refresh(): void {
    this.#pay(rules.ChessRefreshCardsCosts);
    this.#deal();
  }

  buy(pos: number): void {
    const card = this.cards.find(other => other.pos === pos);
    // Looked up before paying, so a full bench costs nothing. It refuses even a card that would
    // complete a merge and need no place.
    const place = this.#freeBench();
    if (!card) throw new Refusal(Refused.parameter);
    if (!place) throw new Refusal(Refused.bench);
    this.#pay(pieceOf(card.code!).costNum!);
    this.cards = this.cards.filter(other => other !== card);
    this.#gain(this.#own, card.code!, place);
  }

  sell(uuid: string): void {
    const hero = this.#own.heroes.find(other => other.uuid === uuid);
    if (!hero) throw new Refusal(Refused.parameter);
    this.#own.heroes = this.#own.heroes.filter(other => other !== hero);
    this.#own.gold += pieceOf(hero.code!).decomposeNum!;
  }

  /** Two heroes change places, or one goes to an empty one. */
  move(from: number, to: number): wchess.SWchessHero[] {
    const { heroes, level } = this.#own;
    const hero = heroes.find(({ pos }) => pos === from);
    // The level limits the places on the board, and with them the number of fighters: at level 3
    // places 1 to 3 are open, 4 to 8 are refused, and the bench from 9 to 20 is free to use.
    if (!hero || to < 1 || to > BENCH.last || (to <= BOARD && to > level))
      throw new Refusal(Refused.parameter);
    const other = heroes.find(({ pos }) => pos === to);
    hero.pos = to;
    if (other) other.pos = from;
    this.tell(7, lineUpOf(this.#own).length);
    return other ? [hero, other] : [hero];
  }

  learn(): void {
    const [exp, price] = rules.WchessExpShop as [number, number];
    this.#pay(price);
    this.#study(this.#own, exp);
  }

  replay(uuid: string): void {
    const record = this.#records.get(uuid);
    if (!record) throw new Refusal(Refused.parameter);
    // A copy is marked, so the stored record keeps its isSelf of false.
    this.push('wchess.BattleResultP', { ...record, isSelf: true });
  }

  // ---- The course of a game

  #turn(status: number, tells = true): void {
    this.status = status;
    this.#dt = now();
    if (tells) this.push('wchess.WchessRoomInfoP', { info: this.info });
  }

  #after(seconds: number, run: () => void): void {
    clock.clearTimeout(this.#timer);
    // Once the player is out, waiting times shrink to a fifth: 30 seconds pass in 6.
    this.#timer = clock.setTimeout(run, (seconds * 1000) / (this.#isWatched ? 1 : HASTE));
  }

  /**
   * Opens a round. Income comes before the opponents' purchases, since they spend it at once, and
   * levels come before the deal, since the player's level decides which cards are drawn.
   */
  #prepare(): void {
    this.#round++;
    this.#isWatched = this.#own.life > 0;
    for (const seat of this.#alive()) {
      seat.gold += this.#income(seat);
      if (this.#round > 1) this.#study(seat, 1);
      if (seat !== this.#own) this.#develop(seat);
    }
    this.#deal();
    // Sorting is stable, so the second sort moves the own player to the front and leaves the
    // others in their mixed order.
    const standing = [...this.#alive()].sort(() => Math.random() - 0.5);
    // The own player always strikes first.
    standing.sort((a, b) => Number(b === this.#own) - Number(a === this.#own));
    this.#pairs = [];
    for (let index = 0; index < standing.length; index += 2) {
      // With an odd number the last one meets somebody who is paired already: of five, the fifth
      // gets one of the first four.
      const rival = standing[index + 1] ?? pick(standing.slice(0, index));
      this.#pairs.push([standing[index]!, rival]);
    }
    this.#turn(Status.Handle);
    this.#after(rules.WchessTimeCycle[0]!, () => this.#fight());
  }

  /**
   * Fights all pairs at once and settles them before the room is pushed, so the client gets the
   * new lives with the status. The first pair never holds a shadow, and its winner loses no life,
   * so at least one seat survives each round.
   */
  #fight(): void {
    const details: wchess.BattleDetailInfo[] = [];
    let shown = 0;
    for (const [index, [attacker, defender]] of this.#pairs.entries()) {
      const record = this.#battle(attacker, defender);
      const survivors = (camp: number) =>
        record.entityResults.filter(
          ({ entityId = 0, life = 0 }) => Math.floor(entityId / 100) === camp && life,
        ).length;
      const [attackNum, defenceNum] = [survivors(1), survivors(2)];
      const won = record.result === EBattleResult.EBattleResultWin;
      // Who has no partner fights somebody's shadow, which feels nothing.
      const isShadow = this.#pairs.slice(0, index).some(pair => pair.includes(defender));
      this.#settle(attacker, won, defenceNum);
      if (!isShadow) this.#settle(defender, !won, attackNum);
      const { uuid: attackUuid } = attacker;
      const { uuid: defenceUuid } = defender;
      const uuid = record.battleInfo!.uuid!;
      const result = won ? 1 : 2;
      // Only the attacker's list grows. That is enough for the own player, who attacks in every
      // round while alive.
      attacker.battles.push({ uuid, dt: now(), attackUuid, defenceUuid, win: result });
      details.push({ attackUuid, defenceUuid, win: result, round: this.#round, attackNum, defenceNum });
      this.#records.set(uuid, record);
      if (attacker !== this.#own) continue;
      this.push('wchess.BattleResultP', record);
      // Counts the attacks of the own battle to estimate how many seconds the client needs to show
      // it.
      shown = record.battleInfo!.rounds.reduce((sum, { seqAttack }) => sum + seqAttack.length, 0) * ATTACK;
    }
    this.#turn(Status.Battle);
    this.push('wchess.BattleDetailListP', { detailList: details });
    // Has to be asked after the settling, which may just have felled somebody.
    const isLast = this.#alive().length < 2;
    // The last battle is seen to its end.
    this.#after(Math.max(rules.WchessTimeCycle[1]!, isLast ? shown : 0), () =>
      isLast ? this.#finish() : this.#prepare(),
    );
  }

  #battle(attacker: Seat, defender: Seat): wchess.BattleResultP {
    const sideOf = (seat: Seat) => ({
      card: { name: seat.name, avatar: seat.avatar, level: seat.level } as gameDef.BaseInfo,
      heroes: lineUpOf(seat).map(({ code, pos }) => makeHero(code!, { level: 12, battlePos: pos! })),
    });
    const record = fight(sideOf(attacker), sideOf(defender), EBattleType.EBattleTypeWchess);
    const seats = [attacker, defender];
    // The teams are given the uuids of their seats, by which the client can match them with
    // attackUuid and defenceUuid. This relies on fight returning the attacker's team first.
    const teams = record.teams.map(
      ({ name, camp, entities, avatar, level }, index) =>
        ({ uuid: seats[index]!.uuid, name, camp, entities, avatar, level }) as battleDef.SWchessBattleTeam,
    );
    const { result, entityResults, battleInfo } = record;
    return { result, teams, entityResults, battleInfo, isSelf: false } as wchess.BattleResultP;
  }

  #settle(seat: Seat, won: boolean, rivals: number): void {
    const { streak } = seat;
    seat.streak = { won, length: streak.won === won ? streak.length + 1 : 1 };
    if (won) seat.wins++;
    else {
      seat.losses++;
      // Damage grows with the round and the rival's surviving heroes: in round 3 against 4
      // survivors it is 2 + 3 + 8 = 13. Life may fall below zero.
      seat.life -= 2 + this.#round + rivals * 2;
    }
    seat.gold += won ? rules.WchessWinRewards : 0;
    // A fallen seat is not settled again, so this stays the time of its fall. The last digit puts
    // a survivor ahead of one who fell in the same second.
    seat.dt = now() * 10 + (seat.life > 0 ? 1 : 0);
    if (seat !== this.#own || !won) return;
    for (const trophy of [1, 2, 3]) this.tell(trophy, -1);
    this.tell(4, seat.streak.length);
  }

  #finish(): void {
    const { career } = this;
    // The living come first, then those who fell later; of those who fell at the same time, the
    // one with less debt: -3 goes before -9.
    const order = [...this.#seats].sort(
      (a, b) => Number(b.life > 0) - Number(a.life > 0) || b.dt - a.dt || b.life - a.life,
    );
    const rank = order.indexOf(this.#own) + 1;
    // The grade stops at zero: from 10, the sixth place with its -20 leads to 0, not to -10.
    career.grade = Math.max(0, career.grade + GRADES[rank - 1]!);
    career.hGrade = Math.max(career.hGrade, career.grade);
    career.places.set(rank, (career.places.get(rank) ?? 0) + 1);
    const resultUuid = `chess-${this.id}`;
    const dt = now();
    career.games.push({ resultUuid, dt, rank, grade: career.grade, stationList: stationList(this.#own) });
    const players = order.map((seat, index) => ({ ...this.#playerOf(seat), rank: index + 1 }));
    career.logs.set(resultUuid, { resultUuid, dt, players });
    // All seats count here, not just the player's. The set counts a kind once for each seat,
    // however many of its heroes stand there.
    for (const [index, seat] of order.entries())
      for (const kind of new Set(lineUpOf(seat).map(({ code }) => pieceOf(code!).subType!))) {
        const places = career.kinds.get(kind) ?? new Map<number, number>();
        career.kinds.set(kind, places.set(index + 1, (places.get(index + 1) ?? 0) + 1));
      }
    if (rank === 1) for (const trophy of [8, 9]) this.tell(trophy, -1);
    this.tell(10, -1);
    this.#turn(Status.ChickenDinner);
    this.ended();
  }

  // ---- Seats

  #seat({ name, avatar }: { name: string; avatar: string }, grade: number): Seat {
    return {
      uuid: String(this.id * 1000 + ++born),
      name,
      avatar,
      level: 1,
      exp: 0,
      gold: 0,
      life: LIFE,
      dt: 0,
      streak: { won: true, length: 0 },
      wins: 0,
      losses: 0,
      battles: [],
      heroes: [],
      grade: Math.max(0, grade),
    };
  }

  /**
   * Packs two values for the client: a life of -7 becomes 1007 and 0 becomes 1000, while three
   * wins in a row are 10003 and two losses 20002.
   */
  #playerOf(seat: Seat): wchess.SWchessPlayer {
    const { uuid, name, avatar, level, exp, gold, life, dt, grade, streak, wins, losses, battles } = seat;
    const isOwn = seat === this.#own;
    return {
      uuid,
      name,
      avatar,
      level,
      exp,
      gold,
      // Lives below zero travel as debts.
      life: life > 0 ? life : 1000 - life,
      dt,
      grade,
      hGrade: isOwn ? this.career.hGrade : grade,
      maxRank: isOwn ? this.career.maxRank : 0,
      starLevelTargeted: isOwn ? this.career.targeted : [],
      winLoseStreak: (streak.won ? 10_000 : 20_000) + streak.length,
      winNum: wins,
      loseNum: losses,
      battleRecordList: battles,
      stationList: stationList(seat),
    } as wchess.SWchessPlayer;
  }

  #alive(): Seat[] {
    return this.#seats.filter(({ life }) => life > 0);
  }

  #income({ gold, streak }: Seat): number {
    const base = rules.ChessAutoIncreaseMoneyNum;
    // Interest is paid on the gold left over from the last round, up to a limit. With a step of
    // 10, a gain of 1 and a limit of 5, 37 gold would bring 3 and 80 gold 5.
    const [step, gain, most] = rules.WchessGoldInterest as [number, number, number];
    const bonuses = streak.won ? rules.ChessWinStreakRewards : rules.ChessLoseStreakRewards;
    // Takes the last row that the streak reaches, so the rows have to be sorted by their least
    // length.
    const bonus = bonuses.filter(([least]) => least! <= streak.length).at(-1)?.[1] ?? 0;
    // Rounds beyond the table go on with its last row.
    return (
      base[Math.min(this.#round, base.length) - 1]![1]! +
      Math.min(Math.floor(gold / step) * gain, most) +
      bonus
    );
  }

  #study(seat: Seat, exp: number): void {
    seat.exp += exp;
    // Surplus experience is carried over and may bring several levels at once. A need of 0 means
    // that there is no further level and ends the loop.
    for (let need = this.#need(seat); need && seat.exp >= need; need = this.#need(seat)) {
      seat.exp -= need;
      seat.level++;
    }
  }

  #need({ level }: Seat): number {
    return tables.t_chess_level![level]?.exp ?? 0;
  }

  #pay(price: number): void {
    // Somebody who is out can't buy either, however much gold is left.
    if (this.#own.gold < price || this.#own.life <= 0) throw new Refusal(Refused.money);
    this.#own.gold -= price;
  }

  #deal(): void {
    this.cards = Array.from({ length: CARDS }, (_, index) => ({
      pos: index + 1,
      code: this.#draw(this.#own.level),
    }));
  }

  /** Dear heroes come to those of a high level. */
  #draw(level: number): number {
    const weights = Object.values(tables.t_chess_card_pool_grasp!).filter(row => row.level === level);
    let left = Math.random() * weights.reduce((sum, { weight = 0 }) => sum + weight, 0);
    // Walks through the weights until the random number is used up: with 70, 20 and 10 and a draw
    // of 85, 15 remain after the first and -5 after the second, which is taken.
    const { color } = weights.find(({ weight = 0 }) => (left -= weight) < 0) ?? weights[0]!;
    const offers = Object.values(tables.t_chess_hero!).filter(
      piece => piece.initStar === STARS.first && piece.color === color,
    );
    return pick(offers).code!;
  }

  #freeBench(): number | undefined {
    const taken = new Set(this.#own.heroes.map(({ pos }) => pos));
    for (let pos = BENCH.first; pos <= BENCH.last; pos++) if (!taken.has(pos)) return pos;
    return undefined;
  }

  /** Enough of a kind become one with a further star. */
  #gain(seat: Seat, code: number, pos: number): void {
    const { nextCode, race } = pieceOf(code);
    // Sorted by place, so that the merged hero takes the lowest one and stays on the board if one
    // of its parts stood there.
    const same = seat.heroes.filter(hero => hero.code === code).sort((a, b) => a.pos! - b.pos!);
    const need = mergedOf(race);
    // The new piece counts too: if three are needed, two equal ones in the seat are enough.
    if (!nextCode || same.length + 1 < need) {
      seat.heroes.push({ uuid: `piece-${++born}`, code, pos, skillList: [] } as wchess.SWchessHero);
      return;
    }
    const merged = same.slice(0, need - 1);
    seat.heroes = seat.heroes.filter(hero => !merged.includes(hero));
    if (seat === this.#own) this.tell(pieceOf(nextCode).initStar === STARS.last ? 6 : 5, 1);
    this.push('wchess.BarrageListP', { barrageList: [{ uuid: seat.uuid, code: nextCode, dt: now() }] });
    // The result may itself complete a set, so it goes through the same steps; pos is not used
    // when pieces merge.
    this.#gain(seat, nextCode, merged[0]!.pos!);
  }

  /** Opponents spend what they have and put their best heroes onto the board. */
  #develop(seat: Seat): void {
    while (seat.gold >= 8 && seat.level < 8 && Math.random() < 0.5) {
      seat.gold -= rules.WchessExpShop[1]!;
      this.#study(seat, rules.WchessExpShop[0]!);
    }
    for (let tries = 0; tries < 6 && seat.gold > 0 && seat.heroes.length < BOARD + 4; tries++) {
      // They look for what they have already.
      const known = seat.heroes.filter(({ code }) => pieceOf(code!).initStar === STARS.first);
      const code = known.length && Math.random() < 0.4 ? pick(known).code! : this.#draw(seat.level);
      const { costNum = 1 } = pieceOf(code);
      // Too dear: the try is used up, and the next one may find something cheaper.
      if (costNum > seat.gold) continue;
      seat.gold -= costNum;
      // Several pieces may share this place for a moment; the loop at the end gives each its own.
      this.#gain(seat, code, BENCH.last);
    }
    const worth = ({ code }: wchess.SWchessHero) => pieceOf(code!).decomposeNum!;
    seat.heroes.sort((a, b) => worth(b) - worth(a));
    // The most valuable fill the board up to the level, the rest go to the bench: at level 3 the
    // fourth gets 9 + 3 = 12. The limit of 12 heroes keeps the last at 20, the end of the bench.
    for (const [index, hero] of seat.heroes.entries())
      hero.pos = index < seat.level ? index + 1 : BENCH.first + index;
  }
}
