import { notify } from '../../app/AppFacade.ts';
import { BaseProxy } from '../../app/BaseProxy.ts';
import { serverTime } from '../../data/calendar.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { ask } from '../../app/messages.ts';
import type { Body, Reply } from '../../app/messages.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { pushGroup } from '../../app/pushGroup.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { constant } from '../../data/Config.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { RankingSubType, RankingType } from '../../data/enums/ranking.ts';
import { ManorEntityInfo } from '../../data/vo/maps.ts';
import { clock } from '../../engine/clock.ts';
import type { manor as wire, ranking, team } from '../../gen/messages.ts';
import { tileOf, type Tile } from '../../map/engine/terrain.ts';
import { keepTeamsOutside } from './formations.ts';
import { homecomingOf } from './homecoming.ts';
import { inSafeArea } from './safeAreas.ts';

const [NOT_OPEN, MAINTENANCE] = [10_046, 10_623];

/** Everybody leads three teams over one map of mines. The server moves them, and decides who works where. */
export class ManorProxy extends BaseProxy {
  static readonly N = 'ManorProxy';
  /** The player's scores and own teams. */
  playerProxyInfo: wire.PlayerProxyInfo = { playerEntityList: [] };
  /** The team that the player leads, from 1. */
  lastEntityIndex = 1;
  /** Every team that was seen on the map. */
  playerList: wire.PlayerEntityInfo[] = [];
  manorList: ManorEntityInfo[] = [];
  recordList: readonly wire.BattleRecordEntityInfo[] = [];
  ranks: ranking.GetCommonRankR | undefined;
  isShowRedPoint = false;
  /** Teams whose rewards are being claimed: nobody has to hear of them again. */
  readonly #claiming = new Set<number>();
  #timer: number | undefined;

  constructor() {
    super(ManorProxy.N);
    NoticeManager.setChildType(NT.CITY_EXT_ENTRANCE2, NT.MANOR_ENTRANCE);
    NoticeManager.registerCB(NT.MANOR_ENTRANCE, () => this.checkEntranceNotice(), this, MODULE.Manor);
  }

  checkEntranceNotice(): boolean {
    return this.isShowRedPoint;
  }

  get selfEntity(): wire.PlayerEntityInfo | undefined {
    return this.queryPlayerProxyInfoByEntityId();
  }

  queryManoeEntityByManorId(manorId: number): ManorEntityInfo | undefined {
    return this.manorList.find(mine => mine.manorId === manorId);
  }

  /** One of the player's own teams. */
  queryPlayerProxyInfoByEntityId(entityIndex = this.lastEntityIndex): wire.PlayerEntityInfo | undefined {
    return this.playerProxyInfo.playerEntityList.find(own => own.entityIndex === entityIndex);
  }

  // ---- What the server says

  /** A list holds all mines: those that it lacks are gone. */
  updateAllManorEntityInfo(mines: readonly wire.ManorEntityInfo[]): void {
    this.manorList = mines.map(mine => {
      const held = this.queryManoeEntityByManorId(mine.manorId ?? 0);
      held?.update(mine);
      return held ?? new ManorEntityInfo(mine);
    });
    notify(CN.MANOR_ALL_MANOR_UPDATE);
  }

  updateManorInfo(mine: wire.ManorEntityInfo): void {
    const held = this.queryManoeEntityByManorId(mine.manorId ?? 0);
    if (held) held.update(mine);
    else this.manorList.push(new ManorEntityInfo(mine));
  }

  updateAllPlayerEntityInfo(teams: readonly wire.PlayerEntityInfo[], isInit = false): void {
    for (const one of teams) {
      if (one.baseInfo) this.#merge(one);
      else this.log('服务器下推 PlayerEntityInfo 数据中 baseInfo 错误!');
    }
    this.#checkCollectReward();
    notify(CN.MANOR_ALL_PLAYER_UPDATE, { isInit });
    notify(CN.MANOR_BLOODNUM_UPDATE);
  }

