import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { Utils } from '../../app/Utils.ts';
import { MODULE } from '../../data/enums/MODULE.ts';
import { TeamExpeJiJieCenterPanel, TeamExpeJiJieMyTeamPanel } from './panels.ts';
import './rankings.ts';
import { TeamExpeditionChallengeView } from './TeamExpeditionChallengeView.ts';
import { TeamExpeView } from './TeamExpeView.ts';

export class TeamExpeMediator extends BaseMediator {
  static readonly N = 'TeamExpeMediator';
  static readonly SV = { MAIN: 1, DETAIL: 2, JIJIE_CENTER: 3, JIJIE_MY_TEAM: 4 } as const;
  static readonly VIEWS = {
    MAIN: TeamExpeView,
    DETAIL: TeamExpeditionChallengeView,
    JIJIE_CENTER: TeamExpeJiJieCenterPanel,
    JIJIE_MY_TEAM: TeamExpeJiJieMyTeamPanel,
  };

  protected override readonly canAsk = () => Utils.UnlockMgr.isUnlocked(MODULE.TeamExpedition);
  protected override readonly askDaily = async () => {
    const { teamExpePy } = GameMVC;
    if ((await teamExpePy.GetTeamExpeditionInfo()) && teamExpePy.amILeader())
      void teamExpePy.GetApplyRecord();
  };
  override readonly interests = {
    [CN.TEAMEXPE_UPDATE_INFO]: () => this.updateView(TeamExpeMediator.SV.MAIN),
    [CN.TEAMEXPE_UPDATE_TEAM_INFO]: () => {
      this.updateView(TeamExpeMediator.SV.JIJIE_CENTER);
      this.updateView(TeamExpeMediator.SV.JIJIE_MY_TEAM);
      this.#main?.updateTeamInfo();
      GameMVC.friendPy.clearInviteHistory(MODULE.TeamExpedition);
    },
    [CN.MAIN_COORDINATEINFO_UPDATE]: ({ type }: { type: number }) =>
      type === MODULE.TeamExpedition && this.#main?.updateCoordInfo(),
    [CN.TEAMEXPE_UPDATE_MAP]: () => this.#main?.updateMap(),
    // After a battle the screen is being built anew.
    [CN.TEAMEXPE_OPEN_GATE]: () => {
      const { MAIN } = TeamExpeMediator.SV;
      this.setCBAfterSubViewShow(MAIN, () => this.getSubView<TeamExpeView>(MAIN)?.openGate());
    },
  };

  constructor() {
    super(TeamExpeMediator.N);
    MainJumpConfig.registerViews(
      MODULE.TeamExpedition,
      TeamExpeMediator,
      'MAIN',
      'JIJIE_CENTER',
      'JIJIE_MY_TEAM',
    );
    NoticeManager.setChildType(NT.TEAM_EXPE_REWARD_ENTRANCE, [
      NT.TEAM_EXPE_REWARD,
      NT.TEAM_EXPE_APPLY_CENTER,
    ]);
    NoticeManager.setChildType(NT.TEAM_EXPE_APPLY_CENTER, NT.TEAM_EXPE_APPLY_BTN);
  }

  protected override onViewCreate(): void {
    notify(CN.CITY_SWITCH_DBCLOCKPAUSE, true);
    notify(CN.GUAJI_HIDE_ALL_SUBVIEW);
  }

  get #main(): TeamExpeView | undefined {
    return this.createdView(TeamExpeMediator.SV.MAIN);
  }
}
