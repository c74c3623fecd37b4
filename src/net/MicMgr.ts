import { GameMVC } from '../app/GameMVC.ts';
import { GameRootLayer } from '../app/GameRootLayer.ts';
import { Utils } from '../app/Utils.ts';
import { SWITCH } from '../data/enums/SWITCH.ts';
import { clock } from '../engine/clock.ts';
import { host, page } from '../engine/page.ts';
import type { Command } from './commands.ts';
import { pageParams } from './pageParams.ts';
import { SDKMgr, type Answer, type ISDKInterface } from './SDKMgr.ts';

/** The native app's shell: JSON texts in both directions. The shell answers no commands. */
export class MicMgr extends SDKMgr implements ISDKInterface {
  #statistics: Record<string, string | number | undefined> | undefined;

  constructor() {
    super();
    host.callJS = (text: string) => this.callJS(text);
    Object.assign(this.methods, {
      loginCB: (message: any) => {
        if (message.type === 'FromSwitch' && GameMVC.loginPy.enteredMain) return this.restart();
        this.acceptLogin(message);
        this.#statistics = this.#newStatistics('');
      },
      onGoLogout: () => clock.setTimeout(page.reload, 2000),
      onGoSwitchUser: () => clock.setTimeout(page.reload, 2000),
      setStatusBar: ({ statusBarHeight }: any) => {
        pageParams().statusBarHeight = Number(statusBarHeight);
        GameRootLayer.gameLayer.fillPage();
      },
    });
  }

  init(): void {
    this.getChannelName();
  }

  onLoginPHPSuccess(): void {}
  showLoadingTips(_options: { msg: string }, _callback?: Answer): void {}
  dismissLoading(): void {}
  cmd(_params: Command, _callback?: Answer): void {}
  share(_params: Record<string, unknown>, _callback?: (code: number) => void): void {}
  addShortcut(_params: Record<string, unknown>, _callback?: (code: number) => void): void {}
  onCustomError(_error: unknown): void {}

  getChannelName(): void {
    this.#tell({ method: 'getChannelName' });
  }

  goLogin(): void {
    if (GameMVC.playerPy.loginStatusVO.state >= 1) this.goSwitchAccount();
    else this.#tell({ method: 'goLogin' }, 750);
  }

  goSwitchAccount(): void {
    clock.setTimeout(() => {
      this.#tell({ method: 'goSwitchUser' });
      this.restart();
    }, 750);
  }

  invokeLog(report: Record<string, unknown>): void {
    this.#tell({ ...report, method: 'invokeLog' });
  }

  enterFlow(stage: string, params?: unknown): void {
    this.invokeLog({ ...this.roleReport(params), type: stage });
  }

  goPurchase(order: Record<string, any>): void {
    const { loginPy, playerPy } = GameMVC;
    const { playerId, name, level } = playerPy.playerInfoVO;
    const purchase = {
      method: 'goPurchase',
      itemId: order.itemId,
      itemSDKId: order.itemSDKId,
      itemPrice: order.money,
      count: order.count ?? 1,
      orderId: order.serialNumber,
      itemOriginPrice: order.originMoney ?? order.money,
      itemName: order.goodsName,
      itemDesc: order.goodsDesc ?? order.goodsName,
      reserved: order.ext,
      playerId,
      name,
      serverId: loginPy.serverSelect?.s_id,
      serverName: loginPy.serverSelect?.s_name,
      rate: 10,
      thirdApplePay: 'tamsu',
      uuid: loginPy.userVO.uuid,
      level,
    };
    this.#tell(purchase, 500);
  }

  restart(): void {
    console.log('restart enter');
    Utils.Socket.close();
    Utils.SoundManager.stopAll();
    clock.setTimeout(() => {
      console.log('restarting');
      if (this.getPerformConfig(SWITCH.SWITCH_MIC_KILL_POCESS_WHEN_RESTART))
        this.#tell({ method: 'restart' });
      else page.reload();
    }, 500);
  }

  copyToClipBoard(text: string, callback?: (code: number) => void): void {
    this.#tell({ method: 'copyToClipBoard', str: text }, 500);
    if (callback) clock.setTimeout(() => callback(0), 1000);
  }

  nodeRecord(id: number): void {
    if (!this.needNodeRecrod) return;
    if (!this.#statistics && id !== -1) return console.log('还没初始化');
    const { uuid } = GameMVC.loginPy.userVO;
    const { channelName } = Utils.agentConfig;
    const record = (this.#statistics ??= this.#newStatistics(channelName));
    void Utils.Http.toGet(
      Object.assign(record, { username: record.username || uuid, sub_platform: channelName, node: id }),
    );
  }

  #newStatistics(channelName: string | undefined): Record<string, string | number | undefined> {
    return {
      action: 'record_login_info',
      platform: Utils.agentConfig.AgentCode,
      sub_platform: channelName,
      username: GameMVC.loginPy.userVO.uuid,
      os_code: Utils.DeviceUtils.getPlatform(),
      user_agent: page.userAgent,
      browser_id: Utils.DeviceUtils.getBrowser(),
    };
  }

  #tell(message: Record<string, unknown>, delay = 0): void {
    const send = () => host.callNative(JSON.stringify(message));
    if (delay) clock.setTimeout(send, delay);
    else send();
  }
}
