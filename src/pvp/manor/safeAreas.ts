import { constant } from '../../data/Config.ts';
import type { Tile } from '../../map/engine/terrain.ts';

type Square = readonly [x: number, y: number, size: number];

/** Where teams begin, and where nobody can attack them. */
export const safeAreas = (): readonly Square[] => constant<Square[]>('ManorBirthPlace') ?? [];

export const inSafeArea = ({ x, y }: Tile): boolean =>
  safeAreas().some(([left, top, size]) => x >= left && x < left + size && y >= top && y < top + size);

/** Steps of a way that lie in safe areas. */
export const caleSafeAreaWalk = (path: readonly Tile[]): number => path.filter(inSafeArea).length;
