import { Group } from '../engine/display/Group.ts';
import { Shape } from '../engine/display/Shape.ts';
import { stage } from '../engine/display/Stage.ts';
import { colors } from '../data/display/colors.ts';
import { layers } from './layers.ts';

interface MaskHole {
  x: number;
  y: number;
  r?: number;
  /** A tap beside the hole. */
  maskCB?: () => void;
  cb?: () => void;
}

let hole: Group | undefined;

/** The tutorial's mask: only the hole lets touches through. */
export function switchDarkMaskForGuide(
  show: boolean,
  { x = 0, y = 0, r, maskCB, cb }: Partial<MaskHole> = {},
): void {
  hole?.removeSelf();
  hole = undefined;
  if (!show) return;
  const half = 0.78 * ((r || 65) + 5);
  const mask = new Group();
  mask.name = 'GUIDE_MASK';
  mask.percentWidth = mask.percentHeight = 100;
  // As large as the stage, so that places on it hold here too.
  mask.bleeds = true;
  const { width, height } = stage;
  const [left, right, top, bottom] = [x - half, x + half, y - half, y + half];
  // Four covers around the hole, out to the edges of the stage wherever the hole lies.
  for (const [fromX, fromY, toX, toY] of [
    [0, 0, width, top],
    [0, bottom, width, height],
    [0, top, left, bottom],
    [right, top, width, bottom],
  ] as const) {
    if (toX <= fromX || toY <= fromY) continue;
    const cover = mask.add(new Shape().rect(0, 0, toX - fromX, toY - fromY, colors.ink950, 0.6));
    Object.assign(cover, { x: fromX, y: fromY });
    cover.onTap(() => maskCB?.());
  }
  const corners = [left, top, right, top, right, bottom, left, bottom, left, top];
  mask.add(new Shape().line(corners, 4, colors.amber)).touchEnabled = false;
  hole = layers.maskLayer.add(mask);
  cb?.();
}
