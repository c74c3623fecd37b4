import { notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { afterWayBack } from '../app/fight.ts';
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
import { Fight, type ExitCallback, type FightRequest } from './Fight.ts';
import { SBattleInfo, SFinalBattleResult } from './records.ts';

/** One match of a series that is seen again: its result is shown with the series' score. */
export interface SeriesPlayback {
  teams: readonly { name?: string | undefined; avatar?: string | undefined }[];
  winC: number;
  loseC: number;
  result: number | undefined;
  battleType: number;
}

const PET_SLOT = 7;
/** Stands in for whom the tables don't know. */
const STAND_IN = 41_010_040;
const CHESS_SPEED = 3;
/** What the battle before has brought is told first. */
const BEHIND_OTHERS = -1;

/** Asks for battles, takes their records, and runs what follows when the battle screen has closed. */
export class FightPy extends BaseProxy {
  static readonly N = 'FightPy';
  /** The battle that is under way. */
  fight: Fight | undefined;
  /** From the request to its first record. */
  timeout = 5000;
  /** Layouts by camp. */
  readonly positionTypes: Record<number, number> = {};
  /** How the last battle has ended. */
  lastsFinalBattleResultVO = new SFinalBattleResult();
  /** Until its result has closed. */
  playbackResult: SeriesPlayback | undefined;
  /** For developers: every battle can be skipped. */
  forceCanSkip = false;
  #timeScale: number = FIGHT_CONST.SPEED_X1;
  #timer: number | undefined;
  /** What follows the battles that have ended. */
  readonly #afterwards: ExitCallback[] = [];

  constructor() {
    super(FightPy.N);
  }

  get isInFight(): boolean {
    return this.fight !== undefined;
  }

  get fightType(): number | undefined {
    return this.fight?.reqFightParams.type;
  }

  get timeScale(): number {
    return this.#timeScale;
  }
  set timeScale(speed: number) {
    this.#timeScale = speed;
    notify(CN.FIGHT_SPEED_UPDATE);
  }

  /** False while another battle is under way: that request never hears of it again. */
  accept(request: FightRequest): boolean {
    if (this.fight && !this.fight.dailyFakeFight) {
      this.log('其他战斗正在进行，暂时无法开始新的战斗');
      return false;
    }
    this.fight ??= new Fight(request);
    this.fight.reqFightParams = request;
    // The next round of auto-chess does not wait.
    const isChess = request.type === EBattleType.EBattleTypeWchess && !GameMVC.zzqPy.debug_slowFight;
    Utils.TimerManager.setTimeScaleExtra(isChess ? CHESS_SPEED : 1);
    this.reqFight(this.fight);
    if (request.isPassive) request.preloadCB?.();
    return true;
  }

  reqFight(fight: Fight): void {
    const { reqFightParams: request } = fight;
    const { pb1, pb2, params, isPassive, doneCB } = request;
    this.addDelayCBAfterFightExit(doneCB, pb1);
    if (!isPassive && !(pb1 && pb2)) return this.handleException('缺少pb1或pb2有误');
    clock.clearTimeout(this.#timer);
    this.#timer = clock.setTimeout(() => this.handleException('战斗请求超时'), this.timeout);
    if (isPassive) return;
    // In a chain, the battle before has had its own.
    fight.sFinalBattleResultVO.cbRet = undefined;
    let isRefused = false;
    const refused = () => (isRefused = true);
    void ask(pb1 as never, pb2 as never, params as never, { refused }).then((reply: unknown) => {
      if (this.fight?.reqFightParams !== request) return;
      if (!reply) {
        // A refusal has been told by the connection. The server may still owe the answer to an equal request.
        if (!isRefused) tell('服务器没有回应，请稍后再试');
        return this.handleException();
      }
      fight.sFinalBattleResultVO.cbRet = reply;
      request.reqCB?.(reply);
    });
  }

  respBattleResultP(record: battle.SBattleResultP, fromQueue = false): void {
    const { fight } = this;
    if (!fight) return this.log('reqFightParams丢失跳过播放');
    if (!fromQueue && fight.battleInfo) {
      const [first] = fight.multiFightOriginPushs;
      if (first && first.battleType !== record.battleType)
        return this.log('该战斗跟当前堆积的战报不是同一战斗类型，跳过处理');
      fight.multiFightOriginPushs.push(record);
      if (fight.dailyFakeFight) this.#leaveChainedFight(fight);
      return;
    }
    if (fight.reqFightParams.needCopy)
      Utils.SDKMgr.copyToClipBoard(JSON.stringify(record), code =>
        tell(code === 0 ? '复制成功' : '复制失败'),
      );
    clock.clearTimeout(this.#timer);
    fight.sBattleResultVO = record;
    fight.sFinalBattleResultVO.sum(record);
    fight.battleInfo = new SBattleInfo(record.battleInfo, fromQueue);
    if (record.escaped) return notify(CN.FIGHT_SHOW_RESULT);
    const isChess = this.fightType === EBattleType.EBattleTypeWchess;
    for (const team of record.teams) this.positionTypes[team.camp ?? 0] = layoutOf(team, isChess);
    if (fromQueue) notify(CN.FIGHT_OPEN_FIGHT);
    else MainJumpConfig.jumpTo('FIGHT');
  }

  respBattleInfoP(info?: battleDef.SBattleInfo): void {
    if (info) this.fight?.addRounds(info);
  }

  fightEnd(): void {
    const { fight } = this;
    if (!fight) return;
    const { reqFightParams, sBattleResultVO: record, exitCallbacks } = fight;
    const { type } = reqFightParams;
    const isToldFor =
      type === EBattleType.EBattleTypeStormWar
        ? [EBattleResult.EBattleResultWin, EBattleResult.EBattleResultLose]
        : [EBattleResult.EBattleResultWin];
    const isTest = type === EBattleType.EBattleTypeTest;
    if (record && !isTest && isToldFor.some(result => result === record.result))
      void ask('battle', 'BattleEnd', { battleType: type });
    clock.clearTimeout(this.#timer);
    this.lastsFinalBattleResultVO = fight.sFinalBattleResultVO;
    this.#afterwards.push(...exitCallbacks);
    this.fight = undefined;
    notify(CN.FIGHT_ALL_DONE_AND_EXIT);
    this.queueExceExitCB();
  }

  /** For what has to wait until the battle screen has closed; at once if there is nothing to wait for. */
  addDelayCBAfterFightExit(cb: ExitCallback['cb'] | undefined, source = '', order = 0): void {
    if (!cb) return;
    const queue = this.fight?.exitCallbacks ?? this.#afterwards;
    if (!this.fight && !queue.length) return cb(this.lastsFinalBattleResultVO);
    if (queue.some(entry => entry.source === source)) return;
    queue.push({ cb, source, order });
    queue.sort((a, b) => b.order - a.order);
  }

  /** Runs one callback; each calls this again when it has done its work. One that throws is passed over. */
  queueExceExitCB(): void {
    const next = this.#afterwards.shift();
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
    // Another record may be on its way: it keeps its own score.
    if (moduleId === MODULE.TeamArena && data && !this.isInFight) notify(CN.FIGHT_TEAM_RECORD_PLAYBACK, data);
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
  ): Promise<readonly Row[] | undefined> {
    const reply: any = await ask(pkg as never, message as never);
    return reply && (reply[key] ?? []);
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
    if (this.fight?.dailyFakeFight) this.#leaveChainedFight(this.fight);
    else if (!this.fight?.battleInfo) notify(CN.FIGHT_CLOSE_FIGHT);
  }

  /** The next record has come, or will never come. */
  #leaveChainedFight(fight: Fight): void {
    fight.dailyFakeFight = false;
    notify(CN.FIGHT_CLOSE_FIGHT);
  }
}

/** Records of these modes are for players who are on the mode's screen, and not leaving it. */
const screens: Record<number, { module: number; isLeaving: () => boolean; missed?: () => void }> = {
  [EBattleType.EBattleTypeTeamExpedition]: {
    module: MODULE.TeamExpedition,
    isLeaving: () => GameRootLayer.gameLayer.isMiWuShow(),
  },
  [EBattleType.EBattleTypeStormWar]: {
    module: MODULE.StormWar,
    isLeaving: () => GameRootLayer.gameLayer.isMenShow(),
    // It may have led to another layer, where whoever comes back stands.
    missed: () => notify(CN.STORM_WAR_BATTLE_FINISH),
  },
};

/** A ranked match that was found during another battle is none of its series. */
function isApart({ sBattleResultVO, reqFightParams }: Fight, battleType: number): boolean {
  const { EBattleTypeWorldKing: ranked, EBattleTypeBattleBack: seenAgain } = EBattleType;
  const running = sBattleResultVO?.battleType ?? reqFightParams.type;
  return battleType === ranked && running !== ranked && running !== seenAgain;
}

export const FightProcessor = pushGroup({
  'battle.SBattleInfoP': ({ battleInfo }) => GameMVC.fightPy.respBattleInfoP(battleInfo),
  'battle.SBattleResultP': function take(record: battle.SBattleResultP): void {
    const { fightPy } = GameMVC;
    const { fight } = fightPy;
    const { battleType = 0 } = record;
    if (fight && isApart(fight, battleType)) {
      fight.rankedMatch = record;
      return afterWayBack('ranked match', () => take(record), BEHIND_OTHERS);
    }
    // Who watches the first battle of a team has left that screen for it.
    const isWatched =
      battleType === EBattleType.EBattleTypeTeamExpedition &&
      fight?.sBattleResultVO?.battleType === battleType;
    const screen = isWatched ? undefined : screens[battleType];
    if (screen && (history.current() !== String(screen.module) || screen.isLeaving())) {
      screen.missed?.();
      return console.log('条件不允许，不需要播放战斗', battleType);
    }
    if (fight) return fightPy.respBattleResultP(record);
    const scenery = battleType === EBattleType.EBattleTypeRisk && GameMVC.guajiPy.curLayerTheme;
    notify(CN.FIGHT_REQ_ANY_FIGHT, {
      type: battleType,
      isPassive: true,
      ...scenery,
      preloadCB: () => fightPy.respBattleResultP(record),
    } satisfies FightRequest);
  },
});
