import { notify } from '../app/AppFacade.ts';
import { BaseMediator } from '../app/BaseMediator.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { MainJumpConfig } from '../app/MainJumpConfig.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { BeforeLoginUI, ENTERS_ALONE } from './BeforeLoginUI.ts';
import { EffectTestView } from './EffectTestView.ts';
import { RoleTestView } from './RoleTestView.ts';
import { endQuestion, offerLogin } from './LoginPy.ts';
import { NewLoginInput, NewLoginUI } from './NewLoginUI.ts';
import { SocketConst } from '../net/Socket.ts';

/** The login's screens, and what the connection leads to. */
export class LoginMediator extends BaseMediator {
  static readonly N = 'LoginMediator';
  static readonly SV = {
    MAIN: 1,
    BEFORE_LOGIN: 2,
    LOGIN_PANEL: 6,
    LOGIN_INPUT_PANEL: 7,
    EFFECT_TEST: 9,
    OL_TEST: 10,
  } as const;
  static readonly VIEWS = {
    BEFORE_LOGIN: BeforeLoginUI,
    LOGIN_PANEL: NewLoginUI,
    LOGIN_INPUT_PANEL: NewLoginInput,
    EFFECT_TEST: EffectTestView,
    OL_TEST: RoleTestView,
  };

  override readonly interests = {
    [CN.LOGIN_HTTP_LOGIN_SUCESS]: () => this.#forward(CN.LOGIN_HTTP_LOGIN_SUCESS),
    [CN.LOGIN_UPDATE_SERVER]: () => this.#forward(CN.LOGIN_UPDATE_SERVER),
    [CN.LOGIN_GO_LOGIN_LOGIN_SUCESS]: () => this.#forward(CN.LOGIN_GO_LOGIN_LOGIN_SUCESS),
    [CN.LOGIN_GO_LOGIN_LOGIN_FAIL]: () => this.#forward(CN.LOGIN_GO_LOGIN_LOGIN_FAIL),
    [CN.LOGIN_GO_LOGINGAME_LOGIN_SUCESS]: () => void this.#enterGame(),
    [SocketConst.SOCKET_CONNECT]: () => this.#connected(),
    [SocketConst.SOCKET_RECONNECT]: () => this.#connected(),
    [SocketConst.SOCKET_NOCONNECT]: () => {
      tell('网络连接失败');
      this.#forward(SocketConst.SOCKET_NOCONNECT);
    },
  };

  constructor() {
    super(LoginMediator.N);
    MainJumpConfig.register({ LOGIN: { clickFunc: () => this.showSubView(LoginMediator.SV.BEFORE_LOGIN) } });
  }

  #forward(type: string): void {
    this.getSubView<BeforeLoginUI>(LoginMediator.SV.BEFORE_LOGIN)?.updateView({ type });
  }

  #connected(): void {
    endQuestion();
    const { loginPy, playerPy } = GameMVC;
    const accepted = playerPy.loginStatusVO.state >= 150;
    Utils.SDKMgr.nodeRecord(accepted ? 300301 : 300201);
    if (accepted) void loginPy.goLoginGameLoginGame();
    else void loginPy.goLoginLogin();
  }

  async #enterGame(): Promise<void> {
    if (GameMVC.loginPy.userVO.checkAddictive()) return;
    this.hideAllSubView();
    const { playerPy, loginPy, fightPy } = GameMVC;
    // What the lost moment has left open would lie over the scenes. The result of a battle is still read: only what that
    // hides goes. A new player is still being asked for a name.
    if (loginPy.loginGameVO.isCreated) PopUpManager.closeAll(panel => !fightPy.isInFight || !panel.visible);
    if (!(await playerPy.GetPlayerInfo())) return offerLogin();
    Utils.SDKMgr.nodeRecord(300401);
    Utils.SDKMgr.enterFlow('LoginGameR');
    loginPy.enteredMain = true;
    Utils.LocalStorageUtil.removeItem(ENTERS_ALONE, true);
    MainJumpConfig.jumpTo('MAIN');
    MainJumpConfig.jumpTo('GUAJI');
    await this.#loadGuild();
  }

  /** Features load what their guild allows, so they wait for it. */
  async #loadGuild(): Promise<void> {
    const ask = () => GameMVC.guildPy.getPlayerGuildReq();
    if (!(await ask()) && !(await ask())) return offerLogin();
    Utils.SDKMgr.nodeRecord(300402);
    notify(CN.LOGIN_FINAL_DONE);
    const { loginPy } = GameMVC;
    if (!loginPy.isNewDay) return;
    loginPy.isNewDay = false;
    notify(CN.GENERAL_PASS_DAY);
  }
}
