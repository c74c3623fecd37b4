import type { Group } from '../engine/display/Group.ts';
import { BaseView } from './BaseView.ts';
import { layers } from './layers.ts';

/** A full screen above the scenes. */
export class BaseFull<Params = {}> extends BaseView<Params> {
  protected override _CLASS_NAME_ = 'BaseFull';

  override getParentView(): Group {
    return layers.mainLayer;
  }
}

/** A base scene: the city, the map. */
export class BaseTab<Params = {}> extends BaseView<Params> {
  protected override _CLASS_NAME_ = 'BaseTab';

  override getParentView(): Group {
    return layers.tabLayer;
  }
}

/** A panel above a dark mask. It fills the screen, but taps beside what it shows go to the mask. */
export class BasePanel<Params = {}> extends BaseView<Params> {
  override touchEnabled: boolean | undefined = undefined;
  protected override _CLASS_NAME_ = 'BasePanel';
  protected override _popActionType = 1;

  override getParentView(): Group {
    return layers.panelLayer;
  }
}
