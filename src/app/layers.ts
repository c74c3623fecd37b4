import { DIRTY } from '../engine/display/layout.ts';
import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import { Group } from '../engine/display/Group.ts';

function layer(name: string, isFrame = true): Group {
  const group = new Group();
  Object.assign(group, { name, isFrame, left: 0, right: 0, top: 0, bottom: 0 });
  return group;
}

/** Everything that is drawn lies in one of these, from the bottom to the top. */
export const layers = {
  /** Base scenes, and views without a place of their own. */
  tabLayer: layer('tabLayer'),
  /** The main screen and full screens. */
  mainLayer: layer('mainLayer'),
  /** Broadcasts run above full screens, and cover no pop-up. */
  bannerLayer: layer('bannerLayer'),
  /** Pop-ups above their mask, and the battle. */
  panelLayer: layer('panelLayer'),
  /** The tutorial's mask and short effects. */
  maskLayer: layer('maskLayer'),
  loadLayer: layer('loadLayer'),
  /** Toasts and notices. */
  popMsgLayer: layer('popMsgLayer'),
};

/** What lies behind the pop-ups. */
export const scenes = layer('scenes', false);
scenes.add(layers.tabLayer);
scenes.add(layers.mainLayer);

/**
 * Screens stand between the notch and the bar at the foot of the phone; what `bleeds` in them runs on below both.
 * Hosts may tell of them late, and windows change: where scenery ends depends on all that it lies in.
 */
export function keepClear(top: number, bottom: number): void {
  for (const layer of Object.values(layers)) {
    Object.assign(layer, { top, bottom });
    const tree: DisplayObject[] = [];
    layer.collectTree(tree);
    layer.invalidateLayout();
    for (const object of tree) object.dirty = DIRTY.all;
  }
}
