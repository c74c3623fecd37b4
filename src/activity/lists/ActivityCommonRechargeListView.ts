import type { ActivityVO } from '../ActivityVO.ts';
import type { ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { packOffers } from './packs.ts';

/** Packs for money, each of which can be bought some times. */
export class ActivityCommonRechargeListView extends ActivityCommonListView {
  protected override getDataList(activity: ActivityVO): ActivityRow[] {
    return packOffers(activity);
  }
}
