import type { DisplayObject } from '../../engine/display/DisplayObject.ts';
import type { battleDef } from '../../gen/messages.ts';
import type { Point } from '../field.ts';

/** Places on a fighter that effects start from or aim at. */
export const Place = { BODY: 0, FEET: 1, HAND: 3, HEAD: 4 } as const;

/** Who takes part in a battle, as the choreography sees it. */
export interface FightObject extends DisplayObject {
  readonly camp: number;
  /** 1 on the left, -1 on the right. */
  readonly side: 1 | -1;
  readonly home: Point;
  readonly isFightMagical: boolean;
  /** How far from its target it strikes. */
  readonly reach: number;
  /** Before the effects of its skills. */
  readonly allAttkDelay: number;
  /** Before it goes home from its target. */
  readonly flyBackDelay: number;
  /** The next attack is its own as well: it stays where it is. */
  isComboing: boolean;
  /** Name of the armature, and its scale on the field. */
  readonly modelName: string;
  readonly modelScale: number;
  place(type?: number): Point;
  playAction(name?: string, times?: number, frame?: number): void;
  updataSpeed(factor?: number): void;
  /** To the front, or back to its place among the others. */
  setZOrder(inFront: boolean): void;
  pushCurOnAttackFrame(result: battleDef.SBattleRes): void;
  /** Takes its results, or those of one of several hits. */
  onAttackFrame(hit?: number, count?: number): void;
}
