import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { OperationType } from '../../data/enums/social.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { page } from '../../engine/page.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { pageParams } from '../../net/pageParams.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { rewardOfOperation } from './PlatformRewards.ts';

const BOOKMARK = OperationType.Act_ShouCangYouLi;

/** A reward for keeping the game's address, or its entry on the desktop. */
export class ActivityShouCangYouLiView extends skinned('ActivityShouCangYouLiViewSkin', BasePanel) {
  /** There the platform itself makes the entry. */
  readonly #isPlatform = Boolean(
    Utils.SDKMgr.getPerformConfig(SWITCH.isQQ) && Utils.SDKMgr.getPerformConfig(SWITCH.Switch_ShouCangYouLi),
  );

  protected override childrenCreated(): void {
    this.btn_copy.onTap(() => (this.#isPlatform ? this.#addShortcut() : copyAddress()));
    this.lb_getTips.visible = false;
  }

  override updateView(): void {
    super.updateView();
    showRewards(this.gp_rewards, rewardOfOperation(BOOKMARK));
    if (!this.#isPlatform) return;
    this.btn_copy.label = '收藏';
    this.img_bg.source = 'scbz_img_shoucang_png';
    void this.#showWhetherDone();
  }

  async #showWhetherDone(): Promise<void> {
    const isDone = await GameMVC.activityPy.platform.isOperationDone(BOOKMARK);
    UIActionManager.setAbsGrey(this.gp_rewards, isDone);
    this.lb_getTips.text = isDone ? '您的收藏奖励已发送过' : '收藏后可在邮件中领取';
    this.lb_getTips.visible = true;
  }

  #addShortcut(): void {
    Utils.SDKMgr.addShortcut({ title: Utils.agentConfig.htmlName }, result => {
      if (result !== 0) return;
      void GameMVC.activityPy.platform.getOperationReward(BOOKMARK);
      tell('已经添加到桌面');
    });
  }
}

function copyAddress(): void {
  // Links can be made with any parameters, so the channel's word counts first. The page's own address ends in what the
  // player has logged in with.
  const address = Utils.agentConfig.gameUrl || pageParams().gameUrl || page.address.replace(/[?#].*/, '');
  Utils.SDKMgr.copyToClipBoard(address, result =>
    tell(result === 0 ? '复制成功' : '复制失败，请点击右上角尝试其他方式'),
  );
}
