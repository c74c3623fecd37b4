import { serverTime } from '../../data/calendar.ts';
import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { Utils } from '../../app/Utils.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonPanel } from '../base/screens.ts';
import { buyCard, cardText } from '../money.ts';

type WeekCard = ActivityVO<
  [unused: unknown, days: number, rows: [unused: unknown, rewards: Triple[]][]],
  { day?: number }
>;

/** The week card: what its day brings. It closes when it has been bought. */
export class ActivityNewYearWeekCrad extends skinned(
  'ActivityNewYearWeekCrad',
  ActivityCommonPanel<WeekCard>,
) {
  protected override childrenCreated(): void {
    this.frame.title = '新春贺岁';
    this.btn.onTap(() => {
      const goods = GameMVC.rechargePy.getNewYearCardInfo();
      if (goods) buyCard(goods);
      else tell('找不到商品信息');
    });
    this.repeat(1000, () => this.#countDown());
  }

  override draw({ content: [, length, rows], data: { day = 0 } }: WeekCard): void {
    const row = rows[day > 0 ? (day - 1) % length : 0] ?? rows[0];
    showRewards(this.gp_reward, row?.[1]);
    this.btn.visible = !day;
    const goods = GameMVC.rechargePy.getNewYearCardInfo();
    this.btn.label = goods ? cardText(goods) : '购买';
    this.#countDown();
  }

  #countDown(): void {
    const left = (this.info?.endDt ?? 0) - serverTime();
    this.lb_time.text = Utils.TimerManager.getFormatBySecond2(left);
    // Its gifts end with it.
    if (left <= 0) this.btn.visible = false;
  }
}
