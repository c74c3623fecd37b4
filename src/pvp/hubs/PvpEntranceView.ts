/*
 * Turns the entries of `contests` into hub rows, in the order in which that object declares them.
 */
import { EntranceHub, type Entrance } from '../../ui/entrances/EntranceHub.ts';
import { contests } from './contests.ts';

/** The contests behind the city's 竞技挑战. */
export class PvpEntranceView extends EntranceHub {
  protected override readonly title = 'wfrk_txt_jjtz_png';
  protected override readonly entrances: readonly Entrance[] = Object.values(contests);
}
