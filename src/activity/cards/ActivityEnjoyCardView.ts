import { serverTime } from '../../app/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { Utils } from '../../app/Utils.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { byStatus, type ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityBoughtListView } from './ActivityBoughtListView.ts';
import { isCardValid, privilegeRows } from './cards.ts';

const DAY = 86_400;

/** The privilege card: something for each of its days. */
export class ActivityEnjoyCardView extends ActivityBoughtListView {
  override draw(activity: ActivityVO): void {
    super.draw(activity);
    const { startEffectDt, endEffectDt, targeted = [] } = activity.data;
    const isBought = isCardValid(activity);
    const goods = GameMVC.rechargePy.getEnjoyCardInfo(this.code);
    this.offer(goods && { ...goods, isMonthCard: true }, isBought, '尚未获取月卡信息，请稍后再试');
    const end = isBought ? endEffectDt : ActivityConfig.getActivityEndDt(this.code);
    this.lb_time.text = `剩余时间 : ${Utils.TimerManager.getFormatBySecond2(end - serverTime())}`;
    const days = isBought ? Math.floor((endEffectDt - startEffectDt) / DAY) : 0;
    this.lb_state.text = `已领取 ${isBought ? targeted.length : 0}/${days}`;
  }

  protected override getDataList(activity: ActivityVO): ActivityRow[] {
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
