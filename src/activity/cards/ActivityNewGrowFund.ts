import { GameMVC } from '../../app/GameMVC.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityBoughtListView } from './ActivityBoughtListView.ts';
import { growthRows, type GrowthFund } from './cards.ts';

/** The growth fund: something for each level. The server says whether it was bought. */
export class ActivityNewGrowFund extends ActivityBoughtListView<GrowthFund> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    followAmounts(this, () => this.redraw());
  }

  override draw(activity: GrowthFund): void {
    super.draw(activity);
    const { buy, targeted = [] } = activity.data;
    this.offer(GameMVC.rechargePy.getGrowFund(this.code), Boolean(buy), '尚未获取成长基金信息，请稍后再试');
    this.lb_time.text = '一次购买，每到一级都有回报';
    this.lb_state.text = `已领取 ${targeted.length}/${activity.content[1].length}`;
  }

  protected override getDataList(activity: GrowthFund): ActivityRow[] {
    const { code } = this;
    return growthRows(activity)
      .map(({ level, rewards, status }) => ({
        id: level,
        title: `等级达到${level}级可领取`,
        rewards,
        status,
        btnFunc: () => void this.getReward({ id: level, code }),
      }))
      .sort(byStatus);
  }
}
