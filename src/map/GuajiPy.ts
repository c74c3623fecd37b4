import { facade, notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { serverTime } from '../data/calendar.ts';
import { CN } from '../app/CN.ts';
import { fight } from '../app/fight.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { layers } from '../app/layers.ts';
import { ask } from '../app/messages.ts';
import { NoticeManager } from '../app/NoticeManager.ts';
import { NT } from '../app/NT.ts';
import { oneAtATime } from '../app/oneAtATime.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { ResourceUtils } from '../app/ResourceUtils.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { readCell } from '../data/cells.ts';
import { Config, constant } from '../data/Config.ts';
import { EBattleResult, EBattleType } from '../data/enums/battle.ts';
import { EActivityType } from '../data/enums/EActivityType.ts';
import { RiskEventType, RiskNodeType } from '../data/enums/map.ts';
import { Held } from '../data/vo/held.ts';
import { DemonVO, EventVO, LayerVO, MapVO, RiskMultiSRoomInfo, type SPositionVO } from '../data/vo/maps.ts';
import { clock } from '../engine/clock.ts';
import type { demon, gameDef, risk, riskMulti } from '../gen/messages.ts';
import { isSame, type Tile } from './engine/terrain.ts';
import { BaseEpRewardView } from '../ui/dialogs/BaseEpRewardView.ts';

type Done = (() => void) | undefined;
type Place = Partial<Tile>;

const DIFFICULTY_KEY = 'guajiLayerType';
/** Layers of the harder mode are numbered from here. */
export const DIFFICULTY_LAYERS = 20_000;
/** Set by the screens that ask to follow the official account. */
const FOLLOWED_KEY = 'HAS_CLICK_GZGZH_BTN';

const tileOf = ({ x = 0, y = 0 }: Place): Tile => ({ x, y });

/**
 * The exploration of the world: the layer that the player is on and what happens there, mines, quick battles, maps
 * of treasures, demons, and the room of those who explore together.
 */
export class GuajiPy extends BaseProxy {
  static readonly N = 'GuajiProxy';

  readonly curLayerInfo = new LayerVO();
  /** The last layer of each difficulty. */
  readonly lastCurLayerId: (number | undefined)[] = [];
  /** Layers that are open, by difficulty. */
  readonly allLayersInfo: (risk.Layer[] | undefined)[] = [];
  riskProgress: risk.SRiskProgress | undefined;
  minesInfo: risk.SMine[] = [];
  /** The most mines that were ever held in this session. */
  mineNum = 0;
  quickBattleInfo: risk.SQuickBattle | undefined;
  readonly AllMapInfo = new Held<gameDef.RiskMap, MapVO>(MapVO);
  /** Maps whose treasure lies in this layer. */
  curLayerCBT: MapVO[] = [];
  readonly demonList = new Map<string, DemonVO>();
  playerDemonInfo: demon.SPlayerDemonInfo | undefined;
  readonly riskMultiRoomInfo = new RiskMultiSRoomInfo();
  /** The event that was triggered last; a battle tells who waits there, once. */
  tempData: { eventId: number; showed?: boolean } | undefined;
  #localType: number | undefined;

  constructor() {
    super(GuajiPy.N);
    NoticeManager.registerCB(NT.GUAJI_MULTI, () => this.checkMultiNotice());
    for (const dot of [NT.GUAJI_GZGZH, NT.GUAJI_GZGZH2, NT.GUAJI_GZGZH3])
      NoticeManager.registerCB(dot, () => this.checkGZGZHNotice());
  }

  /** 0 normal, 1 the harder mode; known after a restart too. */
  get localType(): number {
    return (this.#localType ??= Number(Utils.LocalStorageUtil.getItem(DIFFICULTY_KEY)) || 0);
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
    if (isEnterNewLayer) this.curLayerCBT = [];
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
        ? `${Config.riskFortress()[id]?.name}(${num}层)`
        : type === RiskNodeType.Maze
          ? `${Config.riskMaze()[id]?.name}(${num}层)`
          : (Config.risk()[id]?.name ?? '');
    const place = hasCoordinates ? `(${x},${y})` : '';
    return name + place + (inner?.type ? `-${this.getShowTipsForPosition(inner, hasCoordinates)}` : '');
  }

  /** The layers that are open. */
  async GetLayerNum(done?: Done, type = this.localType): Promise<void> {
    const reply = await ask('risk', 'GetRiskLayers', { type });
    if (!reply) return;
    this.allLayersInfo[type] = reply.list;
    done?.();
  }

  /** Goes to a layer from anywhere. */
  async MiniTriggerEvent(layerId: number): Promise<void> {
    const isHard = layerId > DIFFICULTY_LAYERS;
    await ask('risk', 'SwitchRisk', {
      num: isHard ? layerId % DIFFICULTY_LAYERS : layerId,
      type: Number(isHard),
    });
  }

  /** The tiles of a finished walk. */
  async Walk(positions: readonly Tile[]): Promise<void> {
    await ask('risk', 'Walk', { positions: positions.map(tileOf), type: this.localType });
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
    if (!message?.position || uuid !== current) return;
    const held = this.getVoByPosition(message.position);
    if (held) held.update(message);
    else events.push(new EventVO(message));
    if (held?.type === RiskEventType.None) events.splice(events.indexOf(held), 1);
    notify(CN.GUAJI_LAYER_EVENT_INFO_UPDATE, { event: held });
  }

  /** Nothing else begins until the server has answered. `isQuiet`: whoever asks shows the reward. */
  readonly TriggerEvent = oneAtATime(
    (position: Place, key?: string, done?: (reply: risk.TriggerEventR) => void, isQuiet?: boolean) =>
      this.#trigger(position, key, done, isQuiet),
  );

  async #trigger(
    position: Place,
    key: string | undefined,
    done: ((reply: risk.TriggerEventR) => void) | undefined,
    isQuiet = false,
  ): Promise<void> {
    const event = this.getVoByPosition(position);
    if (!event) return;
    const { eventId, type } = event;
    if (!Config.riskEvent()[eventId]) return tell('事件不存在');
    this.tempData = { eventId };
    const reply = await ask('risk', 'TriggerEvent', {
      position: tileOf(position),
      type: this.localType,
      ...(key !== undefined && { key }),
    });
    if (!reply) return;
    const config = event.description;
    const rewards = reply.clientReward;
    if (config && type === RiskEventType.StoryCreep) {
      // A battle comes first.
      const { fightPy } = GameMVC;
      const tellResult = (isWon: boolean) => {
        const obj = new BaseEpRewardView({
          config,
          rewards: isWon ? rewards : undefined,
          order: Number(!isWon),
        });
        PopUpManager.addPopUp({ obj });
        fightPy.queueExceExitCB();
      };
      const isWon = EBattleResult.EBattleResultWin;
      fightPy.addDelayCBAfterFightExit(({ result }) => tellResult(result === isWon), 'storyCreep', 0, true);
    } else if (rewards && config && !isQuiet)
      PopUpManager.addPopUp({ obj: new BaseEpRewardView({ eventId, config, rewards }) });
    done?.(reply);
  }

  /** Answers count from 1. */
  async Answer(
    order: number,
    position: Place,
    done?: (order: number, reward: gameDef.SClientReward | undefined) => void,
    showsReward = true,
  ): Promise<void> {
    const reply = await ask('risk', 'Answer', {
      order,
      position: tileOf(position),
      type: this.localType,
    });
    if (!reply) return;
    const event = this.getVoByPosition(position);
    // The next question comes by itself.
    if (event) event.info = [];
    if (showsReward) GameMVC.backpackPy.handleClientReward(reply.clientReward);
    notify(CN.GUAJI_LAYER_EVENT_INFO_UPDATE, { event });
    notify(CN.GUIDE_MAKE_FLOW);
    done?.(order, reply.clientReward);
  }

  async ShopBuy(grid: number, num: number, position: Place, closeCB?: Done): Promise<void> {
    const body = { grid, num, position: tileOf(position), type: this.localType };
    const reply = await ask('risk', 'ShopBuy', body);
    if (reply) GameMVC.backpackPy.handleClientReward(reply.clientReward, closeCB && { closeCB });
  }

  // ---- How much of the layer is explored

  async GetLayerProgress(done?: Done): Promise<void> {
    const reply = await ask('risk', 'GetLayerProgress', { type: this.localType });
    if (!reply) return;
    this.riskProgress = reply.riskProgress;
    done?.();
  }

  /** Without an id: of this layer. What other layers bring changes nothing of its progress. */
  async GetProgressReward(uuid = '', done?: Done, type = this.localType): Promise<void> {
    const reply = await ask('risk', 'GetProgressReward', { uuid, type });
    if (!reply) return;
    if (!uuid || uuid === this.riskProgress?.uuid) this.riskProgress = reply.riskProgress;
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    done?.();
  }

  // ---- Mines

  async GetMineInfo(done?: Done): Promise<void> {
    const reply = await ask('risk', 'GetMineInfo', { type: this.localType });
    if (!reply) return;
    this.minesInfo = reply.infos ?? [];
    this.mineNum = Math.max(this.mineNum, this.minesInfo.length);
    this.updateNotice();
    done?.();
  }

  async GetMineRewards({ delay = 0, cb }: { delay?: number; cb?: Done } = {}): Promise<void> {
    const reply = await ask('risk', 'GetMineRewards');
    if (!reply) return;
    const { clientReward, infos } = reply;
    if (clientReward) clock.setTimeout(() => GameMVC.backpackPy.handleClientReward(clientReward), delay);
    this.minesInfo = infos ?? [];
    cb?.();
    notify(CN.GUAJI_UPDATE_RES_NOTICE, false);
  }

  updateMines(mines: readonly risk.SMine[]): void {
    this.minesInfo = this.minesInfo.map(held => mines.find(({ uuid }) => uuid === held.uuid) ?? held);
  }

  /** A mine that has worked too long is full. */
  updateNotice(): void {
    const now = serverTime();
    const card = GameMVC.activityPy?.hasWholeLifeCard
      ? GameMVC.activityPy.allActivityData[EActivityType.WholeLifeCard]
      : undefined;
    const longest = card && Number(readCell<number[]>(card.content)[2]);
    const isFull = this.minesInfo.some(({ id = 0, lastGiveDt }) => {
      const limit = longest || Config.riskMine()[id]?.upLimit || Infinity;
      return lastGiveDt && now - lastGiveDt >= limit;
    });
    notify(CN.GUAJI_UPDATE_RES_NOTICE, isFull);
  }

  // ---- Hours of income at once

  async getQuickBattleInfo(): Promise<void> {
    const reply = await ask('risk', 'GetQuickBattleInfo');
    if (reply) this.updateQuickBattleInfo(reply.info);
  }

  updateQuickBattleInfo(info: risk.SQuickBattle | undefined): void {
    this.quickBattleInfo = info;
    GameMVC.guajiMed.guajiUI?.updateQuickBattle();
  }

  async quickBattle(): Promise<void> {
    const reply = await ask('risk', 'QuickBattle');
    if (!reply) return;
    this.updateQuickBattleInfo(reply.info);
    GameMVC.backpackPy.handleClientReward(reply.clientReward);
    facade().updateView('GuajiMediator', 'MAIN');
  }

  async buyQuickBattleTimes(num: number): Promise<void> {
    const reply = await ask('risk', 'BuyQuickBattleTimes', { num });
    if (!reply) return;
    this.updateQuickBattleInfo(reply.info);
    await this.quickBattle();
  }

  // ---- Maps of treasures

  async GetRiskMapInfo(): Promise<void> {
    const reply = await ask('risk', 'GetRiskMapInfo');
    if (reply) this.updateMapInfo(reply.mapList ?? []);
  }

  updateMapInfo(maps: readonly gameDef.RiskMap[]): void {
    this.AllMapInfo.merge(maps);
    notify(CN.GUAJI_MAP_BACKPACK_UPDATE);
  }

  async OpenRiskMap(uuid: string): Promise<void> {
    const reply = await ask('risk', 'OpenRiskMap', { uuid });
    if (!reply) return;
    this.AllMapInfo.delete(uuid);
    notify(CN.GUAJI_MAP_BACKPACK_UPDATE);
    const { rewardCode = 0, clientReward: rewards } = reply;
    if (!rewards) return;
    const resultDesc = [Config.getRiskMapItemsByCode(rewardCode)?.desc ?? ''];
    PopUpManager.addPopUp({
      obj: new BaseEpRewardView({ config: { titleFixed: '藏宝图', resultDesc }, rewards }),
    });
  }

  /** The first map whose treasure lies in this layer. */
  checkCurLayerHasCBT(): MapVO | undefined {
    const here = this.curLayerInfo.position;
    this.curLayerCBT = [...this.AllMapInfo.values()].filter(({ position }) => position.match(here));
    return this.curLayerCBT[0];
  }

  // ---- Demons

  async GetPlayerDemonInfo(): Promise<void> {
    const reply = await ask('demon', 'GetPlayerDemonInfo', undefined, { noErrTips: true });
    if (reply) this.updatePlayerDemonInfo(reply.info);
  }

  updatePlayerDemonInfo(info: demon.SPlayerDemonInfo | undefined): void {
    this.playerDemonInfo = info;
    notify(CN.GUAJI_DEMON_UPDATE);
    facade().updateView('GuajiMediator', 'DEMON');
  }

  async GetDemonList(): Promise<void> {
    const reply = await ask('demon', 'GetDemonList', undefined, { noErrTips: true });
    if (!reply) return;
    this.demonList.clear();
    this.updateDemonList(reply.list ?? []);
  }

  updateDemonList(list: readonly demon.SDemon[], isPushed = false): void {
    const now = serverTime();
    const isOwn = ({ uuid = '', baseInfo }: demon.SDemon) =>
      !this.demonList.has(uuid) && GameMVC.loginPy.isSelf(baseInfo?.playerId);
    if (isPushed && list.some(isOwn)) {
      const parent = layers.popMsgLayer;
      void Utils.DragonBoneTools.playOnce({ effectName: 'common_swlx', parent, y: parent.height * 0.3 });
    }
    for (const message of list) {
      const { uuid = '', leftLife = 0, excapeDt = 0 } = message;
      const held = this.demonList.get(uuid);
      if (!leftLife || excapeDt <= now) this.demonList.delete(uuid);
      else if (held) held.update(message);
      else this.demonList.set(uuid, new DemonVO(message));
    }
    notify(CN.GUAJI_DEMON_UPDATE);
    facade().updateView('GuajiMediator', 'DEMON');
  }

  /** Those that the player may fight: without a challenge left only the own finds. The first to escape comes first. */
  get availableDemons(): DemonVO[] {
    if (!this.playerDemonInfo) return [];
    const now = serverTime();
    return [...this.demonList.values()]
      .filter(({ excapeDt }) => excapeDt > now)
      .filter(({ baseInfo }) => this.playerDemonInfo!.count || GameMVC.loginPy.isSelf(baseInfo.playerId))
      .sort((a, b) => a.excapeDt - b.excapeDt);
  }

  ChallengeDemon(uuid: string): void {
    if (!this.playerDemonInfo) return tell('找不到信息');
    if (!this.playerDemonInfo.count) return tell('挑战次数不足');
    fight(EBattleType.EBattleTypeDemon, 'demon', 'Challenge', { uuid }, ({ cbRet }) => {
      if (cbRet?.info) this.updatePlayerDemonInfo(cbRet.info);
    });
  }

  // ---- The room of those who explore together

  async RiskMultiCommand(
    name: 'GetRoomInfo' | 'ApplyRoom' | 'QuitRoom',
    body: riskMulti.ApplyRoom = {},
    done?: Done,
  ): Promise<void> {
    const reply = await ask('riskMulti', name, body);
    if (!reply) return;
    if (reply.info) this.updateRiskMultiRoomInfo(reply.info);
    done?.();
  }

  updateRiskMultiRoomInfo(info: riskMulti.SRoomInfo): void {
    this.riskMultiRoomInfo.update(info);
    NoticeManager.updateNotice(NT.GUAJI_MULTI);
    notify(CN.GUAJI_MULTI_GUAJI_ROOM_UPDATE);
  }

  /** Seconds that a member stays, and how many there are at most. */
  get riskMultiConstV(): { stay: number; capacity: number } {
    const [, stay = 0, capacity = 0] = constant<number[]>('riskMultiConfig') ?? [];
    return { stay, capacity };
  }

  checkMultiNotice(): boolean {
    const { riskMultiRoomInfo: room } = this;
    return room.id !== 0 && room.amIOwner() && room.members.length < this.riskMultiConstV.capacity;
  }

  checkGZGZHNotice(): boolean {
    return !Utils.LocalStorageUtil.getTodayVaild(FOLLOWED_KEY);
  }
}
