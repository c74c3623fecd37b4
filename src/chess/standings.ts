import { EBattleResult } from '../data/enums/battle.ts';
import type { SWchessPlayerVO } from '../data/vo/chess.ts';

const STREAK = 10_000;

/** A streak travels as its kind and its length in one number. */
export const streakOf = ({ winLoseStreak }: SWchessPlayerVO): { isWon: boolean; length: number } => ({
  isWon: Math.floor(winLoseStreak / STREAK) === EBattleResult.EBattleResultWin,
  length: winLoseStreak % STREAK,
});

/** Those alive first; then who fell later; then who has more left. */
export const byPlace = (a: SWchessPlayerVO, b: SWchessPlayerVO): number =>
  Number(b.life > 0) - Number(a.life > 0) || b.dt - a.dt || b.life - a.life;
