import { GameMVC } from '../../app/GameMVC.ts';
import { tell } from '../../app/tell.ts';
import { REWARD_STATUS as S, type RewardStatus } from '../../data/display/screens.ts';
import { byStatus } from '../base/ActivityCommonListItem.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityTabbedListView } from '../base/ActivityTabbedListView.ts';
import { PricedListItem, type PricedRow } from '../base/PricedListItem.ts';
import { moneyText } from '../money.ts';
import { levelOffers } from './ActivityVipGift.ts';
import {
  dailyRows,
  missingRecharge,
  SECTION,
  weeklyLevels,
  weeklyRows,
  welfareNotices,
  type WelfareActivity,
} from './vipWelfare.ts';

const tooLow = () => tell('VIP等级不足');

const [DAILY, LEVELS, WEEKLY] = [0, 1, 2];
const titles = ['每日福利', 'VIP礼包', '每周礼包'];
/** The weekly gifts open at this level at the latest. */
const WEEKLY_LEVEL = 50;

/** What VIP levels bring: every day, once, and every week. */
export class Activity175 extends ActivityTabbedListView<WelfareActivity> {
  protected override readonly renderer = PricedListItem;

  protected override canSelect(index: number): boolean {
    const least = Math.min(WEEKLY_LEVEL, ...(this.info ? weeklyLevels(this.info) : []));
    if (index !== WEEKLY || GameMVC.playerPy.playerInfoVO.level >= least) return true;
    tell(`${least}级解锁`);
    return false;
  }

  protected override getTabs(activity: WelfareActivity) {
    const dots = welfareNotices(activity);
    return titles.map((label, index) => ({ label, isDue: dots[index]! }));
  }

  protected override updateTitle(): void {
    this.img_title.source = titleImage(this.code, this.selectIndex);
    const hasCard = GameMVC.activityPy.hasWholeLifeCard;
    this.bm_time.text = this.selectIndex === DAILY ? `终身卡${hasCard ? '已激活' : '未激活'}` : '';
  }

  protected override getDataList(activity: WelfareActivity): PricedRow[] {
    const rows = {
      [DAILY]: () => this.#daily(activity),
      [LEVELS]: () => levelOffers(this, tooLow),
      [WEEKLY]: () => this.#weekly(activity),
    }[this.selectIndex]!();
    return rows.sort(byStatus);
  }

  #claim(status: RewardStatus, id: number, num: number): (() => void) | undefined {
    return status === S.UNAVAILABLE ? tooLow : this.claimOf(status, { id, code: this.code, num });
  }

  #daily(activity: WelfareActivity): PricedRow[] {
    const missing = missingRecharge();
    const next = GameMVC.playerPy.playerInfoVO.playerVip.vipLevel + 1;
    return dailyRows(activity).map(({ id, vip, amount, section, rewards, status }) => {
      const title =
        section === SECTION.DAILY ? `vip${vip}-终身卡每日专属福利` : `当日累充${moneyText(amount)}福利`;
      const hint = missing && vip === next ? `（再充值${moneyText(missing)}可领取）` : '';
      return { id, title: title + hint, rewards, status, btnFunc: this.#claim(status, id, section) };
    });
  }

  #weekly(activity: WelfareActivity): PricedRow[] {
    return weeklyRows(activity).map(({ id, vip, left, isOpen, name, status, ...offer }) => ({
      ...offer,
      id,
      title: name,
      tips: isOpen ? `可购买${left}次` : `vip${vip}解锁`,
      status,
      btnFunc: this.#claim(status, id, SECTION.WEEKLY),
    }));
  }
}
