import { serverTime } from '../data/calendar.ts';
import { EBattleResult } from '../data/enums/battle.ts';
import type { battle, battleDef, gameDef } from '../gen/messages.ts';

/** Rounds and their attacks are taken from the front as they are played: the record itself stays whole. */
const playable = (rounds: readonly battleDef.SBattleRound[]): battleDef.SBattleRound[] =>
  rounds.map(round => ({ ...round, seqAttack: [...round.seqAttack] }));

const inOrder = (rounds: battleDef.SBattleRound[]) =>
  rounds.sort((a, b) => (a.roundNum ?? 0) - (b.roundNum ?? 0));

/** What is left of the record that is being played. */
export class SBattleInfo {
  readonly uuid: string;
  readonly rounds: battleDef.SBattleRound[];

  constructor(info?: battleDef.SBattleInfo, sort = false) {
    this.uuid = info?.uuid || String(serverTime());
    this.rounds = playable(info?.rounds ?? []);
    if (sort) inOrder(this.rounds);
  }

  /** Long records come in pieces, in any order. */
  pushRounds({ rounds }: battleDef.SBattleInfo): void {
    this.rounds.push(...playable(rounds));
    inOrder(this.rounds);
  }
}

/** The sum of the battles that one request led to. */
export class SFinalBattleResult {
  totalC = 0;
  winC = 0;
  battleType: number | undefined;
  clientReward: { rewards: gameDef.SReward[] } = { rewards: [] };
  battleResultEach: battle.SBattleResultP[] = [];
  /** The reply to the request. */
  cbRet: any;

  get result(): EBattleResult {
    return this.winC > this.totalC / 2 ? EBattleResult.EBattleResultWin : EBattleResult.EBattleResultLose;
  }

  sum(record: battle.SBattleResultP): void {
    this.totalC++;
    if (record.result === EBattleResult.EBattleResultWin) this.winC++;
    this.battleType = record.battleType;
    this.clientReward.rewards.push(...(record.clientReward?.rewards ?? []));
    this.battleResultEach.push(record);
  }
}
