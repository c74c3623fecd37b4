import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { oneAtATime } from '../../app/oneAtATime.ts';
import { Utils } from '../../app/Utils.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { pageParams } from '../../net/pageParams.ts';
import { isTaken, openPage, showGift } from './gifts.ts';

/** For installing the small client, and for the first login from there. */
const [DOWNLOAD, LOGIN] = [1101, 1102];

interface State {
  label: string;
  act?: () => Promise<void> | void;
  isOver?: boolean;
}

/** Leads to the platform's small client and rewards its use. */
export class NativeDownloadView extends skinned('NativeDownloadSkin', BasePanel) {
  #isInstalled = false;

  protected override childrenCreated(): void {
    this.btn_btn.onTap(oneAtATime(() => this.#state.act?.()));
    this.#draw();
    this.#askInstalled();
  }

  /** The platform answers only if it is. */
  #askInstalled(): void {
    const cb = () => {
      this.#isInstalled = true;
      if (this.stage) this.#draw();
    };
    Utils.SDKMgr.extraFuncForAgent({ type: 'appDownload', params: { cb } });
  }

  get #state(): State {
    const isInside = pageParams().channel === 'gameApp';
    const [hasDownloaded, hasLoggedIn] = [isTaken(DOWNLOAD), isTaken(LOGIN)];
    const isFresh = !hasDownloaded && !hasLoggedIn;
    if (!this.#isInstalled && isFresh)
      return {
        label: '下载微端',
        act: () => {
          openPage('weiduanUrl');
          this.#askInstalled();
        },
      };
    if (this.#isInstalled && !isInside && isFresh) return { label: '微端登录', isOver: true };
    if (this.#isInstalled && isInside && hasDownloaded)
      return hasLoggedIn
        ? { label: '已领取', isOver: true }
        : { label: '领取奖励', act: () => this.#claim() };
    return { label: '下载微端' };
  }

  #claim(): Promise<void> {
    const cb = () => this.stage && this.#draw();
    return GameMVC.activityPy.platform.getGiftRewardFormServer({ giftId: LOGIN, cb });
  }

  #draw(): void {
    const { label, isOver } = this.#state;
    this.btn_btn.label = label;
    this.btn_btn.enabled = !isOver;
    showGift(this.gp_rewards, this.#isInstalled || isTaken(DOWNLOAD) || isTaken(LOGIN) ? LOGIN : DOWNLOAD);
  }
}
registerClass('NativeDownloadView', NativeDownloadView);
