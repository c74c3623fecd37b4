import { notify } from '../../app/AppFacade.ts';
import { BaseMediator } from '../../app/BaseMediator.ts';
import { CN } from '../../app/CN.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { isXYX, Utils } from '../../app/Utils.ts';
import { GameMgr } from '../../net/GameMgr.ts';
import { mustAnswer } from '../../ui/dialogs/mustAnswer.ts';

import { ModifyAvatar } from './ModifyAvatar.ts';
import { ChangeRoleNamePanel, XYXUserInfoView } from './names.ts';
import { PlayerInfoPanel } from './PlayerInfoPanel.ts';
import { ServersPanel } from './ServersPanel.ts';
import { SystemSettingPanel } from './settings.ts';

/** The server's code for it. */
const LOGGED_IN_ELSEWHERE = 10_143;

/** The player's profile and everything that is changed there. */
export class PlayerMediator extends BaseMediator {
  static readonly N = 'PlayerMediator';
  static readonly SV = {
    MAIN: 1,
    SERVER_LIST: 2,
    MODIFY_AVATAR: 3,
    SYSTEM_SETTING: 4,
    ROLE_NAME: 5,
    XYX_USERINFO: 6,
  } as const;
  static readonly VIEWS = {
    MAIN: PlayerInfoPanel,
    SERVER_LIST: ServersPanel,
    MODIFY_AVATAR: ModifyAvatar,
    SYSTEM_SETTING: SystemSettingPanel,
    ROLE_NAME: ChangeRoleNamePanel,
    XYX_USERINFO: XYXUserInfoView,
  };

  protected override readonly closesOnJumps = false;
  override readonly interests = {
    [CN.PLAYERINFO_MAIN_UPDATE]: () => this.getSubView(PlayerMediator.SV.MAIN)?.updateView(),
    // Free places of the team are filled from there, and the way to the VIP levels begins there.
    [CN.HERO_UPDATE]: () => this.getSubView(PlayerMediator.SV.MAIN)?.updateView(),
    [CN.PLAYER_VIP_LEVEL_UP]: () => this.getSubView(PlayerMediator.SV.MAIN)?.updateView(),
    [CN.GUIDE_FIRST_CHARPTER_END]: () => GameMVC.playerPy.checkAndPopSthWhenFirstGuideEnd(),
    [CN.PLAYER_INFO_ERROR]: ({ error }: { error?: number }) => error === LOGGED_IN_ELSEWHERE && this.#leave(),
    [CN.PLAYER_LEVEL_UP]: (levels: { oldLevel: number; newLevel: number }) => {
      Utils.MsgUtils.shengjiEffect();
      this.getSubView(PlayerMediator.SV.MAIN)?.updateView();
      notify(CN.QQZONE_PUSH_MESSAGE, { data: levels, type: 'playerLevelUp' });
    },
  };

  constructor() {
    super(PlayerMediator.N);
    MainJumpConfig.register({
      XYX_USERINFO: { ignoreStack: true, clickFunc: param => this.#askPlatform(param?.cb) },
    });
  }

  /** The account has come in elsewhere. The channel may say so in its own words, and lead on. */
  #leave(): void {
    Utils.Socket.needReconnect = false;
    let [commonTips, lead] = ['该账号已在其他地方登陆，是否刷新游戏？', GameMgr.restart];
    Utils.SDKMgr.cmd({ type: 'DingHaoTiShi' }, (answer?: { tips?: string; clickCB?: () => void } | null) => {
      commonTips = answer?.tips ?? commonTips;
      lead = answer?.clickCB ?? lead;
    });
    // Where it leads may be told later than the words.
    mustAnswer(commonTips, () => lead());
  }

  /** Name and picture that the player has on the platform. */
  #askPlatform(tell?: (answer: unknown) => void): void {
    // Some hosts answer null.
    const cb = (answer: unknown) => tell?.(answer ?? undefined);
    const askPlayer = () => this.showSubView(PlayerMediator.SV.XYX_USERINFO, { cb });
    if (!isXYX()) return askPlayer();
    Utils.SDKMgr.cmd({ type: 'AuthSetting', scope: 'scope.userInfo' }, isAllowed => {
      if (isAllowed) Utils.SDKMgr.cmd({ type: 'GetOpenData' }, cb);
      else askPlayer();
    });
  }
}
