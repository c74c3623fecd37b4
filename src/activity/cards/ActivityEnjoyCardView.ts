import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityBoughtListView } from './ActivityBoughtListView.ts';
import { privilegeRows, termOf, type PrivilegeCard } from './cards.ts';

/** The privilege card: something for each of its days. */
export class ActivityEnjoyCardView extends ActivityBoughtListView<PrivilegeCard> {
  override draw(activity: PrivilegeCard): void {
    super.draw(activity);
    const term = termOf(activity);
    const goods = GameMVC.rechargePy.getEnjoyCardInfo(this.code);
    this.offer(goods && { ...goods, isMonthCard: true }, Boolean(term), '尚未获取月卡信息，请稍后再试');
    const end = term?.end ?? ActivityConfig.getActivityEndDt(this.code);
    this.lb_time.text = `剩余时间 : ${Utils.TimerManager.getFormatBySecond2(end - serverTime())}`;
    this.lb_state.text = term ? `已领取 ${activity.data.targeted?.length ?? 0}/${term.days}` : '已领取 0/0';
  }

  protected override getDataList(activity: PrivilegeCard): ActivityRow[] {
    const { code } = this;
    return privilegeRows(activity)
      .map(({ day, rewards, status }) => ({
        id: day,
        title: `第${day}天可领取`,
        rewards,
        status,
        btnFunc: this.claimOf(status, { day, code }),
      }))
      .sort(byStatus);
  }
}
