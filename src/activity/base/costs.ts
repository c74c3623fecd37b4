import { GameMVC } from '../../app/GameMVC.ts';
import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';

/** The player has all of it. What costs nothing can be paid. */
export const canPay = (costs: Json<Triple[]> | undefined): boolean =>
  GameMVC.backpackPy.checkEnough(readTriples(costs));
