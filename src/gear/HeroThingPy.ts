import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { HeroArtifactVO, HeroDermaVO, HeroEquipVO, HeroTreasureVO } from '../data/vo/gear.ts';
import { Held } from '../data/vo/held.ts';
import type { gameDef, heroArtifact } from '../gen/messages.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    heroThingPy: HeroThingPy;
  }
}

/** Everything that heroes can wear: equipment, relics, treasures, skins. */
export class HeroThingPy extends BaseProxy {
  static readonly N = 'HeroThingProxy';

  readonly AllEquipInfo = new Held<gameDef.HeroEquip, HeroEquipVO>(HeroEquipVO);
  readonly AllArtiInfo = new Held<gameDef.HeroArtifact, HeroArtifactVO>(HeroArtifactVO);
  readonly AllTreasureInfo = new Held<gameDef.Treasure, HeroTreasureVO>(HeroTreasureVO);
  readonly AllDermaInfo = new Held<gameDef.HeroDerma, HeroDermaVO>(HeroDermaVO);
  /** Every kind of relic that the player has ever owned. */
  readonly artiHostory = new Map<number, heroArtifact.ArtifactHistoryInfo>();

  constructor() {
    super(HeroThingPy.N);
  }

  updateEquipInfo(list: readonly gameDef.HeroEquip[], isPartial = false): void {
    this.AllEquipInfo.merge(list, !isPartial);
    this.sendNotification(CN.HERO_EQUIP_UPDATE);
    NoticeManager.updateNotice(NT.HERO_THING_COMPOUND);
  }

  updateArtifactInfo(list: readonly gameDef.HeroArtifact[]): void {
    this.AllArtiInfo.merge(list);
    this.sendNotification(CN.HERO_ARTIFACT_UPDATE);
    this.sendNotification(CN.BACKPACK_UPDATE);
  }

  updateTreasureInfo(list: readonly gameDef.Treasure[], isPartial = false): void {
    this.AllTreasureInfo.merge(list, !isPartial);
    this.sendNotification(CN.HERO_ARTIFACT_UPDATE);
  }

  deleteEquipInfo(costs: readonly gameDef.HeroEquipCostInfo[]): void {
    for (const { equipUuid = '', num } of costs) this.AllEquipInfo.reduce(equipUuid, num);
    NoticeManager.updateNotice(NT.HERO_THING_COMPOUND);
  }

  deleteArtifactInfo(costs: readonly gameDef.HeroArtifactCostInfo[]): void {
    for (const { artifactUuid = '', num } of costs) this.AllArtiInfo.reduce(artifactUuid, num);
  }

  deleteTreasureInfo(costs: readonly gameDef.TreasureCostInfo[]): void {
    for (const { treasureUuid = '', num } of costs) this.AllTreasureInfo.reduce(treasureUuid, num);
  }

  async HeroEquipPutOn(uuid: string, heroUuid: string, type: number, cb?: () => void): Promise<void> {
    const reply = await this.ask('heroEquip', 'HeroEquipPutOn', { uuid, heroUuid, type });
    if (!reply) return;
    this.updateEquipInfo(reply.heroEquipList, true);
    cb?.();
  }

  async HeroArtifactPutOn(uuid: string, heroUuid: string, _type?: number, cb?: () => void): Promise<void> {
    const reply = await this.ask('heroArtifact', 'HeroArtifactPutOn', { uuid, heroUuid });
    if (!reply) return;
    this.updateArtifactInfo(reply.heroArtifactList);
    cb?.();
  }

  /** Neither levelled nor worn since it was found. */
  isArtifactNewOne = (artifact: HeroArtifactVO): boolean => Boolean(artifact.isInit);
}
