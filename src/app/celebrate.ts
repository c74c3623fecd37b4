import { layers } from './layers.ts';
import { Utils } from './Utils.ts';

/** Plays an effect over everything, once. */
export const celebrate = (effectName: string): void =>
  void Utils.DragonBoneTools.playOnce({ effectName, parent: layers.popMsgLayer });
