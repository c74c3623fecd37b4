import { BasePanel } from '../app/BaseFull.ts';
import { GameMVC } from '../app/GameMVC.ts';
import type { EventVO } from '../data/vo/maps.ts';
import { GeneralConfig } from '../data/GeneralConfig.ts';
import { skinned } from '../engine/skin/skinned.ts';
import type { Tile } from './terrain.ts';

/** What the player has found, and what can be done with it. */
export class EventDialog extends skinned('EventDialogSkin', BasePanel)<{ event?: EventVO }> {
  #event: EventVO | undefined;

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.frame.onCloseCB = () => this.hide();
    this.btn_confirm.onTap(() => {
      const { x, y } = this.#event!.position;
      void GameMVC.guajiPy.TriggerEvent({ x, y } as Tile);
      this.hide();
    });
  }

  override updateView({ event }: { event?: EventVO } = {}): void {
    super.updateView();
    const row = event?.description;
    if (!event || !row) return;
    this.#event = event;
    this.frame.title = row.title;
    this.lb_desc.text = row.desc;
    this.btn_confirm.label = row.buttonDesc;
    const [kind, picture] = GeneralConfig.getGuajiImg(row.img);
    this.img_event.source = kind === 1 ? picture : '';
    this.model.visible = kind === 2;
    if (kind === 2) this.model.update({ model: picture, isStatic: true });
  }
}
