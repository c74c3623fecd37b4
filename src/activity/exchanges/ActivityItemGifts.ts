import { EActivityType as A } from '../../data/enums/EActivityType.ts';
import { CommonResourceBar } from '../../ui/money/ResourceBar.ts';
import type { ActivityVO } from '../ActivityVO.ts';
import { ActivityCommonListView } from '../base/ActivityCommonListView.ts';
import { ActivityExchangeListItem } from './ActivityExchangeListItem.ts';
import { exchangeOffers, type ExchangeRow } from './exchanges.ts';

/** Their rows ask for different things, of which the bar could only show some. */
const withoutBar: readonly number[] = [A.CollectWords, A.ItemGifts13, A.ItemGifts14, A.ItemGifts15];

/** Things that were collected for rewards. */
export class ActivityItemGifts extends ActivityCommonListView {
  protected override readonly renderer = ActivityExchangeListItem;
  readonly #bar = new CommonResourceBar();

  protected override childrenCreated(): void {
    super.childrenCreated();
    this.gp_bar.add(this.#bar);
  }

  protected override getDataList(activity: ActivityVO): ExchangeRow[] {
    const offers = exchangeOffers(activity, body => void this.getReward(body));
    const [first] = offers;
    this.#bar.visible = Boolean(first) && !withoutBar.includes(this.code);
    if (first) this.#bar.updateBar({ costs: first.costs, width: 156, gap: 12 });
    return offers;
  }
}
