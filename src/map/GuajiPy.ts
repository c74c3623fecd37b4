import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { RiskEventType } from '../data/enums/map.ts';
import { Held } from '../data/vo/held.ts';
import { EventVO, LayerVO, MapVO } from '../data/vo/maps.ts';
import type { gameDef, risk } from '../gen/messages.ts';
import type { Tile } from './terrain.ts';

declare module '../app/GameMVC.ts' {
  interface GameMVC {
    guajiPy: GuajiPy;
  }
}

const DIFFICULTY_KEY = 'guajiLayerType';

/** The exploration of the world: the layer that the player is on, and the maps that were found. */
export class GuajiPy extends BaseProxy {
  static readonly N = 'GuajiProxy';
  readonly AllMapInfo = new Held<gameDef.RiskMap, MapVO>(MapVO);
  readonly curLayerInfo = new LayerVO();
  #localType: number | undefined;

  constructor() {
    super(GuajiPy.N);
  }

  /** 0 normal, 1 the harder mode; known after a restart too. */
  get localType(): number {
    return (this.#localType ??= Number(Utils.LocalStorageUtil.getItem(DIFFICULTY_KEY)) || 0);
  }
  set localType(type: number) {
    this.#localType = type;
    Utils.LocalStorageUtil.setItem(DIFFICULTY_KEY, String(type));
  }

  updateMapInfo(maps: readonly gameDef.RiskMap[]): void {
    this.AllMapInfo.merge(maps);
    this.sendNotification(CN.GUAJI_MAP_BACKPACK_UPDATE);
  }

  async GetLayerInfo(isEnterNew = false, type = this.localType): Promise<void> {
    const reply = await this.ask('risk', 'GetLayerInfo', { type });
    if (reply?.info) this.updateLayerInfo(reply.info, isEnterNew);
  }

  /** A layer with another id has been entered; the same one is brought up to date. */
  updateLayerInfo(layer: risk.Layer, isEnterNew = false): void {
    const isEnterNewLayer = isEnterNew || layer.uuid !== this.curLayerInfo.uuid;
    this.curLayerInfo.update(layer);
    this.localType = this.curLayerInfo.position.difficultyType;
    this.sendNotification(CN.GUAJI_LAYER_INFO_UPDATE, { isEnterNewLayer });
  }

  /** Of another layer than this one: nothing to do. */
  updateEventInfo(uuid: string | undefined, event: risk.Event | undefined): void {
    const { curLayerInfo } = this;
    if (!event?.position || uuid !== curLayerInfo.uuid) return;
    const { x, y } = event.position;
    const events = curLayerInfo.events.filter(held => held.position.x !== x || held.position.y !== y);
    if (event.type !== RiskEventType.None) events.push(new EventVO(event));
    curLayerInfo.events.splice(0, Infinity, ...events);
    this.sendNotification(CN.GUAJI_LAYER_EVENT_INFO_UPDATE, { event });
  }

  updateCurPosition({ x, y }: Tile): void {
    Object.assign(this.curLayerInfo.curPosVO, { x, y });
    this.sendNotification(CN.GUAJI_LAYER_INFO_TIPS_UPDATE);
  }

  /** The tiles of a finished walk. */
  async Walk(positions: readonly Tile[]): Promise<void> {
    await this.ask('risk', 'Walk', { positions: [...positions], type: this.localType });
  }

  async TriggerEvent(position: Tile, key?: string, done?: () => void): Promise<void> {
    const event = this.curLayerInfo.events.find(
      held => held.position.x === position.x && held.position.y === position.y,
    );
    if (!event) return;
    if (!Config.riskEvent()[event.eventId]) return Utils.MsgUtils.addMidMsg('事件不存在');
    const reply = await this.ask('risk', 'TriggerEvent', {
      position,
      type: this.localType,
      ...(key !== undefined && { key }),
    });
    if (!reply) return;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    done?.();
  }
}
