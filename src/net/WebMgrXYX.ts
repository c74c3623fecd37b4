import { GameMVC } from '../app/GameMVC.ts';
import { Utils } from '../app/Utils.ts';
import { host } from '../engine/page.ts';
import type { Command } from './commands.ts';
import { WebMgr, type Answer } from './SDKMgr.ts';

const IOS = 4;

/** A mini-game host: one object of its own stands for the page's functions. */
export class WebMgrXYX extends WebMgr {
  get #host(): Record<string, any> {
    return host.xyxPlatform ?? {};
  }

  override init(): void {
    console.log('微信小游戏');
    this.#host.init?.();
    const { urlKV } = host;
    if (!urlKV) return;
    const config = Utils.agentConfig;
    const platform = Utils.DeviceUtils.getPlatform();
    if (Number(platform) === IOS && config.AgentCode === 'qqzone') config.AgentCode = 'qqzone_ios';
    Object.assign(urlKV, { os_code: platform, platform: config.AgentCode });
  }

  override goSwitchAccount(): void {
    if (GameMVC.loginPy.userVO.loginState === -1) this.goLogin();
    else this.cmd({ type: 'SwitchAccount' });
  }

  override onLoginPHPSuccess(): void {
    this.#host.onLoginPHPSuccess?.();
  }

  override showLoadingTips(options: { msg: string }, callback?: Answer): void {
    this.#host.showLoadingTips?.(options, callback);
  }

  override dismissLoading(): void {
    this.#host.dismissLoading?.();
  }

  override goLogin(): void {
    this.#host.login?.((result: any) => this.loginAnswered(result));
  }

  override goPurchase(order: Record<string, any>): void {
    this.#host.goPurchase?.({ ...order, ext: order.serialNumber }, (result: any) => {
      // The player buys again after the certification.
      if (Number(result?.code) === 400) this.certify(panel => panel.hide(), true);
    });
  }

  override restart(): void {
    if (this.#host.restart) this.#host.restart();
    else super.restart();
  }

  override cmd(params: Command, callback?: Answer): void {
    this.#host.cmd?.(params, callback);
  }

  override copyToClipBoard(text: string, callback?: (code: number) => void): void {
    this.#host.setClipboardData?.(text, callback);
  }

  override nodeRecord(id: number): void {
    this.#host.nodeRecord?.(id);
  }

  override share(params: Record<string, unknown>, callback?: (code: number) => void): void {
    this.#host.share?.(params, callback);
  }
}
