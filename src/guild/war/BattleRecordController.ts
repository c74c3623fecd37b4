import { wallClock } from '../../data/calendar.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import { clock } from '../../engine/clock.ts';
import type { guildWar } from '../../gen/messages.ts';
import { ROUTES, type Route } from './routes.ts';

/** How far the battles of a route have come. */
interface Course {
  /** Battles won by the own guild and by the other one. */
  slay: [self: number, opp: number];
  /** What has been fought, in this order. */
  records: guildWar.BattleRecord[];
  /** Wall-clock second at which the last of them was over. */
  endDt: number;
}

/**
 * The server decides all battles of a war at once. They become known one after the other, at the same moment for
 * everybody: the routes begin together, and each battle takes as long as it had rounds.
 */
export class BattleRecordController {
  static readonly SEC_PER_ROUND = 4;

  readonly curBattleRecords: Record<Route, Course>;
  readonly #timers = new Set<number>();

  constructor(
    readonly allBattleRecords: readonly guildWar.RouteBattleRecord[],
    /** Wall-clock second at which the routes begin. */
    readonly openDt: number,
    /** The own guild is the one that challenges, in all battles. */
    readonly active: boolean,
    private readonly onRoundAdded: (route: Route, record: guildWar.BattleRecord) => void,
  ) {
    const begin = (): Course => ({ slay: [0, 0], records: [], endDt: openDt });
    this.curBattleRecords = { 1: begin(), 2: begin(), 3: begin() };
    for (const route of ROUTES) {
      while (this.#nextEnd(route) <= wallClock()) this.#battlePush(route);
      this.#await(route);
    }
  }

  get allOver(): boolean {
    return ROUTES.every(route => this.isRouteBattleOver(route));
  }

  isRouteBattleOver(route: Route): boolean {
    return !this.#next(route);
  }

  /** A draw goes to the defenders. */
  hasWon({ result }: guildWar.BattleRecord): boolean {
    return this.active === (result === EBattleResult.EBattleResultWin);
  }

  stop(): void {
    for (const timer of this.#timers) clock.clearTimeout(timer);
    this.#timers.clear();
  }

  #next(route: Route): guildWar.BattleRecord | undefined {
    return this.allBattleRecords[route - 1]?.records[this.curBattleRecords[route].records.length];
  }

  #nextEnd(route: Route): number {
    const next = this.#next(route);
    const duration = (next?.round ?? 0) * BattleRecordController.SEC_PER_ROUND;
    return next ? this.curBattleRecords[route].endDt + duration : Infinity;
  }

  #battlePush(route: Route): guildWar.BattleRecord {
    const record = this.#next(route)!;
    const course = this.curBattleRecords[route];
    course.endDt = this.#nextEnd(route);
    course.records.push(record);
    course.slay[this.hasWon(record) ? 0 : 1]++;
    return record;
  }

  #await(route: Route): void {
    if (this.isRouteBattleOver(route)) return;
    const timer = clock.setTimeout(
      () => {
        this.#timers.delete(timer);
        const record = this.#battlePush(route);
        this.#await(route);
        this.onRoundAdded(route, record);
      },
      (this.#nextEnd(route) - wallClock()) * 1000,
    );
    this.#timers.add(timer);
  }
}
