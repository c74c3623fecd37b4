import { BaseFull } from '../app/BaseFull.ts';
import { CN } from '../app/CN.ts';
import { facade, notify } from '../app/AppFacade.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { TIMEOUT } from '../app/oneAtATime.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { UIActionManager } from '../app/UIActionManager.ts';
import { Utils } from '../app/Utils.ts';
import { Config } from '../data/Config.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import type { ServerVO } from '../data/vo/account.ts';
import { clock, guard } from '../engine/clock.ts';
import { Ev } from '../engine/events.ts';
import { readList } from '../engine/json.ts';
import { resources } from '../engine/resources.ts';
import { audio } from '../engine/sound.ts';
import { skinned } from '../engine/skin/skinned.ts';
import { CommandKeys, testScreens, versionText } from './debugLogin.ts';
import { showFloatingWindow } from './FloatingWindow.ts';
import { GameMgr } from '../net/GameMgr.ts';
import { Http } from '../net/Http.ts';
import { ServerMaintainView } from '../net/NetCheckingPanel.ts';
import { logoPicture, playLanterns } from '../app/loadingScreens.ts';
import { tell } from '../app/tell.ts';
import { offerLogin } from './LoginPy.ts';
import { NewLoginInput } from './NewLoginUI.ts';
import { NoticeBoardPanel } from './NoticeBoardPanel.ts';
import { pageParams } from '../net/pageParams.ts';
import { SocketConst } from '../net/Socket.ts';
import { loginForTest } from './testLogin.ts';

export const STATUS_DOTS: Record<string, string> = {
  1: 'chuanghao_img_hongdian_png',
  2: 'chuanghao_img_lvdian_png',
  3: 'chuanghao_img_lvdian_png',
  4: 'chuanghao_img_huidian_png',
};

/** Their login may need another tap. */
const HOSTS_WITH_RETRY = new Set(['oppo_xyx', 'vivo_xyx', 'xiaomi_xyx', 'meizu_xyx']);
/**
 * Kept until a player who entered without a tap is in the game: a connection that fails before that loads the page
 * anew, and must not do so again and again.
 */
export const ENTERS_ALONE = 'EntersAlone';
/** With one of these on, new players don't enter without a tap, either. */
const KEEP_OUT = [SWITCH.CloseAutoLoginWhenNoRole, SWITCH.ForceMaintainTips];
/** Stands before the picture of the title, if the channel brings it. */
const FOREGROUND = 'bg_dengluditu_ditu2_png';
const LOCK_TIME = 30_000;
const RETRY = 5000;
const isClosed = (server: ServerVO) => String(server.s_healthStatus) === '4';

/** Areas are counted in their group, 48 in each. */
export const serverLabel = ({ list_name, area }: ServerVO): string =>
  `${list_name}${((Number(area) - 1) % 48) + 1}服`;

/** The first screen: account, server, and the tap that enters the game. */
export class BeforeLoginUI extends skinned('BeforeLoginUISkin', BaseFull)<{ type?: string; data?: any }> {
  #canPopNotice = true;
  #retry: number | undefined;
  #lock: number | undefined;
  #closed: ServerMaintainView | undefined;
  #versionTaps = 0;
  readonly #keys = new CommandKeys();

  protected override childrenCreated(): void {
    const sdk = Utils.SDKMgr;
    const { other, IsDebug } = Utils.agentConfig;
    if (other?.topConnact)
      Object.assign(this.lb_connact, { text: `客服QQ：${other.topConnact}`, visible: true });
    this.btn_account.visible = !sdk.getPerformConfig(SWITCH.HideAccountBtn);
    sdk.cmd({ type: 'setDebugModel', value: Boolean(IsDebug) });
    this.img_logo.source = logoPicture();
    this.gp_choose.visible = Boolean(sdk.getPerformConfig(SWITCH.SWITCH_USER_XIEYI));
    if (sdk.getPerformConfig(SWITCH.SWITCH_FLOW_WINDOW)) showFloatingWindow();
    if (HOSTS_WITH_RETRY.has(Utils.agentConfig.AgentCode)) this.lb_serverName.text = '点击重新登录';
    const details: Record<string, string> = sdk.getPerformConfig(SWITCH.ShowLoginInfoDetail) || {};
    this.lb_details.text = sdk.getPerformConfig(SWITCH.ShowLoginInfo)
      ? ''
      : Object.values(details).join('\n');
    this.gp_debug.visible = Utils.DebugUtils.isDebug && !('banshu' in pageParams());
    this.cb_needGuide.selected = !sdk.getPerformConfig(SWITCH.CloseGuide);
    Utils.isNeedGuide = this.cb_needGuide.selected;
    sdk.nodeRecord(1);
    this.#setBackground();
    this.#listen();
    this.loghttpLogin();
    UIActionManager.fadeBlink(this.lb_start, true, false, 1000);
    void this.#prepareGame();
    const closed = sdk.getPerformConfig(SWITCH.ForceMaintainTips);
    if (closed) PopUpManager.addPopUp({ obj: new ServerMaintainView(closed), clickDarkClose: false });
  }

