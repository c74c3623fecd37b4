import { tell } from '../../app/tell.ts';
import { readTriples } from '../../data/cells.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Json, Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import type { activity } from '../../gen/messages.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityCommonView } from '../base/screens.ts';

interface Day {
  number: number;
  reward: Triple;
  status: RewardStatus;
  sign: () => void;
}

class ActivitySignInItem extends skinned('ActivitySignInItemSkin', ItemRenderer)<Day> {
  protected override childrenCreated(): void {
    this.onTap(() => {
      const { status, reward, sign } = this.data;
      if (status === S.AVAILABLE) sign();
      else if (status === S.RECEIVED) tell('奖励已领取');
      else GeneralConfig.showItemDetail(reward);
    });
  }

  protected override dataChanged(): void {
    const { number, reward, status } = this.data;
    this.state = status === S.AVAILABLE ? 'today' : '';
    this.lb_day.text = `第${number}天`;
    this.item.reset(true);
    this.item.updateData({ reward });
    this.img_signed.visible = status === S.RECEIVED;
    this.gp_reward.alpha = status === S.RECEIVED ? 0.45 : 1;
  }
}

export type SignInActivity = ActivityVO<
  [day: number, unused: unknown, rewards: Json<Triple[]>][],
  activity.SignInInfo
>;

/** One cell for each day; today's is signed by a tap. */
export class ActivitySignIn extends skinned('ActivitySignInViewSkin', ActivityCommonView<SignInActivity>) {
  override draw({ code, content, data: { dayIndex = 0, count = 0 } }: SignInActivity): void {
    this.img_title.source = titleImage(code);
    const statusOf = (day: number): RewardStatus =>
      day < dayIndex ? S.RECEIVED : day === dayIndex && !count ? S.AVAILABLE : S.UNAVAILABLE;
    this.list_itemList.show(
      ActivitySignInItem,
      content.map(([, , rewards], day) => ({
        number: day + 1,
        reward: readTriples(rewards)[0]!,
        status: statusOf(day),
        sign: () => void this.getReward(),
      })),
    );
  }
}
