import { Group } from '../../engine/display/Group.ts';
import { Tween } from '../../engine/tween.ts';
import type { Scroller } from '../../engine/ui/Scroller.ts';
import type { MiniMap } from './MiniMap.ts';
import type { TileMap } from './TileMap.ts';

const MARGIN = 60;

/** Lays a small map into a scroller, as large as what the player knows, and brings the player into the middle. */
export function spreadMiniMap(
  scroller: Scroller,
  drawing: MiniMap,
  { terrain, mwArr, me }: TileMap,
  scale: number,
): void {
  const known = terrain!.tiles
    .filter(tile => mwArr[terrain!.indexOf(tile)])
    .map(tile => drawing.placeOf(tile));
  const [left, right] = [Math.min(...known.map(({ x }) => x)), Math.max(...known.map(({ x }) => x))];
  const [top, bottom] = [Math.min(...known.map(({ y }) => y)), Math.max(...known.map(({ y }) => y))];
  // What is smaller than the scroller lies in its middle.
  const sheet = new Group();
  const size = (from: number, to: number) => (to - from) * scale + 2 * MARGIN;
  Object.assign(sheet, {
    width: Math.max(scroller.width, size(left, right)),
    height: Math.max(scroller.height, size(top, bottom)),
  });
  Object.assign(drawing, { includeInLayout: false, scaleX: scale, scaleY: scale });
  drawing.x = sheet.width / 2 - ((left + right) / 2) * scale;
  drawing.y = sheet.height / 2 - ((top + bottom) / 2) * scale;
  sheet.add(drawing);
  const viewport = scroller.viewport!;
  viewport.removeAll();
  viewport.add(sheet);
  scroller.validateNow();
  const at = drawing.placeOf(me.tile);
  const centre = (offset: number, place: number, room: number, most: number) =>
    Math.max(0, Math.min(most, offset + place * scale - room / 2));
  viewport.scrollX = centre(drawing.x, at.x, scroller.width, scroller.maxScrollX);
  viewport.scrollY = centre(drawing.y, at.y, scroller.height, scroller.maxScrollY);
  scroller.alpha = 0;
  Tween.get(scroller).wait(100).to({ alpha: 1 }, 200);
}
