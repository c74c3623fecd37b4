import { Tween } from '../../engine/tween.ts';
import type { Image } from '../../engine/ui/Image.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';

const [REST, RISEN] = [14, 4];

/** A tab with a sign above its name, which moves while the tab is chosen. */
export class SignTab<Data = any> extends ItemRenderer<Data> {
  declare readonly img_icon: Image;

  protected override childrenCreated(): void {
    this.#bob();
  }

  protected override selectionChanged(): void {
    super.selectionChanged();
    if (this.created) this.#bob();
  }

  #bob(): void {
    const { img_icon } = this;
    Tween.removeTweens(img_icon);
    img_icon.top = REST;
    if (this.selected) Tween.get(img_icon, { loop: true }).to({ top: RISEN }, 500).to({ top: REST }, 500);
  }
}
