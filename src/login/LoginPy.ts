import { notify } from '../app/AppFacade.ts';
import { BaseProxy } from '../app/BaseProxy.ts';
import { CN } from '../app/CN.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { ask } from '../app/messages.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { nextMidnight } from '../data/calendar.ts';
import { LoginGameVO, UserVO, type ServerVO } from '../data/vo/account.ts';
import { clock } from '../engine/clock.ts';
import { readList } from '../engine/json.ts';
import { page } from '../engine/page.ts';
import { credentials } from '../engine/credentials.ts';
import { GameMgr } from '../net/GameMgr.ts';
import { Http } from '../net/Http.ts';
import { mustAnswer } from '../ui/dialogs/mustAnswer.ts';
import { NoticeBoardPanel } from './NoticeBoardPanel.ts';
import { pageParams } from '../net/pageParams.ts';

export interface RememberedAccount {
  acc: string;
  /** Older clients kept the password here; it moves into the protected store. */
  pwd?: string;
}

export interface ServerGroup {
  name: string;
  index: number;
  list: ServerVO[];
  allNum: number;
}

const HISTORY = 'LoginHistory';
const MOST_ACCOUNTS = 8;
const MINE = '我的区服';
/** The server asks to try again later: everything else that refuses a login ends in a restart. */
const TRY_AGAIN = 10003;

/**
 * Without what the server has to say the game can't begin: the player may start it anew. A connection that was lost
 * brings the next login with it.
 */
export function offerLogin(): void {
  const wasThere = GameMVC.playerPy.loginStatusVO.state >= 200;
  if (wasThere && !Utils.Socket.isConnecting) return;
  endQuestion();
  endQuestion = mustAnswer('游戏数据加载失败，是否重新登录？', GameMgr.restart);
}

/** There is a connection again, or after all, and with it the next login. */
export let endQuestion = (): void => {};

/** The way from an account to a player in the game. */
export class LoginPy extends BaseProxy {
  static readonly N = 'LoginProxy';

  readonly userVO = new UserVO();
  readonly loginGameVO = new LoginGameVO();
  serverList: ServerVO[] = [];
  serverSelect: ServerVO | undefined;
  clientPasswd = '';
  isNewPlayer = false;
  /** A day has begun while the player was offline, and nobody has been told. */
  isNewDay = false;
  /** The main screen was there once: from then on another account or server means a restart. */
  enteredMain = false;
  /** The web API has been asked for this account, and has not refused it. */
  isKnown = false;
  #attempt = 0;
  #noticeShown = false;

  constructor() {
    super(LoginPy.N);
  }

