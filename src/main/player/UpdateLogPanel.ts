import { BasePanel } from '../../app/BaseFull.ts';
import { registerClass } from '../../engine/classes.ts';
import { Ev } from '../../engine/events.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Image } from '../../engine/ui/Image.ts';

const WIDTH = 592;

interface Pictures {
  /** Names of pictures, from the top. */
  arrs?: readonly string[];
  /** A picture was tapped. */
  cb?: () => void;
}

/** Adverts and notices: pictures below each other. */
export class AdsPanel extends skinned('UpdateLogPanelSkin', BasePanel) {
  constructor(private readonly pictures: Pictures) {
    super();
  }

  protected override childrenCreated(): void {
    const { arrs, cb } = this.pictures;
    if (!arrs) return this.hide();
    for (const name of arrs.filter(name => resources.has(name))) {
      const image = this.gp_content.add(new Image());
      image.on(Ev.LOADED, () => {
        const { width, height } = image.picture!;
        Object.assign(image, { width: WIDTH, height: (height * WIDTH) / width });
      });
      image.source = name;
      if (cb) image.onTap(cb);
    }
  }
}
registerClass('AdsPanel', AdsPanel);

const LOG_PAGES = [1, 2, 3, 4, 5, 6, 7, 8, 9].map(page => `common_gg_0${page}_png`);

/** What is new in the game. */
export class UpdateLogPanel extends AdsPanel {
  constructor() {
    super({ arrs: LOG_PAGES });
  }
}
registerClass('UpdateLogPanel', UpdateLogPanel);
