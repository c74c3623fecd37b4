import { PositionType } from '../data/enums/battle.ts';
import type { battleDef } from '../gen/messages.ts';

/** Times are milliseconds at speed 1. */
export const FIGHT_CONST = {
  SPEED_X1: 1.2,
  SPEED_X2: 1.7,
  /** From this round on every battle may be skipped. */
  ROUND_TO_SHOW_SKIP: 7,
  MODEL_APPEAR_FINAL: 250,
  POP_TIPS_FLY: 250,
  /** A fighter's way to its target; the way back takes half of it. */
  ACT_FACE_2_FACE_FLY_T: 120,
  /** Height of models without a row of their own, before they are scaled. */
  DEFAULT_HEAD_OY: 350,
} as const;

type Slot = readonly [dx: number, dy: number];

interface Layout {
  /** By camp; the last digit of a fighter's id is its slot. */
  1: readonly Slot[];
  2: readonly Slot[];
  BossScale?: number;
}

const attack: readonly Slot[] = [
  [0, -205],
  [-120, -350],
  [-120, -155],
  [-120, 30],
  [-280, -70],
  [-280, -250],
  [-235, -425],
  [-235, 140],
];
const chess: readonly Slot[] = [
  [0, -205],
  [-120, -345],
  [-120, -225],
  [-120, -65],
  [-225, 90],
  [-280, -25],
  [-280, -165],
  [-280, -305],
  [-225, -400],
];
const mirrored = (slots: readonly Slot[]): Slot[] => slots.map(([dx, dy]) => [-dx, dy]);
const boss = (BossScale: number, ...slots: Slot[]): Layout => ({
  1: attack,
  2: [[0, -205], ...slots],
  BossScale,
});

/** Where fighters stand, from the middle of the field's lower part. */
export const FIGHT_POS: Record<number, Layout> = {
  [PositionType.Normal]: { 1: attack, 2: mirrored(attack) },
  [PositionType.OneTwo]: boss(1.32, [120, -205], [280, -25], [280, -285]),
  [PositionType.TwoOne]: boss(1.32, [120, -335], [120, -75], [280, -205]),
  [PositionType.ZeroOne]: boss(1.32, [200, -205]),
  [PositionType.ZeroOneBig]: boss(1.43, [200, -205]),
  [PositionType.Chess8V8]: { 1: chess, 2: mirrored(chess) },
};

/** A team stands in the layout it names only if it fills it. */
export function layoutOf(
  { positionType = 0, camp, entities }: battleDef.SBattleTeam,
  isChess = false,
): number {
  if (isChess) return PositionType.Chess8V8;
  const slots = FIGHT_POS[positionType]?.[camp === 2 ? 2 : 1];
  return slots?.length === entities.length + 1 ? positionType : PositionType.Normal;
}
