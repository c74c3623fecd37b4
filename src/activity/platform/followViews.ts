/*
 * Shows the player how to follow the game's account, as a picture or as two written steps. Both
 * panels take the account's name from the platform's configuration, offer to copy it only if there
 * is one, and store today's mark once their children exist. The picture panel picks its background
 * whenever updateView runs; in a mini-game opened without a source it also shows the rewards of
 * the quick entrance and lets the player claim them.
 */
import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { NoticeManager } from '../../app/NoticeManager.ts';
import { NT } from '../../app/NT.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import { resources } from '../../engine/resources.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Tween } from '../../engine/tween.ts';
import { pageParams } from '../../net/pageParams.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { rewardOfOperation } from './PlatformRewards.ts';

/** Coming back by the platform's quick entrance. */
const QUICK_ENTRANCE = 6;
const BOB = 30;

/** Once a day the buttons that lead here want to be noticed. */
function markSeen(): void {
  // The mark goes first, so that the notices updated next can already take it into account.
  Utils.LocalStorageUtil.setTodayVaild('HAS_CLICK_GZGZH_BTN');
  NoticeManager.updateNotice([NT.GUAJI_GZGZH, NT.GUAJI_GZGZH2, NT.GUAJI_GZGZH3]);
}

/** Of the game's account on the platform. */
const accountName = (): string => String(Utils.SDKMgr.getPerformConfig(SWITCH.GZGZH_NAME) || '');

const copyName = (): void =>
  Utils.SDKMgr.copyToClipBoard(accountName(), result => {
    // Any other result passes without a word to the player.
    if (result === 0) tell('复制成功');
  });

/** How to follow the game's account, as one picture of the channel. */
export class ActivityGZGZHView extends skinned('ActivityGZGZHViewSkin', BasePanel)<{ source?: string }> {
  protected override childrenCreated(): void {
    this.gp_copy.isPresent = Boolean(accountName());
    this.lb_name.text = accountName();
    this.btn_copy.onTap(copyName);
    this.btn_claim.onTap(() => this.#claim());
    markSeen();
  }

  override updateView({ source }: { source?: string } = {}): void {
    super.updateView();
    const isMiniGame = Boolean(Utils.SDKMgr.getPerformConfig(SWITCH.check_isqqxyx));
    const picture = String(Utils.SDKMgr.getPerformConfig(SWITCH.GZGZH_FULL_PIC) || '');
    this.gp_quick.visible = this.img_finger.visible = !source && isMiniGame;
    // A source given by the caller wins, even in a mini-game. Outside of one, a configured picture
    // that resources doesn't have leaves the background as it was.
    if (source) this.img_bg.source = source;
    else if (isMiniGame) this.#showQuickEntrance(picture);
    else if (resources.has(picture)) this.img_bg.source = picture;
  }

  #showQuickEntrance(picture: string): void {
    this.img_bg.source = picture || 'scbz_img_shoucang_qqxyx_png';
    // Asked early, so that it is known at the tap.
    GameMVC.activityPy.platform.operationHasExec(QUICK_ENTRANCE);
    showRewards(this.gp_rewards, rewardOfOperation(QUICK_ENTRANCE), 0.8);
    const { img_finger } = this;
    // updateView can run more than once, and without this each run would add another endless tween
    // to the same finger. One round takes y from 0 to 30 and back.
    Tween.removeTweens(img_finger);
    img_finger.y = 0;
    Tween.get(img_finger, { loop: true }).to({ y: BOB }, 1000).to({ y: 0 }, 1000);
  }

  #claim(): void {
    const { platform } = GameMVC.activityPy;
    if (!pageParams().fromQuickEntrance) return tell('请大退后从快捷入口进入');
    // Until the server has answered, an operation counts as done, so a tap that comes too early
    // gets this message too.
    if (platform.operationHasExec(QUICK_ENTRANCE)) return tell('奖励已领取');
    void platform.getOperationReward(QUICK_ENTRANCE, () => tell('奖励已发送至邮箱'));
  }
}

/** The same in words. */
export class ActivityGZGZHView2 extends skinned('ActivityGZGZHViewSkin2', BasePanel) {
  protected override childrenCreated(): void {
    this.frame.title = '关注礼包';
    this.btn_copy.onTap(copyName);
    const name = accountName();
    this.btn_copy.isPresent = Boolean(name);
    if (name) {
      this.lb_1.text = `1、微信搜索 ”${name}“ `;
      this.lb_2.text = `2、点击【${name}】并关注`;
    }
    markSeen();
  }
}
