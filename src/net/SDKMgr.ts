import { BaseClass } from '../app/BaseClass.ts';
import { serverTime } from '../data/calendar.ts';
import { GameMVC } from '../app/GameMVC.ts';
import { PopUpManager } from '../app/PopUpManager.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { EPropertyType } from '../data/enums/economy.ts';
import { ESexType } from '../data/enums/role.ts';
import { SWITCH, type Switch } from '../data/enums/SWITCH.ts';
import { parseJson, readRecord } from '../engine/json.ts';
import { host, page } from '../engine/page.ts';
import { random } from '../engine/random.ts';
import { CertificatePanel } from './CertificatePanel.ts';
import type { Command } from './commands.ts';
import { pageParams } from './pageParams.ts';
import { narrowedBy, readSwitch } from './switches.ts';

export type Answer = (answer?: any) => void;

/** What the game asks of the host that it runs in. Every callback may stay unanswered. */
export interface ISDKInterface {
  init(): void;
  callJS(message: string): void;
  goSwitchAccount(): void;
  onLoginPHPSuccess(): void;
  showLoadingTips(options: { msg: string }, callback?: Answer): void;
  dismissLoading(): void;
  goLogin(): void;
  invokeLog(report: Record<string, unknown>): void;
  goPurchase(order: Record<string, any>): void;
  restart(): void;
  cmd(params: Command, callback?: Answer): void;
  copyToClipBoard(text: string, callback?: (code: number) => void): void;
  nodeRecord(id: number): void;
  getChannelName(): void;
  share(params: Record<string, unknown>, callback?: (code: number) => void): void;
  addShortcut(params: Record<string, unknown>, callback?: (code: number) => void): void;
  enterFlow(stage: string, params?: unknown): void;
  onCustomError(error: unknown): void;
}

/** Switches, prices, and what the bridges have in common. */
export abstract class SDKMgr extends BaseClass {
  /** Statistics of the login: only for accounts without a role. */
  needNodeRecrod = false;
  readonly #switches = new Map<number, unknown>();

  /** A switch of the channel as the configuration holds it; false when it is off or unknown. */
  getPerformConfig(id: Switch): any {
    const known = this.#switches.get(id);
    // Payments may be closed at any time.
    if (known !== undefined && id !== SWITCH.Recharge) return known;
    let value = readSwitch(Utils.agentConfig, id);
    const parameter = narrowedBy[id];
    if (parameter && value && parameter in pageParams()) value = pageParams()[parameter];
    if (id === SWITCH.EffectYange && Utils.agentConfig.AgentCode === 'test') value = random.next() < 0.5;
    if (value !== undefined) this.#switches.set(id, value);
    return value ?? false;
  }

  /** Only some hosts answer. */
  extraFuncForAgent(_request: { type: string; params?: any }): boolean {
    return false;
  }

  get globalIAPRate(): number {
    return Number(Utils.agentConfig.other?.gIAPRate) || 1;
  }

  get globalIAPSuffix(): string {
    return Utils.agentConfig.other?.gIAPSuffix || '元';
  }

  get globalIAPSuffixLen(): number {
    return this.globalIAPSuffix.length;
  }

  get globalIAPIcon(): string {
    return Utils.agentConfig.other?.gIAPIcon || '';
  }

  get isCloseIAPByAgent(): boolean {
    return Number(pageParams().isCheckingRecharge) === 1;
  }

  /** What channels are told of the player at the stages of their life. */
  protected roleReport(params?: unknown): Record<string, unknown> {
    const { loginPy, playerPy, guildPy } = GameMVC;
    const { serverSelect } = loginPy;
    const { playerInfoVO: player, roleVo: role } = playerPy;
    return {
      serverId: serverSelect?.s_id,
      serverName: serverSelect?.s_name,
      severArea: serverSelect?.area,
      playerName: player.name || role.name,
      roleId: player.playerId || role.playerId,
      roleCreateDt: player.createDt || role.createDt,
      time: serverTime(),
      money: player.playerMoney[EPropertyType.EPropertyTypeDiamond] ?? 0,
      level: player.level,
      vipLevel: player.playerVip.vipLevel,
      fightCap: player.fightCap,
      camp: player.camp === ESexType.ESexTypeMale ? 'male' : 'famale',
      guildId: guildPy.guildDetail?.guildId ?? '',
      guildName: guildPy.guildDetail?.name ?? '',
      params,
    };
  }

