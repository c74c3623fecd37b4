import type { DisplayObject } from '../engine/display/DisplayObject.ts';
import type { Group } from '../engine/display/Group.ts';
import { Component } from '../engine/ui/Component.ts';
import { layers } from './layers.ts';

const BATTLE = 'FightUISkin';

interface ScreenLike extends Component {
  viewType?(): string;
}

/** Screens carry a skin; masks and effects don't. */
const screensOf = (layer: Group): ScreenLike[] =>
  layer.children.filter((child): child is Component => child instanceof Component && Boolean(child.skinName));

type Names = Record<'tabLayer' | 'mainLayer' | 'panelLayer', string[]>;

let dirty = true;
let names: Names = { tabLayer: [], mainLayer: [], panelLayer: [] };

/** Which screens are shown, and which of them can be seen. */
export const viewStack = {
  setDirty(): void {
    dirty = true;
  },

  /** Skin names of the shown screens, bottom to top. */
  current(): Names {
    if (!dirty) return names;
    const namesIn = (layer: Group, wanted: (view: ScreenLike) => boolean) =>
      screensOf(layer).flatMap(view => (wanted(view) ? [view.skinName!] : []));
    const isScreen = (view: ScreenLike) => Boolean(view.viewType);
    names = {
      tabLayer: namesIn(layers.tabLayer, view => view.viewType?.() === 'BaseTab'),
      mainLayer: namesIn(layers.mainLayer, isScreen),
      panelLayer: namesIn(layers.panelLayer, isScreen),
    };
    dirty = false;
    return names;
  },

  bySkinName(name: string): Component | undefined {
    const order = [layers.panelLayer, layers.mainLayer, layers.tabLayer];
    return order.flatMap(screensOf).find(view => view.skinName === name);
  },

  /** A full screen hides the scenes below it, and the battle everything. */
  arrange(): void {
    const [tabs, mains, panels] = [layers.tabLayer, layers.mainLayer, layers.panelLayer].map(screensOf) as [
      ScreenLike[],
      ScreenLike[],
      ScreenLike[],
    ];
    const show = (views: readonly DisplayObject[], isShown: (view: DisplayObject) => boolean) => {
      for (const view of views) {
        if ((view as Component).skinName === BATTLE) return;
        view.visible = isShown(view);
      }
    };
    if (panels.some(view => view.skinName === BATTLE)) {
      for (const views of [mains, tabs, panels]) show(views, () => false);
      return;
    }
    const covered = mains.length > 1;
    show(mains, view => view === mains.at(-1));
    show(tabs, view => !covered && view === tabs.at(-1));
    show(panels, () => true);
  },
};
