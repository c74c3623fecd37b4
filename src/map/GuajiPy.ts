import { notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { oneAtATime } from '../app/oneAtATime.ts';
import { ResourceUtils } from '../app/ResourceUtils.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { RiskNodeType } from '../data/enums/map.ts';
import { EventVO, LayerVO, type SPositionVO } from '../data/vo/maps.ts';
import type { risk } from '../gen/messages.ts';
import { Demons } from './Demons.ts';
import { isSame, tileOf, type Tile } from './engine/terrain.ts';
import { ExplorersRoom } from './ExplorersRoom.ts';
import { Mines } from './mines/Mines.ts';
import { Treasures } from './Treasures.ts';

type Place = Partial<Tile>;

const DIFFICULTY_KEY = 'guajiLayerType';
/** Layers of the harder mode are numbered from here. */
export const DIFFICULTY_LAYERS = 20_000;
/** Set by the screens that ask to follow the official account. */
const FOLLOWED_KEY = 'HAS_CLICK_GZGZH_BTN';

/** The exploration of the world: the layer that the player is on, and what happens there. */
export class GuajiPy extends BaseProxy {
  static readonly N = 'GuajiProxy';

  readonly curLayerInfo = new LayerVO();
  /** The last layer of each difficulty. */
  readonly lastCurLayerId: (number | undefined)[] = [];
  /** Layers that are open, by difficulty. */
  readonly allLayersInfo: (risk.Layer[] | undefined)[] = [];
  riskProgress: risk.SRiskProgress | undefined;
  readonly mines = new Mines();
  readonly treasures = new Treasures();
  readonly demons = new Demons();
  readonly room = new ExplorersRoom();
  /** The event that was triggered last; a battle tells who waits there, once. */
  tempData: { eventId: number; showed?: boolean } | undefined;
  #localType: number | undefined;

  constructor() {
    super(GuajiPy.N);
    for (const dot of [NT.GUAJI_GZGZH, NT.GUAJI_GZGZH2, NT.GUAJI_GZGZH3])
      NoticeManager.registerCB(dot, () => this.checkGZGZHNotice());
  }

  /** 0 normal, 1 the harder mode; known after a restart too. */
  get localType(): number {
    const stored = Number(Utils.LocalStorageUtil.getItem(DIFFICULTY_KEY));
    return (this.#localType ??= Object.values(Config.risk()).some(({ type }) => type === stored)
      ? stored
      : 0);
  }
  set localType(type: number) {
    this.#localType = type;
    Utils.LocalStorageUtil.setItem(DIFFICULTY_KEY, String(type));
  }

  // ---- The layer

  async GetLayerInfo(isEnterNew = false, type = this.localType): Promise<void> {
    const reply = await ask('risk', 'GetLayerInfo', { type });
    if (reply?.info) this.updateLayerInfo(reply.info, isEnterNew);
  }

  /** Another visit has another id; the same one is brought up to date. */
  updateLayerInfo(layer: risk.Layer, isEnterNew = false): void {
    const { curLayerInfo } = this;
    const isEnterNewLayer = isEnterNew || layer.uuid !== curLayerInfo.uuid;
    if (isEnterNewLayer) this.treasures.curLayerCBT = [];
    curLayerInfo.update(layer);
    this.localType = curLayerInfo.position.difficultyType;
    const { layerId } = curLayerInfo.curPosVO;
    if (Config.risk()[layerId ?? 0]) this.lastCurLayerId[this.localType] = layerId;
    notify(CN.GUAJI_LAYER_INFO_UPDATE, { isEnterNewLayer });
  }

  /** Scenery of battles, and music, of the layer that the player is on. */
  get curLayerTheme(): { bg: string; bgm: string } | undefined {
    const { layerId = 0 } = this.curLayerInfo.curPosVO;
    const row = Config.riskLayerTheme()[Config.riskLayer()[layerId]?.theme ?? 0];
    return row && { bg: ResourceUtils.png(row.battleBg), bgm: row.bgm };
  }

  resetCurLayerInfo(): void {
    this.curLayerInfo.reset();
  }

  updateCurPosition({ x, y }: Tile): void {
    Object.assign(this.curLayerInfo.curPosVO, { x, y });
    notify(CN.GUAJI_LAYER_INFO_TIPS_UPDATE);
  }

  /** Names of the places, the outer one first, with or without coordinates. */
  getShowTipsForPosition(position: SPositionVO, hasCoordinates = true): string {
    const { type, id = 0, num, x = 0, y = 0, position: inner } = position;
    const name =
      type === RiskNodeType.Fortress
        ? `${Config.riskFortress()[id]?.name ?? ''}(${num}层)`
        : type === RiskNodeType.Maze
          ? `${Config.riskMaze()[id]?.name ?? ''}(${num}层)`
          : (Config.risk()[id]?.name ?? '');
    const place = hasCoordinates ? `(${x},${y})` : '';
    return name + place + (inner?.type ? `-${this.getShowTipsForPosition(inner, hasCoordinates)}` : '');
  }

  /** The layers that are open. */
  async GetLayerNum(type = this.localType) {
    const reply = await ask('risk', 'GetRiskLayers', { type });
    if (reply) this.allLayersInfo[type] = reply.list;
    return reply;
  }

  /** Goes to a layer from anywhere. */
  async MiniTriggerEvent(layerId: number): Promise<void> {
    const isHard = layerId > DIFFICULTY_LAYERS;
    await ask('risk', 'SwitchRisk', {
      num: isHard ? layerId % DIFFICULTY_LAYERS : layerId,
      type: Number(isHard),
    });
  }

  /** The tiles of a finished walk. If it doesn't count, the player stands where the server says. */
  async Walk(positions: readonly Tile[]): Promise<void> {
    const walk = { positions: positions.map(tileOf), type: this.localType };
    if (!(await ask('risk', 'Walk', walk))) await this.GetLayerInfo();
  }

  /** Leaves a place within the layer. */
  async Quit(): Promise<void> {
    await ask('risk', 'Quit', { type: this.localType });
  }

  // ---- What happens there

  getVoByPosition(position: Place): EventVO | undefined {
    return this.curLayerInfo.events.find(held => isSame(held.position, position));
  }

  /** Of another layer than this one: nothing to do. */
  updateEventInfo(uuid: string | undefined, message: risk.Event | undefined): void {
    const { events, uuid: current } = this.curLayerInfo;
    if (!message?.position || (uuid && uuid !== current)) return;
    const held = this.getVoByPosition(message.position);
    if (held) held.update(message);
    else events.push(new EventVO(message));
    if (held && !held.type) events.splice(events.indexOf(held), 1);
    notify(CN.GUAJI_LAYER_EVENT_INFO_UPDATE, { event: held });
  }

  /** For those whose look hangs on more than their record. */
  redrawEvents(type: number): void {
    const events = this.curLayerInfo.events.filter(event => event.type === type);
    for (const event of events) event.isDirty = true;
    if (events.length) notify(CN.GUAJI_LAYER_EVENT_INFO_UPDATE, {});
  }

  /** Nothing else begins until the server has answered. Whoever asks shows what it brings. */
  readonly TriggerEvent = oneAtATime(async (position: Place, key?: string) => {
    const event = this.getVoByPosition(position);
    if (!event) return undefined;
    const { eventId } = event;
    if (!Config.riskEvent()[eventId]) return void tell('事件不存在');
    this.tempData = { eventId };
    return ask('risk', 'TriggerEvent', {
      position: tileOf(position),
      type: this.localType,
      ...(key !== undefined && { key }),
    });
  });

  /** Answers count from 1. */
  async Answer(order: number, position: Place) {
    const body = { order, position: tileOf(position), type: this.localType };
    const reply = await ask('risk', 'Answer', body);
    if (!reply) return undefined;
    const event = this.getVoByPosition(position);
    // The next question comes by itself.
    if (event) event.info = [];
    notify(CN.GUAJI_LAYER_EVENT_INFO_UPDATE, { event });
    notify(CN.GUIDE_MAKE_FLOW);
    return reply;
  }

  async ShopBuy(grid: number, num: number, position: Place): Promise<void> {
    const body = { grid, num, position: tileOf(position), type: this.localType };
    const reply = await ask('risk', 'ShopBuy', body);
    if (reply) GameMVC.backpackPy.handleClientReward(reply.clientReward);
  }

  // ---- How much of the layer is explored

  async GetLayerProgress() {
    const reply = await ask('risk', 'GetLayerProgress', { type: this.localType });
    if (reply) this.riskProgress = reply.riskProgress;
    return reply;
  }

  /** Without an id: of this layer. What other layers bring changes nothing of its progress. */
  async GetProgressReward(uuid = '', type = this.localType) {
    const reply = await ask('risk', 'GetProgressReward', { uuid, type });
    if (!reply) return undefined;
    if (!uuid || uuid === this.riskProgress?.uuid) this.riskProgress = reply.riskProgress;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    return reply;
  }

  checkGZGZHNotice(): boolean {
    return !Utils.LocalStorageUtil.getTodayVaild(FOLLOWED_KEY);
  }
}
