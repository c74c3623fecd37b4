import { BasePanel } from '../../app/BaseFull.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import { CHAT_RANDOM_CONTENT } from '../../data/display/tips.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { OperationType } from '../../data/enums/social.ts';
import { SWITCH } from '../../data/enums/SWITCH.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { random } from '../../engine/random.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { pageParams } from '../../net/pageParams.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { recordOf } from '../base/byCode.ts';
import { rewardOfOperation } from '../platform/PlatformRewards.ts';

type Occasion = [id: unknown, types: number[], rewards: Json<Triple[]>, picture?: string, instead?: string];

/** What sharing earns now: for an occasion that the server has named, or on a platform that always rewards it. */
export class ActivityWeChatShareCommonPanel extends skinned('ActivityWeChatShareCommonPanelSkin', BasePanel)<{
  type?: number;
}> {
  #type: number | undefined;
  readonly #isPlatform = Boolean(Utils.SDKMgr.getPerformConfig(SWITCH.isQQ));

  protected override childrenCreated(): void {
    this.btn_share.onTap(() => (this.#isPlatform ? this.#shareOnPlatform() : this.#share()));
    this.gp_wetchat_tips.visible = false;
  }

  override updateView(params: { type?: number } = {}): void {
    super.updateView(params);
    this.#type = params.type ?? this.#type;
    this.lb_hint.visible = this.#isPlatform;
    const [, , rewards, picture, instead = picture] = this.#occasion ?? [];
    this.img_bg.source = this.#isPlatform ? 'fenxiang_img_fenxiang06_png' : instead;
    showRewards(
      this.gp_rewards,
      this.#isPlatform ? rewardOfOperation(OperationType.Act_Share) : rewards,
      0.92,
    );
  }

  get #occasion(): Occasion | undefined {
    const activity = recordOf<ActivityVO<Occasion[]>>(EActivityType.WeChatShare);
    return activity?.content.find(([, [type]]) => type === this.#type);
  }

  #share(): void {
    const id = this.#occasion?.[1][0];
    if (id !== undefined) GameMVC.activityPy.platform.WeChatShare({ sceneId: id, id });
  }

  #shareOnPlatform(): void {
    // There only the player can share, by the page's own menu.
    if (Utils.SDKMgr.getPerformConfig(SWITCH.isExtra) && pageParams().channel === 'WX') {
      this.gp_wetchat_tips.visible = true;
      return;
    }
    const post = {
      recommendId: GameMVC.playerPy.playerInfoVO.playerId,
      recommendPlatform: Utils.agentConfig.AgentCode,
      content: random.pick(CHAT_RANDOM_CONTENT),
      sceneId: 0,
    };
    Utils.SDKMgr.share(post, answer => {
      if (answer !== 0) return;
      void GameMVC.activityPy.platform.getOperationReward(OperationType.Act_Share);
      tell('分享成功');
    });
  }
}
