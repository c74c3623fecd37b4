/*
 * Registers the views of the spring festival under their activity codes, each with the check that
 * decides on its red dot, except for the cottage's main view.
 */
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { never, operate, type Kinds } from '../ActivityKind.ts';
import { amounts } from '../recharge/amounts.ts';
import { Activity228 } from './Activity228.ts';
import { Activity229 } from './Activity229.ts';
import { Activity232 } from './Activity232.ts';
import { Activity234 } from './Activity234.ts';
import { hasBowlReward } from './bowl.ts';
import { canDecorate } from './ornaments.ts';
import { hasSavedUp } from './savings.ts';

/**
 * The checks stand after the spread presets, so they replace a checkNotice that a preset may bring
 * along.
 */
export const spring: Kinds = [
  // The hall has no tab for it.
  { codes: [A.SF2020], View: Activity234, isOpen: never },
  { codes: [A.SF2020SnowyCottage], View: Activity228, ...operate, checkNotice: canDecorate },
  { codes: [A.SF2020JuBaoPen], View: Activity229, ...amounts, checkNotice: hasBowlReward },
  { codes: [A.SF2020GuaJi], View: Activity232, ...operate, checkNotice: hasSavedUp },
];
