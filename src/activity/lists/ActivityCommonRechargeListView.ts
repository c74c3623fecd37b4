import type { ActivityRow } from '../base/ActivityCommonListItem.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { packOffers, type PackActivity } from './packs.ts';

/** Packs for money, each of which can be bought some times. */
export class ActivityCommonRechargeListView extends ActivityCommonListView<PackActivity> {
  protected override getDataList(activity: PackActivity): ActivityRow[] {
    return packOffers(activity);
  }
}
