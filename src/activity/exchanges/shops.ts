import { tell } from '../../app/tell.ts';
import { REWARD_STATUS as S } from '../../data/display/screens.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { followAmounts } from '../../ui/money/amounts.ts';
import { CommonResourceBar } from '../../ui/money/ResourceBar.ts';
import { ActivityConfig } from '../ActivityConfig.ts';
import { act } from '../base/ActivityCommonListItem.ts';
import { titleImage } from '../base/byCode.ts';
import { ActivityCommonPanel, ActivityCommonView, type ActivityParams } from '../base/screens.ts';
import { ActivityItemGifts } from './ActivityItemGifts.ts';
import {
  exchangeOffers,
  exchangeRows,
  nameOf,
  type ExchangeActivity,
  type ExchangeRow,
} from './exchanges.ts';

/** Whose keeper stands in the exchange shop. */
const KEEPER = 41_060_037;

/** A cabinet of things for things. */
export class ActivityNewItemGifts extends skinned(
  'ActivityNewItemGifts',
  ActivityCommonView<ExchangeActivity>,
) {
  protected override childrenCreated(): void {
    followAmounts(this, () => this.redraw());
  }

  override draw(activity: ExchangeActivity): void {
    const [first] = exchangeRows(activity);
    this.img_title.source = titleImage(this.code);
    this.updateActivityTime(this.bm_time);
    if (first) this.resource_bar.updateBar({ costs: first.costs, width: 156, gap: 12 });
    const offers = exchangeOffers(activity, body => void this.getReward(body));
    this.grid.show(offers.sort((a, b) => a.id - b.id));
  }
}

/** The same for a festival: what is used up makes room for what waited for it. */
export class Activity250 extends skinned('Activity250Skin', ActivityCommonPanel<ExchangeActivity>) {
  protected override childrenCreated(): void {
    followAmounts(this, () => this.redraw());
    this.heroModel.update({ code: KEEPER, isStatic: true });
  }

  override updateView(params?: ActivityParams): void {
    super.updateView(params);
    if (this.info && ActivityConfig.isKnown(this.info)) return;
    tell('活动未开启');
    this.hide();
  }

  override draw(activity: ExchangeActivity): void {
    const rows = exchangeRows(activity);
    const usedUp = new Set(rows.filter(({ status }) => status === S.RECEIVED).map(({ id }) => id));
    const shown = rows.filter(({ id, after }) => !usedUp.has(id) && (!after || usedUp.has(after)));
    const ids = new Set(shown.map(({ id }) => id));
    if (rows[0]) this.resource_bar.updateBar({ costs: rows[0].costs, width: 156, gap: 12 });
    this.grid.show(
      exchangeOffers(activity, body => void this.getReward(body))
        .filter(({ id }) => ids.has(id))
        .map(offer => ({ ...offer, btnFunc: offer.btnFunc ?? (() => tell('道具不足')) })),
    );
  }
}

/** A workshop: some rows make the materials that the others need. */
export class ActivityNewNewItemGifts extends ActivityItemGifts {
  protected override getDataList(activity: ExchangeActivity): ExchangeRow[] {
    const materials = new Set(exchangeRows(activity).flatMap(({ id, mark }) => (mark ? [id] : [])));
    const offers = exchangeOffers(activity, body => void this.getReward(body));
    // What can be made moves to the front of the list; materials keep their places.
    this.#showMaterials(offers.filter(({ id }) => materials.has(id)).sort((a, b) => a.id - b.id));
    return offers.filter(({ id }) => !materials.has(id)).map(offer => ({ ...offer, btnText: '制作' }));
  }

  /** What there is of them, and a button that makes more. */
  #showMaterials(offers: readonly ExchangeRow[]): void {
    this.gp_bar.removeAll();
    for (const offer of offers) {
      const lacks = () => tell(`${nameOf(offer.costs)}不足`);
      const make = () => act(offer.status === S.UNAVAILABLE ? { ...offer, btnFunc: lacks } : offer);
      const costs = (offer.rewards as number[][]).slice(0, 1);
      this.gp_bar.add(new CommonResourceBar({ costs, width: 156, needAdd: true, wayFunc: make }));
    }
  }
}
