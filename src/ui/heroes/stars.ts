import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Group } from '../../engine/display/Group.ts';
import { Image } from '../../engine/ui/Image.ts';
import { HighStarLevelIcon } from '../money/costs.ts';

const STAR = 36;

/** Stars as pictures, or as a number from the eleventh on. */
export function fillStars(group: Group, stars: number, scale = 1): void {
  const { src, num, stage } = GeneralConfig.getHeroStarInfo(stars);
  group.removeAll();
  const size = STAR * scale;
  if (stage === 4) group.add(new HighStarLevelIcon({ num, scale: scale * 0.75 }));
  else for (let i = 0; i < num; i++) group.add(Object.assign(new Image(src), { width: size, height: size }));
}