  get #status() {
    return GameMVC.playerPy.loginStatusVO;
  }

  // ---- The channel's web API

  /** False if the account is not accepted. */
  async goHttpLogin(): Promise<boolean> {
    if (this.#status.state === 150) {
      this.log('已经通过了登录服了，跳过goHttpLogin');
      return false;
    }
    const { userVO } = this;
    const sdk = Utils.SDKMgr;
    sdk.showLoadingTips({ msg: '登录中' });
    const attempt = ++this.#attempt;
    this.isKnown = true;
    const reply = await Utils.Http.toGet({
      action: 'login',
      username: userVO.uuid,
      nickname: userVO.username,
      password: userVO.password,
      game_uin: userVO.uuid,
      token: userVO.verify_token,
      ext: JSON.stringify(userVO.login_ext),
    });
    // The player has tried again meanwhile, perhaps with another account.
    if (attempt !== this.#attempt) return false;
    const isAccepted = Number(reply?.success ?? -1) === 0;
    if (isAccepted) sdk.onLoginPHPSuccess();
    sdk.dismissLoading();
    this.isKnown = isAccepted;
    if (!isAccepted) {
      tell(`登录失败：${reply?.msg ?? '未知错误'}`);
      return false;
    }
    const { loginTime, age, p_uid } = reply;
    // Web APIs write them as numbers, too.
    const game_uin = String(reply.game_uin ?? '');
    const t_token = String(reply.t_token ?? '');
    // Of accounts whose age nobody knows it is empty: they are no minors.
    const years = Number.parseInt(age, 10);
    Object.assign(userVO, { loginState: 0, t_token, loginTime: Number(loginTime) || 0, age: years });
    if (p_uid) userVO.login_loign_ext = { p_uid };
    userVO.uuid ||= game_uin;
    userVO.username ||= game_uin;
    pageParams().game_uin ||= game_uin;
    // Hosts renew their token while the player is in the game, too.
    this.#status.state = Math.max(1, this.#status.state);
    sdk.nodeRecord(1001);
    Utils.LocalStorageUtil.setItem('login_et', JSON.stringify({ acc: userVO.username }), true);
    notify(CN.LOGIN_HTTP_LOGIN_SUCESS);
    return true;
  }

  /** Goes on with the login; false without a new account. */
  async goHttpRegister(account: string, password: string): Promise<boolean> {
    const reply = await Utils.Http.toGet({ action: 'register', username: account, password });
    const isNew = Number(reply?.success ?? -1) === 0;
    if (isNew) {
      this.useAccount(account, password);
      void this.goHttpLogin();
    } else tell(`注册失败：${reply?.msg ?? '未知错误'}`);
    return isNew;
  }

  /** The account that the next login takes; it becomes the newest of the history. Nobody enters with the old one. */
  useAccount(account: string, password: string): void {
    this.#status.state = 0;
    Object.assign(this.userVO, { uuid: account, username: account, password, loginState: -1 });
    this.saveUserHistory(account, password);
  }

  get history(): RememberedAccount[] {
    const entries: RememberedAccount[] = readList(
      Utils.LocalStorageUtil.getItem(HISTORY, true),
      entry => typeof entry?.acc === 'string',
    );
    if (entries.some(({ pwd }) => pwd)) this.#writeHistory(entries);
    return entries;
  }

  passwordOf({ acc }: RememberedAccount): string {
    return credentials.store.get(acc) ?? '';
  }

  saveUserHistory(account: string, password: string): void {
    this.#writeHistory(
      [...this.history.filter(({ acc }) => acc !== account), { acc: account }].slice(-MOST_ACCOUNTS),
    );
    credentials.store.set(account, password);
  }

  forgetAccount(account: string): void {
    credentials.store.remove(account);
    this.#writeHistory(this.history.filter(({ acc }) => acc !== account));
  }

  #writeHistory(entries: RememberedAccount[]): void {
    for (const { acc, pwd } of entries) if (pwd) credentials.store.set(acc, pwd);
    Utils.LocalStorageUtil.setItem(HISTORY, JSON.stringify(entries.map(({ acc }) => ({ acc }))), true);
  }

  async getPlayerServer(): Promise<void> {
    Utils.SDKMgr.nodeRecord(2001);
    const action = Utils.SDKMgr.getPerformConfig(SWITCH.PHP) ? 'get_server_shenhe' : 'get_player_server';
    const { uuid } = this.userVO;
    const reply = await Utils.Http.toGet({ action, username: uuid });
    // The player has changed the account meanwhile.
    if (uuid !== this.userVO.uuid) return;
    Utils.SDKMgr.nodeRecord(2002);
    this.serverList = readList(reply?.svrListT);
    notify(CN.LOGIN_UPDATE_SERVER);
  }

  /** All servers in their groups, the account's own first, then the newest group. */
  async getAllPlayerServer(): Promise<{ groups: ServerGroup[]; hasRole: boolean }> {
    const action = Utils.SDKMgr.getPerformConfig(SWITCH.PHP)
      ? 'get_AllServerList_shenhe'
      : 'get_AllServerList';
    const reply = await Utils.Http.toGet({
      action,
      os_code: Utils.DeviceUtils.getPlatform(),
      username: this.userVO.uuid,
    });
    const servers: ServerVO[] = Array.isArray(reply) ? reply : [];
    const mine: ServerGroup = {
      name: MINE,
      index: 0,
      list: servers.filter(server => server.playerList),
      allNum: 0,
    };
    const groups = new Map<string, ServerGroup>();
    for (const server of servers) {
      server.area = Number(server.area);
      const name = server.list_name;
      const group = groups.get(name) ?? {
        name,
        index: groups.size + 1,
        list: [],
        allNum: Number(server.s_Allnum),
      };
      group.list.push(server);
      groups.set(name, group);
    }
    // Without an answer nobody knows, and who may have played before is not taken for a new player.
    const hasRole = reply === undefined || mine.list.length > 0;
    Utils.SDKMgr.needNodeRecrod = !hasRole;
    return { groups: [mine, ...[...groups.values()].reverse()], hasRole };
  }

  /** False if it stays the same. */
  async switchServer(server: ServerVO): Promise<boolean> {
    const reply = await Utils.Http.toGet({
      action: 'set_switchServer',
      username: this.userVO.uuid,
      unitServer: server.s_id,
    });
    if (reply === undefined) {
      tell('选服失败，请重试');
      return false;
    }
    this.serverSelect = server;
    Utils.SDKMgr.enterFlow('SelectServer');
    this.serverSelect = undefined;
    tell('选服成功，点击登录');
    if (this.enteredMain) Utils.SDKMgr.restart();
    else void this.getPlayerServer();
    return true;
  }

  /** The notice is shown once in a page's life, and only if it still finds who is to read it. */
  async getGameNotice(callback?: () => void, isAwaited = () => true): Promise<void> {
    const reply = await Utils.Http.toGet({ action: 'game_notice', game_notice: 0 });
    if (!reply?.status || !reply.notice || this.#noticeShown || !isAwaited()) return callback?.();
    this.#noticeShown = true;
    PopUpManager.addPopUp({ obj: new NoticeBoardPanel({ content: reply.notice }), closeCB: callback });
  }

  async getIsTodayHoliday(resetPlayTime = false): Promise<void> {
    if (resetPlayTime) this.userVO.loginTime = 0;
    const reply = await Utils.Http.toGet({ action: 'holiday_api' });
    this.userVO.isTodayHoliday = reply === 'yes';
  }

  /** Whether the account is younger than that. */
  async getNewAccountApi(startTime: number): Promise<boolean> {
    const reply = await Utils.Http.toGet({ action: 'get_newAccountApi', uuid: this.userVO.uuid, startTime });
    return Number(reply?.success ?? -1) === 0;
  }

  isSelf(playerId: number | string | undefined): boolean {
    return Number(playerId) === GameMVC.playerPy.playerInfoVO.playerId;
  }

  // ---- The servers

  async goLoginLogin(): Promise<void> {
    const { agentConfig, SDKMgr } = Utils;
    const { userVO } = this;
    const params = pageParams();
    // A link that was copied from a chat may hold more than the number.
    const recommendId = Number.parseInt(params.recommendId);
    this.#status.state = 100;
    this.log('goLoginLogin', agentConfig.channelName);
    let refusal: { err: number | undefined } | undefined;
    const body = {
      username: userVO.uuid,
      token: userVO.t_token,
      clientPasswd: this.clientPasswd,
      platform: agentConfig.AgentCode,
      osCode: Number(Utils.DeviceUtils.getPlatform()),
      codeVersion: agentConfig.CodeVersion,
      serverId: Number(this.serverSelect?.area),
      unitServerId: Number(this.serverSelect?.s_id),
      userAgent: JSON.stringify({ userAgent: page.userAgent, userAgentSDK: params.userAgentSDK ?? '' }),
      subPlatform: agentConfig.isHunFu ? '' : (agentConfig.channelName ?? ''),
      ...(recommendId > 0 && { recommendId }),
      ...(params.recommendPlatform && { recommendPlatform: String(params.recommendPlatform) }),
      ...(userVO.login_loign_ext && { ext: JSON.stringify(userVO.login_loign_ext) }),
    };
    const reply = await ask('login', 'Login', body, { refused: err => (refusal = { err }) });
    if (!reply) {
      SDKMgr.nodeRecord(300203);
      notify(CN.LOGIN_GO_LOGIN_LOGIN_FAIL);
      if (!refusal || refusal.err === TRY_AGAIN) return;
      this.log('login login 失败');
      clock.setTimeout(GameMgr.restart, 3000);
      return;
    }
    SDKMgr.nodeRecord(300202);
    this.#status.state = 150;
    GameMVC.playerPy.roleVo = reply.role ?? {};
    if (reply.newRole) {
      this.isNewPlayer = true;
      SDKMgr.enterFlow('CreateRole');
    }
    notify(CN.LOGIN_GO_LOGIN_LOGIN_SUCESS);
  }

  async goLoginGameLoginGame(): Promise<void> {
    const { playerId, sessionkey } = GameMVC.playerPy.roleVo;
    this.#status.state = 200;
    const body = {
      playerId,
      sessionkey,
      username: this.userVO.uuid,
      name: GameMVC.playerPy.playerInfoVO.name,
      deviceId: Utils.DeviceUtils.deviceId(),
      codeVersion: Utils.agentConfig.CodeVersion,
    };
    let isRefused = false;
    const reply = await ask('loginGame', 'LoginGame', body, { refused: () => (isRefused = true) });
    if (!reply && !isRefused) return offerLogin();
    if (!reply) {
      this.log('loginGame失败');
      Utils.SDKMgr.nodeRecord(300303);
      clock.setTimeout(GameMgr.restart, 1500);
      return;
    }
    this.#status.state = 201;
    const { sysDt: before } = this.loginGameVO;
    this.isNewDay ||= before > 0 && (reply.sysDt ?? 0) >= nextMidnight(before);
    this.loginGameVO.update(reply);
    GameMgr.updateTimeDValue(reply.sysDt);
    this.log('进入游戏服成功');
    Utils.SDKMgr.nodeRecord(300302);
    void GameMVC.mailPy.getMailList();
    const guide = await ask('loginGame', 'GetGuideInfo');
    if (!guide) return offerLogin();
    Utils.SDKMgr.nodeRecord(300304);
    GameMVC.guidePy?.setServerGuideInfo(guide.guide);
    if (Utils.SDKMgr.getPerformConfig(SWITCH.SWITCH_CERTIFICATE)) await this.getIsTodayHoliday(this.isNewDay);
    notify(CN.LOGIN_GO_LOGINGAME_LOGIN_SUCESS);
  }

  /** The role's game server, as the page may reach it. */
  get gameAddress(): string {
    const { gameUrl = '', sGameUrl = '' } = GameMVC.playerPy.roleVo;
    return Http.isHttps() ? sGameUrl : gameUrl;
  }
}
