import { notify } from '../app/AppFacade.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask } from '../app/messages.ts';
import { Held } from '../data/vo/held.ts';
import { MapVO, type SPositionVO } from '../data/vo/maps.ts';
import type { gameDef } from '../gen/messages.ts';
import { isSame, type Tile } from './engine/terrain.ts';

/** The player's maps of treasures. */
export class Treasures {
  readonly AllMapInfo = new Held<gameDef.RiskMap, MapVO>(MapVO);
  /** Maps whose treasure lies in this layer. */
  curLayerCBT: MapVO[] = [];

  async GetRiskMapInfo(): Promise<void> {
    const reply = await ask('risk', 'GetRiskMapInfo');
    if (reply) this.updateMapInfo(reply.mapList, true);
  }

  updateMapInfo(maps: readonly gameDef.RiskMap[] = [], isFull = false): void {
    this.AllMapInfo.merge(maps, isFull);
    notify(CN.GUAJI_MAP_BACKPACK_UPDATE);
  }

  async OpenRiskMap(uuid: string) {
    const reply = await ask('risk', 'OpenRiskMap', { uuid });
    if (!reply) return undefined;
    this.AllMapInfo.delete(uuid);
    notify(CN.GUAJI_MAP_BACKPACK_UPDATE);
    return reply;
  }

  /** The first map whose treasure lies in this layer, or in a place that is entered from it. */
  checkCurLayerHasCBT(): MapVO | undefined {
    const here = GameMVC.guajiPy.curLayerInfo.position;
    this.curLayerCBT = [...this.AllMapInfo.values()].filter(({ position }) => here.match(position));
    return this.curLayerCBT[0];
  }

  /** Where the way to a treasure of this layer ends: there, or at the entrance to where it lies. */
  wayTo({ position }: MapVO): SPositionVO {
    const isInside = GameMVC.guajiPy.curLayerInfo.position.position?.type;
    return (isInside && position.position) || position;
  }

  /** The map whose treasure lies on this tile. */
  under(tile: Partial<Tile>): MapVO | undefined {
    return this.curLayerCBT.find(map => {
      const end = this.wayTo(map);
      return isSame(end, tile) && !end.position?.type;
    });
  }
}
