import { serverTime } from '../../data/calendar.ts';
import type { ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityListPanel } from '../base/ActivityListPanel.ts';
import { packOffers, type PackActivity } from '../lists/packs.ts';
import { ActivityExchangeListItem } from './ActivityExchangeListItem.ts';
import { exchangeOffers, type ExchangeActivity } from './exchanges.ts';

/** The exchanges of an event. */
export class ActivityCommonExchangeListPanel extends ActivityListPanel<ExchangeActivity> {
  protected override readonly renderer = ActivityExchangeListItem;

  protected getDataList(activity: ExchangeActivity): ActivityRow[] {
    return exchangeOffers(activity, body => void this.getReward(body));
  }
}

/** The packs of an event. It closes with them. */
export class ActivityCommonRechargeListPanel extends ActivityListPanel<PackActivity> {
  protected override childrenCreated(): void {
    super.childrenCreated();
    this.repeat(1000, () => {
      if (this.info && serverTime() >= this.info.endDt) this.expire();
    });
  }

  protected getDataList(activity: PackActivity): ActivityRow[] {
    return packOffers(activity);
  }
}
