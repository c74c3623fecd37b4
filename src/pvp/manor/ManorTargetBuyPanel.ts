import { notify } from '../../app/AppFacade.ts';
import { BasePanel } from '../../app/BaseFull.ts';
import { CN } from '../../app/CN.ts';
import { tell } from '../../app/tell.ts';
import { constant } from '../../data/Config.ts';
import { Ev } from '../../engine/events.ts';
import { skinned } from '../../engine/skin/skinned.ts';

/** How often the server may revive a team for diamonds. */
export class ManorTargetBuyPanel extends skinned('ManorTargetBuyPanelSkin', BasePanel)<{ totalNum: number }> {
  protected override childrenCreated(): void {
    this.edt_num.restrict = /\d/;
    this.edt_num.on(Ev.CHANGE, () => this.edt_num.text && this.#set(this.#num));
    this.edt_num.on(Ev.FOCUS_OUT, () => this.#set(this.#num));
    for (const [button, step] of [
      [this.btn_less100, -100],
      [this.btn_less10, -10],
      [this.btn_more10, 10],
      [this.btn_more100, 100],
    ] as const)
      button.onTap(() => {
        const wanted = this.#num + step;
        if (wanted > this.#limits[1]) tell('已达到最大上限!');
        this.#set(wanted);
      });
    this.btn_reset.onTap(() => {
      this.#set(this.#limits[0]);
      this.#tell('reset');
    });
    this.btn_update.onTap(() => {
      this.#tell('update');
      this.hide();
    });
  }

  override updateView({ totalNum = 0 }: Partial<{ totalNum: number }> = {}): void {
    super.updateView();
    this.#set(totalNum);
  }

  /** The usual number, and the largest. */
  get #limits(): readonly [usual: number, most: number] {
    return constant('ManorResurgenceRound') ?? [0, 0];
  }

  get #num(): number {
    return Number(this.edt_num.text) || 0;
  }

  #set(value: number): void {
    const num = Math.max(0, Math.min(this.#limits[1], value));
    const [price] = constant('ManorResurgenceCosts') ?? [];
    this.edt_num.text = String(num);
    this.lb_cost.text = `x${num * (price?.[2] ?? 0)}`;
  }

  #tell(action: 'reset' | 'update'): void {
    notify(CN.MANOR_COLLECT_SETTING_UPDATE, { value: this.#num, action });
  }
}
