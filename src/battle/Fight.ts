import type { battle, battleDef } from '../gen/messages.ts';
import { SFinalBattleResult, type SBattleInfo } from './records.ts';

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

/** What waits until the battle screen has closed. */
export interface ExitCallback {
  cb: (result: SFinalBattleResult) => void;
  source: string;
  order: number;
}

/** One battle with all its records, from its request until the screen has closed. */
export class Fight {
  /** The record that is played, or was played last. */
  sBattleResultVO: battle.SBattleResultP | undefined;
  /** What is left of it; nothing while none is played. */
  battleInfo: SBattleInfo | undefined;
  /** Records that came while another one was played. */
  readonly multiFightOriginPushs: battle.SBattleResultP[] = [];
  /** A ranked match that was found meanwhile: it follows as a battle of its own. */
  rankedMatch: battle.SBattleResultP | undefined;
  readonly sFinalBattleResultVO = new SFinalBattleResult();
  /** The next battle of a chain has been asked for while the last one still stands on the screen. */
  dailyFakeFight = false;

  readonly exitCallbacks: ExitCallback[] = [];

  /** A chain replaces the request. */
  constructor(public reqFightParams: FightRequest) {}

  get round(): battleDef.SBattleRound | undefined {
    return this.battleInfo?.rounds[0];
  }

  /** Drops what has been played; gives what comes next. */
  nextRound(): battleDef.SBattleRound | undefined {
    this.battleInfo?.rounds.shift();
    return this.round;
  }

  changeNextSeqAttack(): battleDef.SBattleAttack | undefined {
    this.round?.seqAttack.shift();
    return this.round?.seqAttack[0];
  }

  /** More rounds of a record that is being played or waits. */
  addRounds(info: battleDef.SBattleInfo): void {
    if (info.uuid === this.battleInfo?.uuid) return this.battleInfo!.pushRounds(info);
    const waiting = [...this.multiFightOriginPushs, this.rankedMatch].find(
      record => record?.battleInfo?.uuid === info.uuid,
    );
    waiting?.battleInfo!.rounds.push(...info.rounds);
  }
}
