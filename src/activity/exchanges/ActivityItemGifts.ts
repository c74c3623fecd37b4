/*
 * Shows exchanges of collected things as a list of equations with a bar of held amounts above it.
 * Building the rows also rebuilds the bar, so both follow each redraw, including those caused by
 * changed amounts.
 */
import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { CommonResourceBar } from '../../ui/money/ResourceBar.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { ActivityExchangeListItem } from './ActivityExchangeListItem.ts';
import { exchangeOffers, type ExchangeActivity, type ExchangeRow } from './exchanges.ts';

/** Their rows ask for different things, of which the bar could only show some. */
const withoutBar: readonly number[] = [A.CollectWords, A.ItemGifts13, A.ItemGifts14, A.ItemGifts15];

/** Things that were collected for rewards. */
export class ActivityItemGifts extends ActivityCommonListView<ExchangeActivity> {
  protected override readonly renderer = ActivityExchangeListItem;

  protected override childrenCreated(): void {
    super.childrenCreated();
    followAmounts(this, () => this.redraw());
  }

  protected override getDataList(activity: ExchangeActivity): ExchangeRow[] {
    const offers = exchangeOffers(activity, body => void this.getReward(body));
    this.gp_bar.removeAll();
    // The offers are already sorted by status, so the bar shows the costs of the row on top and
    // may change when that row moves.
    for (const cost of withoutBar.includes(this.code) ? [] : (offers[0]?.costs ?? []))
      this.gp_bar.add(new CommonResourceBar({ costs: [cost], width: 156 }));
    return offers;
  }
}