  /** The host's login answer fills the account and starts the web-API login. */
  protected acceptLogin({ game_uin, username, verify_token, login_ext }: Record<string, any>): void {
    const { userVO, isKnown, enteredMain } = GameMVC.loginPy;
    const uuid = String(game_uin ?? '');
    // Hosts may say it twice, but many tokens serve only once.
    if (isKnown && verify_token && verify_token === userVO.verify_token && uuid === userVO.uuid) return;
    // An order in the game would name the new account and the old one's player. Some hosts send only a token.
    if (enteredMain && uuid && userVO.uuid && uuid !== userVO.uuid) return Utils.SDKMgr.restart();
    if (login_ext) userVO.login_ext = login_ext;
    // Until the web API has accepted another account, nobody enters with the word of the old one.
    if (uuid !== userVO.uuid && !enteredMain) GameMVC.playerPy.loginStatusVO.state = 0;
    userVO.uuid = uuid;
    userVO.username = username ? Utils.Http.checkStrLegal(String(username), false, '') : userVO.uuid;
    userVO.verify_token = verify_token;
    const closed = readRecord(userVO.login_ext).isCheckingRecharge;
    if (closed && Utils.agentConfig.isChecking) Utils.agentConfig.isChecking.Recharge = closed;
    void GameMVC.loginPy.goHttpLogin();
  }

  protected readonly methods: Record<string, (message: any) => void> = {
    loginCB: message => this.acceptLogin(message),
    buyCB: ({ payResult, payResultMsg }) =>
      tell(payResult === 0 ? '购买成功，请稍后查收邮件' : payResultMsg || undefined),
    getChannelName: ({ channelName }) => {
      Utils.agentConfig.channelName ||= String(channelName ?? '');
    },
  };

  callJS(text: string): void {
    if (!text) return;
    try {
      const message = parseJson(text);
      this.methods[message.method]?.(message);
    } catch (error) {
      console.log(`${this.constructor.name} exception`, error);
    }
  }
}

/** A plain web page; it may define some functions of its own. */
export class WebMgr extends SDKMgr implements ISDKInterface {
  init(): void {}
  onLoginPHPSuccess(): void {}
  showLoadingTips(_options: { msg: string }, _callback?: Answer): void {}
  dismissLoading(): void {}
  invokeLog(_report: Record<string, unknown>): void {}
  getChannelName(): void {}
  addShortcut(_params: Record<string, unknown>, _callback?: (code: number) => void): void {}
  onCustomError(_error: unknown): void {}

  goSwitchAccount(): void {
    this.restart();
  }

  goLogin(): void {
    if (host.login) host.login({ cb: (result: any) => this.loginAnswered(result) });
    else tell('本页面未提供登录功能');
  }

  goPurchase(order: Record<string, any>): void {
    host.sdkPay?.(order);
  }

  restart(): void {
    (host.restart ?? page.reload)();
  }

  cmd(params: Command, callback?: Answer): void {
    host.cmd?.(params, callback);
  }

  copyToClipBoard(text: string, callback?: (code: number) => void): void {
    Utils.DeviceUtils.copyToClipboardByDOM(text, callback);
  }

  nodeRecord(id: number): void {
    if (this.needNodeRecrod) host.nodeRecord?.(id);
  }

  share(params: Record<string, unknown>, callback?: (code: number) => void): void {
    host.share?.(params, callback);
    if (Utils.agentConfig.other?.guideToShare) tell('请点击右上角完成分享');
  }

  enterFlow(stage: string, params?: unknown): void {
    this.cmd({ type: 'DeliverData', params: { type: stage, data: this.roleReport(params) } });
  }

  /** With certification on, the host may first want the player's real name. */
  protected loginAnswered(result: any): void {
    const code = Number(result?.code);
    const certified = !this.getPerformConfig(SWITCH.SWITCH_CERTIFICATE) || code === 200;
    if (certified) return this.loginFromPage();
    if (code === 400) this.certify(panel => (this.goLogin(), panel.hide()), false);
  }

  protected loginFromPage(): void {
    const { game_uin, username = game_uin, token, login_ext } = pageParams();
    this.acceptLogin({ game_uin, username, verify_token: token, login_ext });
  }

  protected certify(accepted: (panel: CertificatePanel) => void, clickDarkClose: boolean): void {
    const open = (answer: any) => {
      const panel = new CertificatePanel(answer?.data ?? {}, entered => {
        const check = (reply: any) => {
          if (Number(reply?.code) === 200) accepted(panel);
          else tell('认证失败');
        };
        this.cmd({ type: 'nameCertification', ...entered, cb: check });
      });
      PopUpManager.addPopUp({ obj: panel, clickDarkClose });
    };
    this.cmd({ type: 'getCertificationMessage', cb: open });
  }
}
