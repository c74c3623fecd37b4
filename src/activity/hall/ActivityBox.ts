import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Component } from '../../engine/ui/Component.ts';
import { previewRewards } from '../../ui/dialogs/RewardPanel.ts';

export interface BoxParams {
  status: RewardStatus;
  rewards: readonly Triple[];
  /** Claims; called when the chest has opened, which then waits for the answer. */
  btnFunc: () => Promise<unknown>;
}

/** How the chests of an activity look, each asked with what the chest holds. */
export type BoxDecorators<Params> = Partial<
  Record<
    | 'getEffect'
    | 'get_bottomImg_source'
    | 'get_tipBm_text'
    | 'get_boxImg_source'
    /** When it is opened. */
    | 'onBtnTap_boxImg_source',
    (params: Params) => string
  >
>;

/** A chest beside a progress bar: it glows when it can be opened, and tells before what is in it. */
export class ActivityBox<Params extends BoxParams = BoxParams> extends skinned('ActivityBoxSkin', Component) {
  #decorators: BoxDecorators<Params> = {};
  #params: Params | undefined;
  #isOpening = false;

  protected override childrenCreated(): void {
    this.gp_top.onTap(() => this.#tap());
    this.#draw();
  }

  setDecorateData(decorators: BoxDecorators<Params>): void {
    this.#decorators = decorators;
    this.#draw();
  }

  update(params: Params): void {
    this.#params = params;
    this.#draw();
  }

  #look(name: keyof BoxDecorators<Params>): string {
    return this.#decorators[name]?.(this.#params!) ?? '';
  }

  #draw(): void {
    if (!this.created || !this.#params || this.#isOpening) return;
    const isReady = this.#params.status === S.AVAILABLE;
    this.img_bottom.source = this.#look('get_bottomImg_source');
    this.bm_count.text = this.#look('get_tipBm_text');
    this.img_box.source = this.#look('get_boxImg_source');
    this.img_box.visible = !isReady;
    if (isReady) UIActionManager.addEffect(this.gp_effect, this.#look('getEffect'));
    else UIActionManager.hideEffect(this.gp_effect);
  }

  #tap(): void {
    const { status, rewards } = this.#params!;
    if (status === S.AVAILABLE) void this.open();
    else if (status === S.RECEIVED) tell('已领取');
    else previewRewards(rewards);
  }

  async open(): Promise<void> {
    if (this.#isOpening || !this.#params) return;
    this.#isOpening = true;
    // Meanwhile the list may give this chest another row.
    const { btnFunc } = this.#params;
    UIActionManager.hideEffect(this.gp_effect);
    this.img_box.source = this.#look('onBtnTap_boxImg_source');
    this.img_box.visible = true;
    await Utils.DragonBoneTools.playOnce({ effectName: 'common_xunbaorijibxtx', parent: this.gp_effect });
    await btnFunc();
    this.#isOpening = false;
    // A refused claim leaves the chest as it was.
    this.#draw();
  }
}
