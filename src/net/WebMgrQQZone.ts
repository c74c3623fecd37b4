import { GameMVC } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { tell } from '../app/tell.ts';
import { Utils } from '../app/Utils.ts';
import { CHAT_RANDOM_CONTENT } from '../data/display/tips.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { clock } from '../engine/clock.ts';
import { device } from '../engine/fetch.ts';
import { host, page } from '../engine/page.ts';
import { random } from '../engine/random.ts';
import { readRecord } from '../engine/json.ts';
import { hasSucceeded } from './Http.ts';
import { pageParams } from './pageParams.ts';
import { WebMgr } from './SDKMgr.ts';

const LONG_SCREEN = 2.08;
const pageChannels = ['WX', 'xinYueClub', 'QQLive'];
const operations = { share: 1, shortcut: 3, survey: 7 };

/** The host's web view; without its object, everything that needs it does nothing. */
export class WebMgrQQZone extends WebMgr {
  get #view(): Record<string, any> | undefined {
    return host.mqq;
  }

  override init(): void {
    console.log('QQ玩吧');
    host.__paySuccess = () => this.#dialog('充值成功');
    host.__payError = () => this.#payEnded('支付失败了！', '支付失败');
    host.__payClose = () => this.#payEnded('支付取消了！', '支付取消');
    this.#offerSharing();
    host.getOpenKey?.((answer: any) => {
      pageParams().openkey = answer?.data?.openkey;
      void this.getVIPInfo();
    });
    this.#readScreen();
    GameRootLayer.gameLayer.fillPage();
    const { isChecking, other } = Utils.agentConfig;
    if (!isChecking?.isExtra) return;
    pageParams().sdk_custom1_config = {
      enter_icon: 'common_icon_diaochawenjuan_png',
      canShow: true,
      cb: () => {
        this.extraFuncForAgent({ type: 'openUrl', params: { url: other?.surveyUrl } });
        this.#claim(operations.survey);
      },
    };
  }

  override goSwitchAccount(): void {
    if (GameMVC.loginPy.userVO.loginState === -1) this.goLogin();
    else this.cmd({ type: 'SwitchAccount' });
  }

  /** This host has certified its players itself. */
  protected override loginAnswered(): void {
    this.loginFromPage();
  }

  override goPurchase(order: Record<string, any>): void {
    if (this.getPerformConfig(SWITCH.Recharge)) tell('暂未开放');
    else super.goPurchase(order);
  }

  override nodeRecord(id: number): void {
    host.nodeRecord?.(id);
  }

  override enterFlow(stage: string, params?: unknown): void {
    const { roleVo } = GameMVC.playerPy;
    const { severArea, serverId, ...report } = this.roleReport(params);
    Object.assign(report, { serverId: severArea, severFlag: serverId, type: '' });
    Object.assign(report, {
      playerName: roleVo.name,
      roleId: roleVo.playerId,
      roleCreateDt: roleVo.createDt,
    });
    this.cmd({ type: 'DeliverData', params: { type: stage, data: report } });
    report.type = stage;
    if (Utils.agentConfig.other?.isReport) this.invokeLog(report);
  }

  override invokeLog({ type }: Record<string, unknown>): void {
    const { appid, pf, openid, via } = pageParams();
    const base = Utils.agentConfig.other?.reportUrl;
    const report = (path: string) => {
      if (!base) return;
      const url = `${base}${path}/${[appid, pf, openid, via].map(encodeURIComponent).join('/')}`;
      device.fetch(url, 'text').catch(() => {});
    };
    if (type === 'CreateRole') {
      report('regchar');
      clock.setTimeout(() => host.reportRegister?.(), 2000);
    } else if (type === 'EnterMain') {
      host.reportLogin?.();
      report('login');
    }
  }

  override share(params: Record<string, any>, callback?: (code: number) => void): void {
    const { app } = readRecord(pageParams().qua);
    const done = (answer: any) => callback?.(answer?.retCode);
    const content = {
      ...this.#shareContent(),
      ...(params.title && { title: params.title }),
      ...(params.desc && { desc: params.desc }),
    };
    const ui = this.#view?.ui;
    if (app === 'SQ') ui?.shareArkMessage?.({ ...content, back: true }, done);
    else if (app === 'PC' || app === 'WX')
      ui?.shareMessage?.({ ...content, share_type: 0, back: true }, done);
    else ui?.showShareMenu?.(content, done);
  }

  override addShortcut(params: Record<string, any>, callback?: (code: number) => void): void {
    this.#addShortcut(params, callback);
    // There the host says nothing afterwards.
    if (Number(pageParams().platform) === 2) callback?.(0);
  }

  #addShortcut(params: Record<string, any>, callback?: (code: number) => void): void {
    const { appicon, jumpurl } = pageParams();
    const title = params.title ?? Utils.agentConfig.htmlName ?? '';
    const shortcut = { action: 'web', title, icon: params.icon ?? appicon, url: params.url ?? jumpurl };
    this.#view?.ui?.addShortcut?.(shortcut, ({ result }: any) => result === 0 && callback?.(0));
  }

  async getVIPInfo(): Promise<void> {
    const { appid, openid, openkey, pf, GIFT } = pageParams();
    const answer = await Utils.Http.toGet({
      action: 'get_vipLev',
      appid,
      openid,
      openkey,
      pf,
      gift_id: GIFT,
    });
    if (!answer?.vip) return;
    pageParams().giftRet = answer.gift;
    if (hasSucceeded(answer.vip)) pageParams().QQVipLevel = answer.vip.level;
  }

  override extraFuncForAgent({ type, params }: { type: string; params?: any }): boolean {
    const view = this.#view;
    if (type === 'openUrl') {
      // Only web pages: addresses of other kinds would run something.
      if (/^https?:/.test(params?.url ?? ''))
        view?.invoke?.('ui', 'openUrl', { url: params.url, target: 1, style: 1 });
      return true;
    }
    if (type === 'canShow') return Boolean(view?.data?.canIShow?.(params?.type));
    if (type !== 'appDownload') return false;
    let installed = false;
    view?.app?.isAppInstalled?.(Utils.agentConfig.other?.packName ?? '', (answer: boolean) => {
      installed = answer;
      if (answer) params?.cb?.(true);
    });
    return installed;
  }

  #offerSharing(): void {
    this.#view?.invoke?.('ui', 'setOnShareHandler', (kind: number) => {
      const { app } = readRecord(pageParams().qua);
      const done = ({ retCode }: any) => retCode === 0 && this.#claim(operations.share);
      const content = { ...this.#shareContent(), back: true };
      if (kind === 0 && app === 'SQ') this.#view?.ui?.shareArkMessage?.(content, done);
      else this.#view?.invoke?.('ui', 'shareMessage', { ...content, share_type: kind }, done);
    });
    const handler = () => this.#addShortcut({}, () => this.#claim(operations.shortcut));
    this.#view?.invoke?.('ui', 'setOnAddShortcutHandler', {
      callback: this.#view.callback?.(handler, false, true),
    });
  }

  #shareContent() {
    const { shareurl: share_url, appicon: image_url } = pageParams();
    return {
      title: Utils.agentConfig.htmlName ?? '',
      desc: random.pick(CHAT_RANDOM_CONTENT),
      share_url,
      image_url,
    };
  }

  #claim(operation: number): void {
    void GameMVC.activityPy.platform.getOperationReward(operation);
  }

  #readScreen(): void {
    const params = pageParams();
    const config = Utils.agentConfig;
    const isSecond = Number(host.OPEN_DATA?.platform) === 2;
    const isLong = page.innerHeight / (page.innerWidth || 1) > LONG_SCREEN;
    params.switchRechargeType = isSecond;
    if (isLong) params.statusBarHeight = 64;
    if (params.channel === 'xinYueClub') params.statusBarHeight = 45;
    if (!isSecond) return;
    config.AgentCode = config.AgentCodeSwitch ?? config.AgentCode;
    if (isLong) params.statusBottomHeight = 28;
  }

  #payEnded(toast: string, dialog: string): void {
    const { qua, channel } = pageParams();
    if (readRecord(qua).app === 'PC' || pageChannels.includes(channel)) tell(toast);
    else this.#dialog(dialog);
  }

  #dialog(text: string): void {
    const dialog = { text, needOkBtn: true, needCancelBtn: false, okBtnText: '关闭' };
    this.#view?.invoke?.('ui', 'showDialog', dialog, () => {});
  }
}
