import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { diamondPacks, type DiamondPackActivity } from './diamondPacks.ts';

/** Packs for diamonds, one below the other. */
export class ActivityDiamondGifts extends ActivityCommonListView<DiamondPackActivity> {
  protected override getDataList(activity: DiamondPackActivity): ActivityRow[] {
    const { code } = this;
    return diamondPacks(activity)
      .map(({ id, rewards, costs, limit, bought, status }) => ({
        id,
        title: `${costs[0]?.[2] ?? 0}钻礼包`,
        tips: `${bought}/${limit}`,
        rewards,
        status,
        btnFunc: status === S.CANBUY ? () => void this.getReward({ code, giftCode: id, num: 1 }) : undefined,
      }))
      .sort(byStatus);
  }
}
