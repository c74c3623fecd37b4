import { BasePanel } from '../../app/BaseFull.ts';
import { GUILD_AVATAR_RES } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Image } from '../../engine/ui/Image.ts';

const SCALE = 0.8;

/** All banners that a guild can carry. */
export class GuildAvatarChoseView extends skinned('GuildAvatarChoseViewSkin', BasePanel) {
  constructor(private readonly choose: (avatar: string) => void) {
    super();
  }

  protected override childrenCreated(): void {
    for (const avatar of GUILD_AVATAR_RES) {
      const image = this.gp_avatars.add(new Image(avatar));
      image.scaleX = image.scaleY = SCALE;
      image.onTap(() => {
        this.choose(avatar);
        this.hide();
      });
    }
  }
}
