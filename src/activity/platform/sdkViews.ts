/*
 * Shows panels for things done outside of the game, with their rewards and a button that leads
 * there. The base class fills the frame, the tips and the rewards, and leaves the tap to okCB of
 * the subclass. For the name check and the small client, claimIfDone turns the host's mark into a
 * claim when the host calls back; binding an account claims after a successful answer instead, and
 * one panel leaves the deed to its caller.
 */
import { GameMVC } from '../../app/GameMVC.ts';
import { MainJumpConfig } from '../../app/MainJumpConfig.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { OperationType as O } from '../../data/enums/social.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { registerClass } from '../../engine/classes.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { pageParams } from '../../net/pageParams.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { rewardOfOperation } from './PlatformRewards.ts';

/** The host marks in the page's parameters what the player has done; only then there is a reward. */
function claimIfDone(mark: string, operation: number): boolean {
  if (!pageParams()[mark]) return false;
  void GameMVC.activityPy.platform.getOperationReward(operation, () => tell('奖励已通过邮件发放，请查收'));
  // True says that a claim has been started, not that it was granted; the message waits for that.
  return true;
}

type OperationActivity = ActivityVO<[operation: number]>;

/** A reward for something that the player does outside of the game, and the way there. */
abstract class ActivitySDKCommonView extends skinned(
  'ActivitySDKCommonViewSkin',
  ActivityCommonPanel<OperationActivity>,
) {
  /**
   * Fields of a subclass get their values only after the base constructor has run, so title and
   * tips are read in childrenCreated and not in a constructor.
   */
  protected abstract readonly title: string;
  protected readonly tips: string = '完成后，奖励通过邮件发放';

  protected abstract okCB(): void;

  protected override childrenCreated(): void {
    this.frame.title = this.title;
    this.lb_tips.text = this.tips;
    // Empty tips, as for the small client, take the label out of the panel.
    this.lb_tips.isPresent = Boolean(this.tips);
    this.btn_ok.onTap(() => this.okCB());
  }

  override draw({ content: [operation] }: OperationActivity): void {
    showRewards(this.gp_rewards, rewardOfOperation(operation));
  }
}

/** Follow the game's account. */
export class ActivitySDKGZHView extends ActivitySDKCommonView {
  protected override readonly title = '关注公众号礼包';

  protected override okCB(): void {
    Utils.SDKMgr.cmd({ type: 'GuanZhuGongZhongHao' });
  }
}

/** Have the platform check the player's name. */
export class ActivitySDKSMRZView extends ActivitySDKCommonView {
  protected override readonly title = '实名认证礼包';

  protected override okCB(): void {
    const cb = () => claimIfDone('Act_ShiMingRenZheng', O.Act_ShiMingRenZheng);
    Utils.SDKMgr.cmd({ type: 'ShiMingRenZheng', cb });
    this.hide();
  }
}

/** Install the small client. */
export class ActivitySDKWDXZView extends ActivitySDKCommonView {
  protected override readonly title = '微端下载礼包';
  protected override readonly tips = '';

  protected override okCB(): void {
    const cb = () => claimIfDone('Act_WeiDuanXiaZai', O.Act_AppDownload);
    // A mark that is already there is claimed at once, without a call to the host; otherwise the
    // host is asked, and the same cb looks again when it is called back.
    if (!cb()) Utils.SDKMgr.cmd({ type: 'WeiDuanXiaZai', cb });
    this.hide();
  }
}

interface Offer {
  title: string;
  rewards: Json<Triple[]> | undefined;
  okCB: () => void;
}

/** Whatever its caller offers. */
export class ActivitySDKSMRZView2 extends ActivitySDKCommonView {
  protected override readonly title: string;

  constructor(private readonly offer: Offer) {
    super();
    this.title = offer.title;
  }

  protected override childrenCreated(): void {
    super.childrenCreated();
    // Taken from the offer, where the other panels look them up by an operation.
    showRewards(this.gp_rewards, this.offer.rewards);
  }

  protected override okCB(): void {
    this.offer.okCB();
    this.hide();
  }
}
// classByName finds a view by its registered text, so whoever opens this one by name depends on
// it.
registerClass('ActivitySDKSMRZView2', ActivitySDKSMRZView2);

/** Let the mini-game know the player's account. */
export class ActivitySQRZView extends ActivitySDKCommonView {
  protected override readonly title = '授权认证礼包';
  protected override readonly tips = '温馨提示：认证成功后，奖励将通过邮件发放，请注意查收';

  protected override childrenCreated(): void {
    super.childrenCreated();
    showRewards(this.gp_rewards, rewardOfOperation(O.Act_XYX_AUTHORIZE_BINDING_GZH));
  }

  protected override okCB(): void {
    // Each step rests on the one before: without a user no account is bound, and without the
    // answer 0 no reward is claimed. The claim is given no callback, so this panel adds no message
    // of its own.
    const bind = (user: unknown) => {
      if (!user) return;
      Utils.SDKMgr.cmd({ type: 'BindAccount' }, answer => {
        if (answer === 0)
          void GameMVC.activityPy.platform.getOperationReward(O.Act_XYX_AUTHORIZE_BINDING_GZH);
      });
    };
    MainJumpConfig.jumpTo('XYX_USERINFO', false, { cb: bind });
    this.hide();
  }
}
registerClass('ActivitySQRZView', ActivitySQRZView);
