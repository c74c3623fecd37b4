import { wallClock } from '../../data/calendar.ts';
import { EBattleResult } from '../../data/enums/battle.ts';
import type { gameDef, teamArena } from '../../gen/messages.ts';

type Record = gameDef.TeamBattleRecord;

/** A draw goes to the defender. */
export const winnerOf = ({ result, challengerTeamId, teamId }: Record): number | undefined =>
  result === EBattleResult.EBattleResultWin ? challengerTeamId : teamId;

export const hasFought = ({ challengerTeamId, teamId }: Record, id: number | undefined): boolean =>
  challengerTeamId === id || teamId === id;

/** The battles of the matching day. The server tells them at once; they become known one by one, each second one. */
export class MatchDay {
  readonly #records: Record[] = [];
  #total = Infinity;
  /** Pages that have come. */
  pages = 0;

  /** `begin` is a second of the wall clock. */
  constructor(private readonly begin: number) {}

  add({ records, total = Infinity }: teamArena.GetAllBattleRecordR): void {
    this.pages++;
    this.#total = total;
    this.#records.push(...records);
  }

  get isComplete(): boolean {
    return this.#records.length >= this.#total;
  }

  get known(): readonly Record[] {
    return this.#records.slice(0, Math.max(0, wallClock() - this.begin));
  }

  /** Everything is known. */
  get isOver(): boolean {
    return this.isComplete && this.known.length === this.#records.length;
  }

  battlesOf(teamId: number): number {
    return this.known.filter(record => hasFought(record, teamId)).length;
  }
}
