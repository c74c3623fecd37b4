import type { Kinds } from './ActivityKind.ts';
import { auction } from './auction/kind.ts';
import { boss } from './boss/kind.ts';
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
import { magpie } from './magpie/kind.ts';
import { newYear } from './newYear/kind.ts';
import { packs } from './packs/kind.ts';
import { platform } from './platform/kind.ts';
import { qqzone } from './qqzone/kind.ts';
import { quizzes } from './quiz/kind.ts';
import { race } from './race/kind.ts';
import { rankings } from './rankings/kind.ts';
import { recharge } from './recharge/kind.ts';
import { sharing } from './sharing/kind.ts';
import { shows } from './shows/kind.ts';
import { spring } from './spring/kind.ts';
import { suits } from './suits/kind.ts';
import { taskLists } from './tasks/kind.ts';
import { welfare } from './welfare/kind.ts';
import { wheels } from './wheels/kind.ts';

/** Every kind of activity that the client knows. */
export const kinds: Kinds = [
  ...auction,
  ...boss,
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
  ...magpie,
  ...newYear,
  ...packs,
  ...platform,
  ...qqzone,
  ...quizzes,
  ...race,
  ...rankings,
  ...recharge,
  ...sharing,
  ...shows,
  ...spring,
  ...suits,
  ...taskLists,
  ...welfare,
  ...wheels,
];
