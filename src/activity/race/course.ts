import { holds, type Ids } from '../rows.ts';
import { canPay } from '../base/costs.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { readTriples } from '../../data/cells.ts';
import type { Json, Triple } from '../../data/tables.ts';

// The boat's way: twenty chests, ten on a page, along a river that winds up the page.

export const PAGE = 10;

/** Where the river turns and the chests lie: from the middle of the page to the right, and from its top down. */
export const course: readonly (readonly [x: number, y: number])[] = [
  [250, 688],
  [11, 688],
  [-247, 688],
  [-247, 480],
  [11, 480],
  [250, 480],
  [250, 308],
  [11, 308],
  [-247, 308],
  [-247, 116],
  [11, 116],
];

export interface Chest {
  at: number;
  rewards: Triple[];
  isReached: boolean;
  isOpened: boolean;
}

export type BoatActivity = ActivityVO<
  [
    unused: unknown,
    unused: unknown,
    boosts: [zongzi: [Json<Triple[]>], paid: [costs: Json<Triple[]>, metres: number]],
    chests: [at: number, rewards: Json<Triple[]>][],
  ],
  { /** In metres. */ grade: number; targeted: Ids }
>;

export const chestsOf = ({ content, data }: BoatActivity): Chest[] =>
  content[3]
    .map(([at, rewards]) => ({
      at,
      rewards: readTriples(rewards),
      isReached: (data.grade ?? 0) >= at,
      isOpened: holds(data.targeted, at),
    }))
    .sort((a, b) => a.at - b.at);

/** The page that the boat is on. */
export const pageOf = (chests: readonly Chest[]): 0 | 1 => (chests[PAGE - 1]?.isReached ? 1 : 0);

export interface BoatPlace {
  x: number;
  y: number;
  /** It looks to the right. */
  isMirrored: boolean;
  /** Beside a chest it rests, as a sign above the water. */
  isResting: boolean;
}

const BESIDE = 0.2;

/** On the leg to a page's chest, of which a part is still ahead: 1 at the chest before. */
export function boatAt(leg: number, ahead: number): BoatPlace {
  const [[fromX, fromY], [toX, toY]] = [course[leg]!, course[leg + 1]!];
  const isUpward = fromX === toX;
  const hasJustLeft = ahead >= 1 - BESIDE && leg > 0;
  const isArriving = !hasJustLeft && ahead <= BESIDE;
  const isResting = hasJustLeft || isArriving;
  // It never covers a corner.
  const left = isUpward && isResting ? Math.min(1 - BESIDE, Math.max(BESIDE, ahead)) : ahead;
  const raised = !isResting ? 0 : isArriving && isUpward ? 100 : 50;
  return {
    x: toX - (toX - fromX) * left,
    y: toY - (toY - fromY) * left - raised,
    isMirrored: toX > fromX,
    isResting,
  };
}

/** Nothing when the boat is not on this page. */
export function findBoat(chests: readonly Chest[], page: number, grade: number): BoatPlace | undefined {
  const first = page * PAGE;
  const next = chests.findIndex(({ isReached }) => !isReached);
  if (next < first || next >= first + PAGE) return undefined;
  const [before, { at }] = [chests[next - 1]?.at ?? 0, chests[next]!];
  return boatAt(next - first, (at - grade) / (at - before));
}

export const hasRowed = (activity: BoatActivity): boolean =>
  chestsOf(activity).some(({ isReached, isOpened }) => isReached && !isOpened) ||
  canPay(activity.content[2][0][0]);
