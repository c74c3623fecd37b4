import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { CN } from '../../app/CN.ts';
import { ask } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { touchGoldHand } from '../../gen/messages.ts';

/** Gold from the dwarves' chest: some purchases are free each day, the others cost more each time. */
export class TouchGoldHandPy extends BaseProxy {
  static readonly N = 'TouchGoldHandPy';
  touchGoldHandInfo: touchGoldHand.TouchGoldHandInfo | undefined;

  constructor() {
    super(TouchGoldHandPy.N);
    NoticeManager.registerCB(NT.GOLDHAND, this.checkNotice, this, MODULE.TouchGoldHand);
  }

  async touchGold(options: {
    times: number;
    doneCB?: (reply: touchGoldHand.TouchGoldR) => void;
  }): Promise<void> {
    const reply = await ask('touchGoldHand', 'TouchGold', { times: options.times });
    if (!reply) return;
    options.doneCB?.(reply);
    await this.getTouchGoldHandInfo();
  }

  async getTouchGoldHandInfo(): Promise<void> {
    const reply = await ask('touchGoldHand', 'GetTouchGoldHandInfo');
    if (!reply) return;
    this.touchGoldHandInfo = reply.info;
    notify(CN.GOLD_HAND_UPDATE);
    NoticeManager.updateNotice(NT.GOLDHAND);
  }

  checkNotice(): boolean {
    return !Utils.SDKMgr.getPerformConfig(SWITCH.PHP) && (this.touchGoldHandInfo?.freeTimes ?? 0) > 0;
  }
}
