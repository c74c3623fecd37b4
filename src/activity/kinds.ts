import type { Kinds } from './ActivityKind.ts';
import { auction } from './auction/kind.ts';
import { newYearChallenge } from './boss/kind.ts';
import { braveBook } from './braveBook/kind.ts';
import { cards } from './cards/kind.ts';
import { draws } from './draws/kind.ts';
import { eggs } from './eggs/kind.ts';
import { events } from './events/kind.ts';
import { exchanges } from './exchanges/kind.ts';
import { extreme } from './extreme/kind.ts';
import { fishing } from './fishing/kind.ts';
import { fortunes } from './fortunes/kind.ts';
import { gifts } from './gifts/kind.ts';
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
  ...braveBook,
  ...cards,
  ...draws,
  ...eggs,
  ...events,
  ...exchanges,
  ...extreme,
  ...fishing,
  ...fortunes,
  ...gifts,
  ...hunts,
  ...lists,
  ...logins,
  ...packs,
  ...recharge,
  ...taskLists,
  ...welfare,
  ...wheels,
];