  override updateView(params?: { type?: string }): void {
    super.updateView();
    switch (params?.type) {
      case CN.LOGIN_HTTP_LOGIN_SUCESS:
        return void GameMVC.loginPy.getPlayerServer();
      case CN.LOGIN_UPDATE_SERVER:
        return this.#showServer();
      case CN.LOGIN_GO_LOGIN_LOGIN_SUCESS:
        return this.#preload();
      case CN.LOGIN_GO_LOGIN_LOGIN_FAIL:
      case SocketConst.SOCKET_NOCONNECT:
        this.#unlock();
    }
  }

  /** The channel's login, or the newest account of this device. */
  loghttpLogin(): void {
    const { loginPy } = GameMVC;
    const { clientPasswd, thirdUserSystem } = Utils.agentConfig;
    if (clientPasswd) return loginForTest(clientPasswd);
    if (thirdUserSystem) return Utils.SDKMgr.goLogin();
    const newest = loginPy.history.at(-1);
    if (newest) {
      const password = loginPy.passwordOf(newest);
      // Browsers keep no passwords: after a reload the player types it again.
      if (!password) return facade().showSubView('LoginMediator', 'LOGIN_PANEL');
      Object.assign(loginPy.userVO, { username: newest.acc, uuid: newest.acc, password });
    } else if (!loginPy.userVO.username) return PopUpManager.addPopUp({ obj: new NewLoginInput() });
    void loginPy.goHttpLogin();
  }

  /** The tap on the screen. */
  startGame(): void {
    if (GameMVC.playerPy.loginStatusVO.state < 1) this.loghttpLogin();
    else if (GameMVC.loginPy.serverList.length) this.onEnterBtnClick();
  }

