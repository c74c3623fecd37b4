import type { ActivityKind } from './ActivityKind.ts';
import { newYearChallenge } from './boss/kind.ts';

/** Every kind of activity that the client knows. */
export const kinds: readonly ActivityKind<any>[] = [newYearChallenge];
