import { serverTime } from '../../data/calendar.ts';
import { tell } from '../../app/tell.ts';
import { UIActionManager } from '../../app/UIActionManager.ts';
import { Utils } from '../../app/Utils.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { ItemRenderer } from '../../engine/ui/ItemRenderer.ts';
import { colors } from '../../data/display/colors.ts';
import { showRewards } from '../../ui/items/rewards.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import { act } from '../base/ActivityCommonListItem.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityCommonView } from '../base/screens.ts';
import { moneyText } from '../money.ts';
import { weekRows, type WeekFund } from './cards.ts';

interface Day {
  day: number;
  rewards: Triple[];
  status: RewardStatus;
  btnFunc: (() => void) | undefined;
}

class Activity176Item extends skinned('Activity176Item', ItemRenderer)<Day> {
  protected override childrenCreated(): void {
    this.onTap(() => act(this.data));
  }

  protected override dataChanged(): void {
    const { day, rewards, status } = this.data;
    this.lb_day.text = `第${GeneralConfig.numToChinesNum(day)}天`;
    showRewards(this.gp_reward, rewards, 0.8);
    this.gp_reward.alpha = status === S.RECEIVED ? 0.45 : 1;
    this.img_status.visible = status === S.RECEIVED;
    this.state = status === S.AVAILABLE ? 'ready' : '';
    if (status === S.AVAILABLE) UIActionManager.addEffect(this.gp_effect, 'common_kelingqu2');
    else UIActionManager.hideEffect(this.gp_effect);
  }
}

/** Rewards of all days together; equal things are one. */
function totalOf(rewards: readonly Triple[]): Triple[] {
  const sums = new Map<string, Triple>();
  for (const [type, code, num] of rewards) {
    const key = `${type}#${code}`;
    sums.set(key, [type, code, num + (sums.get(key)?.[2] ?? 0)]);
  }
  return [...sums.values()];
}

/** The week fund: one large recharge opens its days. */
export class Activity176 extends skinned('Activity176', ActivityCommonView<WeekFund>) {
  protected override childrenCreated(): void {
    this.repeat(1000, () => this.#countDown());
  }

  override draw(activity: WeekFund): void {
    const [least, , times] = activity.content;
    const { code } = this;
    const isReached = (activity.data.amounts ?? 0) >= least;
    const rows = weekRows(activity);
    this.img_title.source = titleImage(code);
    this.bm_minRecharge.text = moneyText(least);
    this.bm_scaleTimes.text = `${times}倍`;
    this.lb_hasbuy.text = isReached ? '已达成' : '未达成';
    this.lb_hasbuy.textColor = isReached ? colors.success : colors.danger;
    showRewards(this.gp_rewards, totalOf(rows.flatMap(({ rewards }) => rewards)), 0.8);
    const days = rows.map(({ day, rewards, status }): Day => ({
      day,
      rewards,
      status,
      btnFunc:
        status === S.UNAVAILABLE
          ? () => tell('单笔充值额度不足')
          : this.claimOf(status, { id: day, code, num: day }),
    }));
    this.list_last.show(Activity176Item, days.splice(-1));
    this.list_root.show(
      Activity176Item,
      days.sort((a, b) => a.status - b.status || a.day - b.day),
    );
    this.#countDown();
  }

  #countDown(): void {
    const left = ActivityConfig.getActivityEndDt(this.code) - serverTime();
    this.bm_time.text = `剩余时间:${Utils.TimerManager.getFormatBySecond1(left)}`;
  }
}
