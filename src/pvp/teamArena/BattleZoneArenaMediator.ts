import { asking } from '../../app/asking.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TeamArenaStatus } from '../../data/enums/pvp.ts';
import { BattleZoneArenaView } from './BattleZoneArenaView.ts';
import './rankings.ts';
import {
  BattleZoneArenaJiJieCenterPanel,
  BattleZoneArenaJiJieMyTeamPanel,
  BattleZoneArenaTeamInfoPanel,
  BattleZoneArenaTeamRecordPanel,
  BattleZoneEnrollPanel,
} from './panels.ts';

export class BattleZoneArenaMediator extends BaseMediator {
  static readonly N = 'BattleZoneArenaMediator';
  static readonly SV = {
    MAIN: 1,
    JIJIE_CENTER: 3,
    JIJIE_MY_TEAM: 4,
    TEAM_BATTLE_RECORD: 5,
    TEAM_INFO: 7,
  } as const;
  static readonly VIEWS = {
    MAIN: BattleZoneArenaView,
    JIJIE_CENTER: BattleZoneArenaJiJieCenterPanel,
    JIJIE_MY_TEAM: BattleZoneArenaJiJieMyTeamPanel,
    TEAM_BATTLE_RECORD: BattleZoneArenaTeamRecordPanel,
    TEAM_INFO: BattleZoneArenaTeamInfoPanel,
  };

  override readonly interests = {
    [CN.TEAM_ARENA_UPDATE_INFO]: () => this.updateView(BattleZoneArenaMediator.SV.MAIN),
    [CN.TEAM_ARENA_UPDATE_TEAM_INFO]: () => {
      this.updateView(BattleZoneArenaMediator.SV.JIJIE_CENTER);
      this.updateView(BattleZoneArenaMediator.SV.JIJIE_MY_TEAM);
      // Who was invited into the last team was not invited into the next one.
      if (!GameMVC.battleZoneArenaPy.isInTeam()) GameMVC.friendPy.clearInviteHistory(MODULE.TeamArena);
    },
    // Phases begin and end with time alone.
    [CN.GAME_HEARTBEAT]: () => NoticeManager.updateNotice(NT.TEAM_ARENA_ENTRANCE),
    [CN.FIGHT_ALL_DONE_AND_EXIT]: () => GameMVC.friendPy.clearInviteHistory(MODULE.TeamArena),
    [CN.LOGIN_FINAL_DONE]: () => void this.#start(),
    [CN.GENERAL_PASS_DAY]: () => {
      const { battleZoneArenaPy } = GameMVC;
      Object.assign(battleZoneArenaPy, { matchDay: undefined, groupInfos: undefined });
      battleZoneArenaPy.initSchedule();
      this.updateView(BattleZoneArenaMediator.SV.MAIN);
      if (Utils.UnlockMgr.isUnlocked(MODULE.TeamArena)) void battleZoneArenaPy.GetBattleZoneArenaInfo();
    },
  };

  constructor() {
    super(BattleZoneArenaMediator.N);
    MainJumpConfig.registerViews(MODULE.TeamArena, BattleZoneArenaMediator, 'JIJIE_CENTER', 'JIJIE_MY_TEAM');
    MainJumpConfig.register({
      [MODULE.TeamArena]: {
        isOpen() {
          const { isOpen } = GameMVC.battleZoneArenaPy.getOpenInfo();
          if (!isOpen) tell('未开启');
          return isOpen;
        },
        clickFunc: asking(
          () => GameMVC.battleZoneArenaPy.GetBattleZoneArenaInfo(),
          () => this.showSubView(BattleZoneArenaMediator.SV.MAIN),
        ),
      },
    });
  }

  async #start(): Promise<void> {
    const { battleZoneArenaPy } = GameMVC;
    // Whoever unlocks the arena later finds it open.
    battleZoneArenaPy.initSchedule();
    if (!Utils.UnlockMgr.isUnlocked(MODULE.TeamArena)) return;
    void battleZoneArenaPy.GetApplyRecord();
    if (!(await battleZoneArenaPy.GetBattleZoneArenaInfo())) return;
    const { status, remainingTime } = battleZoneArenaPy.getOpenInfo();
    if (status === TeamArenaStatus.Enroll && !battleZoneArenaPy.isEnrolled())
      PopUpManager.addPopUp({ obj: new BattleZoneEnrollPanel(remainingTime) });
  }
}