  updatePlayerInfo(one: wire.PlayerEntityInfo | undefined): void {
    if (one?.baseInfo) this.#merge(one);
    notify(CN.MANOR_BLOODNUM_UPDATE);
  }

  updatePlayerProxyInfo(record: wire.PlayerProxyInfo | undefined): void {
    if (record) {
      // Another player may have logged in since.
      const before = this.playerProxyInfo.playerEntityList.filter(({ baseInfo }) =>
        GameMVC.loginPy.isSelf(baseInfo?.playerId),
      );
      this.lastEntityIndex = record.lastEntityIndex || this.lastEntityIndex;
      this.playerProxyInfo = { ...record, playerEntityList: before };
      for (const own of record.playerEntityList) this.#merge({ ...own, baseInfo: record.baseInfo! });
      this.checkRedPointState();
      this.#checkCollectReward();
    }
    notify(CN.MANOR_PLAYER_PROXY_INFO_UPDATE);
  }

  /** A team that has nothing to do calls, and one that has worked for long. */
  checkRedPointState(): void {
    const now = serverTime();
    const long = constant('ManorRedPointHintCycle') ?? Infinity;
    const isWanted = this.playerProxyInfo.playerEntityList.some(
      ({ manorId, captureDt = 0 }) => !manorId || now - captureDt > long,
    );
    if (isWanted === this.isShowRedPoint) return;
    this.isShowRedPoint = isWanted;
    NoticeManager.updateNotice(NT.MANOR_ENTRANCE);
  }

  updateBattleRecordInfo({ battleRecordEntityList }: wire.GetBattleRecordInfoR): void {
    this.recordList = battleRecordEntityList;
    notify(CN.MANOR_RECORD_UPDATE);
  }

  /** The map is left. */
  reset(): void {
    this.playerList = [];
    this.manorList = [];
  }

