import { notify } from '../app/AppFacade.ts';
import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { dropQuestions } from '../app/confirm.ts';
import { afterFight } from '../app/fight.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { history } from '../app/history.ts';
import { MainJumpConfig, ModuleStyle } from '../app/MainJumpConfig.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { constant } from '../data/Config.ts';
import { EWchessRoomStatus } from '../data/enums/chess.ts';
import { MODULE } from '../data/enums/MODULE.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { clock } from '../engine/clock.ts';
import type { wchess } from '../gen/messages.ts';
import { SocketConst } from '../net/Socket.ts';
import { ZzqChessPick, ZzqChessCardDetail } from './cards.ts';
import { ZzqHeroHaloPanel } from './halos.ts';
import { ZzqPlayerHeadFactory } from './heads.ts';
import './rankings.ts';
import { byPlace } from './standings.ts';
import { ZzqAchievementGet, ZzqAchievementRewardShow } from './trophies.ts';
import { ZzqAchievement, ZzqAchievementReward } from './ZzqAchievement.ts';
import { ZzqBattleRecordPanel } from './ZzqBattleRecordPanel.ts';
import { ZzqChess } from './ZzqChess.ts';
import { ZzqChessResult } from './ZzqChessResult.ts';
import { ZzqDataInfo } from './ZzqDataInfo.ts';
import { ZzqHeroBookView } from './ZzqHeroBookView.ts';
import { ZzqLevelData } from './ZzqLevelData.ts';
import { ZzqMatchingView } from './ZzqMatchingView.ts';
import { ZzqNovice } from './ZzqNovice.ts';
import { ZzqPlayerInfo } from './ZzqPlayerInfo.ts';
import { ZzqStatistics } from './ZzqStatistics.ts';

const { Matched, Handle, Battle, ChickenDinner } = EWchessRoomStatus;
/** Until the battle's screen has closed. */
const AFTER_BATTLE = 500;

/** Opens the screens of auto-chess, and follows the game from phase to phase. */
export class ZzqMediator extends BaseMediator {
  static readonly N = 'ZzqMediator';
  static readonly SV = {
    MATCHING: 1,
    CHESS_MAIN: 2,
    STATISTICS: 3,
    DETAIL: 4,
    RECORD: 5,
    PLAYERINFO: 6,
    HEROBOOK: 7,
    HEROHALO: 8,
    RESULT: 9,
    DATAINFO: 10,
    NOVICE: 11,
    LEVELDATA: 12,
    ACHIEVEMENT: 13,
    ACHIEVEMENTREWARD: 14,
    ACHIEVEMENTREWARDSHOW: 15,
    GETACHIEVEMENT: 16,
  } as const;
  static readonly VIEWS = {
    MATCHING: ZzqMatchingView,
    CHESS_MAIN: ZzqChess,
    STATISTICS: ZzqStatistics,
    DETAIL: ZzqChessCardDetail,
    RECORD: ZzqBattleRecordPanel,
    PLAYERINFO: ZzqPlayerInfo,
    HEROBOOK: ZzqHeroBookView,
    HEROHALO: ZzqHeroHaloPanel,
    RESULT: ZzqChessResult,
    DATAINFO: ZzqDataInfo,
    NOVICE: ZzqNovice,
    LEVELDATA: ZzqLevelData,
    ACHIEVEMENT: ZzqAchievement,
    ACHIEVEMENTREWARD: ZzqAchievementReward,
    ACHIEVEMENTREWARDSHOW: ZzqAchievementRewardShow,
    GETACHIEVEMENT: ZzqAchievementGet,
  };

  chessRootView: ZzqChess | undefined;
  #cards: ZzqChessPick | undefined;
  /** The phase that was handled last. */
  #lastState: number | undefined;
  #isOut = false;

