import { notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { history } from '../app/history.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { ask } from '../app/messages.ts';
import { pushGroup } from '../app/pushGroup.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { EBattleResult, EBattleType } from '../data/enums/battle.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { clock, guard } from '../engine/clock.ts';
import type { battle, battleDef } from '../gen/messages.ts';
import { FIGHT_CONST, layoutOf } from './FIGHT_CONST.ts';
import { SBattleInfo, SFinalBattleResult } from './records.ts';

/** Body of `FIGHT_REQ_ANY_FIGHT`. */
export interface FightRequest {
  /** `EBattleType`, or the code of an activity. */
  type: number;
  /** Package and name of the message that asks for the battle. */
  pb1?: string;
  pb2?: string;
  params?: unknown;
  /** Nothing is asked: the record comes by itself, or from `preloadCB`. */
  isPassive?: boolean;
  /** For developers: the battle stops when the fighters stand, and the record goes into the clipboard. */
  testSkill?: boolean;
  needCopy?: boolean;
  preloadCB?: () => void;
  reqCB?: (reply: any) => void;
  /** Runs after the battle screen has closed; calls `queueExceExitCB` when it is done. */
  doneCB?: (result: SFinalBattleResult) => void;
  bg?: string;
  bgm?: string;
  customParams?: unknown;
  /** A defeat comes without advice on how to get stronger. */
  ignoreStringWay?: boolean;
  /** Of a battle that is seen again: the fighter with whom the player wins or loses, unless it is their own. */
  ownId?: number | undefined;
}

/** One match of a series that is seen again: its result is shown with the series' score. */
export interface SeriesPlayback {
  teams: readonly { name?: string | undefined; avatar?: string | undefined }[];
  winC: number;
  loseC: number;
  result: number | undefined;
  battleType: number;
}

interface ExitCallback {
  cb: (result: SFinalBattleResult) => void;
  source: string;
  order: number;
}

const PET_SLOT = 7;
/** Stands in for whom the tables don't know. */
const STAND_IN = 41_010_040;
const CHESS_SPEED = 3;

/** Asks for battles and holds their records, from the request to what follows when the battle screen has closed. */
export class FightPy extends BaseProxy {
  static readonly N = 'FightPy';
  fightType: number | undefined;
  reqFightParams: FightRequest | undefined;
  isInFight = false;
  /** From the request to its first record. */
  timeout = 5000;
  /** The record that is played, or was played last. */
  sBattleResultVO: battle.SBattleResultP | undefined;
  readonly battleInfo = new SBattleInfo();
  /** Layouts by camp. */
  readonly positionTypes: Record<number, number> = {};
  /** Records that came while another one was played. */
  readonly multiFightOriginPushs: battle.SBattleResultP[] = [];
  sFinalBattleResultVO = new SFinalBattleResult();
  lastsFinalBattleResultVO = new SFinalBattleResult();
  /** Until its result has closed. */
  playbackResult: SeriesPlayback | undefined;
  /** The next battle of a chain has been asked for while the last one still stands on the screen. */
  dailyFakeFight = false;
  /** For developers: every battle can be skipped. */
  forceCanSkip = false;
  #timeScale: number = FIGHT_CONST.SPEED_X1;
  #timer: number | undefined;
  #exitCallbacks: ExitCallback[] = [];

  constructor() {
    super(FightPy.N);
  }

  get timeScale(): number {
    return this.#timeScale;
  }
  set timeScale(speed: number) {
    this.#timeScale = speed;
    notify(CN.FIGHT_SPEED_UPDATE);
  }

  get round(): battleDef.SBattleRound | undefined {
    return this.battleInfo.rounds[0];
  }

  /** False while another battle is under way: that request never hears of it again. */
  accept(request: FightRequest): boolean {
    if (this.isInFight && !this.dailyFakeFight) {
      this.log('其他战斗正在进行，暂时无法开始新的战斗');
      return false;
    }
    this.fightType = request.type;
    this.reqFightParams = request;
    // Of a chain, the last battle still counts if the next one never comes.
    if (!this.dailyFakeFight) this.sBattleResultVO = undefined;
    // The next round of auto-chess does not wait.
    const isChess = request.type === EBattleType.EBattleTypeWchess && !GameMVC.zzqPy.debug_slowFight;
    Utils.TimerManager.setTimeScaleExtra(isChess ? CHESS_SPEED : 1);
    this.reqFight(request);
    if (request.isPassive) request.preloadCB?.();
    return true;
  }

  reqFight(request: FightRequest): void {
    const { pb1, pb2, params, isPassive, doneCB } = request;
    this.isInFight = true;
    this.lastsFinalBattleResultVO = new SFinalBattleResult();
    this.addDelayCBAfterFightExit(doneCB, pb1);
    if (!isPassive && !(pb1 && pb2)) return this.handleException('缺少pb1或pb2有误');
    clock.clearTimeout(this.#timer);
    this.#timer = clock.setTimeout(() => this.handleException('战斗请求超时'), this.timeout);
    if (isPassive) return;
    void ask(pb1 as never, pb2 as never, params as never).then((reply: unknown) => {
      if (this.reqFightParams !== request) return;
      // A refusal has been told by the connection.
      if (!reply) return this.handleException();
      this.lastsFinalBattleResultVO.cbRet = reply;
      request.reqCB?.(reply);
    });
  }

  respBattleResultP(record: battle.SBattleResultP, fromQueue = false): void {
    if (!fromQueue && this.battleInfo.uuid) {
      const [first] = this.multiFightOriginPushs;
      if (first && first.battleType !== record.battleType)
        return this.log('该战斗跟当前堆积的战报不是同一战斗类型，跳过处理');
      this.multiFightOriginPushs.push(record);
      if (this.dailyFakeFight) this.#leaveChainedFight();
      return;
    }
    if (!this.reqFightParams) return this.log('reqFightParams丢失跳过播放');
    if (this.reqFightParams.needCopy)
      Utils.SDKMgr.copyToClipBoard(JSON.stringify(record), code =>
        tell(code === 0 ? '复制成功' : '复制失败'),
      );
    clock.clearTimeout(this.#timer);
    this.sBattleResultVO = record;
    this.sFinalBattleResultVO.sum(record);
    if (record.escaped) return notify(CN.FIGHT_SHOW_RESULT);
    this.battleInfo.update(record.battleInfo, fromQueue);
    const isChess = this.fightType === EBattleType.EBattleTypeWchess;
    for (const team of record.teams) this.positionTypes[team.camp ?? 0] = layoutOf(team, isChess);
    if (fromQueue) notify(CN.FIGHT_OPEN_FIGHT);
    else MainJumpConfig.jumpTo('FIGHT');
  }

  /** More rounds of a record that is being played or waits. */
  respBattleInfoP(info?: battleDef.SBattleInfo): void {
    if (!info) return;
    if (info.uuid === this.battleInfo.uuid) return this.battleInfo.pushRounds(info);
    const waiting = this.multiFightOriginPushs.find(({ battleInfo }) => battleInfo?.uuid === info.uuid);
    waiting?.battleInfo!.rounds.push(...info.rounds);
  }

  /** Drops what has been played; gives what comes next. */
  nextRound(): battleDef.SBattleRound | undefined {
    this.battleInfo.rounds.shift();
    return this.round;
  }

  changeNextSeqAttack(): battleDef.SBattleAttack | undefined {
    this.round?.seqAttack.shift();
    return this.round?.seqAttack[0];
  }

  fightEnd(): void {
    const { sBattleResultVO: record, sFinalBattleResultVO: sum } = this;
    const isToldFor =
      this.fightType === EBattleType.EBattleTypeStormWar
        ? [EBattleResult.EBattleResultWin, EBattleResult.EBattleResultLose]
        : [EBattleResult.EBattleResultWin];
    const isTest = this.fightType === EBattleType.EBattleTypeTest;
    if (record && !isTest && isToldFor.some(result => result === record.result))
      void ask('battle', 'BattleEnd', { battleType: this.fightType! });
    sum.cbRet = this.lastsFinalBattleResultVO.cbRet;
    this.lastsFinalBattleResultVO = sum;
    this.sFinalBattleResultVO = new SFinalBattleResult();
    this.isInFight = false;
    this.reqFightParams = undefined;
    notify(CN.FIGHT_ALL_DONE_AND_EXIT);
    this.queueExceExitCB();
  }

  /** For what has to wait until the battle screen has closed; at once if there is nothing to wait for. */
  addDelayCBAfterFightExit(
    cb: ExitCallback['cb'] | undefined,
    source = '',
    order = 0,
    beforeFightReq = false,
  ): void {
    if (!cb || this.#exitCallbacks.some(entry => entry.source === source)) return;
    if (!beforeFightReq && !this.isInFight && !this.#exitCallbacks.length)
      return cb(this.lastsFinalBattleResultVO);
    this.#exitCallbacks.push({ cb, source, order });
    this.#exitCallbacks.sort((a, b) => b.order - a.order);
  }

  /** Runs one callback; each calls this again when it has done its work. One that throws is passed over. */
  queueExceExitCB(): void {
    const next = this.#exitCallbacks.shift();
    if (next && !guard(() => next.cb(this.lastsFinalBattleResultVO))) this.queueExceExitCB();
  }

  /** `data` is for a match of the team arena. */
  BattlePlayBack(
    uuids: string | readonly string[],
    {
      moduleId,
      data,
      ownId,
      doneCB,
    }: { moduleId?: number; data?: SeriesPlayback; ownId?: number | undefined; doneCB?: () => void } = {},
  ): void {
    if (moduleId === MODULE.TeamArena && data) notify(CN.FIGHT_TEAM_RECORD_PLAYBACK, data);
    notify(CN.FIGHT_REQ_ANY_FIGHT, {
      type: EBattleType.EBattleTypeBattleBack,
      pb1: 'battle',
      pb2: 'BattlePlayBack',
      params: { uuids: [uuids].flat() },
      ownId,
      ...(doneCB && {
        doneCB: () => {
          doneCB();
          this.queueExceExitCB();
        },
      }),
    } satisfies FightRequest);
  }

  /** A list of battles, from the field of the reply that has it. */
  async CommonFightRecord<Row>(
    pkg: string,
    message: string,
    key: string,
    callback: (records: readonly Row[]) => void,
  ): Promise<void> {
    const reply: any = await ask(pkg as never, message as never);
    if (reply) callback(reply[key] ?? []);
  }

  /** The row that gives a fighter's model, race and name. */
  getConfigByFightEntity({ entityId = 0, code = 0 }: battleDef.SBattleEntity): Record<string, any> {
    const isChess = this.fightType === EBattleType.EBattleTypeWchess;
    const heroes = Config.allHeroConfig();
    const isPet = !isChess && entityId % 10 === PET_SLOT;
    const row = isPet ? Config.allPetConfig()[code] : (heroes[code] ?? Config.creepConfig(code));
    if (row) return row;
    console.warn('使用临时配置', code);
    return heroes[STAND_IN] ?? {};
  }

  /** The request has failed; without a text the reason was told already. */
  handleException(text?: string): void {
    clock.clearTimeout(this.#timer);
    if (text) Utils.MsgUtils.addErrMsg(undefined, text);
    if (this.dailyFakeFight) this.#leaveChainedFight();
    else if (!this.battleInfo.uuid) notify(CN.FIGHT_CLOSE_FIGHT);
  }

  /** The next record has come, or will never come. */
  #leaveChainedFight(): void {
    this.dailyFakeFight = false;
    notify(CN.FIGHT_CLOSE_FIGHT);
  }
}

/** Records of these modes are for players who are on the mode's screen, and not leaving it. */
const screens: Record<number, { module: number; isLeaving: () => boolean }> = {
  [EBattleType.EBattleTypeTeamExpedition]: {
    module: MODULE.TeamExpedition,
    isLeaving: () => GameRootLayer.gameLayer.isMiWuShow(),
  },
  [EBattleType.EBattleTypeStormWar]: {
    module: MODULE.StormWar,
    isLeaving: () => GameRootLayer.gameLayer.isMenShow(),
  },
};

export const FightProcessor = pushGroup({
  'battle.SBattleInfoP': ({ battleInfo }) => GameMVC.fightPy.respBattleInfoP(battleInfo),
  'battle.SBattleResultP': record => {
    const { fightPy } = GameMVC;
    const { battleType = 0 } = record;
    const screen = screens[battleType];
    if (screen && (history.current() !== String(screen.module) || screen.isLeaving()))
      return console.log('条件不允许，不需要播放战斗', battleType);
    if (fightPy.reqFightParams) return fightPy.respBattleResultP(record);
    const scenery = battleType === EBattleType.EBattleTypeRisk && GameMVC.guajiPy.curLayerTheme;
    notify(CN.FIGHT_REQ_ANY_FIGHT, {
      type: battleType,
      isPassive: true,
      ...scenery,
      preloadCB: () => fightPy.respBattleResultP(record),
    } satisfies FightRequest);
  },
});