  onEnterBtnClick(): void {
    const { loginPy, playerPy } = GameMVC;
    if (this.gp_choose.visible && !this.cb_tips.selected) return tell('请先阅读用户协议');
    Utils.SDKMgr.nodeRecord(300100);
    if (!loginPy.userVO.uuid) return console.warn('还没拿到登录uuid');
    const server = (loginPy.serverSelect = loginPy.serverList[0]);
    if (!server) {
      Utils.SDKMgr.nodeRecord(300103);
      tell('找不到服务器，请重试');
      return void loginPy.getPlayerServer();
    }
    if (isClosed(server)) {
      this.#showClosed();
      // It may have opened since.
      return void loginPy.getPlayerServer();
    }
    if (this.#lock !== undefined) return;
    this.#lockScreen();
    this.lb_tips.text = '正在匹配最佳服务器...';
    const isAgain = Utils.Socket.isConnecting;
    if (isAgain) Utils.SDKMgr.nodeRecord(300104);
    if (playerPy.loginStatusVO.state >= 150) {
      Utils.SDKMgr.nodeRecord(300105);
      GameMgr.connectGameSev(loginPy.gameAddress);
    } else {
      Utils.SDKMgr.nodeRecord(isAgain ? 300106 : 300102);
      const port = Http.isHttps() ? server.sPort : server.port;
      // Hosts are told of the player's guild and more from here on.
      void facade()
        .whole()
        .then(() => GameMgr.connectLoginSev(server.s_ip, port));
    }
    const isOther = (visited: ServerVO | undefined) => visited?.s_id && visited.s_id !== server.s_id;
    const visited = readList<ServerVO>(Utils.LocalStorageUtil.getItem('ServersList'), isOther);
    Utils.LocalStorageUtil.setItem('ServersList', JSON.stringify([...visited, server]));
  }

  #listen(): void {
    const showText = (name: 'text1' | 'text2', title: string) => () =>
      Config.helpConfig(texts =>
        PopUpManager.addPopUp({ obj: new NoticeBoardPanel({ title, fixedcontent: texts?.[name] ?? '' }) }),
      );
    this.img_startGame.onTap(() => this.startGame());
    this.btn_notice.onTap(() => this.#isKey(1) || PopUpManager.addPopUp({ obj: new NoticeBoardPanel() }));
    this.lb_protocol.onTap(() => PopUpManager.addPopUp({ obj: new NoticeBoardPanel() }));
    this.btn_account.onTap(() => {
      if (this.#isKey(2)) return;
      if (Utils.agentConfig.thirdUserSystem) Utils.SDKMgr.goLogin();
      else facade().showSubView('LoginMediator', 'LOGIN_PANEL');
    });
    this.gp_server.touchChildren = false;
    this.gp_server.onTap(() => facade().showSubView('PlayerMediator', 'SERVER_LIST'));
    this.lb_show1.onTap(showText('text1', '用户协议'));
    this.lb_show2.onTap(showText('text2', '隐私政策'));
    // Ten taps on the health notice show which build this is.
    this.lb_health.onTap(() => {
      if (++this.#versionTaps % 10) return void this.#isKey(0);
      this.lb_version.text = versionText();
      this.lb_version.visible = !this.lb_version.visible;
      this.#isKey(0);
    });
    for (const [button, open] of Object.entries(testScreens))
      this[button as keyof typeof testScreens].onTap(open);
    this.cb_needGuide.on(Ev.CHANGE, () => void (Utils.isNeedGuide = this.cb_needGuide.selected));
    this.once(Ev.REMOVED, () => {
      clock.clearTimeout(this.#retry);
      clock.clearTimeout(this.#lock);
    });
  }

  /** Testers' commands take the tap while the version is shown. */
  #isKey(key: 0 | 1 | 2): boolean {
    const { lb_version } = this;
    if (lb_version.visible) this.#keys.press(key, () => UIActionManager.blink(lb_version));
    return lb_version.visible;
  }

  #setBackground(): void {
    const own = Utils.SDKMgr.getPerformConfig(SWITCH.LoginBgRes);
    if (own || Utils.SDKMgr.getPerformConfig(SWITCH.EffectYange)) {
      this.img_startGame.source = own || 'bg_dengluditu_jpg';
      return;
    }
    if (resources.has(FOREGROUND)) this.img_startGame2.source = FOREGROUND;
    playLanterns(this.gp_eff);
    GameRootLayer.gameLayer.loadingUIEasy?.initDbAct();
  }

  #showServer(): void {
    const { loginPy } = GameMVC;
    const [server] = loginPy.serverList;
    clock.clearTimeout(this.#retry);
    this.lb_start.visible = Boolean(server);
    if (!server) {
      this.lb_serverName.text = '正在拉取';
      this.#retry = clock.setTimeout(() => void loginPy.getPlayerServer(), RETRY);
    } else {
      this.img_status.source = STATUS_DOTS[server.s_healthStatus];
      this.lb_serverName.text = serverLabel(server);
      if (isClosed(server)) {
        this.#canPopNotice = false;
        this.#showClosed();
        return;
      }
      if (this.#closed?.stage) this.#closed.hide();
      if (!KEEP_OUT.some(id => Utils.SDKMgr.getPerformConfig(id))) {
        return void loginPy.getAllPlayerServer().then(({ hasRole }) => {
          if (!this.stage) return;
          const { LocalStorageUtil } = Utils;
          // A new player enters without a tap, and would see no more of the notice than that it comes and goes.
          if (!hasRole && !LocalStorageUtil.getItem(ENTERS_ALONE, true)) {
            LocalStorageUtil.setItem(ENTERS_ALONE, '1', true);
            this.onEnterBtnClick();
          }
          if (this.#lock === undefined) this.#popNotice();
        });
      }
    }
    this.#popNotice();
  }

  #showClosed(): void {
    if (!this.#closed?.stage) PopUpManager.addPopUp({ obj: (this.#closed = new ServerMaintainView()) });
  }

  #popNotice(): void {
    if (!this.#canPopNotice || Utils.SDKMgr.getPerformConfig(SWITCH.DelayPopNoticePanel)) return;
    this.#canPopNotice = false;
    const isHere = () => Boolean(this.stage) && this.#lock === undefined;
    void GameMVC.loginPy.getGameNotice(undefined, isHere);
  }

  /** While the player reads and types. Who is quicker waits behind the door for what is left. */
  async #prepareGame(): Promise<void> {
    await resources.whenQuiet();
    // First what takes a while to unpack.
    if (!Config.unzipFinish && (await resources.loadGroup('preload_pack'))) Config.unzipSync(undefined);
    await facade().whole();
    guard(GameMgr.readProtocol);
    audio();
  }

  /** The login server has accepted: tables and pictures load behind the door, then comes the game server. */
  #preload(): void {
    const { loginPy } = GameMVC;
    const root = GameRootLayer.gameLayer;
    Utils.SDKMgr.nodeRecord(300204);
    root.switchMenLoading(
      true,
      () => {
        Utils.SDKMgr.nodeRecord(300206);
        const groupNames = ['preload_pack', ...(loginPy.isNewPlayer ? ['start_anim'] : [])];
        const resDoneCB = () => {
          root.preloadRes();
          Utils.SDKMgr.nodeRecord(300207);
          notify(CN.CONFIG_ALL_LOADED);
          GameMgr.connectGameSev(loginPy.gameAddress);
          // A server that neither takes nor refuses the connection leaves the player behind the door for minutes.
          clock.setTimeout(() => GameMVC.playerPy.loginStatusVO.state < 200 && offerLogin(), TIMEOUT);
        };
        // Also when all has come while the player typed: the tables may still be unpacking.
        notify(CN.SHOW_LOADING, { groupNames, resDoneCB });
      },
      'LOGIN_INTO_MAP',
    );
  }

  #lockScreen(): void {
    this.img_startGame.touchEnabled = false;
    this.gp_info.visible = false;
    this.#lock = clock.setTimeout(() => this.#unlock(), LOCK_TIME);
  }

  #unlock(): void {
    clock.clearTimeout(this.#lock);
    this.#lock = undefined;
    this.img_startGame.touchEnabled = true;
    this.gp_info.visible = true;
    this.lb_tips.text = '';
  }
}