  protected override readonly closesOnJumps = false;
  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.Wchess);
  protected override readonly askOnce = () => void GameMVC.zzqPy.GetAchieveLevel();
  override readonly interests = {
    [CN.CONFIG_ALL_LOADED]: () => {
      const [prepare = 0, fight = 0] = constant('WchessTimeCycle') ?? [];
      Object.assign(GameMVC.zzqPy.CONFIG, { OPPERA_TM: prepare, BATTLE_TM: fight });
    },
    // The room of another connection may be gone: whoever enters asks anew.
    [CN.LOGIN_FINAL_DONE]: () => (GameMVC.zzqPy.curRoomInfo = undefined),
    [CN.GENERAL_PASS_DAY]: () => this.#room && void GameMVC.zzqPy.GetWchessRoomInfo(),
    [CN.ZZQ_UPDATE_ROOM_INFO]: () => this.#followRoom(),
    [CN.ZZQ_UPDATE_HERO_INFO]: () => {
      this.chessRootView?.updateEffect();
      this.chessRootView?.updateHeroList();
    },
    [CN.ZZQ_UPDATE_CARD_INFO]: () => this.#cards?.updateView(),
    [CN.ZZQ_UPDATE_CUR_PLAYER]: () => {
      this.#cards?.updateCardColor();
      this.chessRootView?.updateCurPlayerInfo();
    },
    [CN.ZZQ_UPDATE_BARRAGE]: () => {
      if (!GameMVC.fightPy.isInFight) this.chessRootView?.updateBarrage();
    },
    [CN.ZZQ_STATUS_FIGHT_END]: ({ uuid }: { uuid?: string }) => {
      const { latestFightStatis } = GameMVC.zzqPy;
      const isLatest = latestFightStatis?.battleInfo?.uuid === uuid;
      if (isLatest) return void clock.setTimeout(() => this.#showOutcome(), AFTER_BATTLE);
      this.chessRootView?.updatePlayerHeads();
      this.chessRootView?.popResult();
    },
    [CN.ZZQ_UPDATE_REWARD_INFO]: () => {
      this.updateView(ZzqMediator.SV.ACHIEVEMENT);
      this.updateView(ZzqMediator.SV.ACHIEVEMENTREWARD);
    },
    [CN.ZZQ_UPDATE_REWARDCUP_INFO]: (params: { info: wchess.WchessTaskP }) =>
      this.showSubView(ZzqMediator.SV.GETACHIEVEMENT, params),
    [CN.ZZQ_STATUS_QUIT]: () => this.#quit(),
    // The room may have gone on without the player, whom the end of a battle must not lead back here now.
    [SocketConst.SOCKET_RECONNECT]: () => {
      if (!(this.chessRootView ?? this.#room)) return;
      for (const key of ['ZZQ', 'ZZQ_MATCH', String(MODULE.Wchess)]) history.forget(key);
      notify(CN.ZZQ_STATUS_QUIT);
    },
  };

  constructor() {
    super(ZzqMediator.N);
    const { SV } = ZzqMediator;
    const isOpen = () => {
      const isOn = Boolean(Utils.SDKMgr.getPerformConfig(SWITCH.SwitchZzq));
      if (!isOn) tell('敬请期待');
      return isOn && Utils.UnlockMgr.checkPass(MODULE.Wchess).allow;
    };
    const enter = async (params?: object) => {
      // Back from a battle.
      if (this.chessRootView?.stage) return this.showSubView(SV.CHESS_MAIN, params);
      const isStillHere = history.watch();
      const isKnown = await GameMVC.zzqPy.GetWchessRoomInfo();
      if (!isStillHere()) return undefined;
      if (!isKnown) return MainJumpConfig.jumpTo();
      const isPlaying = (GameMVC.zzqPy.curRoomInfo?.status ?? 0) >= Matched;
      if (isPlaying) this.showSubView(SV.CHESS_MAIN, params);
      else MainJumpConfig.jumpTo('ZZQ_MATCH', false, params);
    };
    const zzq = {
      clickFunc: enter,
      moduleStyle: ModuleStyle.ZZQ,
      isOpen,
      noCheck: true,
    };
    MainJumpConfig.register({
      ZZQ: zzq,
      [MODULE.Wchess]: zzq,
      ZZQ_MATCH: {
        clickFunc: params => this.showSubView(SV.MATCHING, params),
        moduleStyle: ModuleStyle.ZZQ,
        noCheck: true,
      },
    });
  }

  protected override onViewCreate(id?: number): void {
    if (id !== ZzqMediator.SV.CHESS_MAIN) return;
    this.chessRootView = this.getSubView<ZzqChess>(id);
    this.#cards = this.chessRootView!.gp_pick.add(new ZzqChessPick());
    this.#cards.visible = false;
  }

  showCards(): void {
    if (this.#cards) this.#cards.visible = true;
  }

  get #room(): ZzqMatchingView | undefined {
    return this.getSubView<ZzqMatchingView>(ZzqMediator.SV.MATCHING);
  }

  #followRoom(): void {
    const status = GameMVC.zzqPy.curRoomInfo?.status ?? 0;
    if (status < Matched) return this.updateView(ZzqMediator.SV.MATCHING);
    if (this.#room) {
      this.hideSubView(ZzqMediator.SV.MATCHING);
      MainJumpConfig.jumpTo('ZZQ');
    } else if (this.chessRootView?.isCreateComplete) this.#enterPhase(status);
  }

  /** Room messages come more often than phases change. */
  #enterPhase(status: number): void {
    const { zzqPy } = GameMVC;
    const board = this.chessRootView!;
    const { curPlayer, CONFIG } = zzqPy;
    const isPlaying = curPlayer && curPlayer.life > 0;
    // What was to be decided in one phase is over in the next. Whoever is out is only asked whether to leave.
    if (isPlaying && status !== this.#lastState) dropQuestions();
    board.updateCurPlayerInfo();
    this.updateView(ZzqMediator.SV.LEVELDATA);
    if (status === Handle && this.#lastState !== Handle) {
      // Whoever still looks at the last battle would lose the time for the next.
      this.hideSubView(ZzqMediator.SV.STATISTICS);
      board.countDown('准备回合', CONFIG.OPPERA_TM);
      board.updatePlayerHeads();
      if (isPlaying) {
        void zzqPy.GetHeroList();
        this.showCards();
        if (curPlayer.level > zzqPy.oldlevel) board.showUp();
        zzqPy.oldlevel = curPlayer.level;
        // The last battle may still be shown.
      } else afterFight('zzq_out', () => this.#fallOut());
    } else if (status === Battle) {
      // It lies over the players, whose lives the battle is about.
      if (this.#lastState !== Battle) this.#cards!.visible = false;
      board.countDown('战斗回合', CONFIG.BATTLE_TM);
    }
    // The last battle is seen to its end.
    else if (status === ChickenDinner) afterFight('zzq_end', () => this.#finish());
    this.#lastState = status;
  }

  /** The game goes on without the player, who may watch it. */
  #fallOut(): void {
    if (this.#isOut || !this.#cards) return;
    this.#isOut = true;
    this.#cards.visible = false;
    const { curPlayer, curRoomInfo } = GameMVC.zzqPy;
    const place = curRoomInfo!.players.toSorted(byPlace).indexOf(curPlayer!) + 1;
    if (place) tell(`你已出局，本局第${place}名`);
  }

  #finish(): void {
    if (!this.chessRootView) return;
    tell('战斗结束');
    this.leaveSubView(ZzqMediator.SV.CHESS_MAIN);
    notify(CN.ZZQ_STATUS_QUIT);
    this.showSubView(ZzqMediator.SV.RESULT);
  }

  #showOutcome(): void {
    const board = this.chessRootView;
    if (!board) return;
    this.#cards?.updateCardColor();
    board.updatePlayerHeads();
    board.popResult();
    board.updateBarrage();
    board.updateIsStreak();
  }

  #quit(): void {
    dropQuestions();
    // A trophy of the last battle has not been seen yet.
    for (const id of this.subViewIds)
      if (id !== ZzqMediator.SV.GETACHIEVEMENT) this.hideSubView(id, undefined, true);
    this.chessRootView = this.#cards = this.#lastState = undefined;
    this.#isOut = false;
    GameMVC.zzqPy.curHeroList.length = 0;
    ZzqPlayerHeadFactory.clear();
  }
}
