import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { Held } from '../data/vo/held.ts';
import { MapVO } from '../data/vo/maps.ts';
import type { gameDef } from '../gen/messages.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    guajiPy: GuajiPy;
  }
}

/** What the player has found on the way. */
export class GuajiPy extends BaseProxy {
  static readonly N = 'GuajiProxy';
  readonly AllMapInfo = new Held<gameDef.RiskMap, MapVO>(MapVO);

  constructor() {
    super(GuajiPy.N);
  }

  updateMapInfo(maps: readonly gameDef.RiskMap[]): void {
    this.AllMapInfo.merge(maps);
    this.sendNotification(CN.GUAJI_MAP_BACKPACK_UPDATE);
  }
}
