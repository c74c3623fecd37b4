import { constant } from '../../data/Config.ts';
import type { Constants } from '../../data/constants.ts';
import type { Tile } from '../../map/engine/terrain.ts';

/** Where teams begin, and where nobody can attack them. */
export const safeAreas = (): Constants['ManorBirthPlace'] => constant('ManorBirthPlace') ?? [];

export const inSafeArea = ({ x, y }: Tile): boolean =>
  safeAreas().some(([left, top, size]) => x >= left && x < left + size && y >= top && y < top + size);

/** Steps of a way that lie in safe areas. */
export const caleSafeAreaWalk = (path: readonly Tile[]): number => path.filter(inSafeArea).length;