  /** The player's own teams stand in their record as well. */
  #merge(one: wire.PlayerEntityInfo): void {
    const { baseInfo, entityIndex, manorId } = one;
    const put = (list: wire.PlayerEntityInfo[]) => {
      const index = list.findIndex(
        other => other.baseInfo?.playerId === baseInfo?.playerId && other.entityIndex === entityIndex,
      );
      const before = list[index];
      // Who goes with the team, and what it does by itself, is not repeated by every message.
      for (const key of ['teamInfo', 'autoCaptureInfo'] as const)
        if (before?.[key]) one = { [key]: before[key], ...one };
      list.splice(index < 0 ? list.length : index, 1, one);
      return before;
    };
    put(this.playerList);
    if (!GameMVC.loginPy.isSelf(baseInfo?.playerId)) return;
    const before = put(this.playerProxyInfo.playerEntityList);
    if (before && entityIndex === this.lastEntityIndex && manorId && manorId !== before.manorId)
      notify(CN.MANOR_CAPTURE_SUCCESS);
  }

  #checkCollectReward(): void {
    const waiting = this.playerProxyInfo.playerEntityList.filter(
      ({ entityIndex = 0 }) => !this.#claiming.has(entityIndex),
    );
    const homecoming = homecomingOf(waiting);
    if (homecoming) notify(CN.MANOR_COLLECT_REWARD_SHOW, homecoming);
  }

  // ---- What the player asks for

  async GetManorInfo(): Promise<void> {
    const reply = await this.#askQuietly('GetManorInfo', {}, err => {
      if (err === MAINTENANCE) tell('该功能紧急维护，暂时未开启');
      else if (err === NOT_OPEN) tell('活动暂未开启');
      else Utils.MsgUtils.addErrMsg(err);
      notify(CN.MANOR_FORCE_EXIT);
    });
    if (!reply) return;
    void this.EnterIntoModule();
    this.updatePlayerProxyInfo(reply.playerProxyInfo);
    this.updateAllManorEntityInfo(reply.manorEntityList);
  }

  /** All teams, or the player's own; of team 0 the server takes the one that was led last. */
  async GetPlayerManorInfo(
    isSelf = false,
    entityIndex = this.lastEntityIndex,
    isInit = false,
  ): Promise<void> {
    const reply = await this.#askQuietly('GetPlayerManorInfo', { isSelf, entityIndex }, err => {
      if (err !== NOT_OPEN) Utils.MsgUtils.addErrMsg(err);
    });
    if (!reply) return;
    if (isSelf) this.updatePlayerProxyInfo(reply.playerProxyInfo);
    else this.updateAllPlayerEntityInfo(reply.playerEntityList, isInit);
  }

  async Walk(originalInfo: Tile, info: Tile, walkNum: number, safeAreaWalkNum: number): Promise<void> {
    const { lastEntityIndex: entityIndex } = this;
    const walk = { info, walkNum, originalInfo, safeAreaWalkNum, entityIndex };
    const reply = await ask('manor', 'Walk', walk);
    if (!reply) return;
    this.updateAllPlayerEntityInfo(reply.playerEntityList);
    this.updatePlayerProxyInfo(reply.playerProxyInfo);
  }

  /** Takes a free place for the team that the player leads. */
  async Capture(manorId: number): Promise<void> {
    const { lastEntityIndex: entityIndex } = this;
    const place = { manorId, tPlayerId: 0, entityIndex, tEntityIndex: 0 };
    if (!(await ask('manor', 'Capture', place))) return;
    void this.GetManorDetailInfo(manorId);
    void this.GetPlayerManorInfo(true);
    void this.GetPlayerManorInfo();
  }

  async LeaveManor(entityIndex = this.lastEntityIndex): Promise<void> {
    const reply = await ask('manor', 'LeaveManor', { entityIndex });
    if (!reply) return;
    this.updateAllPlayerEntityInfo(reply.playerEntityList);
    void this.GetPlayerManorInfo(true);
    void this.AccountRewards(entityIndex);
  }

  async AccountRewards(entityIndex = this.lastEntityIndex): Promise<void> {
    this.#claiming.add(entityIndex);
    const reply = await ask('manor', 'AccountRewards', { entityIndex });
    this.#claiming.delete(entityIndex);
    if (!reply) return;
    notify(CN.MANOR_GET_AWARD, { clientReward: reply.clientReward });
    this.updatePlayerInfo(reply.playerEntityInfo);
    notify(CN.MANOR_ALL_MANOR_UPDATE);
  }

  /** Of 0 the team rises at once. */
  async PurchaseBlood(num: number): Promise<void> {
    const { lastEntityIndex: entityIndex } = this;
    const reply = await ask('manor', 'PurchaseBlood', { num, entityIndex });
    if (!reply) return;
    this.updatePlayerInfo(reply.playerEntityInfo);
    void this.GetPlayerManorInfo();
  }

  async GetManorDetailInfo(manorId: number): Promise<void> {
    const reply = await ask('manor', 'GetManorDetailInfo', { manorId });
    if (!reply?.info) return;
    this.updateManorInfo(reply.info);
    notify(CN.MANOR_DETAIL_UPDATE);
    notify(CN.MANOR_ALL_MANOR_UPDATE);
  }

  /** False without an answer. */
  async GetBattleRecordInfo(): Promise<boolean> {
    const reply = await ask('manor', 'GetBattleRecordInfo');
    if (reply) this.updateBattleRecordInfo(reply);
    return Boolean(reply);
  }

  /** True if the server has taken the settings. `reason`: for the screen that has asked. */
  async AutoCapture(
    entityIndex: number,
    autoCaptureInfo: wire.AutoCaptureInfo,
    reason = '',
  ): Promise<boolean> {
    const reply = await ask('manor', 'AutoCapture', { entityIndex, autoCaptureInfo });
    if (!reply) return false;
    this.updatePlayerProxyInfo(reply.playerProxyInfo);
    notify(CN.MANOR_GET_AWARD, { clientReward: reply.clientReward });
    notify(CN.MANOR_AUTO_CAPTURE_UPDATE, { reason });
    return true;
  }

  async EnterIntoModule(): Promise<void> {
    await ask('manor', 'EnterIntoModule');
  }

  async LeaveModule(): Promise<void> {
    await ask('manor', 'LeaveModule');
  }

  async GetManorRank(): Promise<void> {
    const ranks = await ask('ranking', 'GetCommonRank', {
      rankType: RankingType.RankingTypeManorPlayer,
      rankSubType: RankingSubType.Three,
    });
    if (!ranks) return;
    this.ranks = ranks;
    notify(CN.MANOR_UPDATE_RANKS);
  }

  /** What of the edited teams may be saved, and what the player reads when it is. */
  checkFormation(
    edited: readonly Partial<team.STeam>[],
    editAll = false,
  ): { teams: readonly Partial<team.STeam>[]; savedTips?: string } {
    const own = this.playerProxyInfo.playerEntityList;
    if (!own.length) return { teams: edited };
    const saved = GameMVC.backpackPy.getModuleTeam(MODULE.Manor)?.teams ?? [];
    const outside = own.filter(({ coordinateInfo }) => !editAll && !inSafeArea(tileOf(coordinateInfo)));
    const { teams, refused } = keepTeamsOutside(
      edited,
      saved,
      outside.map(({ entityIndex = 0 }) => entityIndex),
    );
    const names = refused.map(teamNo => `队伍${teamNo}`).join('、');
    if (names) return { teams, savedTips: `${names}不在安全区,未保存成功!` };
    return { teams, ...(outside.length < own.length && { savedTips: '保存成功!' }) };
  }

  /** Keeps the red dot up to date while the player is elsewhere. */
  startTimer(delayMs: number): void {
    clock.clearTimeout(this.#timer);
    const poll = () => void this.GetPlayerManorInfo(true, 0);
    this.#timer = clock.setInterval(poll, delayMs);
    poll();
  }

  /** Refusals have words of their own, or none. */
  async #askQuietly<M extends 'GetManorInfo' | 'GetPlayerManorInfo'>(
    message: M,
    body: Body<'manor', M>,
    refused: (err: number | undefined) => void,
  ): Promise<Reply<'manor', M> | undefined> {
    if (!Utils.UnlockMgr.isUnlocked(MODULE.Manor)) return void this.log(`活动未开启, 中断请求 ${message}`);
    return ask('manor', message, body, { noErrTips: true, refused });
  }
}

