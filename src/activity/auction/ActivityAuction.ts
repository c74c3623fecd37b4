import { serverTime, wallClock } from '../../data/calendar.ts';
import { PopUpManager } from '../../app/PopUpManager.ts';
import { Utils } from '../../app/Utils.ts';
import { EActivityType } from '../../data/enums/EActivityType.ts';
import { GeneralConfig } from '../../app/GeneralConfig.ts';
import type { Triple } from '../../data/tables.ts';
import { skinned } from '../../engine/skin/skinned.ts';
import { Label, type TextRun } from '../../engine/text/Label.ts';
import { colors, toneOnInk } from '../../data/display/colors.ts';
import { ActivityCommonPanel, type ActivityParams } from '../base/screens.ts';
import { RecordPanel } from '../draws/RecordPanel.ts';
import { showRules } from '../base/byCode.ts';
import { ActivityAuctionItem } from './ActivityAuctionItem.ts';
import { dealsOf, lotsOf, openingOf, type AuctionActivity } from './lots.ts';

const code = EActivityType.ZoneAuction;
/** The newest. Every bid of the zone writes them anew. */
const SHOWN_BIDS = 50;

/** "勇敢的骑士 竞拍了 精炼石*3"; nothing if the thing is not known. */
function bidText(name: string, [type, thing, num]: Triple | readonly [0?, 0?, 0?]): TextRun[] | undefined {
  const row = type && GeneralConfig.getEntityConfigByCode(type, thing!);
  if (!row) return undefined;
  const white = { textColor: colors.white };
  return [
    { text: `${name} 竞拍了 `, style: white },
    { text: row.name, style: { textColor: toneOnInk(row.color) } },
    { text: `*${num}`, style: white },
  ];
}

/** The zone bids for the things of the day. It has no state of its own: another activity tells it. */
export class ActivityAuction extends skinned('ActivityAuction', ActivityCommonPanel<AuctionActivity>) {
  protected override childrenCreated(): void {
    this.btn_help.onTap(() => showRules(code));
    this.btn_record.onTap(() => this.#showPurchases());
    this.repeat(1000, () => {
      if (this.info && serverTime() >= this.info.endDt) return this.expire();
      this.#showWindow();
      for (const cell of this.list_items.shownCells) (cell as ActivityAuctionItem).showTime();
    });
  }

  override updateView(_params?: ActivityParams): void {
    super.updateView({ code });
  }

  override draw(activity: AuctionActivity): void {
    this.list_items.show(ActivityAuctionItem, lotsOf(activity));
    this.#showWindow();
    this.#showBids(activity);
  }

  #showWindow(): void {
    const { info } = this;
    if (!info) return;
    const { TimerManager } = Utils;
    const { isOpen, endTimeDt } = TimerManager.checkIsOpen_FormatA(openingOf(info));
    const [[hour = 0, minute = 0]] = openingOf(info);
    this.gp_open.visible = isOpen;
    this.gp_close.visible = !isOpen;
    this.bm_time.text = `${hour}点${minute || '00'}分`;
    this.bm_leftLime.text = TimerManager.getFormatBySecond1(endTimeDt - wallClock());
  }

  #showBids(activity: AuctionActivity): void {
    const lines = dealsOf(activity, 'bidRecords')
      .slice(0, SHOWN_BIDS)
      .flatMap(({ name, reward }) => {
        const textFlow = bidText(name, reward ?? []);
        return textFlow ? [Object.assign(new Label(), { size: 20, textFlow })] : [];
      });
    this.gp_record.removeAll();
    for (const line of lines) this.gp_record.add(line);
    this.img_nobody.visible = !lines.length;
  }

  #showPurchases(): void {
    const { info } = this;
    if (!info?.data) return;
    const records = dealsOf(info, 'buyRecords').map(({ name, reward, dt }) => ({
      name,
      dt,
      rewards: reward ? [{ type: reward[0], code: reward[1], num: reward[2] }] : [],
    }));
    PopUpManager.addPopUp({ obj: new RecordPanel({ title: '购买记录', records }) });
  }
}
