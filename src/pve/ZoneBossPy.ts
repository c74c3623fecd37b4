import { BaseProxy } from '../app/BaseProxy.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';

/** The zone boss is switched off: it counts as open, locks nothing and never calls. */
export class ZoneBossPy extends BaseProxy {
  static readonly N = 'ZoneBossProxy';

  constructor() {
    super(ZoneBossPy.N);
    for (const dot of [NT.ZONE_BOSS_SOMEAPPLY, NT.ZONE_BOSS_FIRSTLOGIN])
      NoticeManager.registerCB(dot, () => false);
  }

  isFeaturesUnlock(_module: number, _content: { id: number }): { isBelonged: boolean; unlock: boolean } {
    return { isBelonged: false, unlock: false };
  }

  getOpenInfo(): { isOpen: boolean } {
    return { isOpen: true };
  }
}
