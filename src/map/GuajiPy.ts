import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { Config } from '../data/Config.ts';
import { EEntityType } from '../data/enums/economy.ts';
import { BaseVO } from '../data/vo/BaseVO.ts';
import { Held } from '../data/vo/held.ts';
import type { gameDef } from '../gen/messages.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    guajiPy: GuajiPy;
  }
}

/** A treasure map in the backpack. */
export class MapVO extends BaseVO<gameDef.RiskMap> {
  readonly entityType = EEntityType.EEntityTypeMap;
  uuid = '';
  code = 0;
  position: gameDef.SPosition | undefined;

  constructor(message: gameDef.RiskMap) {
    super();
    this.update(message);
  }

  get config() {
    return Config.getRiskMapByCode(this.code);
  }

  override update(message: gameDef.RiskMap): void {
    super.update(message);
    this.uuid = message.uuid ?? '';
    this.code = message.code ?? 0;
    this.position = message.position;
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