export const ManorProcessor = pushGroup({
  /** Without mines it says that there are none. */
  'manor.ManorInfoP'({ info }) {
    GameMVC.manorPy.updateAllManorEntityInfo(info?.manorEntityList ?? []);
    GameMVC.manorPy.updateAllPlayerEntityInfo(info?.playerEntityList ?? []);
  },
  /** News for another team than the one that is led would only confuse. */
  'manor.PlayerEntityListP'({ playerEntityList, entityIndex }) {
    const { manorPy } = GameMVC;
    if (!entityIndex || entityIndex === manorPy.lastEntityIndex)
      manorPy.updateAllPlayerEntityInfo(playerEntityList);
  },
  'manor.ManorEntityListP'({ manorEntityList }) {
    GameMVC.manorPy.updateAllManorEntityInfo(manorEntityList);
    notify(CN.MANOR_REQUIRE_DETAIL);
  },
  'manor.BattleRecordEntityInfoP'({ info }) {
    if (GameMVC.loginPy.isSelf(info?.attackEntity?.baseInfo?.playerId))
      GameMVC.commonMed.pushBattleRecord(info!);
  },
  'manor.PlayerProxyInfoP': ({ playerProxyInfo }) => GameMVC.manorPy.updatePlayerProxyInfo(playerProxyInfo),
  'manor.AutoCaptureInfoP': ({ playerEntityInfo }) => GameMVC.manorPy.updatePlayerInfo(playerEntityInfo),
});
