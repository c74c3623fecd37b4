import { BasePanel } from '../../app/BaseFull.ts';
import { skinned } from '../../engine/skin/skinned.ts';

/** Gives back everything that a hero has cost. */
export class HeroRollBackView extends skinned('HeroRollBackViewSkin', BasePanel) {}
