import { Group } from '../engine/display/Group.ts';

/** Fills its parent and lets touches through, except those on what lies in it. */
function layer(name: string): Group {
  const group = new Group();
  group.name = name;
  group.percentWidth = group.percentHeight = 100;
  group.touchEnabled = false;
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
export const scenes = layer('scenes');
scenes.add(layers.tabLayer);
scenes.add(layers.mainLayer);
