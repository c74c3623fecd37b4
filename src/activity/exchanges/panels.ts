import type { ActivityVO } from '../ActivityVO.ts';
import type { ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityListPanel } from '../base/ActivityListPanel.ts';
import { packOffers } from '../lists/packs.ts';
import { ActivityExchangeListItem } from './ActivityExchangeListItem.ts';
import { exchangeOffers } from './exchanges.ts';

/** The exchanges of an event. */
export class ActivityCommonExchangeListPanel extends ActivityListPanel {
  protected override readonly renderer = ActivityExchangeListItem;

  protected getDataList(activity: ActivityVO): ActivityRow[] {
    return exchangeOffers(activity, body => void this.getReward(body));
  }
}

/** The packs of an event. */
export class ActivityCommonRechargeListPanel extends ActivityListPanel {
  protected getDataList(activity: ActivityVO): ActivityRow[] {
    return packOffers(activity);
  }
}
