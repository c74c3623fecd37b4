import type { Kinds } from './ActivityKind.ts';
import { auction } from './auction/kind.ts';
import { newYearChallenge } from './boss/kind.ts';
import { draws } from './draws/kind.ts';
import { eggs } from './eggs/kind.ts';
import { extreme } from './extreme/kind.ts';
import { fishing } from './fishing/kind.ts';
import { fortunes } from './fortunes/kind.ts';
import { hunts } from './hunts/kind.ts';
import { lists } from './lists/kind.ts';
import { logins } from './logins/kind.ts';
import { packs } from './packs/kind.ts';
import { recharge } from './recharge/kind.ts';
import { taskLists } from './tasks/kind.ts';
import { welfare } from './welfare/kind.ts';
import { wheels } from './wheels/kind.ts';

/** Every kind of activity that the client knows. */
export const kinds: Kinds = [
  ...auction,
  newYearChallenge,
  ...draws,
  ...eggs,
  ...extreme,
  ...fishing,
  ...fortunes,
  ...hunts,
  ...lists,
  ...logins,
  ...packs,
  ...recharge,
  ...taskLists,
  ...welfare,
  ...wheels,
];
